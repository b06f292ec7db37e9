using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Rendering.Models;

namespace Hubbub.Game.Units;

/// <summary>
/// The lowest part of a model, cut off flat. It stays in the picture while the rest is hidden, so that nobody runs against nothing.
/// </summary>
public sealed class ModelFoot : Component
{
    /// <summary>In blocks: to a player's knees.</summary>
    public const float Height = 0.5f;

    /// <summary>Nobody should take it for a step.</summary>
    private const float HeightOfWall = 0.75f;

    /// <summary>Where hiders pass for things, none of it may look like one, nor may a garden gnome ever lose its head.</summary>
    private const float LeastHeight = 0.1f;

    // In blocks: what is smaller has only the least foot
    private const float WidthOfGnome = 0.8f,
        HeightOfGnome = 1.5f;

    /// <summary>How near below a model the ground is, unless it hangs.</summary>
    private const float Gap = 0.4f;

    /// <summary>So much narrower than its crown is a stem, at most.</summary>
    private const float WidthOfStem = 0.75f;

    private const float LeastShareOfBody = 0.5f;

    // In blocks
    private const float HeightOfCrown = 0.8f,
        LeastWidthOfCrown = 1;

    /// <summary>In blocks: what is on a wall, but hardly sticks out.</summary>
    private const float DepthOfTrim = 0.06f;

    /// <summary>In blocks: of a house its outer walls stay, since from above the whole would be a slab before the player.</summary>
    private const float LeastWidthOfRoom = 2.5f,
        ThicknessOfWall = 0.35f;

    private const float WidthOfBoard = 0.8f,
        HeightOfFloor = 0.08f;

    private static readonly Color FloorColor = Utility.ColorFrom(0xFFE8BE86);

    /// <summary>In blocks: so much lower each box is cut than the one before, or their tops would flicker where they overlap.</summary>
    private const float StepBetweenCuts = 0.001f;

    private BlockModel? _look;
    private float _bottom;
    private bool _isMissing;
    private int _cuts;

    /// <summary>One walks under the rest: a crown on its stem, or what hangs in the air.</summary>
    public bool IsBelowCanopy { get; private set; } = true;

    /// <summary>Most of the model is a crown on a stem, such as that of a tree or a parasol.</summary>
    public bool HasCrown { get; private set; }

    /// <summary>A door or a sign against the wall of a house, or a shelf at that of a room, which goes and stays with that wall.</summary>
    public bool IsHung { get; private set; }

    /// <summary>It neither stands on the ground nor hangs on a house.</summary>
    public bool IsInAir { get; private set; }

    /// <summary>
    /// Of a wall or house, which goes straight up from it, the solid body. It reaches from -1 to 1, and this leads into the model's space. A
    /// gate between two posts has none.
    /// </summary>
    public Matrix4x4? Body { get; private set; }

    /// <summary>Made when first asked for, before the model fades. That of a thing in the air is empty.</summary>
    public static ModelFoot Of(BlockModel model)
    {
        foreach (var child in model.Transform.Children)
            if (child.GameObject.GetComponent<ModelFoot>() is { } made)
                return made;
        var foot = new GameObject("foot").AddComponent<ModelFoot>();
        foot.Transform.SetParent(model.Transform, false);
        foot.IsHung = House.HasHung(model) || RoomWall.HasOnIt(model);
        if (StandsOnGround(model))
            foot.TakeFrom(model);
        else
            (foot.IsInAir, foot._bottom) = (!foot.IsHung, RoomWall.BoxOf(model).Min.Y);
        return foot;
    }

    /// <summary>
    /// The model leans all the way down, and so cannot be cut, or one would take what is left for a mat, or walks above that. Or it is a
    /// railing beside a bridge, which has no foot.
    /// </summary>
    /// <param name="ground">On which one walks.</param>
    public bool IsMissingAt(float ground) =>
        _isMissing || (IsInAir ? ground > _bottom - Height / 2 : _look != null && !HasCrown && ground > Transform.Position.Y + Height / 2);

    public void Show(bool shows) => _look?.Enabled = shows;

