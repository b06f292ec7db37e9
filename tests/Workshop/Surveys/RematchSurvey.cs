using Hubbub.LocalServer.Matches;
using Hubbub.LocalServer.Rooms;
using network;

namespace Hubbub.Workshop;

/// <summary>
/// The second match in a room begins like the first, whatever ran or lay about when that one ended. Chance has a part in how a match begins, so
/// there are several first ones to compare with.
/// </summary>
public static class RematchSurvey
{
    private const float SecondsToWait = 4;

    /// <summary>When first matches are broken off. The last one comes to its own end.</summary>
    private static readonly double[] Ends = [4, 25, 60, 110, double.PositiveInfinity];

    /// <summary>The modes with more than one match in a room.</summary>
    public static IEnumerable<int> Modes =>
        PreparedServer.Modes.Where(static mode =>
            mode is < RoomMode.PVE_BASE and not (RoomMode.TOWN or RoomMode.CLAN_HOME) or RoomMode.CUSTOM
        );

    /// <param name="map">The number of the map among those of the mode, from 0.</param>
    public static IEnumerable<string> FindLeftovers(int mode, int map = 0)
    {
        var maps = PreparedServer.MapsOf(mode).Count;
        var pairs = Ends.Select((end, i) => PlayTwo(mode, seed: 1 + map + i * maps, end)).ToArray();
        foreach (var moment in pairs[0].First.Keys)
        {
            var firsts = Array.ConvertAll(pairs, pair => pair.First[moment]);
            var possible = firsts.SelectMany(static lines => lines).ToHashSet();
            var certain = firsts.Aggregate(static (one, other) => [.. one.Intersect(other)]);
            foreach (var (end, (_, second)) in Ends.Zip(pairs))
            {
                foreach (var line in second[moment].Except(possible))
                    yield return $"{moment}, after {end:0} s: + {line}";
                foreach (var line in certain.Except(second[moment]))
                    yield return $"{moment}, after {end:0} s: - {line}";
            }
        }
    }

    private static (Dictionary<string, string[]> First, Dictionary<string, string[]> Second) PlayTwo(int mode, int seed, double end)
    {
        using var room = new SurveyRoom(mode, seed, isWaiting: true);
        for (var waited = 0f; waited < SecondsToWait; waited += SurveyRoom.Step)
            room.Advance(static (_, _) => { });
        var first = Begin(room);
        var errand = new Errand(isReckless: false);
        while (room.Match.IsPlaying && room.Match.SecondsPlayed < end)
            room.Advance(errand.Act);
        room.EndMatch();
        while (!room.Match.IsIdle)
            room.Advance(static (_, _) => { });
        return (first, Begin(room));
    }

    /// <summary>Reads how it is at the end of the wait, and when the match has begun.</summary>
    private static Dictionary<string, string[]> Begin(SurveyRoom room)
    {
        string[] waiting = [];
        room.Player.Send(new StartGame());
        while (room.Match.IsIdle)
        {
            waiting = [.. Read(room)];
            room.Advance(static (_, _) => { });
        }
        while (!room.Match.IsPlaying)
            room.Advance(static (_, _) => { });
        return new Dictionary<string, string[]> { ["in the wait"] = waiting, ["at the start"] = [.. Read(room)] };
    }

    /// <summary>What a client is told, without names and places.</summary>
    private static IEnumerable<string> Read(SurveyRoom room)
    {
        var (match, record) = (room.Match, room.Match.Record);
        var welcome = new WelcomeField { field = new TField() };
        match.Things.Describe(welcome);
        return
        [
            .. room.Player.Things.GroupBy(static thing => thing.dataID).Select(Describe).Distinct(),
            .. match.People.Select(person => $"{Describe(person)}, fog {FogFor(person, match.Field)}").Distinct(),
            $"{match.Fighters.Count(static fighter => !fighter.IsPerson)} monsters",
            $"{welcome.dropItems.Count} things to pick up",
            $"variables {Convert.ToHexString(welcome.variablesData!)}",
            $"scores {record.scoreText2}, {record.objectiveParam1}, {record.objectiveParam2}",
        ];
    }

    /// <summary>In hide and seek, chance chooses what stands about.</summary>
    private static string Describe(IGrouping<int, TUnit> things) =>
        Disguises.All.Contains(things.Key) ? "furniture in the field" : $"{things.Count()} x {things.Key} in the field";

    /// <summary>The fog that a fighter sees; 0 for that of the map.</summary>
    private static float FogFor(Fighter fighter, TField field) => Math.Max(0, fighter.IsZombie ? field.zombieFog : field.humanFog);

    private static string Describe(Fighter fighter)
    {
        var (unit, game) = (fighter.Unit, fighter.Game);
        return string.Join(
            ", ",
            $"side {unit.teamTag}",
            $"{unit.hp} of {unit.maxHP}",
            $"speed {unit.moveSpeed}",
            unit.dead ? "lies there" : "stands",
            $"seen from {fighter.SeenFrom}",
            $"buffs {string.Join('/', (unit.buffs?.buffs ?? []).Select(static buff => buff.dataID).Order())}",
            $"skills {game.equipSkills.Count}",
            $"tasks {string.Join('/', game.achievements.Select(static task => $"{task.id}: {task.param1}"))}",
            $"bag {string.Join('/', (fighter.RoomRecord.gameBag?.items ?? []).Where(static item => item.count > 0).Select(static item => $"{item.count} x {item.dataID}"))}",
            $"numbers {game.kills} {game.deads} {game.assists} {game.getParts} {game.endGameState} {game.observing} {game.isMVP} {game.clearTime}"
        );
    }
}
