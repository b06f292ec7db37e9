using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Each wave fills a gauge. When it is full, the player can turn into a zombie for a while, and bites back.</summary>
internal sealed class ZombiePower(Match match, PveBonuses bonuses)
{
    private const int Full = 100,
        PerWave = 50;
    private const float Seconds = 15;

    private int _human;
    private float _secondsLeft;

    public int Gauge { get; set; }
    public bool IsReady => Gauge >= Full;

    public void Grow() => Gauge = Math.Min(Full, Gauge + PerWave);

    public ZombieTransforms.Result Use(Fighter player)
    {
        if (!IsReady || player.Unit.dead || player.IsZombie)
            return new ZombieTransforms.Result { zombieGauge = Gauge };
        (Gauge, _human, _secondsLeft) = (0, player.Unit.dataID, bonuses.RaiseZombieTime(player, Seconds));
        Turn(player, Rules.ZombieOf(player));
        return new ZombieTransforms.Result { success = true, duration = _secondsLeft };
    }

    /// <summary>To be called while there is somebody to bite: the time runs only then.</summary>
    public void Step(Fighter player, float seconds)
    {
        if (player.IsZombie && (_secondsLeft -= seconds) <= 0)
            Turn(player, _human);
    }

    private void Turn(Fighter player, int unit)
    {
        player.Become(unit);
        match.Update(player);
        match.TellScore();
    }
}
