namespace Hubbub.Game.Session;

/// <param name="isWatched">The video was watched up to its reward.</param>
public delegate void MopubVideoCallback(bool isWatched);

/// <summary>The older way to a rewarded video, which a few screens still take. No service stands behind it, so it never has one.</summary>
public sealed class MopubController : ServiceComponent<MopubController>
{
    /// <summary>A video is running.</summary>
    public bool IsAdsOn { get; private set; }

    /// <summary>Somebody would like a video to be loaded.</summary>
    public bool isLoadRewardVideo { get; private set; }

    public bool hasVideo() => false;

    public void LoadRewardVideo() => isLoadRewardVideo = true;

    public void ShowRewardVideo(MopubVideoCallback callback)
    {
        IsAdsOn = false;
        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Alert_VideoAD_NotReady"));
        callback(false);
        LoadRewardVideo();
    }
}
