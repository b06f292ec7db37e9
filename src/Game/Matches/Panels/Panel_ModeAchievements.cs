/*
 * Fills a table with one row for each achievement in the player's current game, again from the
 * start whenever the room or the player's entry in it changes.
 */
namespace Hubbub.Game.Matches;

/// <summary>Small tasks for this match only, and how far the player is with them.</summary>
public sealed class Panel_ModeAchievements : EventBehaviour
{
    private const int Done = 2;

    /// <summary>Each row is a <see cref="Cell_Amount"/>.</summary>
    public UITableView tableAchievements = null!;

    public Color ColorEnabled = Color.White,
        ColorDisabled = Color.White;

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.MY_ROOM_UPDATED or GameEventType.MY_ROOM_PLAYER_UPDATED)
            Refresh();
    }

    public override void Refresh()
    {
        // Without a room the table gets a count of zero. Inside one, game has to be set already.
        var achievements = Room.Get()?.myTRoomPlayer.game!.achievements ?? [];
        tableAchievements.Initialize(achievements.Count, (row, cell) =>
        {
            var achievement = achievements[row];
            var line = cell.GetComponent<Cell_Amount>()!;
            line.txtName.Text = LocalizerUtility.L($"ModeAchievement_{achievement.id}");
            line.txtState.Text = $"{achievement.param1} / {achievement.completeParam1}";
            // The state picks the color, not the two numbers: 5 / 5 stays in ColorDisabled until
            // the state is 2.
            line.txtName.Color = line.txtState.Color = achievement.state == Done ? ColorEnabled : ColorDisabled;
        });
    }
}
