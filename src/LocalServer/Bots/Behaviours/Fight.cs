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
    public const float SecondsDizzy = 1.3f;

    /// <summary>The angle between two bots who wait round a foe.</summary>
    private const float RadiansBetween = 0.7f;

    /// <summary>How far ahead a bot looks to meet a runner on the way.</summary>
    private const float SecondsAhead = 2,
        BlocksPerSecond = 4,
        SpeedOfRunner = 2;

    private (Fighter Foe, double At, int HitsBefore, double RisesBefore)? _blow;
    private Vector3? _middle;
    private double _strikesAt;

    protected abstract Fighter? FindFoe(Bot bot);

    public sealed override bool Act(Bot bot, float seconds)
    {
        if (_blow is var (victim, at, hitsBefore, risesBefore))
        {
            bot.Me.Foe = victim;
            if (_middle != null)
                bot.StandFirm(); // or the player would follow it out of the circle without minding that
            var hasFallen = bot.Me.RisesAt != risesBefore; // and got up since; the blow would come without warning
            if (victim.Unit.dead || hasFallen || _middle == null && bot.Me.Score.HitsTaken > hitsBefore)
                (_blow, _middle) = (null, null);
            else if (bot.Now >= Math.Max(at, victim.SafeFromBotsUntil))
                Land(bot, victim);
            return true;
        }
        if (FindFoe(bot) is not { } foe)
            return false;
        bot.Me.Foe = foe;
        var isMyTurn = bot.Now >= bot.Me.ReadyAt && bot.Match.Targets.HasTurn(bot.Me, foe);
        if (isMyTurn && bot.Reaches(foe) && bot.Now >= _strikesAt)
            Begin(bot, foe);
        else if (bot.Match.Targets.IsOutOfReach(foe))
        {
            if (!bot.WalkTo(bot.Match.Plan.EndOfWay(bot.Me.Position, foe.Position), seconds) && isMyTurn && bot.Now >= _strikesAt)
                Begin(bot, foe);
        }
        else if (Vector3.Distance(foe.Position, bot.Me.Position) > DistanceOfRing || foe.IsPlayer && foe.Velocity.Length() > SpeedOfRunner)
            bot.WalkTo(PickPosition(bot, foe, MeetingPoint(bot, foe)), seconds);
        else
        {
            bot.WalkTo(isMyTurn ? foe.Position : PickPosition(bot, foe, PositionInRing(bot, foe)), seconds);
            bot.Me.TurnTo(foe.Position);
        }
        return true;
    }

    private static Vector3 PickPosition(Bot bot, Fighter foe, Vector3 wish) => bot.Match.Targets.IsInArena(wish) ? wish : foe.Position;

    private void Begin(Bot bot, Fighter foe)
    {
        var leaps = !bot.Reaches(foe);
        var isUnseen = Vector3.Dot(bot.Match.ViewOf(foe), bot.Me.WayTo(foe.Position)) > 0;
        var warning =
            !foe.IsPlayer ? 0
            : circle != null ? Splashes.SecondsOfWarning
            : isUnseen || leaps ? SecondsOfWarningFromBehind
            : SecondsOfWarning;
        if ((leaps || circle != null) && bot.Now + warning < foe.SafeFromBotsUntil)
            return; // the leap would be over, or the circle full, before the blow may come
        if (foe.IsPlayer && circle != null)
        {
            bot.Match.Scenery.Flash(circle.Row, foe.Position, warning);
            _middle = foe.Position;
        }
        _blow = (foe, bot.Now + warning, leaps ? int.MaxValue : bot.Me.Score.HitsTaken, bot.Me.RisesAt); // no blow stops who is in the air
        bot.Me.TurnTo(foe.Position);
        if (warning > 0)
            bot.Crouch(warning);
        if (leaps)
            bot.LeapAt(foe.Position, warning, () => Act(bot, seconds: 0));
    }

    private void Land(Bot bot, Fighter victim)
    {
        _blow = null;
        _strikesAt = bot.Now + SecondsBetweenStrikes;
        bot.Match.Targets.EndTurn(bot.Me);
        var (middle, longest) = (_middle, _middle == null ? LongestLeap : LongestLeapIntoCircle);
        _middle = null;
        if (middle is { } position && Vector3.Distance(victim.Position, position) > circle!.Radius)
        {
            bot.Swing();
            bot.Match.Things.Buffs.Give(bot.Me, BuffRows.Dizzy, SecondsDizzy);
            bot.Match.Update(bot.Me);
            return;
        }
        var way = (victim.Position - bot.Me.Position) with { Y = 0 };
        var next = bot.Me.Position + bot.Me.WayTo(victim.Position) * Math.Clamp(way.Length() - DistanceToStrike, 0, longest);
        if (bot.Match.Plan.IsLevel(bot.Me.Position, next))
            bot.Me.PutAt(next, default);
        bot.Strike(victim);
    }

    /// <summary>Where the bot meets a foe. It cuts a runner's way off, or nobody would ever catch a player.</summary>
    private static Vector3 MeetingPoint(Bot bot, Fighter foe)
    {
        var seconds = Math.Min(SecondsAhead, Vector3.Distance(foe.Position, bot.Me.Position) / BlocksPerSecond);
        return foe.Position + (foe.Velocity with { Y = 0 }) * seconds;
    }

    /// <summary>
    /// Where the bot waits. All who wait stand before the foe's eyes, in the order in which they came, so that nobody crosses another's
    /// way.
    /// </summary>
    private static Vector3 PositionInRing(Bot bot, Fighter foe)
    {
        var view = bot.Match.ViewOf(foe);
        var right = new Vector3(view.Z, 0, -view.X);
        var mine = AngleOf(bot.Me);
        var others = bot.Match.Fighters.Where(other => other != bot.Me && !other.IsPlayer && other.Foe == foe).ToArray();
        var number = others.Count(other => AngleOf(other) < mine) - others.Length / 2f;
        var (sin, cos) = MathF.SinCos(number * RadiansBetween);
        return foe.Position + (view * cos + right * sin) * DistanceToWait;

        float AngleOf(Fighter one) =>
            MathF.Atan2(Vector3.Dot(one.Position - foe.Position, right), Vector3.Dot(one.Position - foe.Position, view));
    }
}
