namespace Hubbub.Game.Matches;

/// <summary>Something on a map for those who wait. From the countdown on they read what the match is about.</summary>
public sealed class ShowWhileWaiting : EventBehaviour
{
    public override void Refresh() => GameObject.SetActive(Room.Get() is not { isIdle: false });

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.MY_ROOM_INITIALIZED or GameEventType.MY_ROOM_UPDATED)
            Refresh();
    }
}
