using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>An achievement with its progress and its rewards. The screen says which buttons it has.</summary>
public sealed class Cell_Achievement : UICell
{
    public Image imgIcon = null!;
    public Text txtIndex = null!,
        txtName = null!,
        txtDesc = null!,
        txtStatus = null!;
    public Bar barProgress = null!;
    public Cell_Reward?[] rewards = [];
    public Button btComplete = null!;

    /// <summary>Takes the place of the button once the reward is claimed.</summary>
    public GameObject objCompleted = null!;

    /// <summary>Puts on the title that was the reward.</summary>
    public Button btEquip = null!;

    /// <summary>For rows without a picture of their own.</summary>
    public Sprite? spriteDefault;

    private ResourceAchievement _row = null!;
    private TAchievement? _record;

    private bool IsTaken => _record is { state: > ResourceAchievement.State.COMPLETED };

    /// <summary>Fills the cell and hides its buttons.</summary>
    /// <param name="countFormat">Of the progress and its goal.</param>
    public void Show(ResourceAchievement row, TAchievement? record, string countFormat = "{0} / {1}")
    {
        _row = row;
        _record = record;
        imgIcon.Sprite = row.sprite.Get() ?? spriteDefault;
        txtName.Text = row.name;
        txtName.SetActive(row.name != "");
        txtDesc.Text = row.desc;
        txtDesc.SetActive(row.desc.TrimEnd('.', '。') != row.name); // a longer name has its room
        if (record is { state: >= ResourceAchievement.State.COMPLETED })
        {
            txtStatus.Text = LocalizerUtility.L($"ResourceAchievement_State_{record.state}");
            barProgress.Value = 1;
        }
        else
        {
            txtStatus.Text = row.completeParam1 > 0 ? Count(countFormat) : "";
            barProgress.Value = row.completeParam1 > 0 ? Math.Clamp((record?.param1 ?? 0) / (float)row.completeParam1, 0, 1) : 0;
        }
        foreach (var (i, reward) in rewards.Index())
            reward?.Show(row.addItems.GetSafe(i));
        objCompleted.SetActive(IsTaken);
        btComplete.SetActive(false);
        btEquip.SetActive(false);
    }

    /// <summary>The form of a seasonal event: no description, and always the count.</summary>
    /// <param name="number">The place in a list that is numbered.</param>
    public void ShowAsEventMission(ResourceAchievement row, TAchievement? record, int? number = null)
    {
        Show(row, record);
        txtIndex.SetActive(number != null);
        txtIndex.Text = $"{number}";
        txtDesc.SetActive(false);
        txtStatus.Text = row.completeParam1 > 0 ? LocalizerUtility.L("Reward_StatusCount", Count(" ({0} / {1})")) : "";
    }

    /// <param name="isGreyUntilDue">Otherwise the button is hidden until there is something to claim.</param>
    public void OfferClaim(Action<ResourceAchievement> claim, bool isGreyUntilDue = true)
    {
        var row = _row;
        var isDue = AchievementList.IsClaimable(row, _record);
        btComplete.SetActive(isDue || isGreyUntilDue && !IsTaken);
        btComplete.Interactable = isDue;
        btComplete.SetOnClick(() => claim(row));
    }

    /// <summary>Only when the reward was claimed and begins with a title.</summary>
    public void OfferTitle(Action<ResourceItem> wear)
    {
        if (!IsTaken || _row.addItems is not [var first, ..] || ResourceItem.Get(first.id) is not { type: ResourceItem.Type.TITLE } title)
            return;
        objCompleted.SetActive(false);
        btEquip.SetActive(true);
        btEquip.SetOnClick(() => wear(title));
    }

    private string Count(string format) =>
        Utility.SFormat(format, Utility.ToMoneyNum(_record?.param1 ?? 0), Utility.ToMoneyNum(_row.completeParam1));
}
