/*
 * Shows the album's pictures on one tab and the player's tasks of the day or week on the others.
 * Refresh reads the selected tab and fills the matching table. A picture opens Popup_Collection; a
 * task cell offers a claim or, once claimed, its title, which Wear sends to the server as the use
 * of an item.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>
/// The player's album: all pictures at a glance, and what was done today and this week. Titles that it has brought can be put on here.
/// </summary>
public sealed class Popup_Collection_List : AchievementPopup
{
    /// <summary>
    /// Compared with tab.selected; any other tab counts as the week.
    /// </summary>
    private const int Collections = 0,
        Daily = 1;

    public UITabBar tab = null!;
    public UITableView tableCollections = null!,
        tableAchievements = null!;

    public override void Refresh()
    {
        tableAchievements.SetActive(tab.selected != Collections);
        if (tab.selected == Collections)
            ShowCollections();
        else
            ShowAchievements(tab.selected == Daily ? ResourceAchievement.Type.DAILY : ResourceAchievement.Type.WEEKLY);
    }

    public void RefreshCell(GameObject rowObject, ResourceAchievement data, TAchievement? tach)
    {
        var cell = rowObject.GetComponent<Cell_Achievement>()!;
        // Show comes first: it stores the row and record that both offers read, and hides the
        // buttons that they may bring back.
        cell.Show(data, tach, "{0}/{1}");
        // Here an unfinished task has no button at all, where Popup_Achievements shows it
        // disabled.
        cell.OfferClaim(Claim, isGreyUntilDue: false);
        cell.OfferTitle(Wear);
    }

    /// <summary>This list waits for the server's new record.</summary>
    protected override void HandleClaimed() { }

    protected override void OnCreate()
    {
        base.OnCreate();
        tab.onChanged.Add(Refresh);
    }

    private void Open(ResourceItem frame)
    {
        PlayClick();
        GameManager.Get().ShowPopup<Popup_Collection>().Initialize(frame.id);
    }

    private void ShowCollections()
    {
        var frames = ResourceManager.Get().GetItemsByType(ResourceItem.Type.FRAME).Where(static frame => frame.visible).ToArray();
        tableCollections.Initialize(
            frames.Length,
            (row, cell) => cell.GetComponent<Cell_AlbumPicture>()!.Show(frames[row]),
            row => Open(frames[row])
        );
    }

    private void ShowAchievements(ResourceAchievement.Type type)
    {
        // The list starts from the player's records, so a task without a record is missing here.
        // OfType drops records whose row is unknown.
        var rows = (MyPlayer.Get()?.achievements ?? [])
            .Select(static record => ResourceAchievement.Get(record.id))
            .OfType<ResourceAchievement>()
            .Where(row => row.visible && row.type == type)
            .ToArray();
        tableAchievements.Initialize(rows.Length, (row, cell) => RefreshCell(cell, rows[row], AchievementList.RecordOf(rows[row])));
    }

    /// <summary>Puts a title on, or takes it off, and shows the player's figure with it.</summary>
    private void Wear(ResourceItem title)
    {
        PlayClick();
        // The request needs the id of the player's own item, not that of the title's row. The
        // search leaves out the checks of end and count; without such an item nothing is sent.
        if (MyPlayer.Get()?.GetItemByDataID(title.id, checkUntilAt: false, checkCount: false) is not { } item)
            return;
        WorldClient
            .Get()
            .Ask<UseCashItem.Result>(new UseCashItem { itemID = item.id }, onEnd: () =>
            {
                // The answer may come after the popup is gone, and its cells must not be touched
                // then.
                if (!this.IsAlive())
                    return;
                Refresh();
                Hide(null);
            });
    }
}
