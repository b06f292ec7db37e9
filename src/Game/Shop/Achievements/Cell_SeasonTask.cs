using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>One of the tasks that bring the next pieces of a season's picture.</summary>
public sealed class Cell_SeasonTask : UICell
{
    public Text txtName = null!,
        txtProgress = null!;
    public GameObject objDone = null!;

    public void Show(ResourceAchievement task)
    {
        var record = AchievementList.RecordOf(task);
        txtName.Text = task.name;
        txtProgress.Text = $"({Utility.ToMoneyNum(record?.param1 ?? 0)} / {Utility.ToMoneyNum(task.completeParam1)})";
        objDone.SetActive(record is { state: >= ResourceAchievement.State.COMPLETED });
    }
}
