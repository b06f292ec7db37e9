/*
 * Offers two rewards that are requested from the server after a video has been watched. Refresh
 * decides from the player's items and the server's clock which offers to show. A click goes
 * through Watch, which plays the video, asks for the item and then reloads the table kept from the
 * last Refresh.
 */
using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Lobby;

/// <summary>The rewards for watching a video: a boost that runs out, and a bonus once a day during hot time.</summary>
[Rectangle]
public sealed class Tab_Rooms_Cell_VideoAD : Component
{
    public GameObject panelBiggerStone = null!,
        panelHottimeReward = null!,
        objWatchBiggerStone = null!;
    public TextTimeLeft txtTimeLeft = null!;

    private UIMultiSectionTableView? _tableRooms;

    public void Refresh(UIMultiSectionTableView tableRooms)
    {
        _tableRooms = tableRooms;
        if (MyPlayer.Get() is not { } player)
            return;
        var stone = player.GetItemByDataID(ItemIDs.BIGGER_STONE, checkUntilAt: true, checkCount: true);
        txtTimeLeft.targetTimeAt = stone?.untilAt ?? 0;
        objWatchBiggerStone.SetActive(stone == null || WorldClient.Get().serverTime > stone.untilAt);
        panelHottimeReward.SetActive(GameData.Get().IsHotTimeNow() && !HadHottimeReward(player));
    }

    public void OnClickToBiggerStone() => Watch(ItemIDs.BIGGER_STONE, "bigger_stone", static () =>
        {
            Utility.SetDouble(Constants.Key.LAST_GOT_VIDEO_AD_REWARD, WorldClient.Get().serverTime);
            Preferences.Flush();
        });

    public void OnClickToHottimeReward() => Watch(ItemIDs.GET_HOTTIME_REWARD, "get_hottime_reward", granted: null);

    private void Watch(int itemID, string label, Action? granted)
    {
        MopubController.Instance.ShowRewardVideo(isWatched =>
        {
            if (!isWatched)
                return;
            PlatformManager.Get().SendAdViewEventLog("reward");
            WorldClient
                .Get()
                .Ask<BuyCashItem.Result>(
                    new BuyCashItem { itemID = itemID },
                    _ =>
                    {
                        // Runs before the reload, so the time of the boost is already stored when
                        // the table is filled anew.
                        granted?.Invoke();
                        // The table may have been destroyed while the video ran or the answer was
                        // on its way.
                        _tableRooms.OrNull()?.ReloadData();
                    },
                    withLoading: true
                );
        });
        // Logged for each click, whatever becomes of the video; the log in the callback needs a
        // watched one.
        PlatformManager.Get().LogEvent("watch_ad", "lobby", label, 0);
    }

    /// <summary>
    /// Compares days by the server's clock; without the item the left side is null, and the bonus
    /// counts as not had.
    /// </summary>
    private static bool HadHottimeReward(MyPlayer player) =>
        player.GetItemByDataID(ItemIDs.GET_HOTTIME_REWARD, checkUntilAt: true, checkCount: true)?.param1
        == Utility.GetDate(WorldClient.Get().serverDateTime);
}
