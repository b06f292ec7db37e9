using Hubbub.Engine.Animation;

namespace Hubbub.Game.Matches;

/// <summary>Puts the animations below it where they would be if they ran since the match was opened: every player sees the same.</summary>
public sealed class AniSyncByModeCreatedAt : EventBehaviour
{
    public override void Refresh()
    {
        if (Room.Get() is not { } room)
            return;
        var age = EdgeClient.Get().serverTime - room.mode_createdAt;
        foreach (var animator in GameObject.GetComponentsInChildren<Animator>())
            if (animator.Layers is [{ Seconds: > 0, Speed: > 0 } layer, ..])
                animator.NormalizedTime = (float)(age / (layer.Seconds / layer.Speed) % 1);
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_ROOM_INITIALIZED)
            Refresh();
    }
}
