using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Game.Voxel;

namespace Hubbub.Game.Units;

/// <summary>
/// Beside a camera that follows a unit: what covers the unit is not drawn, nor what is wholly nearer than the unit and in the middle of the
/// picture, nor a crown that fills it, nor the walls of a room. Their feet stay, since they are still in the way. What ends below the unit's
/// chest hides nothing, and what lies ahead of it stays.
/// </summary>
public sealed class NearThingFade : Component
{
    private const string Alpha = "_Alpha";
    private const int SeenThrough = 1 << GameLayers.Thin | 1 << GameLayers.Looks;
    private const float FadeSeconds = 0.2f;

    /// <summary>What the player can still use stays so visible that one can aim at it.</summary>
    private const float AlphaOfUsable = 0.4f;

    private const float AlphaWithoutFoot = 0.25f;

    /// <summary>Of the way from the camera to the unit. With all of it, what stands beside the unit would vanish, too.</summary>
    private const float PartOfWay = 0.85f;

    /// <summary>A crown beside the unit or over it may cover so much of the picture.</summary>
    private const float LargestShare = 0.15f;

    // In blocks
    private const float HalfWidthOfSight = 0.5f,
        DepthOfJump = 4, // the roof below is the one that the unit stands on, or has jumped from
        HeightOfStep = 0.7f, // who stands on a doorstep stands on the foot of the house, which stays
        RadiusOfEye = 0.3f;

    /// <summary>The picture widens with the distance, which so many boxes one behind the other follow closely enough.</summary>
    private const int Slices = 4;

    /// <summary>From the picture's centre to where its outer sixths begin, at distance 1.</summary>
    private static readonly Vector2 Middle = new(0.68f, 0.38f);

    private readonly Collider[] _found = new Collider[64];
    private readonly List<Pane> _panes = [];

    protected override void OnLateUpdate()
    {
        foreach (var pane in _panes)
            (pane.Wish, pane.IsAroundEye) = (1, false);
        if (Match.Scene?.observeCamera is { IsFrezeMove: false, target: { } target } && target.IsAlive())
            FindCovering(target.Position + Vector3.UnitY);
        for (var i = _panes.Count - 1; i >= 0; i--)
            if (!_panes[i].Fade(Time.UnscaledDelta / FadeSeconds))
                _panes.RemoveAt(i);
    }

    protected override void OnDisable()
    {
        foreach (var pane in _panes)
            pane.Restore();
        _panes.Clear();
    }

    private void FindCovering(Vector3 chest)
    {
        var (eye, ahead) = (Transform.Position, Transform.Forward);
        var depth = Vector3.Dot(chest - eye, ahead) * PartOfWay;
        var level = ahead with { Y = 0 }; // seen from above, the top of a post is much nearer than its foot
        var beforeUnit = Vector3.Dot(chest - eye, level) * PartOfWay;
        var floor = // under the unit's feet, also in a jump
            PhysicsWorld.Current.Raycast(chest, -Vector3.UnitY, DepthOfJump, out var below, SeenThrough)
            && below.Collider.GetComponentInParent<BlockModel>() is { } under
            && !PhysicsWorld.Current.Raycast(below.Point, -Vector3.UnitY, HeightOfStep, out _, GameLayers.Ground)
                ? WholeOf(under)
                : null;
        Hide(
            PhysicsWorld.Current.OverlapCapsule(eye, Vector3.Lerp(eye, chest, PartOfWay), HalfWidthOfSight, _found, SeenThrough),
            farthest: float.PositiveInfinity
        );
        for (var slice = 0.5f; slice < Slices; slice++)
        {
            var distance = depth * slice / Slices;
            var extents = new Vector3(Middle * distance, depth / Slices / 2);
            Hide(
                PhysicsWorld.Current.OverlapBox(eye + ahead * distance, extents, Transform.Rotation, _found, SeenThrough),
                farthest: beforeUnit
            );
        }

        var walls = PhysicsWorld.Current.OverlapSphere(chest, Vector3.Distance(chest, eye), _found, 1 << GameLayers.Walls);
        foreach (var wall in _found.AsSpan(0, walls))
            if (wall.GetComponent<RoomWall>() is { } covering && !IsAhead(wall) && covering.Hides(chest, eye))
                foreach (var thing in covering.Things)
                    if (thing.IsAlive && !(thing.GetComponentInParent<Collider>() is { } body && body != wall && IsInWay(body, wall)))
                        HideWhole(thing, IsAroundEye(wall));

        void Hide(int count, float farthest)
        {
            foreach (var thing in _found.AsSpan(0, count))
            {
                var isNearer = FarSide(thing.Bounds) < farthest;
                if (
                    thing.Bounds.Max.Y > chest.Y
                    && (isNearer || IsBeforeOrOver(thing.Bounds))
                    && thing.GetComponentInParent<BlockModel>() is { } model
                    && WholeOf(model) != floor
                    && (isNearer || ModelFoot.Of(model).IsBelowCanopy && ShareOfPicture(model) > LargestShare)
                )
                    HideWhole(model, IsAroundEye(thing));
            }
        }

        bool IsAroundEye(Collider thing) => thing.Bounds.Grown(RadiusOfEye).Contains(eye);

        bool IsInWay(Collider thing, Collider wall) => thing.Bounds.Min.Y < wall.Bounds.Min.Y + ModelFoot.Height && IsAhead(thing);

        bool IsAhead(Collider thing) => Vector3.Dot(Vector3.Clamp(chest, thing.Bounds.Min, thing.Bounds.Max) - chest, ahead) > 0;

        bool IsBeforeOrOver(in Bounds box) => Vector3.Dot(box.Center - chest, level) < 0 || box.Contains(chest with { Y = box.Center.Y });

        float FarSide(in Bounds box) => Vector3.Dot(box.Center - eye, level) + Vector3.Dot(box.Extents, Vector3.Abs(level));
    }

