/*
 * Looks for surfaces of a map that would flicker or hide ground marks, using geometry and no
 * rendering. BoxesIn turns the block models and ground tiles of a scene into boxes in world space,
 * and each Box gives its flat Faces. The first test groups faces by direction, sorts them by depth
 * and lets Flickers compare neighbours of unlike colour. The second drops rays onto the walkable
 * squares and asks whether a floor box rises above the height at which marks are laid. Both
 * collect all findings before failing, so one run names each spot.
 */
using System.Numerics;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Rendering.Models;
using Hubbub.Game.Tests.Core;
using Hubbub.LocalServer.Matches;
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Where two colours lie in one plane, stripes of them flicker as the camera moves.</summary>
public sealed class FlickerTests
{
    /// <summary>Closer faces are one to the camera, from some 50 blocks on.</summary>
    private const float Gap = 0.002f;

    /// <summary>Nobody sees the underside of what lies lower.</summary>
    private const float EyeLevel = 1;

    /// <summary>
    /// In square blocks, and counted after hidden parts are taken off.
    /// </summary>
    private const float SmallestPatch = 0.01f;
    /// <summary>
    /// The least difference in one colour channel that makes two boxes unlike.
    /// </summary>
    private const float MinDifference = 0.12f;
    /// <summary>
    /// Along each side of a face, so a face is tested at 144 points.
    /// </summary>
    private const int Samples = 12;

    /// <summary>In blocks: players also stand on that.</summary>
    private const float HighestStage = 2.6f;

    /// <summary>In square blocks. Less hides no ring.</summary>
    private const float MinFloor = 0.9f;

    /// <summary>What is higher is no floor, but stands on it.</summary>
    private const float HeightOfThing = 0.3f;

    /// <summary>Above the quarters of a block, off their seams.</summary>
    private static readonly Vector3[] Asides =
    [
        new(-0.23f, HighestStage, -0.23f),
        new(0.23f, HighestStage, -0.23f),
        new(-0.23f, HighestStage, 0.23f),
        new(0.23f, HighestStage, 0.23f),
    ];

    public static TheoryData<string> Maps => [.. PlayedMaps.All];

    [Theory]
    [MemberData(nameof(Maps))]
    public void NoTwoColoursLieInOnePlane(string map)
    {
        using var game = new GameWorld();
        game.StandMap(map);

        Box[] boxes = [.. BoxesOfMap(game)];
        // Rounding the scaled normal puts faces of nearly the same direction under one key. Faces
        // that look opposite ways get different keys and are not compared. Undersides at or below
        // eye level are left out.
        var sides = boxes
            .SelectMany(static box => box.Faces)
            .Where(static face => face.Normal.Y > -0.9f || face.Middle.Y > EyeLevel)
            .GroupBy(static face => Vector3.Round(face.Normal * 500));
        // Flickers relies on this order by depth: it stops at the first face that is too far away.
        string[] found = [.. sides.SelectMany(side => Flickers([.. side.OrderBy(static face => face.Depth)], boxes))];
        Assert.True(found.Length == 0, string.Join('\n', found));
    }

    /// <summary>Shadows, rings and circles that warn of something lie at one height above the ground on which players walk.</summary>
    [Theory]
    [MemberData(nameof(Maps))]
    public void NoGroundCoversWhatIsLaidOnIt(string map)
    {
        using var game = new GameWorld();
        game.StandMap(map);

        // A box is a floor if one of its faces looks up and is large enough.
        Box[] floors =
        [
            .. BoxesOfMap(game).Where(static box => box.Faces.Any(static face => face.Normal.Y > 0.99f && face.Area > MinFloor)),
        ];
        var found = new HashSet<string>();
        foreach (var place in WalkPlan.Read(map)!.Free)
        {
            // Narrows the search to boxes that could hold a point near this place; the allowance
            // covers ground as high as a stage.
            Box[] near = Array.FindAll(floors, box => Vector3.Distance(box.Middle, place) < box.Reach + HighestStage);
            // Each ray starts 2.6 above the square and is 3.6 long, so it also finds ground up to
            // one block below.
            foreach (var aside in Asides)
                if (
                    PhysicsWorld.Current.Raycast(place + aside, -Vector3.UnitY, HighestStage + 1, out var ground, GameLayers.Solid)
                    && Array.Find(near, box => Covers(box, ground.Point)) is { } cover
                )
                    found.Add($"{cover} at {ground.Point:0.0}");
        }
        Assert.True(found.Count == 0, string.Join('\n', found));

        // A box covers the marks if it reaches almost to their height above the solid ground, yet
        // ends below 0.3. One that still holds the upper point is a thing standing on the floor.
        static bool Covers(Box box, Vector3 ground) =>
            box.Has(ground + Vector3.UnitY * (Ground.HeightOfMarks - Gap)) && !box.Has(ground + Vector3.UnitY * HeightOfThing);
    }

