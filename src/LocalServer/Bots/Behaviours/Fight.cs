using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>
/// Goes up to a foe and strikes when it is the bot's turn; until then it waits in a half circle before the foe's eyes. A player sees each blow
/// coming: the bot trembles first, a blow stops it, and who steps aside is missed. Whom it fights is up to the heirs.
/// </summary>
/// <param name="circle">
/// Shows where a blow at a player comes down. Only who leaves it in time is missed, and has a moment to strike back at the dizzy bot. Without
/// one the blow follows the player.
/// </param>
internal abstract class Fight(Spot? circle = null) : Behaviour
{
    // From the foe, in blocks
    private const float DistanceToStrike = 1.7f,
        DistanceToWait = 4,
        DistanceOfRing = 5.5f;

    /// <summary>How far a blow carries the bot after a foe who has moved on.</summary>
    private const float LongestLeap = 1.2f,
        LongestLeapIntoCircle = 3;

    private const double SecondsOfWarning = 0.45,
        SecondsOfWarningFromBehind = 0.9,
        SecondsBetweenStrikes = 1.2;
    private const float SecondsDizzy = 1.3f;

    /// <summary>Between two who wait, on the circle.</summary>
    private const float RadiansBetween = 0.7f;

    /// <summary>So far ahead a bot looks where a runner will be.</summary>
    private const float SecondsAhead = 2,
        BlocksPerSecond = 4,
        SpeedOfRunner = 2;

    private (Fighter Foe, double At, int HitsBefore)? _blow;
    private Vector3? _middle;
    private double _strikesAt;

    protected abstract Fighter? FindFoe(Bot bot);

    public sealed override bool Act(Bot bot, float seconds)
    {
        if (_blow is var (victim, at, hitsBefore))
        {
            bot.Me.Foe = victim;
            if (_middle != null)
                bot.StandFirm(); // or the player would follow it out of the circle without minding that
            if (victim.Unit.dead || _middle == null && bot.Me.Score.HitsTaken > hitsBefore && !bot.Match.Targets.HasSettled(victim))
                (_blow, _middle) = (null, null);
            else if (bot.Now >= Math.Max(at, victim.SparedUntil))
                Land(bot, victim);
            return true;
        }
        if (FindFoe(bot) is not { } foe)
            return false;
        bot.Me.Foe = foe;
        var isMyTurn = bot.Now >= bot.Me.ReadyAt && bot.Match.Targets.HasTurn(bot.Me, foe);
        if (isMyTurn && bot.Reaches(foe) && bot.Now >= _strikesAt)
            Begin(bot, foe);
        else if (Vector3.Distance(foe.Place, bot.Me.Place) > DistanceOfRing || foe.Owner != null && foe.Velocity.Length() > SpeedOfRunner)
            bot.WalkTo(PickPlace(bot, foe, PlaceOfMeeting(bot, foe)), seconds);
        else
        {
            bot.WalkTo(isMyTurn ? foe.Place : PickPlace(bot, foe, PlaceInRing(bot, foe)), seconds);
            bot.Me.TurnTo(foe.Place);
        }
        return true;
    }

    private static Vector3 PickPlace(Bot bot, Fighter foe, Vector3 wish) => bot.Match.Targets.IsInArena(wish) ? wish : foe.Place;

    private void Begin(Bot bot, Fighter foe)
    {
        var isUnseen = Vector3.Dot(bot.Match.ViewOf(foe), bot.Me.WayTo(foe.Place)) > 0;
        var warning =
            foe.Owner == null ? 0
            : circle != null ? Splashes.SecondsOfWarning
            : isUnseen ? SecondsOfWarningFromBehind
            : SecondsOfWarning;
        if (foe.Owner != null && circle != null)
        {
            if (bot.Now + warning < foe.SparedUntil)
                return; // a full circle would be waited for
            bot.Match.Flash(circle.Row, foe.Place, warning);
            _middle = foe.Place;
        }
        _blow = (foe, bot.Now + warning, bot.Me.Score.HitsTaken);
        bot.Me.TurnTo(foe.Place);
        if (warning > 0)
            bot.Crouch(warning);
    }

    private void Land(Bot bot, Fighter victim)
    {
        _blow = null;
        _strikesAt = bot.Now + SecondsBetweenStrikes;
        bot.Match.Targets.EndTurn(bot.Me);
        var (middle, longest) = (_middle, _middle == null ? LongestLeap : LongestLeapIntoCircle);
        _middle = null;
        if (middle is { } place && Vector3.Distance(victim.Place, place) > circle!.Radius)
        {
            bot.Swing();
            bot.Match.Things.Buffs.Give(bot.Me, BuffRows.Dizzy, SecondsDizzy);
            bot.Match.Update(bot.Me);
            return;
        }
        var way = (victim.Place - bot.Me.Place) with { Y = 0 };
        var next = bot.Me.Place + bot.Me.WayTo(victim.Place) * Math.Clamp(way.Length() - DistanceToStrike, 0, longest);
        if (bot.Match.Plan.IsLevel(bot.Me.Place, next))
            bot.Me.PutAt(next, default);
        bot.Strike(victim);
    }

    /// <summary>Who runs is met on the way, or nobody would ever catch a player.</summary>
    private static Vector3 PlaceOfMeeting(Bot bot, Fighter foe)
    {
        var seconds = Math.Min(SecondsAhead, Vector3.Distance(foe.Place, bot.Me.Place) / BlocksPerSecond);
        return foe.Place + (foe.Velocity with { Y = 0 }) * seconds;
    }

    /// <summary>They stand before the foe's eyes, in the order in which they came, so that nobody crosses another's way.</summary>
    private static Vector3 PlaceInRing(Bot bot, Fighter foe)
    {
        var view = bot.Match.ViewOf(foe);
        var right = new Vector3(view.Z, 0, -view.X);
        var mine = AngleOf(bot.Me);
        var others = bot.Match.Fighters.Where(other => other != bot.Me && other.Owner == null && other.Foe == foe).ToArray();
        var number = others.Count(other => AngleOf(other) < mine) - others.Length / 2f;
        var (sin, cos) = MathF.SinCos(number * RadiansBetween);
        return foe.Place + (view * cos + right * sin) * DistanceToWait;

        float AngleOf(Fighter one) => MathF.Atan2(Vector3.Dot(one.Place - foe.Place, right), Vector3.Dot(one.Place - foe.Place, view));
    }
}
