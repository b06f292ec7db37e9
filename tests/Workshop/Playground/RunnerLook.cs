using System.Numerics;
using Hubbub.Engine.Animation;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Workshop.Playground;

/// <summary>Shows on a figure what the runner above it does.</summary>
public sealed class RunnerLook : Component
{
    private const float TurnSpeed = 14, StepSpeed = 16;

    private static readonly int Legs = StateMachine.Hash("LowerState"), Grounded = StateMachine.Hash("Grounded");

    private Runner _runner = null!;
    private Animator _animator = null!;
    private float _height;

    protected override void OnStart()
    {
        _runner = GetComponentInParent<Runner>()!;
        _animator = GetComponent<Animator>()!;
        _runner.Jumped += () => _animator.SetTrigger("Jump");
        _height = _runner.Transform.Position.Y;
    }

    protected override void OnUpdate()
    {
        _animator.Set(Legs, _runner.Direction != default && !_runner.IsSliding ? 1 : 0);
        _animator.Set(Grounded, _runner.IsGrounded);
        if (_runner.Direction != default)
            Transform.Rotation = Quaternion.Slerp(Transform.Rotation, Rotation.LookAt(_runner.Direction), 1 - MathF.Exp(-TurnSpeed * Time.Delta));

        // The capsule takes a step at once; the figure needs a moment.
        var feet = _runner.Transform.Position;
        _height = _runner.IsGrounded ? float.Lerp(feet.Y, _height, MathF.Exp(-StepSpeed * Time.Delta)) : feet.Y;
        Transform.Position = feet with { Y = _height };
        if (GetComponent<BlobShadow>() is { } shadow)
            shadow.Height = PhysicsWorld.Current.Raycast(feet + Vector3.UnitY * 0.5f, -Vector3.UnitY, 10, out var ground) ? _height - ground.Point.Y : 10;
    }
}
