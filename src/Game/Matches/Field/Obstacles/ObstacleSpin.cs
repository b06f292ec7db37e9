namespace Hubbub.Game.Matches;

/// <summary>Turns about its own z axis.</summary>
public sealed class ObstacleSpin : Component
{
    /// <summary>Degrees in a step of physics.</summary>
    public float speed;

    protected override void OnFixedUpdate() => Transform.Turn(new Vector3(0, 0, speed));
}
