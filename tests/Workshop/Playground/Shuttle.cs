using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Objects;

namespace Hubbub.Workshop.Playground;

/// <summary>
/// Glides to and fro, with a short rest at both ends. It moves before everybody else, so that riders come along in the same frame.
/// </summary>
public sealed class Shuttle : Component
{
    public Vector3 way;
    public float seconds = 3;
    public float rest = 0.8f;

    private Vector3 _start;
    private float _time;

    protected override void OnCreate() => _start = Transform.LocalPosition;

    protected override void OnFixedUpdate()
    {
        _time += Time.Delta;
        var round = _time % (2 * (seconds + rest));
        var there = Math.Clamp(round / seconds, 0, 1) - Math.Clamp((round - seconds - rest) / seconds, 0, 1);
        Transform.LocalPosition = _start + way * (there * there * (3 - 2 * there));
    }
}
