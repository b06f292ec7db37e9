using System.Globalization;
using System.Numerics;
using System.Text.Json;
using System.Xml.Linq;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// A jump course, put together by chance: pieces that hang on each other, each a unit that the clients place by the same rules. How they
/// are built stands in the clients' templates, from which the way over them is read here, too.
/// </summary>
internal sealed class Course
{
    private const int FirstPiece = 3200;
    private const string Start = "Start",
        Save = "Save",
        Corner = "Corner",
        Goal = "Goal";

    // The sides of a piece, as the clients count them
    private const int Back = 0,
        Left = 1,
        Ahead = 2,
        Right = 3;

    private static readonly string[] Rows = [Start, "Steps", "Movers", "Spring", "Beam", Corner, Save, Goal, "Stones"];

    private readonly List<TUnit> _pieces = [];
    private readonly List<Vector3> _steps = [];
    private readonly List<int> _saves = [0];

    public Course(DateTime now)
    {
        // Each of the five stretches has its place on the clients' progress bar, and is harder than the one before
        string[][] stretches =
        [
            [Start, "Steps", Save],
            [.. Mix("Steps", "Spring"), Corner, Save],
            [.. Mix("Beam", "Movers"), Save],
            [.. Mix("Stones", "Spring"), Save],
            [.. Mix("Stones", "Movers"), Goal],
        ];
        var (end, isTurned) = (Vector3.Zero, false);
        foreach (var name in stretches.SelectMany(static stretch => stretch))
        {
            var piece = Embedded.ReadXml($"Course/{name}.xml");
            var isCorner = name == Corner;
            _pieces.Add(
                new TUnit
                {
                    dataID = FirstPiece + Array.IndexOf(Rows, name),
                    teamTag = uint.MaxValue,
                    hp = 1,
                    maxHP = 1,
                    freeData = JsonSerializer.Serialize(
                        new
                        {
                            rot = isTurned ? 270 : 0,
                            pos = isTurned ? Right : Back,
                            flip = 0,
                            next = isTurned || isCorner ? Left : Ahead,
                            createtime = now.ToString("O", CultureInfo.InvariantCulture),
                        }
                    ),
                }
            );
            var origin = name == Start ? Vector3.Zero : PointOf(piece, Back);
            foreach (var step in piece.Elements().Where(part => (string?)part.Attribute("name") == "step"))
                _steps.Add(end + Turn(ThingPlan.Position(step) - origin));
            if (name == Save)
                _saves.Add(_steps.Count - 1);
            end += Turn(PointOf(piece, isCorner ? Left : Ahead) - origin);
            isTurned |= isCorner;
        }

        Vector3 Turn(Vector3 way) => isTurned ? new Vector3(-way.Z, way.Y, way.X) : way;
    }

    public IReadOnlyList<TUnit> Pieces => _pieces;

    /// <summary>Where one can land, from the start to the goal.</summary>
    public IReadOnlyList<Vector3> Steps => _steps;

    public int StepAt(Vector3 position) => _steps.IndexOf(_steps.MinBy(step => Vector3.DistanceSquared(step, position)));

    /// <summary>The last checkpoint at or before that step.</summary>
    public int SaveBefore(int step) => _saves.FindLast(save => save <= step);

    private static string[] Mix(params string[] names)
    {
        ServerRandom.Current.Shuffle(names);
        return names;
    }

    private static Vector3 PointOf(XElement piece, int side) =>
        ThingPlan.Position(piece.Elements().First(part => (string?)part.Attribute("id") == $"m_point{side}"));
}
