/*
 * Takes a screenshot in a routine that spans several frames. It makes the layers that don't belong
 * in the picture transparent, waits for a frame without them, captures it and shows them again.
 * Encoding and writing then run on a worker, so the game goes on meanwhile, and a toast reports
 * success or failure.
 */
using System.Globalization;
using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using SkiaSharp;

namespace Hubbub.Game.Session;

/// <summary>Takes a picture of the screen without buttons, messages and the version, and puts it into the player's folder for pictures.</summary>
[Rectangle]
public sealed class Snapshot : Component
{
    public void OnClickToTakeScreenshot() => Run(TakePicture());

    private IEnumerator<Wait?> TakePicture()
    {
        var scene = GameManager.Get().scene!;
        // That the last picture was saved is still to be read when the next one is taken.
        List<CanvasGroup> hidden = [GetComponentInParent<CanvasGroup>()!, GroupOf(scene.PopupRoot), GroupOf(scene.SystemRoot)];
        if (VersionCheck.instance is { } version)
            hidden.Add(GroupOf(version.Transform));
        SKImage picture;
        // The finally block also runs on the early exit below, so the layers come back even
        // without a picture. Their alpha becomes 1, whatever it was before.
        try
        {
            Show(hidden, 0);
            yield return Wait.EndOfFrame;
            yield return null;
            if (Host.Current.Display.Size.IsEmpty)
                yield break; // minimised meanwhile
            picture = Host.Current.Renderer.CapturePicture();
        }
        finally
        {
            Show(hidden, 1);
        }

        GameManager.Get().PlayFX("SFX_UI_Acquire_Default");
        // Dots replace the colons of the time, which Windows forbids in file names. A second
        // picture within the same second gets the same name and overwrites the first.
        var name = Time.UtcNow.ToLocalTime().ToString("yyyy-MM-dd HH.mm.ss", CultureInfo.InvariantCulture);
        var file = Path.Combine(Device.PictureFolder, "Hubbub", name + ".png");
        Host.Current.Dispatcher.RunOnWorker(
            () => Save(picture, file),
            _ => Tell("Toast_Screenshot_Taken"),
            exception =>
            {
                Log.Warning($"The picture could not be saved: {exception.Message}");
                Tell("Toast_Screenshot_Failed");
            }
        );
    }

    private static CanvasGroup GroupOf(Transform layer) => layer.GameObject.GetOrAddComponent<CanvasGroup>();

    private static void Show(List<CanvasGroup> groups, float alpha)
    {
        foreach (var group in groups)
            group.Alpha = alpha;
    }

    /// <summary>
    /// Disposes the picture even when writing fails. The exception then reaches the failure
    /// callback; the returned value is ignored.
    /// </summary>
    private static bool Save(SKImage picture, string file)
    {
        using (picture)
        using (var png = picture.Encode(SKEncodedImageFormat.Png, 100))
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllBytes(file, png.ToArray());
        }
        return true;
    }

    private static void Tell(string key) => GameManager.Get().ShowToast(LocalizerUtility.L(key));
}
