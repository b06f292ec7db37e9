namespace Hubbub.Game.Units;

// Turning into a zombie for a while, once enough anger has gathered.
public sealed partial class MyPlayerUnit
{
    private const int MAX_ZOMBIE_GAUGE = 100;

    private double _zombieUntil;
    private float _zombieDuration;

    public int zombieGauge { get; private set; }

    public bool CanZombieTransforms() => zombieGauge >= MAX_ZOMBIE_GAUGE;

    public void SetZombieGauge(int value) => zombieGauge = Math.Clamp(value, 0, MAX_ZOMBIE_GAUGE);

    /// <summary>What the gauge still lacks: 0 when it is full.</summary>
    public float GetZombieGaugeCooling() => 1 - (float)zombieGauge / MAX_ZOMBIE_GAUGE;

    /// <summary>How much of its time as a zombie is left; none when it is no such zombie.</summary>
    public float? GetZombieUntilCooling()
    {
        if (!isZombie || _zombieDuration <= 0 || now >= _zombieUntil)
            return null;
        return (float)Math.Min(1, (_zombieUntil - now) / _zombieDuration);
    }

    private void HandleTransformed(ZombieTransforms.Result result)
    {
        SetZombieGauge(result.zombieGauge);
        if (result.success)
            (_zombieDuration, _zombieUntil) = (result.duration, now + result.duration);
        GameManager.Get().DispatchEvent(GameEventType.CLEAR_STAGE);
    }
}
