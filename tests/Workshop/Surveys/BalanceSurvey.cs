using Hubbub.LocalServer.Matches;
using network;
using Match = Hubbub.LocalServer.Matches.Match;

namespace Hubbub.Workshop;

/// <summary>Lets players with simple habits play whole matches against the local server's bots, and counts how it went.</summary>
public static class BalanceSurvey
{
    private const double MaxSeconds = 1000,
        SecondsOfFinale = 30,
        SecondsOfFirstClash = 18;

    public static IReadOnlyList<string> Habits => [.. Habit.All.Select(static habit => habit.Name)];

    /// <summary>Plays one match to its end.</summary>
    /// <param name="isRegular">The player has been coming for a while, and is well equipped.</param>
    /// <param name="seeks">In hide and seek a newcomer hides first, so it is the second match that counts.</param>
    public static Outcome Play(int mode, string habit, int seed, bool isRegular = false, bool seeks = false)
    {
        using var room = new SurveyRoom(mode, seed, isRegular);
        if (seeks)
            room.SkipMatch();
        var (player, act) = (room.Player, Habit.Find(habit).Begin());
        var (outcome, idleness) = (new Outcome(), new Idleness());
        var (wasDown, wasBitten) = (false, false);
        var (began, besetAt) = (0.0, 0.0);
        var leads = new List<(double At, int Points)>();
        while (room.Match.Record.state < RoomState.WILL_ENDED && outcome.Seconds < MaxSeconds)
        {
            room.Advance(act);
            var match = room.Match;
            if (!match.IsPlaying)
                continue;
            began = began == 0 ? match.Now : began;
            outcome.Seconds = match.Now - began;
            var me = player.Me;
            var isBitten = player.IsHunt && me.IsZombie;
            if (me.Unit.dead && !wasDown || isBitten && !wasBitten)
                outcome.Falls++;
            if (isBitten && !wasBitten)
                (outcome.BittenAt, outcome.SecondsBeset) = (outcome.Seconds, outcome.Seconds - besetAt);
            if (besetAt == 0 && player.NearestFoe is { IsZombie: true } zombie && player.DistanceTo(zombie) < Idleness.DistanceBeside)
                besetAt = outcome.Seconds;
            (wasDown, wasBitten) = (me.Unit.dead, isBitten);
            if (!isBitten && !me.Unit.dead && outcome.SecondsOfBoss == 0)
                outcome.LowestBeforeBoss = Math.Min(outcome.LowestBeforeBoss, player.Health);
            Watch(match, outcome);
            idleness.Watch(player, SurveyRoom.Step);
            leads.Add((outcome.Seconds, match.Teams.LeadOf(me.Game.team)));
            outcome.HumansLeft.Add(match.People.Count(static person => person.Game.team == Rules.Humans));
        }
        CountLeads(leads, outcome);
        (outcome.SecondsBeside, outcome.SecondsIdle, outcome.LongestIdle) = (
            idleness.SecondsBeside,
            idleness.SecondsIdle,
            idleness.Longest
        );
        (outcome.HasWon, outcome.Experience) = (player.Me.HasWon, player.Me.Game.gotEXP);
        if (player.Match.Rules is Temple)
            outcome.Falls = player.Me.Score.Falls; // nobody is hurt there
        outcome.KnockoutsOfMates = player
            .Match.People.Where(mate => mate != player.Me && mate.Game.team == player.Me.Game.team)
            .Sum(mate => player.Knockouts.GetValueOrDefault(mate.Unit.id));
        return outcome;
    }

    private static void CountLeads(List<(double At, int Points)> leads, Outcome outcome)
    {
        int[] ahead = [.. leads.Select(static lead => Math.Sign(lead.Points)).Where(static sign => sign != 0)];
        outcome.LeadChanges = ahead.Zip(ahead.Skip(1)).Count(static pair => pair.First != pair.Second);
        outcome.LeadAfterClash = leads.LastOrDefault(static lead => lead.At < SecondsOfFirstClash).Points;
        outcome.LeadInFinale = leads
            .Where(lead => lead.At > outcome.Seconds - SecondsOfFinale)
            .Select(static lead => Math.Abs(lead.Points))
            .DefaultIfEmpty()
            .Average();
    }

    private static void Watch(Match match, Outcome outcome)
    {
        if (match.Fighters.Find(static fighter => fighter is { IsPerson: false, Width: > 2, Unit.dead: false }) is not { Unit: var boss })
            return;
        outcome.SecondsOfBoss += SurveyRoom.Step;
        if (boss.hp * 2 < boss.maxHP)
            outcome.SecondsOfAngryBoss += SurveyRoom.Step;
    }

    /// <summary>How a match went for the player.</summary>
    public sealed class Outcome
    {
        public bool HasWon { get; internal set; }
        public int Experience { get; internal set; }
        public double Seconds { get; internal set; }
        public int Falls { get; internal set; }

        /// <summary>The least health until the boss came, as a share of the full one, while the player was human and stood.</summary>
        public float LowestBeforeBoss { get; internal set; } = 1;

        /// <summary>How often the other side took the lead.</summary>
        public int LeadChanges { get; internal set; }

        /// <summary>By how many points the player's side was ahead when the first duels were over.</summary>
        public int LeadAfterClash { get; internal set; }

        /// <summary>By how many points one side was ahead in the last half minute, whichever it was.</summary>
        public double LeadInFinale { get; internal set; }

        public int KnockoutsOfMates { get; internal set; }

        /// <summary>When the player was bitten, in seconds since the start.</summary>
        public double? BittenAt { get; internal set; }

        /// <summary>From the first zombie beside the player until the last bite.</summary>
        public double? SecondsBeset { get; internal set; }

        /// <summary>How many humans were left, for each step.</summary>
        public List<int> HumansLeft { get; } = [];

        /// <summary>For how long in the second half of a hunt nobody was bitten for good.</summary>
        public double LongestLull
        {
            get
            {
                var (longest, since) = (0, HumansLeft.Count / 2);
                for (var step = since; step < HumansLeft.Count; step++)
                {
                    if (HumansLeft[step] != HumansLeft[since])
                        since = step;
                    longest = Math.Max(longest, step - since);
                }
                return longest * SurveyRoom.Step;
            }
        }

        /// <summary>How long foes were within reach of each other, all together, and for how long of that they only stood there.</summary>
        public float SecondsBeside { get; internal set; }

        public float SecondsIdle { get; internal set; }
        public float LongestIdle { get; internal set; }

        public float SecondsOfBoss { get; internal set; }

        /// <summary>For how long the boss had less than half of its health.</summary>
        public float SecondsOfAngryBoss { get; internal set; }
    }
}
