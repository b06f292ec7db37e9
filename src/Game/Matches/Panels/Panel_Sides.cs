using System.Globalization;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// Beside the clock: how many humans are on their feet, and how many zombies there are. Those get up again. Where all do, it is how many stand
/// on either side.
/// </summary>
[Rectangle]
public sealed class Panel_Sides : EventBehaviour
{
    public GameObject survivors = null!;
    public GameObject zombies = null!;
    public Text txtSurvivors = null!;
    public Text txtZombies = null!;

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.MY_ROOM_UPDATED or GameEventType.UNIT_UPDATED or GameEventType.MAP_LOADED)
            Refresh();
    }

    public override void Refresh()
    {
        if (Scene_Game.Get() is not { } scene || Room.Get() is not { } room)
            return;
        survivors.SetActive(room is { isStarted: true, playedMode: not (RoomMode.JUMP or RoomMode.TUTORIAL or RoomMode.TEMPLE) });
        zombies.SetActive(
            survivors.ActiveSelf && room is { isStoryMode: false, playedMode: not (RoomMode.SQUIDGAME or RoomMode.SQUIDGAME_HARD) }
        );
        txtSurvivors.Text = Count(scene, areZombies: false, withFallen: false);
        txtZombies.Text = Count(scene, areZombies: true, withFallen: room.playedMode != RoomMode.NO_RULE);
    }

    private static string Count(Scene_Game scene, bool areZombies, bool withFallen)
    {
        var count = 0;
        for (var i = 0; i < scene.units.Count; i++)
            if (
                scene.units[i].tunit is { playerID: not 0 } unit
                && unit.teamTag == Room.TEAM_ZOMBIE == areZombies
                && (withFallen || !unit.dead)
            )
                count++;
        return count.ToString(CultureInfo.InvariantCulture);
    }
}
