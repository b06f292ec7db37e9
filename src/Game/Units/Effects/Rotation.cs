namespace Hubbub.Game.Units.Effects; // its own one: everywhere else, Rotation is the engine's

/// <summary>Turns its object without end. What carries players needs <c>ObstacleSpin</c> instead.</summary>
public sealed class Rotation : Component
{
    /// <summary>Degrees a second about each of the object's own axes.</summary>
    public Vector3 Axis = Vector3.UnitY;

    protected override void OnUpdate() => Transform.Turn(Axis * Time.Delta);
}
