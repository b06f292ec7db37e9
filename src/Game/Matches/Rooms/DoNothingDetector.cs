using Hubbub.Engine.Input;

namespace Hubbub.Game.Matches;

/// <summary>Takes a player out of the match who does nothing: the others would play against a statue.</summary>
public sealed class DoNothingDetector : Component
{
    private const float SecondsToDoNothing = 180;

    private float _doNothingTimer;

    protected override void OnUpdate()
    {
        if (Room.Get() is not { } room)
            return;
        _doNothingTimer = IsBusy(Host.Current.Input) || MayRest(room) ? 0 : _doNothingTimer + Time.Delta;
        if (_doNothingTimer < SecondsToDoNothing)
            return;
        Enabled = false;
        room.LeaveRoom(returnToLobby: false, forced: false);
        GameManager
            .Get()
            .AlertThen(LocalizerUtility.L("Alert_DoNothingDetector"), static () => GameManager.Get().scene.OrNull()?.GoScene(Scenes.Lobby));
    }

    /// <summary>Typing counts although the field keeps the keys for itself, and so does looking around with the mouse.</summary>
    private static bool IsBusy(InputState input) => input.IsAnythingHeld || input.Typing.Count > 0 || MouseLook.Touch != null;

    private static bool MayRest(Room room) =>
        room.observing || room.isPVEMode || room.mode is RoomMode.TOWN or RoomMode.CLAN_HOME or RoomMode.HIDEANDSEEK;
}
