using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>The player's album: all pictures at a glance, and what he did today and this week. Titles that he got for it can be put on here.</summary>
public sealed class Popup_Collection_List : UIPopup
{
    private const int Collections = 0,
        Daily = 1;

    public UITabBar tab = null!;
    public UITableView tableCollections = null!,
        tableAchievements = null!;
    public AchievementClaims claims = null!;

    public override void Refresh()
    {
        tableAchievements.SetActive(tab.selected != Collections);
        if (tab.selected == Collections)
            ShowCollections();
        else
            ShowAchievements(tab.selected == Daily ? ResourceAchievement.Type.DAILY : ResourceAchievement.Type.WEEKLY);
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_ACHIEVEMENT_UPDATED)
            Refresh();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        tab.onChanged.Add(Refresh);
    }

    private static void Open(ResourceItem frame)
    {
        GameManager.Get().PlayClick_Default();
        GameManager.Get().ShowPopup<Popup_Collection>().Initialize(frame.id);
    }

    private void ShowCollections()
    {
        var frames = ResourceManager.Get().GetItemsByType(ResourceItem.Type.FRAME).Where(static frame => frame.visible).ToArray();
        tableCollections.Initialize(
            frames.Length,
            (row, cell) =>
            {
                var (frame, state) = (frames[row], FrameState.Of(frames[row]));
                cell.GetComponentInChildren<FramePicture>()!.Show(frame, state, selected: -1);
                cell.Get<Text>("Name")!.Text = frame.name;
                cell.Get<Text>("Desc")!.Text = frame.desc;
                cell.Get<Text>("Pieces")!.Text = $"{state.Done} / {state.Total}";
                cell.Get<Bar>("Progress")!.Value = state.Done / (float)Math.Max(state.Total, 1);
            },
            row => Open(frames[row])
        );
    }

    private void ShowAchievements(ResourceAchievement.Type type)
    {
        var rows = AchievementList.Of(row => row.visible && row.type == type);
        tableAchievements.Initialize(rows.Count, (row, cell) =>
            cell.GetComponent<Cell_Achievement>()!.Show(rows[row], claims.Claim, wear: Wear)
        );
    }

    /// <summary>Puts a title on, or takes it off, and lets the player see himself with it.</summary>
    private void Wear(ResourceItem title)
    {
        GameManager.Get().PlayClick_Default();
        if (MyPlayer.Get()?.GetItemByDataID(title.id, checkUntilAt: true, checkCount: true) is not { } item)
            return;
        WorldClient
            .Get()
            .SendPacket(new UseCashItem { itemID = item.id }, reply =>
            {
                if (reply?.Get<UseCashItem.Result>() is { } result && GameManager.Get().HandleCommonStatus(result) && this.IsAlive())
                    Hide(null);
            });
    }
}
