using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>
/// How a bot takes part in a fight, in all modes. Each goes for the foe whom the fewest others fight. One at a time strikes at a player,
/// from where the player looks; the others stand back in a half circle, and one steps in when another has had its turn.
/// </summary>
internal sealed class Melee(Fighter fighter, Match match, Elbowroom elbowroom)
{
    /// <summary>So many strike at the same bot or monster at a time. No more bots than that come near one player.</summary>
    private const int StrikersPerBot = 2,
        MostBotsPerPlayer = 7;

    /// <summary>
    /// How many blocks farther a bot goes for a foe of its own, for each friend who has that one already, for one whom a player fights, and
    /// to keep its own.
    /// </summary>
    private const float DetourPerFriend = 4,
        DetourForPlayersFoe = 12,
        DetourToKeepFoe = 2;

    /// <summary>A bot that has stood for so long without a blow does not reach its foe: others are between them. It tries another.</summary>
    private const double SecondsToTry = 3;
    private const float DistanceOfTry = 0.5f,
        DetourToLoseFoe = 6;

    // From the foe: where a bot strikes, waits for its turn, and goes round instead of straight ahead
    private const float DistanceToStrike = 1.7f,
        DistanceToWait = 4,
        DistanceOutOfReach = 4.8f, // of a player who strikes without a step
        DistanceBehindBack = 2.4f,
        DistanceToGoRound = 5.5f;

    private const float DistanceToWall = 0.6f,
        DistanceBetweenBots = 2.4f,
        DistanceOfDuel = 6;

    /// <summary>Bots that fight one another draw away from players who are so near, at that part of their speed.</summary>
    private const float DistanceToLeave = 5,
        SpeedToLeave = 0.5f;

    /// <summary>Who prowls goes round at that part of its speed, now nearer and now farther, and comes back in time for the next blow.</summary>
    private const float SpeedToProwl = 0.5f,
        DepthOfProwl = 0.8f;
    private const double SecondsToComeBack = 0.7;

    /// <summary>After a blow a bot lets others in, if any are waiting.</summary>
    private const double SecondsToRest = 1.8;

    /// <summary>Until a bot strikes at the back of a player after all: one who looks into a corner has no other side.</summary>
    private const double SecondsToGoRound = 3;

    /// <summary>For so long a player sees, or hears, that a blow is coming.</summary>
    private const double SecondsOfWarning = 0.45,
        SecondsOfWarningFromBehind = 0.9;

    // Of the angle to a player's back: from where on somebody stands there, where those who wait come to rest, and who strikes
    private const float CosineOfBack = 0.2f,
        CosineOfSide = 0.3f,
        CosineOfWaiting = -0.3f,
        CosineOfStriking = -0.7f;

    private double _restsUntil,
        _triesSince,
        _goesRoundSince;
    private Vector3 _triesAt;

    /// <summary>The other side, after a wall was in the way round a player, until the bot stands well.</summary>
    private float? _wayRound;

    /// <summary>The side on which the bot goes round a foe.</summary>
    private float Hand => fighter.Unit.id % 2 == 0 ? 1 : -1;

    /// <summary>Looks for the foe who suits the bot best; none if the rules give it none.</summary>
    public Fighter? ChooseFoe()
    {
        Fighter? best = null;
        var least = float.PositiveInfinity;
        if (fighter.Foe == null || Vector3.Distance(fighter.Place, _triesAt) > DistanceOfTry)
            (_triesAt, _triesSince) = (fighter.Place, match.Now);
        var bonus = match.Now < _triesSince + SecondsToTry ? DetourToKeepFoe : -DetourToLoseFoe;
        foreach (var foe in match.Fighters)
        {
            var distance = Vector3.Distance(foe.Place, fighter.Place);
            if (!IsFoe(foe) || distance > foe.SeenFrom || !match.Former!.Hunts(fighter, foe))
                continue;
            var (cost, rivals) = (foe == fighter.Foe ? distance - bonus : distance, 0);
            foreach (var friend in match.Fighters)
            {
                if (friend == fighter || !IsFriend(friend) || IsBoss(foe) && distance < DistanceToWait)
                    continue; // a boss beside the bot is everybody's
                if (friend.Owner != null && match.Former!.IsLeftTo(friend, foe))
                    cost += DetourForPlayersFoe * friend.Unit.hp / friend.Unit.maxHP; // who has the worst of it is helped
                else if (friend.Owner == null && friend.Foe == foe)
                    (cost, rivals) = (cost + DetourPerFriend, rivals + 1);
            }
            if (cost < least && (foe.Owner == null || rivals < MostBotsPerPlayer))
                (best, least) = (foe, cost);
        }
        return fighter.Foe = best;
    }

