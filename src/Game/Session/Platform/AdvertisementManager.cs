using Hubbub.Engine.Audio;

namespace Hubbub.Game.Session;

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
    Bigger_Stone,
    Hottime_Reward,
}

/// <summary>Shows videos that players watch for a reward, and claims it. Whoever asks always gets an answer.</summary>
public sealed class AdvertisementManager
{
    private static readonly HostLocal<AdvertisementManager> Singleton = new(() => new AdvertisementManager());

    private AdvertisementManager() { }

    /// <summary>A video runs whose end the match waits for.</summary>
    public bool isShowAd { get; set; }

    /// <summary>Without any, nobody is offered one.</summary>
    public bool hasVideos => OutsideServices.RewardedAds != null;

    public static AdvertisementManager Get() => Singleton.Value;

    /// <summary>Loads the videos ahead; the tables must be there.</summary>
    public void Init() => OutsideServices.RewardedAds?.Load(GameData.Get().GetStringArray("Advertisement_Id_AOS") ?? []);

    /// <param name="done">Hears whether the player earned the reward; at once when there is no video.</param>
    public void ShowRewardedAd(AdUnit unit, Action<bool> done)
    {
        var id = GameData.Get().GetStringArray("Advertisement_Id_AOS")?.ElementAtOrDefault((int)unit);
        if (id != null && OutsideServices.RewardedAds is { } ads && ads.IsReady(id))
            ads.Show(id, done);
        else
        {
            GameFront.Current?.ShowAlert(LocalizerUtility.L("Alert_VideoAD_NotReady"));
            done(false);
        }
    }

    /// <summary>Whether the player can have the item that a video brings, which he can have again when its time is over.</summary>
    /// <param name="perioditem">Shows how long that is.</param>
    public bool AvaiableAdRewardItem(AdUnit unit, Perioditem? perioditem)
    {
        var id = GameData.Get().GetIntArray("Advertisement_Reward_Id").GetSafe((int)unit);
        if (!hasVideos || ResourceItem.Get(id) is not { buyable: true })
            return false;
        perioditem?.SetItemId(id);
        return MyPlayer.Get()?.GetItemByDataID(id, checkUntilAt: false, checkCount: false) is not { } had
            || WorldClient.Get().serverTime > had.untilAt;
    }

    /// <summary>Shows a video and then the item that it brings.</summary>
    public void ClickRewardItem(AdUnit unit) =>
        ClickRewardAd(unit, static result => Popup_BuyItem.HandleBuyCashItemResult(result), done: null, isRewardItem: true);

    /// <summary>What the button under a video's picture does.</summary>
    /// <param name="rewarded">Gets the granted reward, for a screen that shows it.</param>
    /// <param name="done">Hears at the end whether all went well.</param>
    /// <param name="isRewardItem">The server grants an item for this unit.</param>
    public void ClickRewardAd(AdUnit unit, Action<BuyCashItem.Result>? rewarded, Action<bool>? done, bool isRewardItem)
    {
        Sounds.Play("SFX_UI_Click_Default");
        ShowRewardedAd(unit, isEarned =>
        {
            if (isEarned && isRewardItem)
                ClaimReward(unit, rewarded, done);
            else
                done?.Invoke(isEarned);
        });
    }

    private static void ClaimReward(AdUnit unit, Action<BuyCashItem.Result>? rewarded, Action<bool>? done)
    {
        if (GameData.Get().GetIntArray("Advertisement_Reward_Id") is not { } rewards || (int)unit >= rewards.Length)
        {
            Log.Warning($"No reward is set for {unit}.");
            done?.Invoke(false);
            return;
        }
        var claim = new BuyCashItem { itemID = rewards[(int)unit], adUnitID = (int)unit };
        WorldClient
            .Get()
            .SendPacket(
                claim,
                reply =>
                {
                    var result = reply?.Get<BuyCashItem.Result>();
                    var isGranted = result is { status: >= 0 };
                    if (isGranted)
                        rewarded?.Invoke(result!);
                    else if (result is { status: not StatusCode.DUPLICATED_REQUEST, message: not "" })
                        GameFront.Current?.ShowAlert(result.message);
                    done?.Invoke(isGranted);
                },
                withLoading: true
            );
    }
}
