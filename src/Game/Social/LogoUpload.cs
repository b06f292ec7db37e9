using System.Text.Json;
using System.Text.Json.Nodes;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Services;

namespace Hubbub.Game.Social;

/// <summary>Lets the player choose a picture and sends it to the web service, for the player's profile or for the clan.</summary>
internal static class LogoUpload
{
    private const int MaxBytes = 20 << 20;
    private const string Endings = "png;jpg;jpeg;webp";

    /// <summary>Opens the file dialog. Nothing runs when the player cancels it.</summary>
    public static void Pick(string title, Action<string> picked) =>
        Device.ChooseFile(
            LocalizerUtility.L(title),
            Endings,
            path =>
            {
                if (path != null)
                    picked(path);
            },
            failed: static () => GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("AlertNoFileDialog"))
        );

    /// <summary>Only the picture itself goes out, small: nothing else that the file may hold.</summary>
    /// <param name="bytes">The picture, which goes without a file name; without it the file at the path is read.</param>
    /// <param name="showsAnswer">The player reads the text in the service's answer.</param>
    public static IEnumerator<Wait?> Upload(byte[]? bytes, string path, string address, Action done, bool showsAnswer = true)
    {
        var picture = Task.Run(() => PictureFile.Shrink(bytes ?? Read(path), Limits.PictureSide));
        var game = GameManager.Get();
        game.ShowLoading();
        yield return Wait.Until(() => picture.IsCompleted);
        var shrunk = picture.IsCompletedSuccessfully ? picture.GetAwaiter().GetResult() : null; // done by now, so this does not block
        var webURL = AssetBundleManager.Get().GetWebURL();
        if (shrunk == null || webURL == null)
        {
            game.HideLoading();
            game.SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L(webURL == null ? "AlertNoWebService" : "AlertNoPicture"));
            yield break;
        }
        var form = new HttpForm().AddFile("file", bytes == null ? "logo.jpg" : null, shrunk);
        var request = new HttpRequest($"{webURL}api/{address}") { Form = form };
        yield return request;
        game.HideLoading();
        if (request.Error != null)
        {
            Log.Warning($"The picture was not sent: {request.Error}");
            game.SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("AlertUploadFailed"));
            yield break;
        }
        if (showsAnswer && TextOf(request.Text) is { } text)
            game.SpawnPopup_Alert(Popup_Alert.Type.OK, text);
        TextureManager.Get().Clear();
        done();
    }

    private static byte[] Read(string path) => new FileInfo(path).Length <= MaxBytes ? File.ReadAllBytes(path) : [];

    /// <summary>What the service wants the player to know, if anything.</summary>
    private static string? TextOf(string answer)
    {
        try
        {
            return (JsonNode.Parse(answer) as JsonObject)?["text"] is JsonValue text && text.TryGetValue<string>(out var words)
                ? words
                : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