    private static IEnumerable<Box> BoxesOfMap(GameWorld game) =>
        game.Host.Host.Scenes.All.SelectMany(static scene => scene.Roots).SelectMany(BoxesIn);

    private static IEnumerable<string> Flickers(Face[] faces, Box[] boxes)
    {
        for (var i = 0; i < faces.Length; i++)
        for (var j = i + 1; j < faces.Length && faces[j].Depth - faces[i].Depth < Gap; j++)
        {
            // The smaller face is sampled, since a small patch on a large face could slip between
            // the larger one's points.
            var (small, large) = faces[i].Area < faces[j].Area ? (faces[i], faces[j]) : (faces[j], faces[i]);
            // Like colours do not show a flicker, and faces farther apart than their two reaches
            // cannot overlap.
            if (!small.Box.IsUnlike(large.Box) || Vector3.Distance(small.Middle, large.Middle) > small.Reach + large.Reach)
                continue;
            Vector3[] shared = [.. small.Points.Where(large.Has)];
            Box[] near =
                shared.Length == 0 ? [] : Array.FindAll(boxes, box => Vector3.Distance(box.Middle, small.Middle) < box.Reach + small.Reach);
            // A point just in front of the face that lies inside a box is hidden, so a flicker
            // there would not be seen.
            var seen = Array.FindAll(shared, point => !Array.Exists(near, box => box.Has(point + small.Normal * 0.025f)));
            // The area times the share of points seen. A face of 0.25 with 6 of 144 points seen
            // gives 0.0104 and is reported; with 5 it gives 0.0087 and is not. Passing the test
            // implies at least one seen point, so the middle one exists.
            if (small.Area * seen.Length / (Samples * Samples) > SmallestPatch)
                yield return $"{small.Box} and {large.Box} at {seen[seen.Length / 2]:0.0}";
        }
    }

    private static IEnumerable<Box> BoxesIn(GameObject root)
    {
        foreach (var model in root.GetComponentsInChildren<BlockModel>())
        foreach (var box in BoxesOf(new ModelGroup { Boxes = model.Boxes, Groups = model.Groups }, model.Transform.ToWorldMatrix))
            yield return box;

        foreach (var ground in root.GetComponentsInChildren<Ground>())
        {
            var rows = ground.Plan.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
            // The first row of the plan lies farthest along Z: of three rows, row 0 gets Start.Y +
            // 2 and row 2 gets Start.Y. Letters without a tile leave a hole.
            for (var z = 0; z < rows.Length; z++)
            for (var x = 0; x < rows[z].Length; x++)
                if (ground.Tiles.Find(tile => tile.Letter == rows[z][x]) is { } tile)
                {
                    // A box is placed by the middle of its underside, so a slab 0.5 high that
                    // starts 0.5 lower has its top at the tile's height.
                    var at = new Vector3(ground.Start.X + x, tile.Height - 0.5f, ground.Start.Y + rows.Length - 1 - z);
                    var slab = new ModelBox
                    {
                        Color = tile.Color,
                        Size = new Vector3(1, 0.5f, 1),
                        At = at,
                        Round = 0,
                    };
                    yield return new Box(slab, ground.Transform.ToWorldMatrix);
                }
        }
    }

    private static IEnumerable<Box> BoxesOf(ModelGroup group, Matrix4x4 outer)
    {
        // The group's own matrix comes first and the outer one second, as vectors are multiplied
        // from the left. Inner groups receive the product and so move with their parents.
        var place = group.ToMatrix() * outer;
        return group.Boxes.Select(box => new Box(box, place)).Concat(group.Groups.SelectMany(inner => BoxesOf(inner, place)));
    }

    private sealed class Box
    {
        private readonly ModelBox _model;
        private readonly Vector3[] _sides;

