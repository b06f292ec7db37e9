/*
 * Offers gold for the videos of one server day, a step for each. The count sits in param1 of a bag
 * entry that is valid until its untilAt, and the rewards come from the box named in the tuning
 * values; Refresh joins the two into cells and a button. OnClaim shows a video and then asks the
 * server for the reward. Nothing is counted here, so the cells move on when a player or day event
 * calls Refresh.
 */
using System.Globalization;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>Gold for watching videos, a little more for each of the day. Only where there are any.</summary>
[Rectangle]
public sealed class Panel_Ad_FreeGolds : EventBehaviour
{
    private const string Settings = "Ad_FreeGolds";

    /// <summary>The first video comes first.</summary>
    public Cell_EventDay?[] cells = [];

    /// <summary>The time until the first one comes again.</summary>
    public Text refreshTime = null!;

    public Button btnClaim = null!;

    /// <summary>
    /// An entry past its untilAt is treated as none, so an old count falls back to 0 without being
    /// cleared.
    /// </summary>
    private static TItem? Watched =>
        MyPlayer.Get()?.GetItemByDataID(ItemIDs.AD_FREEGOLDS, checkUntilAt: false, checkCount: false) is { } watched
        && WorldClient.Get().serverTime <= watched.untilAt
            ? watched
            : null;

    /// <summary>
    /// A missing setting, an unreadable number or an unknown box gives an empty list, which hides
    /// the cells and disables the button.
    /// </summary>
    private static IReadOnlyList<ResourceItem.AddItem> Rewards =>
        int.TryParse(GameData.Get().GetDict(Settings)?.GetValueOrDefault("Reward"), CultureInfo.InvariantCulture, out var id)
            ? ResourceItem.Get(id)?.addItems ?? []
            : [];

    public static bool IsActive() => AdvertisementManager.Get().hasVideos && Popup_Events.IsActive(Settings);

    /// <summary>How many were watched today.</summary>
    public static int CurrentIndex() => Watched?.param1 ?? 0;

    public static bool HasNew() => IsActive() && MyPlayer.Get() != null && CurrentIndex() < Rewards.Count;

    public override void Refresh()
    {
        var (rewards, current) = (Rewards, CurrentIndex());
        foreach (var (i, cell) in cells.Index())
        {
            cell.SetActive(i < rewards.Count);
            if (cell == null || i >= rewards.Count)
                continue;
            cell.Show($"{i + 1}", rewards[i]);
            // With 2 watched, cells 0 and 1 are taken, cell 2 is open and the later ones are
            // neither.
            cell.Mark(i < current, i == current);
        }
        btnClaim.Interactable = HasNew();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.MY_PLAYER_UPDATED or GameEventType.CHANGE_DAY)
            Refresh();
    }

    public void OnClaim() =>
        AdvertisementManager
            .Get()
            .ClickRewardAd(
                AdUnit.Ad_FreeGolds_1 + CurrentIndex(),
                null,
                static isEarned =>
                {
                    if (isEarned)
                        Popup_Events.Receive(Constants.EventType.AD_FREEGOLDS, isAd: true);
                },
                isRewardItem: false
            );

    protected override void OnUpdate()
    {
        var now = WorldClient.Get().serverDateTime;
        refreshTime.Text = $"{Utility.TimeSpainToTimeText(now.Date.AddDays(1) - now)} {LocalizerUtility.L("Reset_Timer")}";
    }
}
