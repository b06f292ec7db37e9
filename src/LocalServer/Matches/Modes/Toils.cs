/*
 * Keeps one timed job for each bot: repeated calls of GoOn start it, swing at intervals and report
 * its end, while Leave drops it with its progress.
 */
using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>Bots who work at something. Everybody sees them hammer.</summary>
internal sealed class Toils(Match match)
{
    private const float DistanceToWork = 2;
    private const double SecondsPerBlow = 0.8;

    private readonly Dictionary<Fighter, (Vector3 Thing, double DoneAt, double StrikesAt)> _works = [];

    public bool IsAtWork(Fighter bot) => _works.ContainsKey(bot);

    /// <summary>Near enough, and with nothing in between.</summary>
    public bool Reaches(Fighter bot, Vector3 thing) =>
        Vector3.Distance(bot.Place, thing) < DistanceToWork && match.Plan.LeadsStraight(bot.Place, thing);

    public void Leave(Fighter bot) => _works.Remove(bot);

    /// <param name="seconds">That it takes.</param>
    /// <returns>It is done.</returns>
    public bool GoOn(Fighter bot, Vector3 thing, double seconds)
    {
        var work = _works.GetValueOrDefault(bot);
        // Another thing starts the time anew, with a blow at once: a job of 2 seconds strikes at
        // about 0, 0.8 and 1.6.
        if (work.Thing != thing)
            work = (thing, match.Now + seconds, match.Now);
        if (match.Now >= work.StrikesAt)
        {
            bot.TurnTo(thing);
            match.BotOf(bot).Swing();
            work.StrikesAt = match.Now + SecondsPerBlow;
        }
        // The tuple is a copy, so it must be stored before Remove, which then returns true and
        // ends the job.
        _works[bot] = work;
        return match.Now >= work.DoneAt && _works.Remove(bot);
    }
}
