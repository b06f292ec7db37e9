namespace Hubbub.Game.Items;

/// <summary>Where a rewarded video can be watched. The numbers are places in the lists of units and of rewards.</summary>
public enum AdUnit
{
    Character_Normal,
    Equipment_Normal,
    Acc_Normal,
    Daily_Soul_Package,
    PVE_Buff_Reroll,
    Attendance_Repeatable_7,
    Ad_FreeGolds_1,
    Ad_FreeGolds_2,
    Ad_FreeGolds_3,
    Ad_FreeGolds_4,
    Ad_FreeGolds_5,
}

/// <summary>Keeps a video loaded for each place that offers one, shows it, and claims its reward.</summary>
public sealed partial class AdvertisementManager
{
    private const string _dataKey = "Advertisement_Id_AOS";

    private static readonly HostLocal<AdvertisementManager> _singleton = new(() => new AdvertisementManager());

    private readonly Dictionary<string, RewardedAd?> _rewardedAdMap = [];
    private bool _isInit;

    private AdvertisementManager() { }

    /// <summary>A video runs whose end the match waits for.</summary>
    public bool isShowAd { get; set; }

    /// <summary>Without any, nobody is offered one.</summary>
    public bool hasVideos => OutsideServices.RewardedAds != null;

    private static string[] UnitIDs => GameData.Get().GetStringArray(_dataKey) ?? [];

    public static AdvertisementManager Get() => _singleton.Value;

    /// <summary>Starts the service and loads the videos ahead; the tables must be there.</summary>
    public void Init()
    {
        if (_isInit)
            return;
        OutsideServices.RewardedAds?.Initialize(() =>
        {
            _isInit = true;
            SetRewaredAdMap();
        });
    }

    public void SetRewaredAdMap()
    {
        foreach (var id in UnitIDs)
            if (_rewardedAdMap.TryAdd(id, null))
                LoadRewardedAd(id, null);
    }

    /// <param name="inAd">The one that the new one replaces.</param>
    public void LoadRewardedAd(string inAdUnitId, RewardedAd? inAd)
    {
        inAd?.Destroy();
        Debug.Log("Loading the rewarded ad.");
        OutsideServices.RewardedAds?.Load(inAdUnitId, (ad, error) =>
        {
            if (ad == null)
            {
                Log.Warning("Rewarded ad failed to load an ad with error : " + error);
                return;
            }
            Debug.Log("Rewarded ad loaded with response : " + ad.Response);
            RegisterReloadHandler(inAdUnitId, ad);
            _rewardedAdMap[inAdUnitId] = ad;
        });
    }

    public void RegisterReloadHandler(string inAdUnitId, RewardedAd inAd)
    {
        inAd.Closed += () =>
        {
            Debug.Log("Rewarded Ad full screen content closed.");
            LoadRewardedAd(inAdUnitId, inAd);
        };
        inAd.FailedToOpen += error =>
        {
            Log.Warning("Rewarded ad failed to open full screen content with error : " + error);
            LoadRewardedAd(inAdUnitId, inAd);
        };
    }

    /// <param name="inCallback">
    /// Hears true when the reward is earned, false at once without a video, and nothing when it is cut short.
    /// </param>
    public void ShowRewardedAd(AdUnit inAdUnit, Action<bool>? inCallback)
    {
        if (UnitIDs.ElementAtOrDefault((int)inAdUnit) is not { } id || _rewardedAdMap.GetValueOrDefault(id) is not { CanShow: true } ad)
        {
            Log.Warning("Rewarded ad is not ready yet.");
            inCallback?.Invoke(false);
            return;
        }
        ad.Show(() =>
        {
            Debug.Log("Rewarded ad rewarded the user");
            inCallback?.Invoke(true);
        });
    }

    /// <summary>What the button under a video's picture does.</summary>
    /// <param name="inUICallback">Hears that the server has granted the reward, before it is shown.</param>
    /// <param name="inEndCallback">Hears at the end whether all went well.</param>
    /// <param name="isRewardItem">The server grants an item for this unit.</param>
    public void ClickRewardAd(AdUnit inAdUnit, Action<bool>? inUICallback, Action<bool>? inEndCallback, bool isRewardItem)
    {
        GameManager.Get().PlayClick_Default();
        ShowRewardedAd(inAdUnit, isEarned =>
        {
            if (isEarned)
                Debug.Log("Success Rewarded ad");
            else
                GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Alert_VideoAD_NotReady"));
            if (isEarned && isRewardItem)
                GetRewardItem(inAdUnit, inUICallback, inEndCallback);
            else
                inEndCallback?.Invoke(isEarned);
        });
    }
}
