namespace Hubbub.Game.Matches;

/// <summary>
/// Glides to and fro, with a short rest at both ends, and takes along all who stand on it. It follows the server's clock, so that all
/// players see it at the same place.
/// </summary>
public sealed class MovingStep : Component
{
    public Vector3 way;
    public float seconds = 3;
    public float rest = 0.8f;

    private Vector3 _start;

    protected override void OnCreate() => _start = Transform.LocalPosition;

    protected override void OnFixedUpdate()
    {
        var now = EdgeClient.Get().connected ? EdgeClient.Get().serverTime : Time.Now;
        var round = (float)(now % (2 * (seconds + rest)));
        var there = Math.Clamp(round / seconds, 0, 1) - Math.Clamp((round - seconds - rest) / seconds, 0, 1);
        Transform.LocalPosition = _start + way * (there * there * (3 - 2 * there));
    }
}