    /// <summary>Goes round the foe, and up to it when it is the bot's turn.</summary>
    /// <returns>False while there is still a way to go.</returns>
    public bool Move(float step)
    {
        if (fighter.Foe is not { } foe || !IsFoe(foe))
            return false;
        var away = (fighter.Place - foe.Place) with { Y = 0 };
        var girth = fighter.GirthWith(foe);
        var prowls = match.Former!.Prowls(fighter);
        var (distance, hasPlace) = (away.Length(), !(prowls && match.Now < fighter.ReadyAt - SecondsToComeBack) && HasPlace(foe));
        if (distance > DistanceToGoRound + girth || distance < 0.1f)
            return false;
        if (!match.Plan.IsOpen(fighter.Place, foe.Place))
            return !hasPlace && distance < DistanceBehindBack + girth; // behind a corner, or on another step
        away /= distance;
        var aside = Evade(away, BackOf(foe, away, hasPlace), CosineOfRest(foe, hasPlace)) + PartFromOthers(foe, away) + LeavePlayers(foe);
        if (prowls && !hasPlace)
            aside += new Vector3(away.Z, 0, -away.X) * (Hand * SpeedToProwl);
        var front = foe.Place + match.Former!.ViewOf(foe) * DistanceToStrike;
        if (!hasPlace || !IsAtBack(foe) || match.Plan.IsFree(front.X, front.Z) || foe.Velocity.Length() > 1)
            _goesRoundSince = match.Now;
        var surrounds = match.Former!.Surrounds(foe);
        var room =
            (
                !hasPlace || surrounds && Vector3.Dot(away, match.Former!.ViewOf(foe)) > CosineOfSide
                    ? (surrounds ? DistanceOutOfReach : DistanceToWait)
                        + (prowls ? DepthOfProwl * MathF.Sin((float)(match.Now % 1000) * 2.4f + fighter.Unit.id) : 0)
                : IsAtBack(foe) && !surrounds && match.Now < _goesRoundSince + SecondsToGoRound ? DistanceBehindBack
                : DistanceToStrike
            ) + girth;
        if (hasPlace && distance > room && !match.Plan.IsLevel(fighter.Place, fighter.Place - away * step))
            return false; // a corner is in the way, and the bot walks round it
        var way = away * Math.Clamp(2 * (room - distance), -1, 1) + aside;
        if (way.Length() is > 0.15f and var length)
            elbowroom.Go(way * (step / Math.Max(1, length)));
        fighter.TurnTo(foe.Place);
        return true;
    }

    /// <summary>It is the bot's turn to strike at that foe.</summary>
    public bool HasPlace(Fighter foe)
    {
        var (before, mine) = (0, TurnOf(fighter, foe, match.Now < _restsUntil));
        foreach (var other in match.Fighters)
            if (other == fighter || other.Foe != foe || !IsFriend(other))
                continue;
            else if (other.Owner == null)
                before += TurnOf(other, foe, isResting: false) < mine ? 1 : 0;
            else if (foe.Foe != fighter && IsInDuel(other, foe))
                return false;
        return before < (foe.Owner == null ? StrikersPerBot : match.Former!.StrikersOf(foe));
    }

    /// <summary>There is room beside a player for others who fight it.</summary>
    private static bool IsBoss(Fighter foe) => foe is { IsPerson: false, Width: > 1 };

    /// <summary>The player has struck that foe and can do without help.</summary>
    private bool IsInDuel(Fighter player, Fighter foe) =>
        !IsBoss(foe) && match.Former!.HoldsOut(player) && Vector3.Distance(player.Place, foe.Place) < DistanceOfDuel;

    /// <summary>The bot has struck. Now another may.</summary>
    public void StepBack() => (_restsUntil, _triesSince) = (match.Now + SecondsToRest, match.Now);

    /// <summary>Seconds until the blow may fall.</summary>
    public double WarningFor(Fighter foe)
    {
        if (foe.Owner == null)
            return 0;
        return IsAtBack(foe) ? SecondsOfWarningFromBehind : SecondsOfWarning;
    }

