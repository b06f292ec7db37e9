using Hubbub.LocalServer.Matches;
using network;

namespace Hubbub.Workshop;

/// <summary>
/// Lets a player play whole matches with and against the local server's bots, and watches them: what each did for its side, how long it
/// stood about, on top of others and in the player's way, and how often the same line was heard.
/// </summary>
public static class CompanySurvey
{
    /// <summary>The player gets to know both sides.</summary>
    public static IEnumerable<Round> Play(int mode, int seed)
    {
        using var room = new SurveyRoom(mode, seed);
        yield return PlayRound(room, isReckless: false);
        if (room.Match.Rules is HideAndSeek) // who has hidden seeks in the next round
            yield return PlayRound(room, isReckless: false);
        if (!room.Player.IsHunt)
            yield break;
        using var roomOfVictim = new SurveyRoom(mode, seed);
        yield return PlayRound(roomOfVictim, isReckless: true);
    }

    /// <summary>Plays from the start of the next match to its end.</summary>
    private static Round PlayRound(SurveyRoom room, bool isReckless)
    {
        while (!room.Match.IsPlaying)
            room.Advance(static (_, _) => { });
        var (match, player) = (room.Match, room.Player);
        player.Lines.Clear();
        player.Unread.Clear();
        var stats = match.People.Select(person => new BotStats(person, player.Me)).ToArray();
        var errand = new Errand(isReckless);
        while (match.IsPlaying)
        {
            room.Advance(errand.Act);
            if (match.IsPlaying)
                foreach (var each in stats)
                    each.Watch(match, errand.Aim, SurveyRoom.Step);
        }
        return new Round(match.SecondsPlayed, stats, new Dictionary<string, int>(player.Lines), new Dictionary<string, int>(player.Unread));
    }

    /// <summary>What there is to tell of a match.</summary>
    /// <param name="Lines">How often each was said.</param>
    /// <param name="Unread">The lines across the screen that were gone too soon.</param>
    public sealed record Round(
        double Seconds,
        IReadOnlyList<BotStats> Stats,
        IReadOnlyDictionary<string, int> Lines,
        IReadOnlyDictionary<string, int> Unread
    );
}
