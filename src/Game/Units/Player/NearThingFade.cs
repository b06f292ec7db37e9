using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>
/// Beside a camera that follows a unit from behind: sunshades, stalls and crowns that hide the unit are not drawn, and neither are posts
/// right before the camera. Walls keep it before them, but such things do not.
/// </summary>
public sealed class NearThingFade : Component
{
    private const float HalfChest = 0.2f,
        NearestPost = 1.6f,
        WidestPost = 1.5f,
        WidestThing = 7;
    private const int Seen = GameLayers.Ground | 1 << GameLayers.Thin;

    private readonly CastHit[] _left = new CastHit[32],
        _right = new CastHit[32];
    private readonly Collider[] _posts = new Collider[8];
    private readonly HashSet<BlockModel> _covering = [];
    private readonly List<BlockModel> _hidden = [];

    protected override void OnLateUpdate()
    {
        _covering.Clear();
        if (Match.Scene?.observeCamera is { enableTopView: false, target: { } target } && target.IsAlive())
            FindCovering(target.Position + Vector3.UnitY);
        for (var i = _hidden.Count - 1; i >= 0; i--)
            if (!_covering.Contains(_hidden[i]))
                Show(i);
        foreach (var model in _covering)
            if (model.Enabled)
            {
                model.Enabled = false;
                _hidden.Add(model);
            }
    }

    protected override void OnDisable()
    {
        for (var i = _hidden.Count - 1; i >= 0; i--)
            Show(i);
    }

    private void FindCovering(Vector3 chest)
    {
        var eye = Transform.Position;
        var side = Transform.Right * HalfChest;
        var right = _right.AsSpan(0, Look(chest + side, eye, _right));
        foreach (var hit in _left.AsSpan(0, Look(chest - side, eye, _left)))
        foreach (var other in right)
            if (other.Collider == hit.Collider) // what is on one side only hides little
                Add(hit.Collider, WidestThing);
        var count = PhysicsWorld.Current.OverlapSphere(eye, NearestPost, _posts, 1 << GameLayers.Thin);
        foreach (var post in _posts.AsSpan(0, count))
            Add(post, WidestPost); // a gate is no post
    }

    private static int Look(Vector3 from, Vector3 eye, CastHit[] hits) =>
        PhysicsWorld.Current.RaycastAll(from, eye - from, Vector3.Distance(from, eye), hits, Seen);

    private void Add(Collider thing, float widest)
    {
        if (thing.GetComponent<BlockModel>() is not { } model)
            return;
        var size = model.Bounds.Size * model.Transform.LocalScale;
        if (Math.Max(size.X, size.Z) < widest)
            _covering.Add(model);
    }

    private void Show(int index)
    {
        _hidden[index].OrNull()?.Enabled = true;
        _hidden.RemoveAt(index);
    }
}
