using System.Text.Json;
using System.Text.Json.Nodes;
using Hubbub.Engine.Services;

namespace Hubbub.Game.Session;

// Requests to the game's web service, which answers in JSON: a status, and perhaps a message.
public sealed partial class GameManager
{
    private const int NoAnswer = -1;
    private const string FailureText = "Failed to fetch request.",
        Authorization = "Authorization";

    /// <param name="reply">The whole answer, when the status is 0 or more.</param>
    /// <param name="status">What the service says; -1 when there was no answer that could be read.</param>
    public delegate void ReplyCallback(JsonNode? reply, int status, string? message);

    /// <param name="url">One that begins with "/" belongs to the game's own service.</param>
    /// <param name="verbose">The player sees that it is under way, and what went wrong.</param>
    /// <param name="retry">Offers a failed request again instead of reporting it.</param>
    public void HttpGet(string url, ReplyCallback? callback, bool verbose, bool retry) =>
        PlatformManager.Get().Run(_HttpRequest(url, null, callback, verbose, retry));

    /// <inheritdoc cref="HttpGet"/>
    public void HttpPost(string url, HttpForm postData, ReplyCallback? callback, bool verbose, bool retry) =>
        PlatformManager.Get().Run(_HttpRequest(url, postData.Add("x", "y"), callback, verbose, retry)); // the service refuses empty forms

    /// <summary>Sends a form with files, for which the service wants the player's key in the form itself.</summary>
    /// <inheritdoc cref="HttpGet"/>
    public void HttpPostUpload(string url, HttpForm postData, ReplyCallback? callback, bool verbose, bool retry) =>
        HttpPost(url, url.StartsWith('/') ? postData.Add(Authorization, Token) : postData, callback, verbose, retry);

    /// <summary>The player's key to the web service; empty when there is none.</summary>
    public string GetLoginToken() => Preferences.GetText("LOGIN_TOKEN");

    private string Token => "Token " + GetLoginToken();

    private IEnumerator<Wait?> _HttpRequest(string url, HttpForm? postData, ReplyCallback? callback, bool verbose, bool retry)
    {
        var isOwn = url.StartsWith('/');
        var request = new HttpRequest(isOwn ? ServerAddresses.Web?.TrimEnd('/') + url : url) { Form = postData };
        request.Headers["X-Version"] = $"{Utility.GetVersionInt(CurrentBundleVersion.version)}";
        request.Headers["X-OS"] = Utility.GetOS();
        request.Headers["X-Language"] = Localizer.Get().GetLanguage();
        if (isOwn)
            request.Headers[Authorization] = Token; // nobody else may see it

        if (verbose)
            ShowLoading_F();
        yield return request;
        if (verbose)
            HideLoading();

        var reply = request.Error == null ? Parse(request.Text) : null;
        var status = (int?)reply?["status"] ?? NoAnswer;
        if (status >= 0)
        {
            callback?.Invoke(reply, status, null);
            yield break;
        }
        var message = reply == null ? request.Error ?? FailureText : (string?)reply["message"] ?? FailureText;
        var isSilent = !verbose || (bool?)reply?["ignoreErrorAlert"] == true;
        var text = reply?["message"] == null ? $"{FailureText}\n{url}" : message;
        var alert = isSilent ? null : SpawnPopup_Alert(Popup_Alert.Type.OK, text);
        if (reply == null && retry && alert != null)
            alert.AddCallback_Hide(_ => PlatformManager.Get().Run(_HttpRequest(url, postData, callback, verbose, retry)));
        else
            callback?.Invoke(null, status, message);
    }

    private static JsonNode? Parse(string text)
    {
        try
        {
            return JsonNode.Parse(text) as JsonObject;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
