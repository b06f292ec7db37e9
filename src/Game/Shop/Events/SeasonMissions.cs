namespace Hubbub.Game.Shop;

/// <summary>A season's missions, and a final reward that opens when enough of theirs were claimed.</summary>
public abstract class SeasonMissions : SeasonPage
{
    public UITableView table = null!;

    /// <summary>Shows what the final reward is.</summary>
    public Cell_Achievement cellFinal = null!;

    /// <summary>Covers the button of the final reward.</summary>
    public GameObject rewardBlock = null!;

    /// <summary>The sign on that cover: the final reward is still to come, or the player has it.</summary>
    public GameObject objLocked = null!,
        objTaken = null!;

    protected abstract ResourceAchievement.Type MissionType { get; }
    protected abstract ResourceAchievement.Type FinalType { get; }
    protected abstract int ClaimsForFinal { get; }
    protected abstract bool IsNumbered { get; }

    public override void Refresh()
    {
        if (MyPlayer.Get() == null)
            return;
        var missions = AchievementList.Of(row => row.type == MissionType);
        var final = AchievementList.Of(row => row.type == FinalType).FirstOrDefault();
        var isTaken = final != null && AchievementList.IsCollected(final);
        rewardBlock.SetActive(final == null || isTaken || missions.Count(AchievementList.IsCollected) < ClaimsForFinal);
        objLocked.SetActive(!isTaken);
        objTaken.SetActive(isTaken);
        cellFinal.SetActive(final != null);
        if (final != null)
            cellFinal.ShowAsEventMission(final, AchievementList.RecordOf(final));
        table.Initialize(missions.Count, (index, cell) =>
            RefreshCell(cell, missions[index], AchievementList.RecordOf(missions[index]), index)
        );
    }

    public void RefreshCell(GameObject cell, ResourceAchievement row, TAchievement? record, int index)
    {
        var view = cell.GetComponent<Cell_Achievement>()!;
        view.ShowAsEventMission(row, record, IsNumbered ? index + 1 : null);
        view.OfferClaim(Claim);
    }
}
