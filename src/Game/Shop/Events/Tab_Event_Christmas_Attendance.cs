namespace Hubbub.Game.Shop;

/// <summary>A reward for each day on which the player signs in at Christmas. The page claims the first one that is due by itself.</summary>
public sealed class Tab_Event_Christmas_Attendance : SeasonPage
{
    /// <summary>The first day comes first.</summary>
    public Cell_EventDay?[] cells = [];

    /// <summary>The page has made its one claim.</summary>
    private bool isReward;

    protected override int FinalID => HalloweenFinalID;

    public override void Refresh()
    {
        if (MyPlayer.Get() == null)
            return;
        var days = AchievementList
            .Of(static row => row.type == ResourceAchievement.Type.CHRISTMAS_DAILY_EVENT)
            .OrderBy(static row => row.id)
            .ToArray();
        foreach (var (i, cell) in cells.Index())
        {
            cell.SetActive(i < days.Length);
            if (cell == null || i >= days.Length)
                continue;
            cell.txtDay.Text = LocalizerUtility.L("Day_N_F", i + 1);
            RefreshCell(cell, days[i], AchievementList.RecordOf(days[i]));
        }
    }

    public void RefreshCell(Cell_EventDay cell, ResourceAchievement row, TAchievement? record)
    {
        var reward = row.addItems.GetSafe(0);
        var item = reward == null ? null : ResourceItem.Get(reward.id);
        cell.imgItem.Sprite = item?.sprite;
        cell.txtItem.Text = reward == null ? "" : $"{item?.name} x {Utility.ToMoneyNum(reward.count)}";
        cell.objDays.SetActive(false);
        var isDue = AchievementList.IsClaimable(row, record);
        cell.Mark(isTaken: record is { state: > ResourceAchievement.State.COMPLETED }, isDue);
        if (!isDue || isReward)
            return;
        isReward = true;
        Claim(row);
    }
}