    public bool IsAtBack(Fighter foe) =>
        foe.Owner != null && match.Former!.ViewOf(foe) != default && Vector3.Dot(fighter.WayTo(foe.Place), foe.View) > CosineOfBack;

    private bool IsFriend(Fighter other) => !other.Unit.dead && other.Unit.teamTag == fighter.Unit.teamTag;

    private bool IsFoe(Fighter other) => !other.Unit.dead && (other.Unit.teamTag & fighter.Unit.teamTag) == 0;

    /// <summary>The nearest come first, and the great ones before them.</summary>
    private static float TurnOf(Fighter bot, Fighter foe, bool isResting) =>
        Vector3.Distance(bot.Place, foe.Place) - 4 * (bot.Width - 1) + (isResting ? DistanceToWait : 0);

    /// <summary>
    /// Of the angle to the foe's back at which the bot stands well. Who fights a player alone does so before the player's eyes.
    /// </summary>
    private float CosineOfRest(Fighter foe, bool hasPlace)
    {
        if (foe.Owner == null || match.Former!.StrikersOf(foe) > 1)
            return CosineOfBack;
        return hasPlace ? CosineOfStriking : CosineOfWaiting;
    }

    /// <summary>Where a bot had better not stand: at a player's back, unseen, and between a foe and the player who fights it.</summary>
    private Vector3 BackOf(Fighter foe, Vector3 away, bool hasPlace)
    {
        if (foe.Owner != null)
        {
            var isChased = Vector3.Dot(foe.Velocity, away) < -1; // who runs away
            return isChased ? default
                : hasPlace && match.Former!.Surrounds(foe) ? match.Former!.ViewOf(foe)
                : -match.Former!.ViewOf(foe);
        }
        foreach (var friend in match.Fighters)
            if (
                friend.Owner != null
                && IsFriend(friend)
                && !match.Former!.NeedsCover(friend)
                && Vector3.Distance(friend.Place, foe.Place) < DistanceOfDuel
            )
                return foe.WayTo(friend.Place);
        return default;
    }

    /// <summary>Along the circle, away from that direction.</summary>
    /// <param name="nearest">The cosine of the angle that is far enough.</param>
    private Vector3 Evade(Vector3 away, Vector3 back, float nearest)
    {
        if (back == default || Vector3.Dot(away, back) <= nearest)
        {
            _wayRound = null;
            return default;
        }
        var right = new Vector3(away.Z, 0, -away.X);
        var side = Vector3.Dot(right, back);
        var hand = _wayRound ?? (MathF.Abs(side) < 0.1f ? Hand : -MathF.Sign(side));
        if (fighter.Foe is { Owner: not null } && match.Former!.Prowls(fighter) && !IsOpen(hand) && IsOpen(-hand))
            _wayRound = hand = -hand;
        return right * hand;

        bool IsOpen(float hand) => match.Plan.IsLevel(fighter.Place, fighter.Place + right * (hand * DistanceToWall));
    }

    /// <summary>A player has room to fight, and sees who is there.</summary>
    private Vector3 LeavePlayers(Fighter foe)
    {
        var way = Vector3.Zero;
        if (foe.Owner == null && !IsBoss(foe))
            foreach (var player in match.Fighters)
                if (player is { Owner: not null, Unit.dead: false } && Vector3.Distance(player.Place, fighter.Place) < DistanceToLeave)
                    way -= fighter.WayTo(player.Place) * SpeedToLeave;
        return way;
    }

    /// <summary>Along the circle, away from the others there, and out from behind a giant. Nobody stands quite still.</summary>
    private Vector3 PartFromOthers(Fighter foe, Vector3 away)
    {
        var right = new Vector3(away.Z, 0, -away.X);
        var push = 0.3f * MathF.Sin((float)(match.Now % 1000) * 1.3f + fighter.Unit.id);
        foreach (var other in match.Fighters)
        {
            if (other == fighter || other == foe || other.Unit.dead)
                continue;
            var gap = fighter.Place - other.Place;
            var room = DistanceBetweenBots + fighter.GirthWith(other);
            if (gap.Length() is var distance && distance < room)
                push += (room - distance) * (Vector3.Dot(gap, right) is var side && MathF.Abs(side) < 0.1f ? Hand : MathF.Sign(side));
        }
        return right * Math.Clamp(push, -1, 1);
    }
}
