/*
 * Shows the achievements of the type in missions as a table, and the first one of the type in
 * finals in a cell of its own. Both kinds are collected through claims. The whole view is rebuilt
 * on enable and on MY_ACHIEVEMENT_UPDATED, the latter only while it is active.
 */
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Shop;

/// <summary>The tasks of an event. Who has done enough of them has one more reward, which stands below.</summary>
[Rectangle]
public sealed class Tab_Event_Season : EventBehaviour
{
    public ResourceAchievement.Type missions,
        finals;
    public AchievementClaims claims = null!;
    public UITableView table = null!;
    public Cell_Achievement final = null!;

    /// <summary>Something waits to be collected.</summary>
    public static bool HasNew(ResourceAchievement.Type missions, ResourceAchievement.Type finals) =>
        AchievementList.Of(row => row.type == missions || row.type == finals).Exists(AchievementList.IsClaimable);

    public override void Refresh()
    {
        var rows = AchievementList.Of(row => row.type == missions);
        table.Initialize(rows.Count, (row, cell) => cell.GetComponent<Cell_Achievement>()!.Show(rows[row], claims.Claim));
        var last = AchievementList.Of(row => row.type == finals).FirstOrDefault();
        // With no row of the final type the cell is hidden and not filled.
        final.SetActive(last != null);
        if (last != null)
            final.Show(last, claims.Claim);
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_ACHIEVEMENT_UPDATED && this.IsActive())
            Refresh();
    }

    protected override void OnEnable() => Refresh();
}
