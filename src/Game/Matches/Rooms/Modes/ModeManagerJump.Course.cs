/*
 * Lays a course from its pieces and records what measuring progress and syncing animations need
 * later. OnEndLoadMap makes one CourseBuilder per loaded map and gives it the pieces in the
 * scene's order, which matters because exit, direction, index and district carry over from one Add
 * to the next. Each piece's PiecePlan says how to turn it and where it ends. The segments and
 * animators go into the mode manager's own collections, which are emptied before the first Add.
 */
using System.Globalization;
using System.Text.Json;
using Hubbub.Engine.Animation;

namespace Hubbub.Game.Matches;

// Laying the pieces of a course end to end.
public sealed partial class ModeManagerJump
{
    private sealed class CourseBuilder(ModeManagerJump course)
    {
        private const int NoHook = -1;

        /// <summary>The sides on which a piece can end.</summary>
        private static readonly Vector3[] Exits = [-Vector3.UnitZ, -Vector3.UnitX, Vector3.UnitZ, Vector3.UnitX];

        /// <summary>The segments since the last checkpoint.</summary>
        private readonly List<MapData> _open = [];

        /// <summary>
        /// Counts all pieces, also those that get no zone, so the numbers in the zone keys can have
        /// gaps.
        /// </summary>
        private int _index,
            _district,
            _savePoints;
        private Vector3 _direction = Vector3.UnitZ;
        /// <summary>
        /// Null before the first piece and after one without a pattern skin; the next piece then
        /// lies at its own recorded position.
        /// </summary>
        private Vector3? _exit;

        public void Add(MovableUnit piece)
        {
            piece.starter.AllDisable();
            piece.Transform.Rotation = Quaternion.Identity;
            var plan = new PiecePlan(piece.tunit.freeData);
            _exit = piece.unitSkin is UnitSkinPatternObject skin ? Place(skin, piece.tunit, plan) : null;
            AddAnimators(piece, plan);
            var row = piece.resUnit;
            // Place has run by now, so the saved direction is the one in which this piece is left.
            if (row.ContainsTag(Tag.JUMPMODE_SAVE_PATTERN) && piece.GetComponentInChildren<EnterPlayerSpawnerTrigger>() is { } savePoint)
            {
                savePoint.key = $"SavePoint_{++_savePoints}";
                savePoint.saveDirection = _direction;
            }
            // Comes after Place, so a checkpoint's own segment still belongs to the district that
            // it ends.
            if (row.ContainsTag(Tag.JUMPMODE_CHECKPOINT) || row.ContainsTag(Tag.JUMPMODE_GOAL_PATTERN))
                CloseDistrict();
            _index++;
        }

        /// <returns>Where the next piece hooks on.</returns>
        private Vector3 Place(UnitSkinPatternObject skin, TUnit record, PiecePlan plan)
        {
            var anchor = _exit ?? new Vector3(record.posX, record.posY, record.posZ);
            var isFlipped = plan.Number("flip") == 1;
            var next = plan.Number("next");
            skin.GameObject.SetLayerRecursively(GameLayers.Platforms);
            skin.SetRotation(plan.Number("rot"));
            skin.SetFlip(isFlipped);
            skin.SetPoint(_index > 0 ? plan.Number("pos") : NoHook, anchor);
            var exit = skin.TypeToPoint(next, isFlipped).Position;
            // The cast turns negative numbers into huge ones, so one comparison rejects both ends;
            // the direction then stays as it was.
            if ((uint)next < Exits.Length)
                _direction = Exits[next];
            if (skin.CreateIndexEnterTrigger() is { } zone)
            {
                zone.key = $"index_{_index}";
                // Both collections hold the same object, so what CloseDistrict fills in later also
                // shows in mapDatas.
                _open.Add(course.mapDatas[zone.key] = new MapData(new Vector2(anchor.X, anchor.Z), new Vector2(exit.X, exit.Z)));
            }
            return exit;
        }

        private void AddAnimators(MovableUnit piece, PiecePlan plan)
        {
            var animators = piece.GameObject.GetComponentsInChildren<Animator>();
            if (animators.Count == 0)
                return;
            // On failure created is DateTime.MinValue and the animators are still added.
            if (
                !DateTime.TryParse(plan.Text("createtime"), CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal, out var created)
            )
                Log.Warning("pattern create time parse error !!");
            foreach (var animator in animators)
                course.syncAnimationInfos.Add(new SyncAnimationInfo(animator, created));
        }

        /// <summary>
        /// Segments of 10, 20 and 5 get a total of 35 and previous lengths of 0, 10 and 30.
        /// </summary>
        private void CloseDistrict()
        {
            var total = _open.Sum(segment => segment.GetMapLength());
            var passed = 0f;
            foreach (var segment in _open)
            {
                segment.districtIndex = _district;
                segment.totalLength = total;
                segment.prevLength = passed;
                passed += segment.GetMapLength();
            }
            _open.Clear();
            _district++;
        }
    }

    /// <summary>How the server wants a piece to lie. What is missing or unreadable counts as 0.</summary>
    private sealed class PiecePlan
    {
        private readonly JsonElement _data;

        public PiecePlan(string json)
        {
            try
            {
                _data = JsonElement.Parse(json);
            }
            catch (JsonException)
            {
                Log.Warning($"A course piece has no readable plan: {json}");
            }
        }

        /// <summary>
        /// The kind is checked first because TryGetProperty throws on anything but an object, such
        /// as the undefined element left by a failed parse.
        /// </summary>
        public string Text(string name) =>
            _data.ValueKind == JsonValueKind.Object && _data.TryGetProperty(name, out var value) ? value.ToString() : "";

        /// <summary>
        /// A number and a string holding one read alike; a fraction such as 1.5 gives 0.
        /// </summary>
        public int Number(string name) => int.TryParse(Text(name), CultureInfo.InvariantCulture, out var number) ? number : 0;
    }
}
