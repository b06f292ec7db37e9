using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// How the boss of a kitchen fights. It does not bite: it comes near, jumps, and lands on whoever has stayed. When it has hit nobody it is
/// dizzy for a while, and easy to hurt.
/// </summary>
internal sealed class Jumps(Match match, Splashes splashes)
{
    private const float From = 2.6f,
        Height = 2,
        Seconds = 0.7f;
    private const double Dizzy = 2.8,
        Breath = 0.4;
    private const int Stars = 80500;

    private Fighter? _jumper;
    private Vector3 _ground;
    private bool _hasHit;

    public double LandsAt { get; private set; }

    public bool IsDizzy(Fighter fighter) =>
        fighter == _jumper && !_hasHit && !fighter.Unit.dead && match.Now > LandsAt && match.Now < fighter.ReadyAt;

    /// <summary>Everybody sees that it is dizzy.</summary>
    public void ShowStars()
    {
        if (_jumper == null || IsDizzy(_jumper) == match.Things.Buffs.Has(_jumper, Stars))
            return;
        if (IsDizzy(_jumper))
            match.Things.Buffs.Give(_jumper, Stars);
        else
            match.Things.Buffs.End(_jumper, Stars);
        match.Update(_jumper);
    }

    /// <summary>False while it is still on its way to its prey.</summary>
    public bool Steer(Fighter jumper, Fighter? prey)
    {
        if (match.Now >= jumper.ReadyAt)
        {
            if (prey == null || Vector3.Distance(prey.Place, jumper.Place) > From)
                return false;
            (_jumper, _ground, _hasHit) = (jumper, jumper.Place, false);
            splashes.AimAt(_ground, isLarge: true);
            LandsAt = match.Now + Splashes.Warning;
            jumper.ReadyAt = LandsAt + Dizzy;
        }
        var part = Math.Clamp((float)(LandsAt - match.Now) / Seconds, 0, 1);
        jumper.PutAt(_ground + Vector3.UnitY * (4 * Height * part * (1 - part)), default);
        jumper.Velocity = default;
        return true;
    }

    public void HandleHit()
    {
        _hasHit = true;
        _jumper?.ReadyAt = match.Now + Breath;
    }
}
