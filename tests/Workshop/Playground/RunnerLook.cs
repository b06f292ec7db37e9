using System.Numerics;
using Hubbub.Engine.Animation;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Workshop.Playground;

/// <summary>
/// Shows on the figure below it what the runner above it does, and turns it: the animator has its own mind about the figure's root.
/// </summary>
public sealed class RunnerLook : Component
{
    private const float TurnSpeed = 14,
        StepSpeed = 16;
    private const int Sits = 4;

    private static readonly int Legs = StateMachine.Hash("LowerState"),
        Emotion = StateMachine.Hash("Emotion"),
        Grounded = StateMachine.Hash("Grounded");

    private Runner _runner = null!;
    private Animator _animator = null!;
    private BlobShadow _shadow = null!;
    private float _height;

    protected override void OnStart()
    {
        _runner = GetComponentInParent<Runner>()!;
        _animator = GetComponentInChildren<Animator>()!;
        _shadow = GetComponentInChildren<BlobShadow>()!;
        _runner.Jumped += () => _animator.SetTrigger("Jump");
        _height = _runner.Transform.Position.Y;
    }

    protected override void OnUpdate()
    {
        _animator.Set(Legs, _runner.Direction != default && !_runner.IsSliding ? 1 : 0);
        _animator.Set(Emotion, _runner.IsSliding ? Sits : 0);
        _animator.Set(Grounded, _runner.IsGrounded);
        if (_runner.Direction != default)
            Transform.Rotation = Quaternion.Slerp(
                Transform.Rotation,
                Rotation.LookAt(_runner.Direction),
                1 - MathF.Exp(-TurnSpeed * Time.Delta)
            );

        // The capsule takes a step at once; the figure needs a moment.
        var feet = _runner.Transform.Position;
        _height = _runner.IsGrounded ? float.Lerp(feet.Y, _height, MathF.Exp(-StepSpeed * Time.Delta)) : feet.Y;
        Transform.Position = feet with { Y = _height };
        _shadow.Height = PhysicsWorld.Current.Raycast(feet + Vector3.UnitY * 0.5f, -Vector3.UnitY, 10, out var ground)
            ? _height - ground.Point.Y
            : 10;
    }
}
