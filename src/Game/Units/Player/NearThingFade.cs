using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Game.Voxel;

namespace Hubbub.Game.Units;

/// <summary>
/// Beside a camera that follows a unit: what covers him is not drawn, nor what is wholly nearer than he is and in the middle of the picture,
/// nor the walls of a room. What ends below his chest hides nothing.
/// </summary>
public sealed class NearThingFade : Component
{
    private const string Alpha = "_Alpha";
    private const float FadeSeconds = 0.2f,
        Useful = 0.4f,
        Near = 0.85f,
        Jump = 4;
    private const int Slices = 4,
        Passed = 1 << GameLayers.Thin | 1 << GameLayers.Looks;

    /// <summary>From the picture's centre to where its outer sixths begin, at distance 1.</summary>
    private static readonly Vector2 Middle = new(0.68f, 0.38f);

    /// <summary>The same for the part that he fills.</summary>
    private static readonly Vector2 Around = new(0.12f, 0.2f);

    private readonly Collider[] _found = new Collider[64];
    private readonly List<Pane> _panes = [];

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
        var (eye, ahead) = (Transform.Position, Transform.Forward);
        var depth = Vector3.Dot(chest - eye, ahead) * Near; // what stands beside him stays
        var roof = // under his feet, also in a jump
            PhysicsWorld.Current.Raycast(chest, -Vector3.UnitY, Jump, out var below, Passed)
            && below.Collider.GetComponentInParent<BlockModel>() is { } floor
                ? WholeOf(floor)
                : null;
        for (var slice = 0.5f; slice < Slices; slice++)
        {
            var distance = depth * slice / Slices;
            foreach (var thing in ThingsIn(Middle))
                if (FarSide(thing.Bounds) < depth)
                    Hide(thing);
            foreach (var thing in ThingsIn(Around))
                Hide(thing);

            Span<Collider> ThingsIn(Vector2 part)
            {
                var extents = new Vector3(part * distance, depth / Slices / 2);
                return _found.AsSpan(
                    0,
                    PhysicsWorld.Current.OverlapBox(eye + ahead * distance, extents, Transform.Rotation, _found, Passed)
                );
            }
        }

        var walls = PhysicsWorld.Current.OverlapSphere(chest, Vector3.Distance(chest, eye), _found, 1 << GameLayers.Walls);
        foreach (var wall in _found.AsSpan(0, walls))
            if (wall.GetComponent<RoomWall>() is { } covering && covering.Hides(chest, eye))
                foreach (var thing in covering.Things)
                    if (thing.IsAlive)
                        PaneOf(thing).Wish = 0;

        float FarSide(in Bounds box) => Vector3.Dot(box.Center - eye, ahead) + Vector3.Dot(box.Extents, Vector3.Abs(ahead));

        void Hide(Collider thing)
        {
            if (thing.Bounds.Max.Y > chest.Y && thing.GetComponentInParent<BlockModel>() is { } model && WholeOf(model) != roof)
                PaneOf(model).Hide();
        }
    }

    /// <summary>A house takes its windows along, and a tree that was built its trunk.</summary>
    private static GameObject WholeOf(BlockModel model)
    {
        if (model.GetComponentInParent<TerrainTileObject>() is { } built)
            return built.GameObject;
        while (model.Transform.Parent?.GameObject.GetComponentInParent<BlockModel>() is { } whole)
            model = whole;
        return model.GameObject;
    }

    private Pane PaneOf(BlockModel model)
    {
        var thing = WholeOf(model);
        foreach (var pane in _panes)
            if (pane.Thing == thing)
                return pane;
        var added = new Pane(thing);
        _panes.Add(added);
        return added;
    }

    private sealed class Pane(GameObject thing)
    {
        private readonly Part[] _parts = [.. thing.GetComponentsInChildren<BlockModel>().Select(static part => new Part(part))];
        private readonly bool _isUseful = thing.GetComponentInChildren<IHitMark>() != null;
        private float _alpha = 1;

        public GameObject Thing => thing;

        /// <summary>How much of it is to be seen: at 0 it is not drawn at all.</summary>
        public float Wish { get; set; }

        /// <summary>Whoever wants to use it still finds it.</summary>
        public void Hide() => Wish = _isUseful ? Useful : 0;

        /// <summary>False once it looks as ever.</summary>
        public bool Fade(float step)
        {
            _alpha = Math.Clamp(Wish, _alpha - step, _alpha + step);
            if (_alpha == 1 || !thing.IsAlive)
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
        private readonly bool _castsShadow = model.CastsShadow;

        public void Show(float alpha)
        {
            if (!model.IsAlive)
                return;
            model.Enabled = alpha > 0;
            model.CastsShadow = _castsShadow && alpha > 0.5f;
            model.OwnMaterial.Blend = BlendMode.Alpha;
            model.OwnMaterial.Set(Alpha, alpha);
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
        }
    }
}