    private void TakeFrom(BlockModel model)
    {
        var whole = new ModelGroup { Boxes = model.Boxes, Groups = model.Groups };
        var height =
            model.GetComponent<RoomWall>() != null ? HeightOfWall
            : Match.Scene?.room.mode == RoomMode.HIDEANDSEEK || IsSmall(RoomWall.BoxOf(model).Size) ? LeastHeight
            : Height;
        if (Cut(whole, height / model.Transform.LossyScale.Y) is not { } lowest)
        {
            _isMissing = true;
            return;
        }
        _isMissing = height < Height;
        _look = GameObject.AddComponent<BlockModel>();
        (_look.Boxes, _look.Groups, _look.Material, _look.CastsShadow) = (lowest.Boxes, lowest.Groups, model.Material?.Copy(), false);
        _look.Enabled = false;
        var (stem, crown) = (_look.Bounds.Size, model.Bounds.Size);
        var width = Math.Max(stem.X, stem.Z); // a windmill is a house, however long its sails are
        IsBelowCanopy = width < WidthOfStem * Math.Max(crown.X, crown.Z) && width * model.Transform.LossyScale.X < House.LeastLength;
        var body = model.Boxes.MaxBy(static box => box.Size.X * box.Size.Y * box.Size.Z);
        HasCrown =
            IsBelowCanopy
            && body != null
            && body.At.Y * model.Transform.LossyScale.Y > HeightOfCrown
            && Math.Min(body.Size.X, body.Size.Z) is var breadth
            && breadth * model.Transform.LossyScale.X > LeastWidthOfCrown
            && breadth > LeastShareOfBody * Math.Max(crown.X, crown.Z);
        var isLong = body == null || Math.Max(body.Size.X, body.Size.Z) > LeastShareOfBody * width;
        if (model.GetComponent<RoomWall>() != null)
            Body = BodyBetween(model.Bounds.Min, model.Bounds.Max); // also the pieces between its doorways, and the posts at its ends
        else if (!IsBelowCanopy && isLong)
            Body = BodyAround(body ?? new ModelBox(), model.Bounds);
    }

    /// <summary>As high as the whole model: what is built on a house is no broader.</summary>
    private static Matrix4x4 BodyAround(ModelBox box, in Bounds whole)
    {
        var (low, high) = (box.At - box.Size / 2, box.At + box.Size / 2);
        (low.Y, high.Y) = (whole.Min.Y, whole.Max.Y);
        return BodyBetween(low, high);
    }

    private static Matrix4x4 BodyBetween(Vector3 low, Vector3 high) =>
        Matrix4x4.CreateScale((high - low) / 2 + new Vector3(DepthOfTrim)) * Matrix4x4.CreateTranslation((low + high) / 2);

    private static bool IsSmall(Vector3 size) => size is { X: < WidthOfGnome, Y: < HeightOfGnome, Z: < WidthOfGnome };

    private static bool StandsOnGround(BlockModel model)
    {
        if (model.GameObject.GetComponentInChildren<Collider>() is not { } body)
            return false;
        var start = body.Bounds.Center with { Y = body.Bounds.Min.Y + Gap };
        return PhysicsWorld.Current.Raycast(start, -Vector3.UnitY, Gap * 2, out _, GameLayers.Ground);
    }

    /// <summary>What leans is left out, since its cut would not be flat.</summary>
    private ModelGroup? Cut(ModelGroup group, float height)
    {
        var boxes = new List<ModelBox>();
        foreach (var box in group.Boxes)
            if (height - StepBetweenCuts * _cuts is var top && box.At.Y + box.Size.Y <= top)
                AddHollow(box);
            else if (box.At.Y < top)
            {
                AddHollow(Cut(box, top));
                _cuts++;
            }
        var groups = new List<ModelGroup>();
        foreach (var inner in group.Groups)
            if (inner.Turn is { X: 0, Z: 0 } && Cut(inner, (height - inner.At.Y) / inner.Scale) is { } lowest)
                groups.Add(lowest);
        return boxes.Count + groups.Count == 0
            ? null
            : new ModelGroup
            {
                At = group.At,
                Turn = group.Turn,
                Scale = group.Scale,
                Boxes = boxes,
                Groups = groups,
            };

        void AddHollow(ModelBox box)
        {
            if (Math.Min(box.Size.X, box.Size.Z) < LeastWidthOfRoom)
            {
                boxes.Add(box);
                return;
            }
            var (aside, along) = ((box.Size.X - ThicknessOfWall) / 2, (box.Size.Z - ThicknessOfWall) / 2);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                boxes.Add(Part(box, box.Size with { X = ThicknessOfWall }, Vector3.UnitX * (side * aside)));
                boxes.Add(
                    Part(box, box.Size with { X = box.Size.X - 2 * ThicknessOfWall, Z = ThicknessOfWall }, Vector3.UnitZ * (side * along))
                );
            }
            boxes.AddRange(BoardsOf(box, box.Size.X - 2 * ThicknessOfWall, box.Size.Z - 2 * ThicknessOfWall));
        }
    }

    /// <summary>Of boards, as in a doll's house: on bare ground a house would look hollow.</summary>
    private static IEnumerable<ModelBox> BoardsOf(ModelBox box, float width, float depth)
    {
        var count = (int)MathF.Ceiling(width / WidthOfBoard);
        for (var i = 0; i < count; i++)
        {
            var board = Part(box, new Vector3(width / count, HeightOfFloor, depth), Vector3.UnitX * ((i + 0.5f) / count - 0.5f) * width);
            board.Color = Color.Lerp(box.Color, FloorColor, i % 2 == 0 ? 0.7f : 0.85f);
            yield return board;
        }
    }

    private static ModelBox Cut(ModelBox box, float height) => Part(box, box.Size with { Y = height - box.At.Y }, default);

    private static ModelBox Part(ModelBox box, Vector3 size, Vector3 offset) =>
        new()
        {
            Color = box.Color,
            Size = size,
            At = box.At + offset,
            Round = 0,
            Glow = box.Glow,
            Dye = box.Dye,
        };
}
