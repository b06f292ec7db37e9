namespace Hubbub.Game.Matches;

/// <summary>Comes and goes by the server's clock, so that it is there for everybody or for nobody.</summary>
public sealed class SyncedFlicker : Component
{
    public float visibleDuration = 1;
    public float invisibleDuration = 1;
    public GameObject? target;

    protected override void OnUpdate() =>
        target?.SetActive(WorldClient.Get().serverTime % ((double)visibleDuration + invisibleDuration) < visibleDuration);
}
