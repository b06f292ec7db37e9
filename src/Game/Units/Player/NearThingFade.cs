using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>
/// Beside a camera that follows a unit: lamps, trees and houses turn to glass while they are between the two, and the walls of a room are
/// not drawn. Only what is neither keeps the camera before it.
/// </summary>
public sealed class NearThingFade : Component
{
    private const string Alpha = "_Alpha";
    private const float FadeSeconds = 0.2f,
        SeenThrough = 0.1f,
        Girth = 0.15f,
        Shoulders = 0.45f,
        NearestPost = 1.6f,
        WidestPost = 1.5f,
        NarrowestHouse = 3,
        Beside = 3.5f,
        WidestThing = 12;
    private const int Passed = 1 << GameLayers.Thin | 1 << GameLayers.Looks,
        Seen = GameLayers.Ground | Passed;

    private readonly CastHit[] _hits = new CastHit[32];
    private readonly Collider[] _posts = new Collider[8];
    private readonly Collider[] _walls = new Collider[32];
    private readonly List<Pane> _panes = [];

    /// <summary>What the camera passes through anyway may have any size.</summary>
    public static bool CanFade(BlockModel thing) =>
        thing.GameObject.Layer is GameLayers.Thin or GameLayers.Looks || WidthOf(thing) < WidestThing;

    protected override void OnLateUpdate()
    {
        foreach (var pane in _panes)
            pane.Wish = 1;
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
        var eye = Transform.Position;
        var way = eye - chest;
        SeeThrough(chest, eye, Girth, Seen);
        SeeThrough(chest + Vector3.UnitY, eye, Girth, Passed); // who stands under a tree has his head in the crown
        SeeThrough(FreePlace(chest, Transform.Right), eye, Girth, Passed, NarrowestHouse);
        SeeThrough(FreePlace(chest, -Transform.Right), eye, Girth, Passed, NarrowestHouse);

        // A post is also in the way beside the line, where it covers an arm or stands right before the eye. A gate is no post. What hangs
        // nearer to the eye than to the player covers him from beside the line, whatever it is.
        var count = PhysicsWorld.Current.SweepSphereAll(chest, Shoulders, way, way.Length(), _hits, Passed);
        foreach (var hit in _hits.AsSpan(0, count))
            if (hit.Distance > way.Length() / 2)
                SeeThrough(hit.Collider, narrowest: 0);
            else
                SeeThroughPost(hit.Collider);
        count = PhysicsWorld.Current.OverlapSphere(eye, NearestPost, _posts, 1 << GameLayers.Thin);
        foreach (var post in _posts.AsSpan(0, count))
            SeeThroughPost(post);

        count = PhysicsWorld.Current.OverlapSphere(chest, way.Length(), _walls, 1 << GameLayers.Walls);
        foreach (var wall in _walls.AsSpan(0, count))
            if (wall.GetComponent<RoomWall>() is { } covering && covering.Hides(chest, eye))
                foreach (var thing in covering.Things)
                    if (thing.IsAlive)
                        PaneOf(thing).Wish = 0;
    }

    private void SeeThrough(Vector3 from, Vector3 eye, float girth, int layers, float narrowest = 0)
    {
        var count = PhysicsWorld.Current.SweepSphereAll(from, girth, eye - from, Vector3.Distance(from, eye), _hits, layers);
        foreach (var hit in _hits.AsSpan(0, count))
            SeeThrough(hit.Collider, narrowest);
    }

    private void SeeThrough(Collider collider, float narrowest)
    {
        if (collider.GetComponentInParent<BlockModel>() is { } thing && CanFade(thing) && WidthOf(thing) >= narrowest)
            PaneOf(thing).Wish = SeenThrough;
    }

    /// <summary>Where somebody beside him may stand.</summary>
    private static Vector3 FreePlace(Vector3 chest, Vector3 way) =>
        chest + way * (PhysicsWorld.Current.Raycast(chest, way, Beside, out var wall, GameLayers.Solid) ? wall.Distance / 2 : Beside);

    private void SeeThroughPost(Collider collider)
    {
        if (collider.GetComponentInParent<BlockModel>() is { } thing && WidthOf(thing) < WidestPost)
            PaneOf(thing).Wish = SeenThrough;
    }

    private static float WidthOf(BlockModel thing)
    {
        var size = thing.Bounds.Size * thing.Transform.LossyScale;
        return Math.Max(size.X, size.Z);
    }

    private Pane PaneOf(BlockModel model)
    {
        while (model.Transform.Parent?.GameObject.GetComponentInParent<BlockModel>() is { } whole)
            model = whole; // a house takes its windows along
        foreach (var pane in _panes)
            if (pane.Model == model)
                return pane;
        var added = new Pane(model);
        _panes.Add(added);
        return added;
    }

    private sealed class Pane(BlockModel model)
    {
        private readonly Part[] _parts = [.. model.GameObject.GetComponentsInChildren<BlockModel>().Select(static part => new Part(part))];
        private float _alpha = 1;

        public BlockModel Model => model;

        /// <summary>How much of it is to be seen: at 0 it is not drawn at all.</summary>
        public float Wish { get; set; }

        /// <summary>False once it looks as ever.</summary>
        public bool Fade(float step)
        {
            _alpha = Math.Clamp(Wish, _alpha - step, _alpha + step);
            if (_alpha == 1 || !model.IsAlive)
            {
                Restore();
                return false;
            }
            foreach (var part in _parts)
                part.Show(_alpha);
            return true;
        }

        public void Restore()
        {
            foreach (var part in _parts)
                part.Restore();
        }
    }

    private sealed class Part(BlockModel model)
    {
        private readonly Material? _usual = model.Material;
        private readonly BlendMode _blend = model.OwnMaterial.Blend;

        public void Show(float alpha)
        {
            if (!model.IsAlive)
                return;
            model.Enabled = alpha > 0;
            model.OwnMaterial.Blend = BlendMode.Alpha;
            model.OwnMaterial.Set(Alpha, alpha);
        }

        /// <summary>A thing that has a material of its own keeps it, since its colour may have changed meanwhile.</summary>
        public void Restore()
        {
            if (!model.IsAlive)
                return;
            model.Enabled = true;
            model.OwnMaterial.Blend = _blend;
            model.OwnMaterial.Set(Alpha, 1);
            model.Material = _usual;
        }
    }
}