        public Box(ModelBox model, Matrix4x4 place)
        {
            _model = model;
            // Half of each side as a vector in the world, with the turning and scaling of the
            // place but not its shift.
            _sides = [.. Enumerable.Range(0, 3).Select(axis => Vector3.TransformNormal(Along(axis, model.Size[axis] / 2), place))];
            Middle = Vector3.Transform(model.At + Vector3.UnitY * model.Size.Y / 2, place);
            // The sum of the half sides is at least the distance to a corner, so nothing of the
            // box lies beyond it.
            Reach = _sides.Sum(static side => side.Length());
        }

        public Vector3 Middle { get; }
        public float Reach { get; }

        /// <summary>Without their round edges.</summary>
        public IEnumerable<Face> Faces
        {
            get
            {
                var size = _model.Size;
                // Without a given rounding it is 0.03, or a fifth of the shortest side if that is
                // less: a box 0.1 thick gets 0.02.
                var round = _model.Round ?? Math.Min(0.03f, Math.Min(size.X, Math.Min(size.Y, size.Z)) / 5);
                for (var axis = 0; axis < 3; axis++)
                {
                    var (a, b) = ((axis + 1) % 3, (axis + 2) % 3);
                    // The rounding takes up the whole width here, so no flat part is left.
                    if (Math.Min(size[a], size[b]) <= round * 2)
                        continue;
                    // Shortens each half side by the rounding. For a side of 1 and a rounding of
                    // 0.03 the factor is 0.94, and the half side goes from 0.5 to 0.47.
                    var (right, up) = (_sides[a] * (1 - round * 2 / size[a]), _sides[b] * (1 - round * 2 / size[b]));
                    yield return new Face(this, Middle + _sides[axis], Vector3.Normalize(_sides[axis]), right, up);
                    yield return new Face(this, Middle - _sides[axis], -Vector3.Normalize(_sides[axis]), right, up);
                }
            }
        }

        /// <summary>
        /// Holds for points strictly inside; one on the surface is outside. It needs sides that
        /// stand at right angles.
        /// </summary>
        public bool Has(Vector3 point) => Array.TrueForAll(_sides, side => IsWithin(point - Middle, side));

        public bool IsUnlike(Box other)
        {
            var (one, two) = (_model.Color, other._model.Color);
            var apart = Vector3.Abs(new Vector3(one.R - two.R, one.G - two.G, one.B - two.B));
            return Math.Max(apart.X, Math.Max(apart.Y, apart.Z)) > MinDifference;
        }

        /// <summary>As its file has it.</summary>
        public override string ToString() => FormattableString.Invariant($"size=\"{_model.Size.X} {_model.Size.Y} {_model.Size.Z}\"");

        private static Vector3 Along(int axis, float length)
        {
            var side = Vector3.Zero;
            side[axis] = length;
            return side;
        }
    }

    /// <summary>
    /// Right and Up reach from the middle to the edges, so they are half the width and half the
    /// height.
    /// </summary>
    private sealed record Face(Box Box, Vector3 Middle, Vector3 Normal, Vector3 Right, Vector3 Up)
    {
        /// <summary>
        /// How far the plane lies from the origin along its normal. For faces of one direction, the
        /// difference is the gap between their planes.
        /// </summary>
        public float Depth { get; } = Vector3.Dot(Middle, Normal);
        public float Area { get; } = Right.Length() * Up.Length() * 4;
        public float Reach { get; } = (Right + Up).Length();

        /// <summary>
        /// The middles of a 12 by 12 grid, from -0.917 to 0.917 of each half side, so no point
        /// falls on the edge.
        /// </summary>
        public IEnumerable<Vector3> Points =>
            from x in Enumerable.Range(0, Samples)
            from y in Enumerable.Range(0, Samples)
            select Middle + Right * ((x * 2 + 1f) / Samples - 1) + Up * ((y * 2 + 1f) / Samples - 1);

        /// <summary>
        /// Ignores the distance from the plane, which Flickers has already limited through the
        /// depths.
        /// </summary>
        public bool Has(Vector3 point) => IsWithin(point - Middle, Right) && IsWithin(point - Middle, Up);
    }

    /// <summary>
    /// Compares the part of the way that runs along the side with the side's length, without a
    /// root. For a side of length 2, a point 1.5 along it gives 3 &lt; 4 and is within; one at 2
    /// gives 4 and is not.
    /// </summary>
    private static bool IsWithin(Vector3 away, Vector3 side) => MathF.Abs(Vector3.Dot(away, side)) < side.LengthSquared();
}
