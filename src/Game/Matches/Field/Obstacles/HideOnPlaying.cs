namespace Hubbub.Game.Matches;

/// <summary>Something on a map that is only there between matches, or only when nobody builds.</summary>
public sealed class HideOnPlaying : EventBehaviour
{
    /// <summary>Whether a map editor marks it.</summary>
    public bool drawGizmo = true;

    public bool hideOnPlaying = true;
    public bool hideOnCrafting;

    public override void Refresh()
    {
        if (Room.Get() is { } room)
            GameObject.SetActive(!(hideOnPlaying && room.isPlaying || hideOnCrafting && room.isIdle));
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.MY_ROOM_INITIALIZED or GameEventType.MY_ROOM_UPDATED)
            Refresh();
    }
}
