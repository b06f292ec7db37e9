using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>
/// How a boss fights. It does not bite: circles show where it is about to strike, and who stays there is hurt. When it has hit no player it
/// is dizzy for a while, and easy to hurt. An angry one strikes twice before that.
/// </summary>
/// <param name="blows">Its ways to strike, in turn.</param>
/// <param name="isAngry">The boss is angry from the start.</param>
internal sealed class BossFight(Splashes splashes, Blow[] blows, bool isAngry) : Behaviour
{
    private const double SecondsDizzy = 3.4,
        SecondsAfterHit = 1.6,
        SecondsBetweenBlows = 0.6,
        SecondsToJudge = 0.1;

    /// <summary>A boss that reaches nobody for so long strikes from wherever it is.</summary>
    private const double SecondsToGetNear = 5;

    // Players' damage to a boss is multiplied while it is dizzy, and divided otherwise
    private const int FactorWhileDizzy = 2,
        DivisorOtherwise = 3;

    private Blow? _blow;
    private Vector3 _from,
        _to;
    private double? _readyAt;
    private double _landsAt;
    private int _strikes;
    private bool _isAngry = isAngry,
        _strikesAgain;

    public bool IsDizzy { get; private set; }

    /// <summary>With less than half of its health a boss is angry.</summary>
    /// <returns>True when it has just become so.</returns>
    public bool Enrage(Fighter boss)
    {
        if (_isAngry || boss.Unit.hp * 2 >= boss.Unit.maxHP)
            return false;
        return _isAngry = true;
    }

    /// <summary>What is left of that damage when it reaches the boss.</summary>
    public int Soften(int damage) => IsDizzy ? FactorWhileDizzy * damage : Math.Max(1, damage / DivisorOtherwise);

    public override bool Act(Bot bot, float seconds)
    {
        _readyAt ??= Math.Max(bot.Now, bot.Me.ReadyAt);
        if (_blow != null)
            Fly(bot, _blow);
        else if (bot.Now >= _readyAt)
            return Approach(bot, seconds);
        bot.StandFirm();
        return true;
    }

    private bool Approach(Bot bot, float seconds)
    {
        SetDizzy(bot, false);
        var players = bot.Foes.Where(static foe => foe.IsPlayer);
        if ((Match.Nearest(players, bot.Me.Position) ?? Match.Nearest(bot.Foes, bot.Me.Position)) is not { } prey)
            return false;
        var blow = blows[_strikes % blows.Length];
        bot.Me.Foe = prey;
        if (
            Vector3.Distance(prey.Position, bot.Me.Position) > blow.Reach
            && bot.Now < _readyAt + SecondsToGetNear
            && bot.WalkTo(prey.Position, seconds)
        )
            return true;
        bot.StandFirm();
        (_blow, _from, _landsAt) = (blow, bot.Me.Position, bot.Now + Splashes.SecondsOfWarning);
        _strikes++;
        bot.Me.TurnTo(prey.Position);
        bot.Crouch(Splashes.SecondsOfWarning - blow.Seconds);
        _to = blow.Aim(bot, prey.Position, splashes);
        return true;
    }

    private void Fly(Bot bot, Blow blow)
    {
        bot.Me.PutAt(blow.PositionAt(_from, _to, (float)(_landsAt - bot.Now)), default);
        if (bot.Now < _landsAt + SecondsToJudge)
            return;
        var hasHit = bot.Match.People.Any(person => person.IsPlayer && person.HurtAt >= _landsAt);
        _blow = null;
        _strikesAgain = _isAngry && !_strikesAgain;
        _readyAt =
            bot.Now
            + (
                hasHit ? SecondsAfterHit
                : _strikesAgain ? SecondsBetweenBlows
                : SecondsDizzy
            );
        SetDizzy(bot, !hasHit && !_strikesAgain);
    }

    /// <summary>Makes the boss dizzy, or not any more, for everybody to see.</summary>
    private void SetDizzy(Bot bot, bool isDizzy)
    {
        IsDizzy = isDizzy;
        if (bot.Match.Things.Buffs.Switch(bot.Me, BuffRows.Stars, isDizzy))
            bot.Match.TellScore(); // the goal says what to do now
    }
}
