using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Matches;

/// <summary>Beside a map's camera for the end: it comes round from behind the player's unit to its face, and confetti falls on a winner.</summary>
public sealed class EndCamera : Component
{
    private const float TurnSeconds = 1.4f,
        Pitch = 9,
        PitchToFallen = 42,
        Distance = 5.2f,
        Thickness = 0.3f,
        Chest = 1.3f,
        Sky = 3.6f,
        Drift = 4;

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
        var pitch = MyPlayerUnit.Get()?.tunit.dead == true ? PitchToFallen : Pitch; // who lies there is seen from above
        var turn = Rotation.FromEuler(pitch, _start + toFace * part * part * (3 - 2 * part) + Drift * _passed, 0);
        var chest = _target.Position + Vector3.UnitY * Chest;
        var back = Vector3.Transform(-Vector3.UnitZ, turn);
        var isBlocked = PhysicsWorld.Current.SweepSphere(chest, Thickness, back, Distance, out var wall, GameLayers.Ground);
        Transform.Position = chest + back * (isBlocked ? wall.Distance : Distance);
        Transform.Rotation = turn;
        confetti.Transform.Position = _target.Position + Vector3.UnitY * Sky;
    }
}
