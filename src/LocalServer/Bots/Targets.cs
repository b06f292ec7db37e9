using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>
/// Shares out the foes and the turns to strike among the bots of a match. Each goes for somebody near whom few others are after. One at a
/// time strikes at a player, and when it has, the next one may.
/// </summary>
internal sealed class Targets(Match match)
{
    /// <summary>How many blocks farther a bot goes for a foe of its own, for each friend who has that one already, and to keep its own.</summary>
    private const float DetourPerRival = 5.5f,
        DetourToKeep = 2;

    private const double SecondsToKeep = 0.6;

    /// <summary>
    /// Nobody is left alone for long: for each second after these without a foe nearby, a player seems nearer by a block.
    /// </summary>
    private const double SecondsOfPeace = 4;
    private const float DistanceOfPeace = 7;

    /// <summary>No place is safe for long: so many seconds after a player has got to where no way leads, bots leap there.</summary>
    private const double SecondsToLeap = 4;

    /// <summary>After so long a player counts as one who stays on a spot.</summary>
    private const double SecondsToSettle = 6;

    /// <summary>After a blow a bot lets others in, if any are waiting.</summary>
    private const double SecondsToRest = 1.8;
    private const float DistanceOfTurn = 4;

    private readonly Dictionary<Fighter, (Fighter? Foe, double Until)> _choices = [];
    private readonly Dictionary<Fighter, double> _struckAt = [],
        _besetAt = [],
        _reachableAt = [];
    private readonly TimeOnSpot _timeOnSpot = new(match);

    /// <summary>To be called in each step.</summary>
    public void Step()
    {
        foreach (var player in match.People)
        {
            if (!player.IsPlayer)
                continue;
            if (player.Unit.dead || !_besetAt.ContainsKey(player) || match.Fighters.Exists(foe => IsNear(foe, player)))
                _besetAt[player] = match.Now;
            if (player.Unit.dead || !_reachableAt.ContainsKey(player) || Bot.CanWalkUpTo(player.Position, match.Plan))
                _reachableAt[player] = match.Now;
            _timeOnSpot.Note(player, isCarried: false);
        }
    }

    /// <summary>The foe who suits that bot best, or nobody.</summary>
    public Fighter? ChooseFor(Fighter bot, float within = float.PositiveInfinity)
    {
        if (!IsInArena(bot.Position))
            return null;
        var last = _choices.GetValueOrDefault(bot);
        if (match.Now < last.Until && (last.Foe == null || IsInReach(last.Foe)))
            return last.Foe;
        var (best, least) = (default(Fighter), float.PositiveInfinity);
        foreach (var foe in match.Fighters)
        {
            if (!IsInReach(foe))
                continue;
            var rivals = match.Fighters.Count(other => other != bot && !other.IsPlayer && other.Foe == foe && !AreFoes(other, bot));
            if (foe.IsPlayer && rivals >= match.Rules.Settings.ChasersPerPlayer)
                continue;
            var cost = Vector3.Distance(foe.Position, bot.Position) + DetourPerRival * rivals - (foe == last.Foe ? DetourToKeep : 0);
            if (foe.IsPlayer)
                cost -= (float)Math.Max(0, match.Now - _besetAt.GetValueOrDefault(foe, match.Now) - SecondsOfPeace);
            if (cost < least)
                (best, least) = (foe, cost);
        }
        _choices[bot] = (best, match.Now + SecondsToKeep * (0.75 + ServerRandom.Current.NextDouble() / 2));
        return best;

        bool IsInReach(Fighter foe) =>
            AreFoes(bot, foe) && IsInArena(foe.Position) && Vector3.Distance(foe.Position, bot.Position) <= Math.Min(within, foe.SeenFrom);
    }

    /// <summary>Only a leap gets a bot near enough to strike.</summary>
    public bool IsOutOfReach(Fighter foe) => match.Now > _reachableAt.GetValueOrDefault(foe, match.Now) + SecondsToLeap;

    public bool IsInArena(Vector3 position) => match.Rules.Settings.Arena?.Invoke(position) != false;

    /// <summary>It is that bot's turn to strike a foe. The nearest come first, but for those who have just struck.</summary>
    public bool HasTurn(Fighter bot, Fighter foe)
    {
        var (before, mine) = (0, TurnOf(bot, foe));
        foreach (var other in match.Fighters)
            if (other != bot && other is { IsPlayer: false, Unit.dead: false } && other.Foe == foe && TurnOf(other, foe) < mine)
                before++;
        return before < (foe.IsPlayer ? match.Rules.Settings.StrikersPerPlayer : 2);
    }

    public void EndTurn(Fighter bot) => _struckAt[bot] = match.Now;

    /// <summary>The player has not moved from the spot for long.</summary>
    public bool StaysOnSpot(Fighter player) => _timeOnSpot.SecondsOf(player) > SecondsToSettle;

    private float TurnOf(Fighter bot, Fighter foe) =>
        Vector3.Distance(bot.Position, foe.Position)
        + (match.Now < _struckAt.GetValueOrDefault(bot, double.NegativeInfinity) + SecondsToRest ? DistanceOfTurn : 0);

    private static bool IsNear(Fighter foe, Fighter player) =>
        AreFoes(foe, player) && Vector3.Distance(foe.Position, player.Position) < DistanceOfPeace;

    private static bool AreFoes(Fighter one, Fighter other) => !other.Unit.dead && !other.IsFriendOf(one);
}
