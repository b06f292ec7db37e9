namespace Hubbub.Game.Items;

// The items that videos bring.
public sealed partial class AdvertisementManager
{
    /// <summary>Whether the player can have the item that a video brings, which is on offer again when its time is over.</summary>
    /// <param name="inPerioditem">Shows how long that is.</param>
    public bool AvaiableAdRewardItem(AdUnit inAdUnit, Perioditem? inPerioditem)
    {
        if (RewardOf(inAdUnit) is not { buyable: true } reward)
            return false;
        if (MyPlayer.Get()?.GetItemByDataID(reward.id, checkUntilAt: false, checkCount: false) is not { } owned)
            return true;
        var isRunning = Perioditem.IsRunning(owned);
        if (isRunning)
            inPerioditem?.SetItemId(reward.id);
        else
            inPerioditem?.Timer.SetActive(false);
        return !isRunning;
    }

    /// <summary>Claims the reward of a video that was watched.</summary>
    public void GetRewardItem(AdUnit inAdUnit, Action<bool>? inUICallback, Action<bool>? inEndCallback)
    {
        if (RewardOf(inAdUnit) is not { } reward)
        {
            Log.Warning($"No reward is set for {inAdUnit}.");
            inEndCallback?.Invoke(false);
            return;
        }
        var claim = new BuyCashItem { itemID = reward.id, adUnitID = (int)inAdUnit };
        WorldClient.Get().Ask<BuyCashItem.Result>(claim, withLoading: true, judge: Judge.None, onReply: Finish);

        void Finish(BuyCashItem.Result? result)
        {
            var isGranted = result != null && HandleBuyCashItemResult(result, playGreat: false, reward, inUICallback);
            inEndCallback?.Invoke(isGranted);
            if (isGranted)
                PlatformManager.Get().LogEvent("shop", "ad_reward_item", "", reward.id);
        }
    }

    /// <summary>Shows what came of a claim, after the reward's cut-scene if it has one, and says whether it was granted.</summary>
    /// <param name="playGreat">Makes no difference: the granted items' grades choose the cut-scene.</param>
    public static bool HandleBuyCashItemResult(BuyCashItem.Result l, bool playGreat, ResourceItem resItem, Action<bool>? inUICallback)
    {
        if (l.status == StatusCode.DUPLICATED_REQUEST)
            return false;
        GameManager.Get().HideLoading();
        if (!GameManager.Get().HandleCommonStatus(l))
            return false;
        inUICallback?.Invoke(true);
        if (l.addItems.Count == 0 || resItem.ContainsTag(Tag.SKIP_REWARD_POPUP))
            return true;
        if (Cinematic_Reward.Spawn(resItem, CheckUniqeItem(l)) is { } cinematic)
            cinematic.Initialize(() => OnBuyCashItemResult(l.addItems, cinematic));
        else
            Popup_ItemReward.Open(l.addItems);
        return true;
    }

    /// <summary>Something better than the common grades came out.</summary>
    public static bool CheckUniqeItem(BuyCashItem.Result l) => Popup_BuyItem.CheckUniqeItem(l);

    /// <summary>Uncovers the items, over the cut-scene if there is one. A video's reward never offers another turn.</summary>
    public static void OnBuyCashItemResult(List<TItem> items, Cinematic_Reward? cinematic) =>
        Popup_ItemReward.OpenOver(cinematic, items, isAdReward: true);

    private static ResourceItem? RewardOf(AdUnit unit) =>
        GameData.Get().GetIntArray("Advertisement_Reward_Id") is { } ids && (uint)unit < ids.Length
            ? ResourceItem.Get(ids[(int)unit])
            : null;
}
