/*
 * Draws one mission and passes a click on to the callback it was given. Refresh stores the mission
 * and callback for OnClickToComplete, then sets the reward, the progress and the claim widgets,
 * skipping those that the layout lacks.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>A mission: how far it is, its reward, and the button that claims it. A layout may leave out any of its widgets.</summary>
[Rectangle]
public sealed class Popup_Mission_Cell : Component
{
    public GameObject? objRewardPanel;
    public Image? imageRewardIcon;
    public Text? textRewardCount,
        textRewardName,
        textContentsDesc,
        textProgressCount;
    public Bar? rectProgressBar;
    public Button? objButtonComplete;

    /// <summary>Marks a reward that was taken.</summary>
    public GameObject? objButtonCompleted;

    /// <summary>Shown while the reward cannot be claimed.</summary>
    public GameObject? objText_Disable;

    private ResourceAchievement? data;
    private Action<ResourceAchievement>? callbackComplete;

    public void Refresh(ResourceAchievement data, TAchievement? tach, Action<ResourceAchievement>? callback)
    {
        this.data = data;
        callbackComplete = callback;
        // Only the first reward is shown, even if the mission has more.
        ShowReward(data.addItems.GetSafe(0));
        ShowProgress(data, tach);

        // Relies on the order of the State values: whatever comes after COMPLETED counts as taken.
        // Without a record the pattern is false.
        var isTaken = tach is { state: > ResourceAchievement.State.COMPLETED };
        objButtonCompleted?.SetActive(isTaken);
        objButtonComplete?.GameObject.SetActive(!isTaken);
        var canClaim = AchievementList.IsClaimable(data, tach);
        objButtonComplete?.Interactable = canClaim;
        // A taken reward hides this text as well, so it only appears for missions that are still
        // unfinished or otherwise not claimable.
        objText_Disable?.SetActive(!isTaken && !canClaim);
    }

    public void OnClickToComplete()
    {
        GameManager.Get().PlayClick_Default();
        if (data != null)
            callbackComplete?.Invoke(data);
    }

    private void ShowReward(ResourceItem.AddItem? reward)
    {
        objRewardPanel?.SetActive(reward != null);
        // The panel is hidden by now, so the old icon and texts may stay as they are.
        if (reward == null)
            return;
        imageRewardIcon?.Sprite = ResourceItem.Get(reward.id)?.sprite;
        textRewardCount?.Text = Utility.ToMoneyNum(reward.count);
        textRewardName?.Text = LocalizerUtility.L($"Item_{reward.id}_Name");
    }

    private void ShowProgress(ResourceAchievement mission, TAchievement? tach)
    {
        var done = tach?.param1 ?? 0;
        var goal = mission.completeParam1;
        var count = $" ({Utility.ToMoneyNum(done)} / {Utility.ToMoneyNum(goal)})";
        var isComplete = tach is { state: >= ResourceAchievement.State.COMPLETED };
        // With 3 of 10 done the description ends in "(3 / 10)"; a goal of 0 adds nothing, and a
        // finished mission gets the name of its state instead.
        var suffix = goal > 0 ? count : "";
        if (isComplete)
            suffix = $" ({LocalizerUtility.L($"ResourceAchievement_State_{tach!.state}")})";
        textContentsDesc?.Text = mission.desc.TrimEnd('.', '。') + suffix;
        textProgressCount?.Text = count;
        // Testing the goal first avoids a division by zero, and the cast avoids a whole-number
        // one: 3 of 10 gives 0.3, while 12 of 10 is clamped to 1.
        rectProgressBar?.Value = goal < 1 || isComplete ? 1 : Math.Clamp(done / (float)goal, 0, 1);
    }
}
