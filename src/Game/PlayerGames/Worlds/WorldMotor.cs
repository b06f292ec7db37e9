/*
 * Turns a wished direction into movement of the CharacterController on the same object. Each
 * update draws the velocity towards Direction, applies gravity and moves the body; the hits
 * reported during that move decide whether the unit stands. Jump only sets the upward speed, and
 * the next update carries it out.
 */
using Hubbub.Engine.Physics;

namespace Hubbub.Game.PlayerGames;

/// <summary>The legs of the player's unit in a block world: they run, fall and jump.</summary>
public sealed class WorldMotor : Component, IControllerListener
{
    public float speed = 5,
        acceleration = 30,
        gravity = 22,
        jumpHeight = 1.6f,
        fastestFall = 20;

    private CharacterController _body = null!;
    private Vector3 _velocity;
    private bool _touchesGround;

    /// <summary>Where to run; a length of 1 is full speed.</summary>
    [RuntimeState]
    public Vector3 Direction { get; set; }

    [RuntimeState]
    public bool IsGrounded { get; private set; }
    public Vector3 Velocity => _velocity;

    /// <summary>False in the air.</summary>
    public bool Jump()
    {
        if (!IsGrounded)
            return false;
        (IsGrounded, _velocity.Y) = (false, MathF.Sqrt(2 * jumpHeight * gravity));
        return true;
    }

    public void Stop() => (_velocity, Direction) = (default, default);

    protected override void OnCreate() => _body = GetComponent<CharacterController>()!;

    protected override void OnUpdate()
    {
        if (Time.Delta == 0)
            return;
        var change = Direction * speed - _velocity with { Y = 0 };
        // At 60 frames a second this is 0.5 a frame, so full speed from rest takes ten frames.
        var most = acceleration * Time.Delta;
        _velocity += change.Length() > most ? Vector3.Normalize(change) * most : change;
        _velocity.Y = IsGrounded ? 0 : MathF.Max(_velocity.Y - gravity * Time.Delta, -fastestFall);

        var press = IsGrounded ? _body.StepOffset : 0; // it stays on the ground, down stairs, too
        _touchesGround = false;
        _body.Move(_velocity * Time.Delta - new Vector3(0, press, 0));
        // The press found no floor, as beyond a ledge: it is taken back, so that the fall begins
        // at the old height.
        if (IsGrounded && !_touchesGround)
            Transform.Position += new Vector3(0, press, 0);
        // A touch while still rising is no landing; counting it would zero the jump in the next
        // update.
        IsGrounded = _touchesGround && _velocity.Y <= 0;
        if (_body.Touched.HasFlag(TouchedSides.Above))
            _velocity.Y = MathF.Min(_velocity.Y, 0);
    }

    void IControllerListener.OnControllerHit(in ControllerHit hit) => _touchesGround |= hit.Direction.Y < 0 && hit.Normal.Y > 0.01f;
}
