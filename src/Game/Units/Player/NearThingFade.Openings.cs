using System.Runtime.InteropServices;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Rendering.Models;

namespace Hubbub.Game.Units;

// Long houses and walls are cut open beside the unit. Through the opening one looks past the next houses of the row, too: their gables would
// fill the picture otherwise, one after the other.
public sealed partial class NearThingFade
{
    private const int HousesInRow = 5;

    // In blocks
    private const float DepthOfTrim = 0.06f,
        Overhang = 0.3f, // of roofs: the body begins so far behind
        GapInRow = 0.8f,
        HigherNeighbour = 8; // nor does its roof hang in the air

    private readonly Dictionary<BlockModel, BlockModel[]> _neighbours = [];
    private readonly List<(BlockModel Model, float Depth)> _open = [];

    private void Open(BlockModel model, float depth, bool isAroundEye)
    {
        if (!_open.Exists(each => each.Model == model))
            _open.Add((model, depth));
        Cut(model, depth, opening: BodyOf(model), isAroundEye);
    }

    private void OpenRows(Vector3 level)
    {
        foreach (var (model, depth) in _open)
        {
            var (opening, last) = (BodyOf(model), model);
            for (var i = 0; i < HousesInRow && FindNext(last, level) is { } next && !_open.Exists(each => each.Model == next); i++)
                Cut(last = next, depth, opening, isAroundEye: true);
        }
        _open.Clear();
    }

    private BlockModel? FindNext(BlockModel house, Vector3 level)
    {
        if (!_neighbours.TryGetValue(house, out var neighbours))
            _neighbours[house] = neighbours = FindNeighbours(house);
        return Array.Find(neighbours, next => next.IsAlive && IsAhead(next.Transform.Position - house.Transform.Position));

        bool IsAhead(Vector3 way) => Vector3.Dot(way, level) > way.Length() / 2;
    }

    private BlockModel[] FindNeighbours(BlockModel house)
    {
        if (house.GetComponent<Collider>() is not { } body || (SeenThrough & 1 << house.GameObject.Layer) == 0)
            return [];
        var box = body.Bounds.Grown(GapInRow);
        var found = new Collider[32];
        var count = PhysicsWorld.Current.OverlapBox(box.Center, box.Extents, Quaternion.Identity, found, SeenThrough);
        return
        [
            .. found
                .Take(count)
                .Where(thing =>
                    thing != body && thing.Bounds.Size.Y > LeastHeight && Math.Max(thing.Bounds.Size.X, thing.Bounds.Size.Z) > LeastLength
                )
                .Select(static thing => thing.GetComponent<BlockModel>())
                .OfType<BlockModel>()
                .Where(static model => ModelFoot.Of(model).IsWall),
        ];
    }

    private void Cut(BlockModel model, float depth, Matrix4x4 opening, bool isAroundEye)
    {
        var body = BodyOf(model);
        Cut(CollectionsMarshal.AsSpan(PaneOf(model).Whole));
        if (model.GetComponent<RoomWall>() is { } wall)
            Cut(wall.Things);

        void Cut(ReadOnlySpan<BlockModel> parts)
        {
            foreach (var part in parts)
                if (part.IsAlive)
                {
                    var its = PaneOf(part);
                    (its.CutDepth, its.Opening, its.Body) = (depth, opening, body);
                    its.IsAroundEye |= isAroundEye;
                }
        }
    }

    /// <summary>How far from the eye it ends: an awning reaches farther.</summary>
    private static float FarSideOfBody(BlockModel model, Vector3 eye, Vector3 level)
    {
        var body = BodyOf(model);
        var half = Vector3.Abs(Vector3.TransformNormal(level, Matrix4x4.Transpose(body)));
        return Vector3.Dot(body.Translation - eye, level) + half.X + half.Y + half.Z;
    }

    /// <summary>Leads from its largest box into the world, and as high as the whole model: what is built on a house is no broader. One sees over a hedge.</summary>
    private static Matrix4x4 BodyOf(BlockModel model)
    {
        var box = model.Boxes.MaxBy(static box => box.Size.X * box.Size.Y * box.Size.Z) ?? new ModelBox();
        var (low, high) = (box.At - box.Size / 2, box.At + box.Size / 2);
        var top = model.Bounds.Max.Y;
        (low.Y, high.Y) = (model.Bounds.Min.Y, top > LeastHeight ? top + HigherNeighbour : top);
        var half = (high - low) / 2 + new Vector3(DepthOfTrim);
        return Matrix4x4.CreateScale(half) * Matrix4x4.CreateTranslation((low + high) / 2) * model.Transform.ToWorldMatrix;
    }
}
