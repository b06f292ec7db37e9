using Hubbub.Engine.Templates;

namespace Hubbub.Game.Shop;

/// <summary>A present for each day on which the player comes in during an event. Today's opens by itself.</summary>
[Rectangle]
public sealed class Tab_Event_Christmas_Attendance : EventBehaviour
{
    public AchievementClaims claims = null!;

    /// <summary>The first day comes first.</summary>
    public Cell_EventDay?[] cells = [];

    /// <summary>It did that already: one present at a time.</summary>
    private bool isReward;

    private static List<ResourceAchievement> Days =>
        [.. AchievementList.Of(static row => row.type == ResourceAchievement.Type.CHRISTMAS_DAILY_EVENT).OrderBy(static row => row.id)];

    public static bool HasNew => Days.Exists(AchievementList.IsClaimable);

    public override void Refresh()
    {
        var days = Days;
        foreach (var (i, cell) in cells.Index())
        {
            cell.SetActive(i < days.Count);
            if (i >= days.Count || days[i].addItems is not [var present, ..])
                continue;
            cell?.Show(LocalizerUtility.L("Day_N_F", i + 1), present);
            cell?.Mark(AchievementList.IsCollected(days[i]), AchievementList.IsClaimable(days[i]));
        }
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_ACHIEVEMENT_UPDATED && this.IsActive())
            Refresh();
    }

    protected override void OnEnable()
    {
        Refresh();
        if (isReward || Days.Find(AchievementList.IsClaimable) is not { } today)
            return;
        isReward = true;
        claims.Claim(today);
    }
}
