using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>
/// How a bot takes part in a fight, in all modes. Each goes for the foe whom the fewest others fight. Two at a time strike at a player, from
/// where he looks; the others stand round him, and one of them steps in when somebody has had his turn.
/// </summary>
internal sealed class Melee(Fighter fighter, Match match, Elbowroom elbowroom)
{
    /// <summary>How many strike at the same one. A boss has room for more.</summary>
    private const int Places = 2;

    /// <summary>No more come near one player.</summary>
    private const int Crowd = 7;

    /// <summary>How much farther he goes for a foe of his own, for each friend who has that one already. A player's own he leaves to the player.</summary>
    private const float Claim = 4,
        PlayersClaim = 12,
        Loyalty = 2;

    private const float Arm = 1.7f,
        Ring = 3.4f,
        Reserve = 2.4f,
        Around = 5.5f,
        Shoulders = 2.4f,
        Friendship = 6;

    /// <summary>Seconds for which he lets others in after a blow, if any are waiting.</summary>
    private const double Rest = 1.8;

    /// <summary>Seconds for which a player sees, or hears, that a blow is coming.</summary>
    private const double Warning = 0.45,
        WarningFromBehind = 0.9;

    /// <summary>The cosine from which on somebody is at a player's back.</summary>
    private const float Back = 0.2f;

    private double _restsUntil;

    /// <summary>The side on which he goes round somebody.</summary>
    private float Hand => fighter.Unit.id % 2 == 0 ? 1 : -1;

    /// <summary>Looks for the foe who suits him best; none if the rules give him none.</summary>
    public Fighter? ChooseFoe()
    {
        Fighter? best = null;
        var least = float.PositiveInfinity;
        foreach (var foe in match.Fighters)
        {
            var distance = Vector3.Distance(foe.Place, fighter.Place);
            if (!IsFoe(foe) || foe.IsHidden && distance > Match.DistanceToNoticeHidden || !match.Rules.Hunts(fighter, foe))
                continue;
            var (cost, rivals) = (foe == fighter.Foe ? distance - Loyalty : distance, 0);
            foreach (var friend in match.Fighters)
            {
                if (friend == fighter || !IsFriend(friend) || !foe.IsPerson && distance < Ring)
                    continue; // a monster beside him is everybody's
                if (friend.Owner != null && (friend.Foe == foe || foe.Foe == friend))
                    cost += PlayersClaim * friend.Unit.hp / friend.Unit.maxHP; // who has the worst of it is helped
                else if (friend.Owner == null && friend.Foe == foe)
                    (cost, rivals) = (cost + Claim, rivals + 1);
            }
            if (cost < least && (foe.Owner == null || rivals < Crowd))
                (best, least) = (foe, cost);
        }
        return fighter.Foe = best;
    }

    /// <summary>Goes round his foe, and up to him when it is his turn.</summary>
    /// <returns>False while he still has a way to go.</returns>
    public bool Move(float step)
    {
        if (fighter.Foe is not { } foe || !IsFoe(foe))
            return false;
        var away = (fighter.Place - foe.Place) with { Y = 0 };
        var girth = fighter.GirthWith(foe);
        var (distance, hasPlace) = (away.Length(), HasPlace(foe));
        if (distance > Around + girth || distance < 0.1f)
            return false;
        if (!match.Plan.IsOpen(fighter.Place, foe.Place))
            return !hasPlace && distance < Reserve + girth; // behind a corner, or on another step
        away /= distance;
        var aside = Evade(away, BackOf(foe)) + PartFromOthers(foe, away);
        var room =
            (
                hasPlace
                    ? IsAtBack(foe)
                        ? Reserve
                        : Arm
                    : Ring
            ) + girth;
        var way = away * Math.Clamp(2 * (room - distance), -1, 1) + aside;
        if (way.Length() is > 0.15f and var length)
            elbowroom.Go(way * (step / Math.Max(1, length)));
        fighter.TurnTo(foe.Place);
        return true;
    }

