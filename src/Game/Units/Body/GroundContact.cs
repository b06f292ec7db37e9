using Hubbub.Engine.Animation;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>
/// How a unit's model meets the ground: soft steps, the falling pose, its shadow and the dust of its feet. For the look only.
/// </summary>
public sealed class GroundContact : UnitComponent
{
    /// <summary>The capsule takes a step at once; the figure follows at this rate.</summary>
    private const float StepSpeed = 16;

    private const float HighestStep = 0.6f;

    /// <summary>Seconds; a unit that was off the ground for less only took a step.</summary>
    private const float ShortestJump = 0.2f;

    private const float DeepestShadow = 20;

    /// <summary>The player's own is darker during a jump, and shows where the unit would land.</summary>
    private const float LandingMark = 0.6f,
        StandingShadow = 0.2f,
        StandingFade = 2;

    private const float SlowestRun = 1;

    /// <summary>Other units do not say whether they stand: nearer to the ground than this they do.</summary>
    private const float StandingGap = 0.2f;

    private const float FallSpeed = 8;

    /// <summary>A little less than the capsule has: what bears that one holds the figure, too.</summary>
    private const float FootRadius = 0.35f;

    private static readonly int Grounded = StateMachine.Hash(Constants.keyGrounded);

    public ParticleSystem dust = null!;

    private UnitSkin? _skin;
    private BlobShadow? _shadow;
    private float _height = float.NaN;
    private float _secondsInAir;
    private float _fallen;

    protected override void OnLateUpdate()
    {
        if (unit.unitSkin.OrNull() is not { } skin || unit.resUnit.isPlatform)
            return; // a course lays its pieces far from their units
        if (skin != _skin)
        {
            _skin = skin;
            _shadow = skin.GetComponentInChildren<BlobShadow>(includeInactive: true);
        }
        var feet = Transform.Position;
        var drop = unit.moveEnabled ? 0 : DropBelow(feet);
        var falls = drop < DeepestShadow && !unit.resUnit.ContainsTag(Tag.FLYING);
        feet.Y -= _fallen = falls ? Math.Clamp(drop, 0, _fallen + FallSpeed * Time.Delta) : 0;
        var depth = DepthBelow(feet);
        var gap = unit.moveEnabled ? depth : drop - _fallen;
        var stands = isLocalPlayer && unit.moveEnabled ? unit.starter.motor.grounded : gap < StandingGap;
        StirDust(feet, stands, isSeen: skin.GameObject.ActiveSelf);

        var takesStep = stands && MathF.Abs(feet.Y - _height) < HighestStep;
        _height = takesStep ? float.Lerp(feet.Y, _height, MathF.Exp(-StepSpeed * Time.Delta)) : feet.Y;
        skin.Transform.Position = feet with { Y = _height };
        skin.animator.Set(Grounded, stands);
        if (_shadow == null)
            return;
        _shadow.Enabled = unit.starter.shadow.ActiveSelf;
        _shadow.Height = MathF.Max(0, depth + _height - feet.Y);
        if (isLocalPlayer)
            (_shadow.Strength, _shadow.FadeHeight) = stands ? (StandingShadow, StandingFade) : (LandingMark, DeepestShadow);
    }

    /// <summary>How far below somebody's feet the ground is.</summary>
    public static float DepthBelow(Vector3 feet) =>
        PhysicsWorld.Current.Raycast(feet + Vector3.UnitY * 0.5f, -Vector3.UnitY, DeepestShadow, out var ground, GameLayers.Solid)
            ? feet.Y - ground.Point.Y
            : DeepestShadow;

    /// <summary>
    /// The end of a match stops everybody, also in the air, and only the figure comes down. How far it can: an edge below one foot holds it,
    /// a wall that it touches does not.
    /// </summary>
    private static float DropBelow(Vector3 feet) =>
        PhysicsWorld.Current.SweepSphere(
            feet + Vector3.UnitY * 0.5f,
            FootRadius,
            -Vector3.UnitY,
            DeepestShadow,
            out var ground,
            GameLayers.Solid
        )
        && ground.Distance > 0
            ? feet.Y - ground.Point.Y
            : DepthBelow(feet);

    private void StirDust(Vector3 feet, bool stands, bool isSeen)
    {
        if (stands && isSeen && _secondsInAir > ShortestJump)
            GameEffectManager.AddEffect(E_GAME_EFFECT.INGAME, "Dust", feet);
        _secondsInAir = stands ? 0 : _secondsInAir + Time.Delta;
        if (stands && isSeen && !unit.tunit.dead && unit.starter.motor.OjectVelocity.Length() > SlowestRun)
            dust.Play();
        else
            dust.Stop();
    }
}
