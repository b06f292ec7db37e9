using System.Globalization;
using System.Text.Json;
using Hubbub.Engine.Animation;

namespace Hubbub.Game.Matches;

/// <summary>
/// A race over a course of pieces. Each piece is a unit without a team, and hangs on the one before it; the server only says which they are
/// and how they are turned. Checkpoints divide the course into districts, on which the players' progress is measured.
/// </summary>
public sealed class ModeManagerJump(Room room) : ModeManagerBase(room)
{
    private const uint Pieces = uint.MaxValue,
        Runners = 1;

    /// <summary>The sides on which a piece can end.</summary>
    private static readonly Vector3[] Exits = [-Vector3.UnitZ, -Vector3.UnitX, Vector3.UnitZ, Vector3.UnitX];

    private readonly Dictionary<long, long> _ranks = [];
    private readonly Dictionary<string, MapData> _segments = [];
    private readonly Dictionary<long, string> _locations = [];
    private readonly List<SyncAnimationInfo> _animations = [];

    public override IReadOnlyList<string> resultSurvivorColumns =>
        ["Popup_GameResult_MyRank", "Popup_GameResult_ClearTime", "Popup_GameResult_Falls"];

    public override IReadOnlyList<string> resultIcons => ["crown", "clock", "jump"];

    public override IReadOnlyList<string> GetCounts(TPlayerGame game) =>
        [
            game.kills > 0 ? game.kills.ToString(CultureInfo.InvariantCulture) : "-",
            Utility.BeautyTime(game.clearTime),
            Utility.ToMoneyNum(game.deads),
        ];

    /// <summary>Their places, as the server counts them.</summary>
    public void AddRankPlayerIds(DisplayJumpModeRank.Result result)
    {
        _ranks.Clear();
        for (var i = 0; i < result.player_IDs.Count; i++)
            _ranks[result.player_IDs[i]] = i < result.player_ranks.Count ? result.player_ranks[i] : -1;
    }

    public string GetPlayerRank(long playerID) =>
        _ranks.TryGetValue(playerID, out var rank) ? rank.ToString(CultureInfo.InvariantCulture) : "-";

    /// <summary>A player came onto a piece.</summary>
    public void SetUnitLocationKey(long playerID, string key) => _locations[playerID] = key;

    public MapData? GetMapData(long playerID) => _locations.TryGetValue(playerID, out var key) ? _segments.GetValueOrDefault(key) : null;

    public override void Update(float dt)
    {
        base.Update(dt);
        Scene_Game.Get()?.UpdatePlayerProgress();
    }

    public override void OnEndLoadMap(WelcomeField welcomeField)
    {
        BuildCourse();
        if (room.isPlaying)
            BeginRace();
    }

    public override void HandleStateChanged(int state)
    {
        if (state == Room.State.PLAYING)
            BeginRace();
    }

    public override void OnPause(bool pause)
    {
        if (!pause)
            SyncAnimations();
    }

    /// <summary>What moves on the course is at the same place for all players.</summary>
    public void SyncAnimations()
    {
        var now = EdgeClient.Get().serverDateTime;
        foreach (var animation in _animations)
            animation.Sync(now);
    }

    private void BeginRace()
    {
        if (Scene_Game.Get() is not { } scene)
            return;
        EdgeClient.Get().SendPacket(new DisplayJumpModeRank());
        EdgeClient.Get().SendPacket(new GetJumpModeCurrentSavePoint());
        _locations.Clear();
        scene.OnPlayerProgress(scene.units.Where(unit => unit.tunit.teamTag == Runners));
        SyncAnimations();
    }

