using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>
/// Beside a camera that follows a unit: things in the way fade, are cut open, or are seen through. Their feet stay, since they are still in
/// the way. <see cref="UnitCover"/> finds what covers the unit, <see cref="FoeCover"/> what hides its foe, and <see cref="LastViewCover"/>
/// what else the last scene clears away.
/// </summary>
public sealed class NearThingFade : Component
{
    // In blocks
    private const float DepthOfJump = 4, // the roof below is the one that the unit stands on, or has jumped from
        HeightOfStep = 0.7f, // who stands on a doorstep stands on the foot of the house, as long as that stays
        ChestToKnees = 0.6f;

    /// <summary>For the last look at a unit, which shows its legs, too. As nobody walks any more, no feet of things stay.</summary>
    public bool clearsView;

    private FadingThings _things = null!;
    private UnitCover _unitCover = null!;
    private FoeCover _foeCover = null!;
    private LastViewCover _lastViewCover = null!;

    protected override void OnCreate()
    {
        _things = new FadingThings(Transform);
        _unitCover = new UnitCover(Transform, _things);
        _foeCover = new FoeCover(Transform, _things);
        _lastViewCover = new LastViewCover(Transform, _things);
    }

    protected override void OnLateUpdate()
    {
        _things.Begin();
        _things.KeepsFeet = !clearsView;
        var chest = default(Vector3);
        if (Match.Scene?.observeCamera is { IsFrezeMove: false, target: { } target } camera && target.IsAlive())
        {
            chest = target.Position + (1 + (clearsView ? 0 : camera.HeightAboveFall)) * Vector3.UnitY;
            _things.Floor = FindFloor(chest);
            var head = chest + Vector3.UnitY * FadingThings.ChestToHead;
            if (clearsView)
            {
                ReadOnlySpan<Vector3> body = [chest, head, chest - Vector3.UnitY * ChestToKnees];
                _unitCover.Hide(body, fillsPicture: true);
                _lastViewCover.Hide(target.Position, body);
            }
            else
            {
                _unitCover.Hide([chest, head], fillsPicture: !camera.enableTopView);
                if (!camera.enableTopView)
                    _unitCover.HideUnitsBefore(chest - Vector3.UnitY);
            }
            if (target.GetComponent<MovableUnit>() is { } unit)
                _foeCover.Hide(unit);
        }
        _things.Fade(chest);
    }

    protected override void OnDisable()
    {
        _things.Restore();
        _lastViewCover.Clear();
    }

    /// <summary>What is under the unit's feet, also in a jump.</summary>
    private GameObject? FindFloor(Vector3 chest) =>
        PhysicsWorld.Current.Raycast(chest, -Vector3.UnitY, DepthOfJump, out var below, GameLayers.Solid)
        && below.Collider.GetComponentInParent<BlockModel>() is { } under
        && !(
            _things.KeepsFeet
            && PhysicsWorld.Current.Raycast(below.Point, -Vector3.UnitY, HeightOfStep, out var ground, GameLayers.Ground)
            && ground.Collider != below.Collider
        )
            ? FadingThing.WholeOf(under)
            : null;
}
