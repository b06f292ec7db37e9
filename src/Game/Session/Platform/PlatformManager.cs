using Hubbub.Engine.Rendering;
using Hubbub.Engine.Services;

namespace Hubbub.Game.Session;

/// <summary>
/// Stands between the game and what surrounds it: the device, and the services that want to know what happens. It also runs what must
/// outlive a scene.
/// </summary>
public sealed partial class PlatformManager : SingletonMono_Global<PlatformManager>
{
    private OnImagePicked? _onImagePicked;

    public delegate void OnImagePicked(Sprite sprite);

    public static bool isChinese => GetLanguage() is "Chinese" or "ChineseSimplified" or "ChineseTraditional";

    /// <summary>The running scene would like a banner. No service shows one.</summary>
    public bool wantsBanner { get; private set; }

    public static PlatformManager Get() => Instance;

    /// <summary>In English: "Korean". On a desktop the player's language setting stands in for the system's.</summary>
    public static string GetLanguage() => Localizer.Get().GetLanguage();

    public static string GetDeviceID() => Device.Id;

    /// <summary>The store page, where an outdated client finds the new one.</summary>
    public static string GetMarketURL() => LocalizerUtility.L("MarketURL_Android");

    /// <summary>Opens a web address in the browser, and nothing else: addresses come from downloaded data.</summary>
    public static void OpenURL(string url) => Links.Browse(url);

    public static void ShowAD(bool value) => Get().wantsBanner = value;

    public static void ShowHalfAD(bool value) => Debug.Log($"ShowHalfAD={value}");

    /// <summary>A place for a promotion has been reached. No service has any.</summary>
    public static void ShowPromotion(string key) => Debug.Log($"ShowPromotion={key}");

    /// <summary>Says who gets the picture that the device's native layer brings next.</summary>
    public static void PickImage(int width, int height, OnImagePicked onImagePicked) => Get()._onImagePicked = onImagePicked;

    public void ShowOfferwall()
    {
        if (OutsideServices.Store is { } store)
            store.ShowOffers();
        else
            GameFront.Current?.ShowAlert(LocalizerUtility.L("AlertNoOfferwall"));
    }

    /// <summary>Called by the native layer. A file that is no picture is ignored.</summary>
    public void NativePickImage(string filePath)
    {
        Debug.Log(filePath);
        try
        {
            if (ImageTexture.Decode(File.ReadAllBytes(filePath)) is { } texture)
                _onImagePicked?.Invoke(new Sprite(texture));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Log.Warning($"The picked picture cannot be read: {exception.Message}");
        }
    }

    /// <summary>Called by the native layer with "true" or "false".</summary>
    public void NativePostedKakaoStory(string args) =>
        GameFront.Current?.DispatchEvent(GameEventType.POSTED_KAKAO_STORY, bool.TryParse(args, out var isPosted) && isPosted);
}
