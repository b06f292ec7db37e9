using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Matches;

/// <summary>
/// Beside a map's camera for the end: it comes round from behind the player's unit to its face, and confetti falls on a winner.
/// </summary>
public sealed class EndCamera : Component
{
    private const float TurnSeconds = 1.4f;

    /// <summary>Afterwards it goes on slowly, so that the picture does not freeze before the result comes.</summary>
    private const float DegreesPerSecond = 4;

    private const float DegreesDown = 9,
        DegreesDownToFallen = 42; // a figure on the ground shows its face only from above

    // In blocks
    private const float Distance = 5.2f,
        CameraRadius = 0.3f,
        ChestHeight = 1.3f,
        ConfettiHeight = 3.6f;

    public ParticleSystem confetti = null!;

    private Transform? _target;
    private float _start;
    private float _passed;

    protected override void OnEnable()
    {
        _passed = 0;
        if (Scene_Game.Get() is not { observeCamera: { } follower } scene)
            return;
        _target = follower.target;
        _start = follower.Transform.Euler.Y;
        confetti.SetActive(scene.room.myTRoomPlayer is { } me && Popup_GameResult.HasWon(me));
        Look();
    }

    protected override void OnLateUpdate()
    {
        _passed += Time.Delta;
        Look();
    }

    private void Look()
    {
        if (!_target.IsAlive())
            return;
        var part = Math.Min(1, _passed / TurnSeconds);
        var toFace = Rotation.Difference(_start, _target.Euler.Y + 180);
        var pitch = MyPlayerUnit.Get()?.tunit.dead == true ? DegreesDownToFallen : DegreesDown;
        var turn = Rotation.FromEuler(pitch, _start + toFace * part * part * (3 - 2 * part) + DegreesPerSecond * _passed, 0);
        var chest = _target.Position + Vector3.UnitY * ChestHeight;
        var back = Vector3.Transform(-Vector3.UnitZ, turn);
        var isBlocked = PhysicsWorld.Current.SweepSphere(chest, CameraRadius, back, Distance, out var wall, GameLayers.Ground);
        Transform.Position = chest + back * (isBlocked ? wall.Distance : Distance);
        Transform.Rotation = turn;
        confetti.Transform.Position = _target.Position + Vector3.UnitY * ConfettiHeight;
    }
}