    /// <summary>It is his turn to strike at that one.</summary>
    public bool HasPlace(Fighter foe)
    {
        if (!foe.IsPerson)
            return true; // nobody minds how many beat a monster
        var (before, mine) = (0, TurnOf(fighter, foe, match.Now < _restsUntil));
        foreach (var other in match.Fighters)
            if (
                other != fighter
                && IsFriend(other)
                && (
                    other.Owner != null
                        ? IsAtIt(other, foe) && other.Unit.hp > other.Unit.maxHP / 2 // or else he needs help
                        : other.Foe == foe && TurnOf(other, foe, isResting: false) < mine
                )
            )
                before++;
        return before < Places * foe.Width;
    }

    /// <summary>A player and that one fight each other.</summary>
    private static bool IsAtIt(Fighter player, Fighter foe) =>
        (player.Foe == foe || foe.Foe == player) && Vector3.Distance(player.Place, foe.Place) < Friendship;

    /// <summary>He has struck. Now somebody else may.</summary>
    public void StepBack() => _restsUntil = match.Now + Rest;

    /// <summary>Seconds until his blow may fall.</summary>
    public double WarningFor(Fighter foe)
    {
        if (foe.Owner == null)
            return 0;
        return IsAtBack(foe) ? WarningFromBehind : Warning;
    }

    public bool IsAtBack(Fighter foe) => foe.Owner != null && Vector3.Dot(fighter.WayTo(foe.Place), foe.View) > Back;

    private bool IsFriend(Fighter other) => !other.Unit.dead && other.Unit.teamTag == fighter.Unit.teamTag;

    private bool IsFoe(Fighter other) => !other.Unit.dead && (other.Unit.teamTag & fighter.Unit.teamTag) == 0;

    /// <summary>The nearest come first, and the great ones before them.</summary>
    private static float TurnOf(Fighter bot, Fighter foe, bool isResting) =>
        Vector3.Distance(bot.Place, foe.Place) - 4 * (bot.Width - 1) + (isResting ? Ring : 0);

    /// <summary>Where he had better not stand: at a player's back, who would not see him, and not between a foe and the player who fights him.</summary>
    private Vector3 BackOf(Fighter foe)
    {
        if (foe.Owner != null)
            return foe.Velocity.LengthSquared() > 1 ? default : -match.Rules.ViewOf(foe); // who runs away is chased
        foreach (var friend in match.Fighters)
            if (friend.Owner != null && IsFriend(friend) && Vector3.Distance(friend.Place, foe.Place) < Friendship)
                return foe.WayTo(friend.Place);
        return default;
    }

    /// <summary>Along the circle, away from that direction.</summary>
    private Vector3 Evade(Vector3 away, Vector3 back)
    {
        var depth = Vector3.Dot(away, back);
        if (depth < Back)
            return default;
        var right = new Vector3(away.Z, 0, -away.X);
        var side = Vector3.Dot(right, back);
        return right * (MathF.Abs(side) < 0.1f ? Hand : -MathF.Sign(side));
    }

    /// <summary>Along the circle, away from whoever else stands there. Nobody stands quite still.</summary>
    private Vector3 PartFromOthers(Fighter foe, Vector3 away)
    {
        var right = new Vector3(away.Z, 0, -away.X);
        var push = 0.3f * MathF.Sin((float)(match.Now % 1000) * 1.3f + fighter.Unit.id);
        foreach (var other in match.Fighters)
        {
            if (other == fighter || other == foe || other.Unit.dead)
                continue;
            var gap = fighter.Place - other.Place;
            if (gap.Length() is < Shoulders and var distance)
                push += (Shoulders - distance) * (Vector3.Dot(gap, right) is var side && MathF.Abs(side) < 0.1f ? Hand : MathF.Sign(side));
        }
        return right * Math.Clamp(push, -1, 1);
    }
}
