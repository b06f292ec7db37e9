/*
 * Times one piece of work that takes several seconds on one spot. GoOn is called in each step and
 * sends the start, a cancel when the player was hurt or moved, and the end once the time is up.
 * The field _since holds when the work began, and infinity there means that none is under way.
 */
using System.Numerics;
using Hubbub.LocalServer.Matches;
using network;

namespace Hubbub.Workshop;

/// <summary>Work at something that a player has found. After a bite or a step it begins anew.</summary>
internal sealed class Handiwork
{
    private const string Find = "find";
    private const float DistanceToSway = 0.5f;

    private double _since = double.PositiveInfinity;
    private int _health;
    private Vector3 _position;

    public void Leave() => _since = double.PositiveInfinity;

    public static bool IsFind(TUnit thing) => thing.dataID is UnitRows.Gear or UnitRows.Key;

    /// <summary>Something keeps the player from the work, and the click is a blow.</summary>
    public static bool IsHindered(SurveyPlayer player) => (player.Match.Rules as IWorkRules)?.FindObstacle(player.Me, Find) != null;

    public void GoOn(SurveyPlayer player, double secondsNeeded)
    {
        var (health, position) = (player.Me.Unit.hp, player.Me.Position);
        var isInterrupted = health < _health || Vector3.Distance(position, _position) > DistanceToSway;
        // With _since at infinity the first call begins here too, but only work already under way
        // is cancelled, and it counts as an interruption only if the player can start anew at
        // once.
        if (_since > player.Match.Now || isInterrupted)
        {
            if (_since <= player.Match.Now)
                player.Send(new ObjectTouched { name = Find, cancel = true });
            if (IsHindered(player))
            {
                Leave();
                return;
            }
            player.Interruptions += _since <= player.Match.Now ? 1 : 0;
            (_since, _position) = (player.Match.Now, position);
            player.Send(new ObjectTouchStarted { name = Find });
        }
        _health = health;
        if (player.Match.Now < _since + secondsNeeded)
            return;
        player.Send(new ObjectTouched { name = Find });
        Leave();
    }
}
