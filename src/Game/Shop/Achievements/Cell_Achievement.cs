using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>A task: how far it is, what it brings, and the key to collect that.</summary>
public sealed class Cell_Achievement : UICell
{
    public Image imgIcon = null!;
    public Text txtName = null!,
        txtDesc = null!,
        txtStatus = null!;
    public Bar barProgress = null!;
    public Cell_Reward?[] rewards = [];

    /// <summary>Collects; once that is done, the tick stands there.</summary>
    public Button btComplete = null!;

    public GameObject objCompleted = null!;

    /// <summary>Puts on the title that the task brought, where the screen offers that.</summary>
    public Button btEquip = null!;

    /// <summary>In a list from which one can be chosen.</summary>
    public GameObject? objSelected;

    /// <summary>For tasks without a picture of their own.</summary>
    public Sprite? spriteDefault;

    public void Show(ResourceAchievement row, Action<ResourceAchievement> claim, bool isSelected = false, Action<ResourceItem>? wear = null)
    {
        objSelected?.SetActive(isSelected);
        var record = AchievementList.RecordOf(row);
        var done = Math.Min(record?.param1 ?? 0, row.completeParam1);
        imgIcon.Sprite = row.sprite.Get() ?? spriteDefault;
        txtName.Text = row.name;
        txtName.SetActive(row.name != "");
        txtDesc.Text = row.desc;
        txtStatus.Text =
            record is { state: >= ResourceAchievement.State.COMPLETED } ? LocalizerUtility.L($"ResourceAchievement_State_{record.state}")
            : row.completeParam1 > 0 ? $"{Utility.ToMoneyNum(done)} / {Utility.ToMoneyNum(row.completeParam1)}"
            : "";
        barProgress.Value =
            record is { state: >= ResourceAchievement.State.COMPLETED } ? 1
            : row.completeParam1 > 0 ? done / (float)row.completeParam1
            : 0;
        foreach (var (i, reward) in rewards.Index())
            reward?.Show(row.addItems.GetSafe(i));

        var isCollected = AchievementList.IsCollected(row);
        var title =
            wear != null && isCollected && ResourceItem.Get(row.addItems.GetSafe(0)?.id ?? 0) is { type: ResourceItem.Type.TITLE } first
                ? first
                : null;
        btEquip.SetActive(title != null);
        btEquip.SetOnClick(() => wear!(title!));
        objCompleted.SetActive(isCollected && title == null);
        btComplete.SetActive(!isCollected);
        btComplete.Interactable = AchievementList.IsClaimable(row);
        btComplete.SetOnClick(() => claim(row));
    }

    /// <summary>An avatar who stays when the player has been him on enough days.</summary>
    public void Show(Sprite? avatar, string name, int days, int goal, bool isKept, Action keep)
    {
        objSelected?.SetActive(false);
        imgIcon.Sprite = avatar;
        txtName.Text = name;
        txtDesc.Text = LocalizerUtility.L(isKept ? "Price_Infinite" : "Event_InfiniteAvatars_Desc_F", days, goal);
        txtStatus.Text = "";
        barProgress.Value = Math.Min(1, days / (float)Math.Max(goal, 1));
        foreach (var reward in rewards)
            reward?.Show(null);
        btEquip.SetActive(false);
        objCompleted.SetActive(isKept);
        btComplete.SetActive(!isKept);
        btComplete.Interactable = days >= goal;
        btComplete.SetOnClick(keep);
    }
}
