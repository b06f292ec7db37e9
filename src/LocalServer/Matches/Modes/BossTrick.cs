using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// How a boss fights. It does not bite: circles show where it is about to strike, and who stays there is hurt. When it has hit no player it
/// is dizzy for a while, and easy to hurt. An angry one strikes twice before that.
/// </summary>
internal abstract class BossTrick(Match match, Splashes splashes)
{
    private const double SecondsDizzy = 3.4,
        SecondsDizzyBetweenBlows = 1.5,
        SecondsAfterHit = 1.6,
        SecondsBetweenAngryBlows = 0.3;
    private const float JumpHeight = 1.2f; // higher, its head is behind what the players read

    protected const float JumpSeconds = 0.7f;

    private Fighter? _boss;
    private bool _hasHit,
        _strikesAgain;

    public bool IsAngry { get; set; }

    /// <summary>An angry one is dizzy between its two blows, too, for a shorter while, when the first has hit no player.</summary>
    public bool IsDizzyBetweenBlows { get; set; }

    public double LandsAt { get; private set; }

    /// <summary>How often it has struck. The two blows of an angry one count as one.</summary>
    public int Strikes { get; private set; }

    protected Match Match => match;
    protected Splashes Splashes => splashes;

    /// <summary>An angry one's second blow.</summary>
    protected bool IsSecond => IsAngry && !_strikesAgain;

    private double SecondsAfterMiss =>
        !_strikesAgain ? SecondsDizzy
        : IsDizzyBetweenBlows ? SecondsDizzyBetweenBlows
        : SecondsBetweenAngryBlows;

    /// <summary>How near it has to be.</summary>
    protected abstract float Reach { get; }

    public bool IsDizzy(Fighter fighter) =>
        fighter == _boss
        && !_hasHit
        && (!_strikesAgain || IsDizzyBetweenBlows)
        && !fighter.Unit.dead
        && match.Now > LandsAt
        && match.Now < fighter.ReadyAt;

    /// <summary>Its circles are there, and it comes down in a moment.</summary>
    public bool IsStriking(Fighter fighter) => fighter == _boss && match.Now <= LandsAt;

    /// <summary>Everybody sees that it is dizzy.</summary>
    /// <returns>It has just become so.</returns>
    public bool ShowStars() =>
        _boss != null && IsDizzy(_boss) is var isDizzy && match.Things.Buffs.Switch(_boss, BuffRows.Stars, isDizzy) && isDizzy;

    /// <param name="isImpatient">It strikes from wherever it is.</param>
    /// <returns>False while it is still on the way to its prey.</returns>
    public bool Steer(Fighter boss, bool isImpatient = false)
    {
        if (match.Now >= boss.ReadyAt)
        {
            if (boss.Foe is not { Unit.dead: false } prey || !isImpatient && Vector3.Distance(prey.Place, boss.Place) > Reach)
                return false;
            (_boss, _hasHit, _strikesAgain) = (boss, false, IsAngry && !_strikesAgain);
            LandsAt = match.Now + Splashes.SecondsOfWarning;
            Strikes += _strikesAgain ? 0 : 1;
            boss.ReadyAt = LandsAt + SecondsAfterMiss;
            boss.TurnTo(prey.Place);
            match.BotOf(boss).Crouch(Splashes.SecondsOfWarning - JumpSeconds);
            Aim(boss.Place, prey.Place);
        }
        else if (_hasHit && boss.Foe is { } victim)
            boss.TurnTo(victim.Place);
        boss.PutAt(PlaceAt((float)(LandsAt - match.Now)), default);
        boss.Velocity = default;
        return true;
    }

    public void HandleHit()
    {
        _hasHit = true;
        _boss?.ReadyAt = match.Now + SecondsAfterHit;
    }

    /// <summary>Puts up the circles.</summary>
    protected abstract void Aim(Vector3 place, Vector3 prey);

    protected void AimAtEverybody(Spot spot)
    {
        foreach (var person in match.People.Where(static person => !person.Unit.dead))
            splashes.AimAt(person.Place, spot);
    }

    /// <param name="secondsLeft">Until it strikes; below 0 afterwards.</param>
    protected abstract Vector3 PlaceAt(float secondsLeft);

    /// <summary>Up from the ground, and down again.</summary>
    protected static Vector3 JumpFrom(Vector3 ground, float secondsLeft)
    {
        var part = Math.Clamp(secondsLeft / JumpSeconds, 0, 1);
        return ground + Vector3.UnitY * (4 * JumpHeight * part * (1 - part));
    }
}