    /// <summary>Of the rectangle around it.</summary>
    private float ShareOfPicture(BlockModel model)
    {
        var camera = Match.Scene!.observeCamera!.camera!;
        var area = camera.PixelArea;
        var (low, high) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
        var (box, place) = (model.Bounds, model.Transform.ToWorldMatrix);
        for (var corner = 0; corner < 8; corner++)
        {
            var at = new Vector3(
                (corner & 1) == 0 ? box.Min.X : box.Max.X,
                (corner & 2) == 0 ? box.Min.Y : box.Max.Y,
                (corner & 4) == 0 ? box.Min.Z : box.Max.Z
            );
            var seen = camera.WorldToScreen(Vector3.Transform(at, place));
            if (seen.Z <= 0)
                return 1; // it reaches past the eye
            var point = new Vector2(seen.X - area.X, seen.Y - area.Y);
            (low, high) = (Vector2.Min(low, point), Vector2.Max(high, point));
        }
        var size = Vector2.Clamp(high, default, new(area.Width, area.Height)) - Vector2.Clamp(low, default, new(area.Width, area.Height));
        return size.X * size.Y / (area.Width * area.Height);
    }

    /// <summary>A house takes its windows along, but an awning not the house; a tree that was built takes its trunk.</summary>
    private static GameObject WholeOf(BlockModel model) => model.GetComponentInParent<TerrainTileObject>()?.GameObject ?? model.GameObject;

    /// <param name="isAroundEye">Its collider is. What is drawn may be larger, such as the crown of a tree.</param>
    private void HideWhole(BlockModel model, bool isAroundEye)
    {
        var eye = Transform.Position;
        var pane = PaneOf(model);
        foreach (var part in pane.Whole)
            if (part.IsAlive)
            {
                var its = PaneOf(part);
                its.Wish = pane.Least;
                its.IsAroundEye |= isAroundEye || part.Bounds.Grown(RadiusOfEye).Contains(part.Transform.InverseTransformPoint(eye));
            }
    }

    private Pane PaneOf(BlockModel model)
    {
        foreach (var pane in _panes)
            if (pane.Model == model)
                return pane;
        var added = new Pane(model);
        _panes.Add(added);
        return added;
    }

    private sealed class Pane(BlockModel model)
    {
        private readonly ModelFoot _foot = ModelFoot.Of(model);
        private readonly Material? _usual = model.Material;
        private readonly BlendMode _blend = model.OwnMaterial.Blend;
        private readonly bool _castsShadow = model.CastsShadow;
        private float _alpha = 1;

        public BlockModel Model => model;

        /// <summary>All that goes when the model does.</summary>
        public List<BlockModel> Whole =>
            field ??= [
                .. WholeOf(model).GetComponentsInChildren<BlockModel>().Where(static part => part.GetComponent<ModelFoot>() == null),
            ];

        /// <summary>What the player can still use, or run against without seeing its foot, does not vanish.</summary>
        public float Least =>
            Whole.Exists(static part => part.IsAlive && part.GetComponent<IHitMark>() != null) ? AlphaOfUsable
            : _foot.IsMissing ? AlphaWithoutFoot
            : 0;

        /// <summary>How much of it is to be seen: at 0 it is not drawn at all.</summary>
        public float Wish { get; set; }

        /// <summary>It would lie over the whole picture, so it goes at once. It comes back as slowly as others.</summary>
        public bool IsAroundEye { get; set; }

        /// <summary>False once it looks as ever.</summary>
        public bool Fade(float step)
        {
            _alpha = Math.Clamp(Wish, IsAroundEye ? 0 : _alpha - step, _alpha + step);
            if (_alpha == 1 || !model.IsAlive)
            {
                Restore();
                return false;
            }
            (model.Enabled, model.CastsShadow) = (_alpha > 0, _castsShadow && _alpha > 0.5f);
            model.OwnMaterial.Blend = BlendMode.Alpha;
            model.OwnMaterial.Set(Alpha, _alpha);
            _foot.Show(true);
            return true;
        }

        /// <summary>A thing that has a material of its own keeps it, since its colour may have changed meanwhile.</summary>
        public void Restore()
        {
            if (!model.IsAlive)
                return;
            (model.Enabled, model.CastsShadow) = (true, _castsShadow);
            model.OwnMaterial.Blend = _blend;
            model.OwnMaterial.Set(Alpha, 1);
            model.Material = _usual;
            _foot.Show(false);
        }
    }
}