    private void BuildCourse()
    {
        _segments.Clear();
        _animations.Clear();
        _locations.Clear();
        var open = new List<MapData>();
        var (index, district, savePoints) = (0, 0, 0);
        var heading = Vector3.UnitZ;
        Vector3? end = null;
        foreach (var piece in Scene_Game.Get()?.units.Where(unit => unit.tunit.teamTag == Pieces) ?? [])
        {
            piece.starter.AllDisable();
            piece.Transform.Rotation = Quaternion.Identity;
            var plan = CoursePiece.Read(piece.tunit.freeData);
            end = piece.unitSkin is UnitSkinPatternObject skin ? Place(skin) : null;
            foreach (var animator in piece.GameObject.GetComponentsInChildren<Animator>())
                _animations.Add(new SyncAnimationInfo(animator, plan.CreateTime));
            if (
                piece.resUnit.ContainsTag(Tag.JUMPMODE_SAVE_PATTERN)
                && piece.GetComponentInChildren<EnterPlayerSpawnerTrigger>() is { } savePoint
            )
                (savePoint.key, savePoint.saveDirection) = ($"SavePoint_{++savePoints}", heading);
            if (piece.resUnit.ContainsTag(Tag.JUMPMODE_CHECKPOINT) || piece.resUnit.ContainsTag(Tag.JUMPMODE_GOAL_PATTERN))
                CloseDistrict(open, district++);
            index++;

            Vector3 Place(UnitSkinPatternObject skin)
            {
                var anchor = end ?? new Vector3(piece.tunit.posX, piece.tunit.posY, piece.tunit.posZ);
                skin.GameObject.SetLayerRecursively(GameLayers.Platforms);
                skin.SetRotation(plan.Rot);
                skin.SetFlip(plan.IsFlipped);
                skin.SetPoint(index > 0 ? plan.Pos : -1, anchor);
                var exit = skin.TypeToPoint(plan.Next, plan.IsFlipped).Position;
                heading = Exits.ElementAtOrDefault(plan.Next) is var side && side != default ? side : heading;
                var zone = skin.CreateIndexEnterTrigger();
                zone.key = $"index_{index}";
                _segments[zone.key] = new MapData(new Vector2(anchor.X, anchor.Z), new Vector2(exit.X, exit.Z));
                open.Add(_segments[zone.key]);
                return exit;
            }
        }
    }

    private static void CloseDistrict(List<MapData> segments, int district)
    {
        var (total, passed) = (segments.Sum(segment => segment.GetMapLength()), 0f);
        foreach (var segment in segments)
        {
            (segment.districtIndex, segment.totalLength, segment.prevLength) = (district, total, passed);
            passed += segment.GetMapLength();
        }
        segments.Clear();
    }

    /// <summary>A piece as the way over it, seen from above.</summary>
    public sealed class MapData(Vector2 start, Vector2 end)
    {
        /// <summary>The part of the course that it belongs to, from one checkpoint to the next.</summary>
        public int districtIndex { get; set; }

        public float totalLength { get; set; }
        public float prevLength { get; set; }

        public float GetMapLength() => Vector2.Distance(start, end);

        /// <summary>How far somebody has come in the district.</summary>
        public float GetCurrentDistance(float x, float z) =>
            prevLength + (GetMapLength() > 1e-5f ? MathF.Abs(Vector2.Dot(new Vector2(x, z) - start, Vector2.Normalize(end - start))) : 0);
    }

    /// <summary>How the server wants a piece to lie.</summary>
    private readonly record struct CoursePiece(int Rot, int Pos, int Next, bool IsFlipped, DateTime CreateTime)
    {
        public static CoursePiece Read(string text)
        {
            try
            {
                using var json = JsonDocument.Parse(text);
                var data = json.RootElement;
                if (
                    !DateTime.TryParse(
                        data.TryGetProperty("createtime", out var time) ? time.ToString() : "",
                        CultureInfo.InvariantCulture,
                        out var created
                    )
                )
                    Log.Warning("pattern create time parse error !!");
                return new CoursePiece(Number("rot"), Number("pos"), Number("next"), Number("flip") == 1, created);

                int Number(string name) =>
                    data.TryGetProperty(name, out var value) && int.TryParse(value.ToString(), CultureInfo.InvariantCulture, out var number)
                        ? number
                        : 0;
            }
            catch (JsonException)
            {
                return default;
            }
        }
    }

    private sealed record SyncAnimationInfo(Animator Animator, DateTime CreateTime)
    {
        public void Sync(DateTime now)
        {
            if (Animator.IsAlive && Animator.CurrentState.Clip is { Seconds: > 0 } clip)
                Animator.NormalizedTime = (float)((now - CreateTime).TotalSeconds % clip.Seconds / clip.Seconds);
        }
    }
}
