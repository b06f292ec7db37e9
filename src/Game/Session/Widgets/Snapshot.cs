using System.Globalization;
using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using SkiaSharp;

namespace Hubbub.Game.Session;

/// <summary>Takes a picture of the screen without any buttons and puts it into the player's folder for pictures.</summary>
[Rectangle]
public sealed class Snapshot : Component
{
    public void OnClickToTakeScreenshot() => Run(TakePicture());

    private IEnumerator<Wait?> TakePicture()
    {
        var buttons = GetComponentInParent<CanvasGroup>()!;
        SKImage picture;
        try
        {
            buttons.Alpha = 0;
            yield return Wait.EndOfFrame;
            yield return null;
            picture = Host.Current.Renderer.CapturePicture();
        }
        finally
        {
            buttons.Alpha = 1;
        }

        GameManager.Get().PlayFX("SFX_UI_Acquire_Default");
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

    private static void Tell(string key) =>
        GameManager.Get().ShowPopup<Popup_CenterLabel>().Initialize(LocalizerUtility.L(key), Color.White);
}
