/*
 * Shows one task row of a picture: the record and the claim state come from AchievementList at
 * each Show, while the caller decides which row is unfolded and what a claim does.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>A task that brings a piece of a picture. The chosen one unfolds.</summary>
public sealed class Cell_FrameTask : UICell
{
    public Text txtName = null!,
        txtProgress = null!,
        txtDesc = null!;
    public Button btClaim = null!;

    /// <summary>Takes the place of the button once the reward is claimed.</summary>
    public GameObject objClaimed = null!;

    public GameObject objSelected = null!,
        panelOpen = null!;
    public Cell_Reward[] rewards = [];

    public void Show(ResourceAchievement row, bool isSelected, Action<int> claim)
    {
        var record = AchievementList.RecordOf(row);
        // Goals below 2 and finished tasks show no count; a goal of 5 without a record reads
        // (0/5).
        var isCounting = row.completeParam1 >= 2 && record is not { state: >= ResourceAchievement.State.COMPLETED };
        txtName.Text = row.name;
        txtProgress.Text = isCounting ? $"({record?.param1 ?? 0}/{row.completeParam1})" : "";
        // A description that only repeats the name, apart from closing full stops, is left out.
        txtDesc.Text = row.desc.TrimEnd('.', '。') == row.name ? "" : row.desc;
        btClaim.SetActive(AchievementList.IsClaimable(row, record));
        btClaim.SetOnClick(() =>
        {
            PlayClick();
            claim(row.id);
        });
        objClaimed.SetActive(AchievementList.IsCollected(row));
        objSelected.SetActive(isSelected);
        panelOpen.SetActive(isSelected);
        foreach (var (i, reward) in rewards.Index())
            reward.Show(row.addItems.GetSafe(i));
    }
}
