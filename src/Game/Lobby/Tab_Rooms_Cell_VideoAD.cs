using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>What a video brings before a match: stones that grow for a day, and gold once in the hours when the town is full.</summary>
[Rectangle]
public sealed class Tab_Rooms_Cell_VideoAD : EventBehaviour
{
    public GameObject panelBiggerStone = null!,
        panelHottimeReward = null!;
    public Button btBiggerStone = null!;

    /// <summary>How long the stones still grow.</summary>
    public TextTimeLeft time = null!;

    public override void Refresh()
    {
        var player = MyPlayer.Get();
        GameObject.SetActive(player != null && AdvertisementManager.Get().hasVideos);
        if (player == null)
            return;
        var stone = player.GetItemByDataID(ItemIDs.BIGGER_STONE, checkUntilAt: true, checkCount: true);
        time.targetTimeAt = stone?.untilAt ?? 0;
        btBiggerStone.GameObject.SetActive(stone == null);
        panelHottimeReward.SetActive(GameData.Get().IsHotTimeNow() && !HadHottimeReward(player));
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.LOBBY_REFRESH_ROOMS or GameEventType.MY_PLAYER_UPDATED)
            Refresh();
    }

    public void OnClickToBiggerStone() => Watch(ItemIDs.BIGGER_STONE, "bigger_stone", static () =>
        {
            Utility.SetDouble(Constants.Key.LAST_GOT_VIDEO_AD_REWARD, WorldClient.Get().serverTime);
            Preferences.Flush();
        });

    public void OnClickToHottimeReward() => Watch(ItemIDs.GET_HOTTIME_REWARD, "get_hottime_reward", granted: null);

    private static void Watch(int itemID, string label, Action? granted)
    {
        MopubController.Instance.ShowRewardVideo(isWatched =>
        {
            if (!isWatched)
                return;
            PlatformManager.Get().SendAdViewEventLog("reward");
            WorldClient.Get().Ask<BuyCashItem.Result>(new BuyCashItem { itemID = itemID }, _ => granted?.Invoke(), withLoading: true);
        });
        PlatformManager.Get().LogEvent("watch_ad", "lobby", label, 0);
    }

    private static bool HadHottimeReward(MyPlayer player) =>
        player.GetItemByDataID(ItemIDs.GET_HOTTIME_REWARD, checkUntilAt: true, checkCount: true)?.param1
        == Utility.GetDate(WorldClient.Get().serverDateTime);
}
