using System.Globalization;
using Hubbub.Engine.Animation;

namespace Hubbub.Game.Matches;

/// <summary>
/// A race over a course of pieces. Each piece is a unit without a team, and hangs on the one before it; the server only says which they are
/// and how they are turned. Checkpoints divide the course into districts, on which the players' progress is measured.
/// </summary>
public sealed partial class ModeManagerJump(Room room) : ModeManagerBase(room)
{
    // Team tags
    private const uint Pieces = uint.MaxValue,
        Runners = 1;

    private readonly Dictionary<long, long> rank_playerIds = [];
    private readonly Dictionary<string, MapData> mapDatas = [];
    private readonly Dictionary<long, string> unitLocationKeys = [];
    private readonly List<SyncAnimationInfo> syncAnimationInfos = [];

    public override string[] resultZombieColumns => ["Popup_GameResult_Rank", "", "Popup_GameResult_ClearTime", "Item_-1_Name"];
    public override string[] resultSurvivorColumns => ["Popup_GameResult_MyRank", "", "Popup_GameResult_ClearTime", "Item_-1_Name"];

    /// <summary>Takes the places of those who have arrived, as the server counts them.</summary>
    public void AddRankPlayerIds(DisplayJumpModeRank.Result result)
    {
        rank_playerIds.Clear();
        foreach (var (id, rank) in result.player_IDs.Zip(result.player_ranks))
            if (rank > 0) // who still runs has none, or -1
                rank_playerIds[id] = rank;
    }

    public string GetPlayerRank(long playerId) =>
        rank_playerIds.TryGetValue(playerId, out var rank) ? rank.ToString(CultureInfo.InvariantCulture) : "-";

    /// <summary>First those who have arrived, by their places.</summary>
    public IEnumerable<TPlayer> Sort(IEnumerable<TPlayer> players) =>
        players.OrderBy(player => rank_playerIds.GetValueOrDefault(player.id, long.MaxValue));

    /// <summary>A player came onto a piece.</summary>
    public void SetUnitLocationKey(long playerID, string key) => unitLocationKeys[playerID] = key;

    /// <summary>Empty until the player is on the course.</summary>
    public string GetUnitLocationKey(long playerID) => unitLocationKeys.GetValueOrDefault(playerID, "");

    public MapData? GetMapData(string key) => mapDatas.GetValueOrDefault(key);

    public override void Update(float dt) => Scene_Game.Get()?.UpdatePlayerProgress();

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        if (room.isPlaying && e is { type: GameEventType.UNIT_UPDATED, args: [MovableUnit { tunit.teamTag: Runners } runner, ..] })
            Scene_Game.Get()?.panelRace.playerProgress.Add(runner); // perhaps somebody who comes late
    }

    public override void OnEndLoadMap(WelcomeField welcomeField)
    {
        mapDatas.Clear();
        syncAnimationInfos.Clear();
        unitLocationKeys.Clear();
        if (Scene_Game.Get() is not { } scene)
            return;
        var builder = new CourseBuilder(this);
        foreach (var piece in scene.units.Where(unit => unit.tunit.teamTag == Pieces))
            builder.Add(piece);
        if (Room.Get()?.isPlaying != true)
            return;
        EdgeClient.Get().SendPacket(new DisplayJumpModeRank());
        EdgeClient.Get().SendPacket(new GetJumpModeCurrentSavePoint());
        scene.OnPlayerProgress(scene.units.Where(unit => unit.tunit.teamTag == Runners));
        SyncAnimations();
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
        foreach (var animation in syncAnimationInfos)
            animation.Sync(now);
    }

    /// <summary>The way over one piece, seen from above.</summary>
    public sealed class MapData(Vector2 start, Vector2 end)
    {
        public Vector2 start { get; } = start;
        public Vector2 end { get; } = end;

        /// <summary>The part of the course that it belongs to, from one checkpoint to the next.</summary>
        public int districtIndex { get; set; }

        public float totalLength { get; set; }
        public float prevLength { get; set; }

        public float GetMapLength() => Vector2.Distance(start, end);

        /// <summary>How far somebody has come in the district.</summary>
        public float GetCurrentDistance(float x, float z)
        {
            var along = GetMapLength() > 1e-5f ? Vector2.Normalize(end - start) : Vector2.UnitY;
            return prevLength + MathF.Abs(Vector2.Dot(new Vector2(x, z) - start, along));
        }
    }

    public sealed record SyncAnimationInfo(Animator animator, DateTime createTime)
    {
        public void Sync(DateTime now)
        {
            if (!animator.IsAlive || animator.CurrentState is not { Clip.Seconds: > 0, Speed: not 0 } state)
                return;
            var cycle = state.Clip.Seconds / (double)state.Speed;
            animator.NormalizedTime = (float)((now - createTime).TotalSeconds % cycle / cycle);
        }
    }
}
