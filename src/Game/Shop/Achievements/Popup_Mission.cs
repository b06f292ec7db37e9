/*
 * Lists the missions of the selected tab and counts down to that tab's reset. Initialize asks for
 * the premium service info, and its callback hooks Refresh to the tab bar and fills the table;
 * achievement events refresh it later while the popup is open. Claims go through one RewardClaim,
 * which also needs the pause events to finish those that open a web page. OnUpdate keeps the
 * countdown.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>The daily and the weekly missions, and the time until they are reset.</summary>
public sealed class Popup_Mission : UIPopup_Base
{
    private const int Daily = 0,
        Weekly = 1;

    public UITabBar tabBar = null!;
    public UITableView table = null!;
    public Text refreshTime = null!;

    private DateTime dailytime,
        weektime;
    private TimeSpan refreshtimer;
    private long _shownMinutes;

    /// <summary>
    /// Created on first use because it needs this. It must stay the same instance, since it
    /// remembers the visited achievement between Claim and HandlePause.
    /// </summary>
    private RewardClaim Rewards => field ??= new RewardClaim(this, Refresh);

    public override void Initialize()
    {
        base.Initialize();
        // Clearing first keeps a repeated Initialize from stacking handlers.
        tabBar.onChanged.Clear();
        MyPlayer
            .Get()
            ?.RequestPremiumServiceInfo(() =>
            {
                tabBar.onChanged.Add(Refresh);
                Refresh();
            });
        SetResetTimes();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_ACHIEVEMENT_UPDATED && GameManager.Get().IsOpen(this))
            Refresh();
    }

    public override void Refresh()
    {
        if (MyPlayer.Get() is not { } player)
            return;
        var missions = MissionsOf(tabBar.selected);
        table.Initialize(missions.Count, (row, cell) =>
            cell.GetComponent<Popup_Mission_Cell>()?.Refresh(missions[row], player.GetAchievement(missions[row].id), OnRewardData)
        );
        foreach (var tab in (ReadOnlySpan<int>)[Daily, Weekly])
            tabBar.BadgeActive(tab, MissionsOf(tab).Exists(AchievementList.IsClaimable));
    }

    public void OnRewardData(ResourceAchievement data) => Rewards.Claim(data);

    protected override void OnApplicationPause(bool paused) => Rewards.HandlePause(paused);

    protected override void OnUpdate()
    {
        // This tests the value of the previous frame: once a deadline has passed, one frame ends
        // early below, and the next one moves both deadlines on.
        if (refreshtimer < TimeSpan.Zero)
            SetResetTimes();
        refreshtimer = (tabBar.selected == Daily ? dailytime : weektime) - WorldClient.Get().serverDateTime;
        var minutes = (long)refreshtimer.TotalMinutes;
        // The text is only rewritten when the whole minute changes. The cast cuts towards zero, so
        // -0.5 minutes also gives 0 and the sign needs its own test.
        if (minutes == _shownMinutes || refreshtimer < TimeSpan.Zero)
            return;
        _shownMinutes = minutes;
        refreshTime.Text = $"{Utility.TimeSpainToTimeText(refreshtimer)} {LocalizerUtility.L("Reset_Timer")}";
    }

    private static List<ResourceAchievement> MissionsOf(int tab) =>
        AchievementList.Of(row =>
            row.visible
            && row.type switch
            {
                ResourceAchievement.Type.DAILY or ResourceAchievement.Type.SUMMER_EVENT => tab == Daily,
                ResourceAchievement.Type.WEEKLY => tab == Weekly,
                _ => false,
            }
        );

    /// <summary>By the server's date, like the countdown: the device's clock may be wrong by days.</summary>
    private void SetResetTimes()
    {
        var now = WorldClient.Get().serverDateTime;
        dailytime = now.Date.AddDays(1);
        weektime = Utility.StartOfWeek(now, DayOfWeek.Monday).AddDays(7);
        // No countdown that gets shown has -1 minutes, so the next one is written for certain.
        _shownMinutes = -1;
    }
}
