/*
 * Adds up frame time while no input is held and, at 180 seconds, leaves the room and raises an
 * alert leading to the lobby.
 */
namespace Hubbub.Game.Matches;

/// <summary>Takes a player out of the match who does nothing: the others would play against a statue.</summary>
public sealed class DoNothingDetector : Component
{
    private const float SecondsToDoNothing = 180;

    private float _doNothingTimer;

    protected override void OnUpdate()
    {
        // Without a room the count pauses; it does not restart.
        if (Room.Get() is not { } room)
            return;
        _doNothingTimer = Host.Current.Input.IsAnythingHeld || MayRest(room) ? 0 : _doNothingTimer + Time.Delta;
        if (_doNothingTimer < SecondsToDoNothing)
            return;
        // Timer stays over the limit, so another update would leave and alert again.
        Enabled = false;
        room.LeaveRoom(returnToLobby: false, forced: false);
        GameManager
            .Get()
            .AlertThen(LocalizerUtility.L("Alert_DoNothingDetector"), static () => GameManager.Get().scene.OrNull()?.GoScene(Scenes.Lobby));
    }

    private static bool MayRest(Room room) =>
        room.observing || room.isPVEMode || room.mode is RoomMode.TOWN or RoomMode.CLAN_HOME or RoomMode.HIDEANDSEEK;
}
