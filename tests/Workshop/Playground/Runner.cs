using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;

namespace Hubbub.Workshop.Playground;

/// <summary>
/// A small motor for a character: it gathers speed, falls, jumps, slides off what is too steep and rides along on what moves.
/// </summary>
public sealed class Runner : Component, IControllerListener
{
    /// <summary>A jump pressed shortly before the landing still counts.</summary>
    private const float JumpMemory = 0.2f;

    public float speed = 5;
    public float acceleration = 30;
    public float airAcceleration = 20;
    public float slideSpeed = 8;
    public float gravity = 22;
    public float jumpHeight = 1.5f;
    public float fastestFall = 20;

    private readonly Ride _ride = new();
    private CharacterController _body = null!;
    private Vector3 _velocity;
    private Vector3 _ground;
    private Transform? _under;
    private double _jumpUntil;

    /// <summary>Where to run, along the ground; a length of 1 is full speed.</summary>
    [RuntimeState]
    public Vector3 Direction { get; set; }

    [RuntimeState]
    public bool IsGrounded { get; private set; }
    public Vector3 Velocity => _velocity;
    public bool IsSliding => IsGrounded && _ground.Y <= MathF.Cos(_body.SlopeLimit * MathF.PI / 180);

    /// <summary>Raised on every jump, however it came about.</summary>
    public event Action? Jumped;

    public void Jump() => _jumpUntil = Time.Now + JumpMemory;

    /// <summary>Goes up with that speed, whatever it did before.</summary>
    public void Throw(float up)
    {
        _velocity.Y = up;
        (IsGrounded, _jumpUntil) = (false, 0);
        Jumped?.Invoke();
    }

    protected override void OnCreate() => _body = GetComponent<CharacterController>()!;

    protected override void OnUpdate()
    {
        if (Time.Delta == 0)
            return;
        if (IsGrounded)
            _ride.Carry(_body);
        Steer();
        if (IsGrounded && Time.Now < _jumpUntil)
            Throw(MathF.Sqrt(2 * jumpHeight * gravity));
        Go();
    }

    private void Steer()
    {
        var wish = IsSliding ? Vector3.Normalize(_ground with { Y = 0 }) * slideSpeed + Direction : Direction * speed;
        var change = wish - _velocity with { Y = 0 };
        var most = (IsGrounded ? acceleration : airAcceleration) * Time.Delta;
        _velocity += change.Length() > most ? Vector3.Normalize(change) * most : change;
        _velocity.Y = IsGrounded ? 0 : MathF.Max(_velocity.Y - gravity * Time.Delta, -fastestFall);
    }

    private void Go()
    {
        var way = _velocity * Time.Delta;
        // Pressed to the ground it stays there, down slopes and stairs, too.
        var press = IsGrounded ? MathF.Max(_body.StepOffset, way.Length()) : 0;
        var rises = _velocity.Y > 0;
        (_ground, _under) = (default, null);
        _body.Move(way - new Vector3(0, press, 0));

        var stands = _ground.Y > 0.01f && !rises;
        if (IsGrounded && !stands)
            Transform.Position += new Vector3(0, press, 0); // there was nothing to press it to
        IsGrounded = stands;
        _ride.Remember(_under, Transform);
        TakeBumps();
    }

    /// <summary>What stopped the capsule stops the speed, too, but nothing ever turns it or speeds it up.</summary>
    private void TakeBumps()
    {
        if (_body.Touched.HasFlag(TouchedSides.Above))
            _velocity.Y = MathF.Min(_velocity.Y, 0);
        var wished = _velocity with { Y = 0 };
        if (wished.LengthSquared() < 1e-6f)
            return;
        var share = Math.Clamp(Vector3.Dot(_body.Velocity, wished) / wished.LengthSquared(), 0, 1);
        _velocity = wished * share + new Vector3(0, _velocity.Y, 0);
    }

    void IControllerListener.OnControllerHit(in ControllerHit hit)
    {
        if (hit.Direction.Y >= 0 || hit.Normal.Y <= _ground.Y)
            return;
        (_ground, _under) = (hit.Normal, hit.Collider.Transform);
    }
}
