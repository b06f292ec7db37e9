using System.Numerics;
using Hubbub.LocalServer.Matches;
using network;
using Match = Hubbub.LocalServer.Matches.Match;

namespace Hubbub.Workshop;

/// <summary>
/// Looks for places where a player wins without playing: it puts one who does nothing on each, and waits for the first blow of a bot.
/// </summary>
public static class RefugeSurvey
{
    private const double SecondsToWait = 60;

    /// <summary>Now and then all bots are after others for as long. A place is safe if they never come.</summary>
    private const int Tries = 5;

    private const int PlacesPerRoom = 20;

    /// <summary>Then all others who hide are found: the last one hums again and again.</summary>
    private const double SecondsToHide = 21;

    /// <param name="map">Counts from 0 in the list of the mode's maps.</param>
    public static Foothold[] FindSafe(int mode, int map, Foothold[] places)
    {
        var maps = PreparedServer.MapsOf(mode).Count;
        for (var seed = 1 + map; seed <= Tries * maps; seed += maps)
            places =
            [
                .. places.Chunk(PlacesPerRoom).AsParallel().AsOrdered().SelectMany(some => FindSafe(mode, seed, new Queue<Foothold>(some))),
            ];
        return places;
    }

    /// <summary>Places all over a map to which its plan leads no bot, at any height. Whether a figure can stand there does not matter.</summary>
    public static Foothold[] PickAside(int mode, int map, int count)
    {
        var (plan, chance) = (Ground.Of(PreparedServer.MapsOf(mode)[map]).Plan, new Random(count));
        return
        [
            .. Enumerable
                .Repeat(plan.Free, int.MaxValue)
                .Select(free => free[chance.Next(free.Count)] + new Vector3(chance.Next(-3, 4), chance.Next(6), chance.Next(-3, 4)))
                .Where(position => !plan.IsFree(position.X, position.Z))
                .Take(count)
                .Select(static position => new Foothold(position, Way: default)),
        ];
    }

    private static List<Foothold> FindSafe(int mode, int seed, Queue<Foothold> places)
    {
        var safe = new List<Foothold>();
        for (; places.Count > 0; seed += Tries * PreparedServer.MapsOf(mode).Count)
            VisitInMatch(mode, seed, places, safe);
        return safe;
    }

    private static void VisitInMatch(int mode, int seed, Queue<Foothold> places, List<Foothold> safe)
    {
        using var room = new SurveyRoom(mode, seed);
        double? since = null;
        while (places.TryPeek(out var place) && room.Match.Record.state < RoomState.WILL_ENDED)
        {
            room.Advance(static (_, _) => { });
            var (match, me) = (room.Match, room.Player.Me);
            if (
                !match.IsPlaying
                || !room.Player.Foes.Any(foe => match.Now >= foe.ReadyAt)
                || match.Rules is HideAndSeek && !IsLastHider(match, me)
            )
                continue;
            if (!match.Targets.IsInArena(place.Position) || match.Plan.LampAt(place.Position) != null)
            {
                places.Dequeue(); // there the bots leave everybody alone, and nobody wins
                continue;
            }
            if (since == null)
                (since, me.Unit.hp, me.SafeFromBotsUntil) = (match.Now, me.Unit.maxHP, 0);
            me.PutAt(place.PositionAt(match.Now), default);
            if (me.HurtAt <= since && match.Now < since + SecondsToWait)
                continue;
            if (me.HurtAt <= since)
                safe.Add(place);
            places.Dequeue();
            since = null;
        }
    }

    private static bool IsLastHider(Match match, Fighter me)
    {
        if (match.SecondsPlayed < SecondsToHide)
            return false;
        foreach (var other in match.Living(Rules.Humans).Where(other => other != me).ToArray())
        {
            match.Combat.Hurt(other, other.Unit.hp);
            match.Rules.HandleHit(match.Living(Rules.Zombies).First(), other);
        }
        return true;
    }
}
