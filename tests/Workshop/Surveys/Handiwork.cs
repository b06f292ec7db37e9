using System.Numerics;
using network;

namespace Hubbub.Workshop;

/// <summary>Work at something that a player has found. After a bite or a step it begins anew.</summary>
internal sealed class Handiwork
{
    private const float DistanceToSway = 0.5f;

    private double _since = double.PositiveInfinity;
    private int _health;
    private Vector3 _place;

    public void Leave() => _since = double.PositiveInfinity;

    public void GoOn(SurveyPlayer player, double secondsNeeded)
    {
        var (health, place) = (player.Me.Unit.hp, player.Me.Place);
        var isInterrupted = health < _health || Vector3.Distance(place, _place) > DistanceToSway;
        if (_since > player.Match.Now || isInterrupted)
        {
            player.Interruptions += _since <= player.Match.Now ? 1 : 0;
            (_since, _place) = (player.Match.Now, place);
        }
        _health = health;
        if (player.Match.Now < _since + secondsNeeded)
            return;
        player.Send(new ObjectTouched { name = "find" });
        Leave();
    }
}
