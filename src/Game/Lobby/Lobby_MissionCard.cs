/*
 * Picks one daily or weekly achievement from the player's list, the one with the greatest share of
 * its goal reached, and shows its text, progress and first reward. The choice and the bar use the
 * same progress calculation, so they agree. Achievement and player updates make it choose again.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>The task that the player is closest to finishing, with what it brings.</summary>
[Rectangle]
public sealed class Lobby_MissionCard : EventBehaviour
{
    public Text txtTitle = null!,
        txtProgress = null!,
        txtReward = null!;
    public Bar sliderProgress = null!;

    /// <summary>Money has a sign, things have a picture.</summary>
    public Icon iconReward = null!;

    public Image imgReward = null!;

    public override void Refresh()
    {
        // Shares are compared, not amounts: 4 of 5 (0.8) beats 30 of 100 (0.3). No player or no
        // open task gives null, which hides the card.
        var next = MyPlayer.Get()?.achievements.Where(IsOpen).MaxBy(Progress);
        GameObject.SetActive(next != null);
        if (next == null || ResourceAchievement.Get(next.id) is not { } row)
            return;
        txtTitle.Text = (row.desc == "" ? row.name : row.desc).TrimEnd('.', '。');
        // The count is capped for display, so 12 towards a goal of 10 reads 10/10.
        txtProgress.Text = $"{Math.Min(next.param1, Goal(next))}/{Goal(next)}";
        sliderProgress.Value = Progress(next);
        var reward = row.addItems.FirstOrDefault();
        txtReward.Text = reward == null ? "" : Utility.ToMoneyNum(reward.count);
        iconReward.Shape = reward?.id switch
        {
            ItemIDs.COIN => "coin",
            ItemIDs.RED_SOUL => "soul",
            _ => "",
        };
        // An icon shape takes precedence; the picture is looked up only for a reward that has
        // none, and cleared otherwise.
        imgReward.Sprite = reward == null || iconReward.Shape != "" ? null : ResourceItem.Get(reward.id)?.sprite;
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.MY_ACHIEVEMENT_UPDATED or GameEventType.MY_PLAYER_UPDATED)
            Refresh();
    }

    /// <summary>
    /// Also proves that the resource row exists, which the goal calculation relies on when it reads
    /// the row without a null check.
    /// </summary>
    private static bool IsOpen(TAchievement achievement) =>
        achievement.state is ResourceAchievement.State.DOING or ResourceAchievement.State.COMPLETED
        && ResourceAchievement.Get(achievement.id)
            is { visible: true, type: ResourceAchievement.Type.DAILY or ResourceAchievement.Type.WEEKLY };

    /// <summary>
    /// A positive goal on the player's own achievement wins over the one in the row. At least 1
    /// comes back, so the progress division never meets zero.
    /// </summary>
    private static int Goal(TAchievement achievement) =>
        achievement.completeParam1 > 0 ? achievement.completeParam1 : Math.Max(1, ResourceAchievement.Get(achievement.id)!.completeParam1);

    private static float Progress(TAchievement achievement) => Math.Clamp(achievement.param1 / (float)Goal(achievement), 0, 1);
}
