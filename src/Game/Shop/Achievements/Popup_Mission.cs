using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>What there is to do today and this week, and how long there is time for it.</summary>
public sealed class Popup_Mission : UIPopup_Base
{
    private const int Daily = 0,
        Weekly = 1;

    public UITabBar tabBar = null!;
    public UITableView table = null!;
    public Text refreshTime = null!;
    public AchievementClaims claims = null!;

    private DateTime Reset =>
        WorldClient.Get().serverDateTime is var now && tabBar.selected == Weekly
            ? Utility.StartOfWeek(now, DayOfWeek.Monday).AddDays(7)
            : now.Date.AddDays(1);

    public override void Initialize()
    {
        base.Initialize();
        Refresh();
    }

    public override void Refresh()
    {
        var missions = AchievementList.Of(row =>
            row.visible
            && (
                tabBar.selected == Weekly
                    ? row.type == ResourceAchievement.Type.WEEKLY
                    : row.type is ResourceAchievement.Type.DAILY or ResourceAchievement.Type.SUMMER_EVENT
            )
        );
        table.Initialize(missions.Count, (row, cell) => cell.GetComponent<Cell_Achievement>()!.Show(missions[row], claims.Claim));
        tabBar.BadgeActive(Daily, IsWaiting(ResourceAchievement.Type.DAILY));
        tabBar.BadgeActive(Weekly, IsWaiting(ResourceAchievement.Type.WEEKLY));
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_ACHIEVEMENT_UPDATED && GameManager.Get().IsOpen(this))
            Refresh();
    }

    /// <summary>To the pictures, which grow with each thing that was done.</summary>
    public void OnFrames()
    {
        GameManager.Get().PlayClick_Default();
        Hide();
        GameManager.Get().ShowPopup<Popup_Achievements>().tabBar.defaultPage = Popup_Achievements.Frames;
    }

    public void OnCollections()
    {
        GameManager.Get().PlayClick_Default();
        Hide();
        GameManager.Get().ShowPopup<Popup_Collection_List>();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        tabBar.onChanged.Add(Refresh);
        claims.Answered.Add(Refresh);
    }

    protected override void OnUpdate() =>
        refreshTime.Text = $"{Utility.TimeSpainToTimeText(Reset - WorldClient.Get().serverDateTime)} {LocalizerUtility.L("Reset_Timer")}";

    private static bool IsWaiting(ResourceAchievement.Type type) =>
        AchievementList.Of(row => row.type == type).Exists(AchievementList.IsClaimable);
}
