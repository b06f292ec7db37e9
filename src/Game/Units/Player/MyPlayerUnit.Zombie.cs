namespace Hubbub.Game.Units;

// Turning into a zombie for a while, once enough anger has gathered.
public sealed partial class MyPlayerUnit
{
    public const int MAX_ZOMBIE_GAUGE = 100;

    private float zombieDuration;
    private double? zombieUntilTime;
    private bool _asksToTransform;

    public int zombieGauge { get; private set; }

    public bool CanZombieTransforms() => zombieGauge >= MAX_ZOMBIE_GAUGE;

    public void SetZombieGauge(int value) => zombieGauge = Math.Clamp(value, 0, MAX_ZOMBIE_GAUGE);

    /// <summary>What the gauge still lacks: 0 when it is full.</summary>
    public float GetZombieGaugeCooling() => 1 - Math.Clamp((float)zombieGauge / MAX_ZOMBIE_GAUGE, 0, 1);

    /// <summary>How much of its time as a zombie is left; 0 once when it has turned back early, and none from then on.</summary>
    public float? GetZombieUntilCooling()
    {
        if (zombieUntilTime is not { } until)
            return null;
        if (isZombie && zombieDuration > 0 && now < until)
            return (float)Math.Min(1, (until - now) / zombieDuration);
        zombieUntilTime = null;
        return isZombie ? null : 0;
    }

    /// <summary>One request at a time, however long the button is held.</summary>
    private void AskToTransform()
    {
        if (_asksToTransform || isZombie || !CanZombieTransforms())
            return;
        _asksToTransform = true;
        EdgeClient
            .Get()
            .Ask<ZombieTransforms.Result>(
                new ZombieTransforms { id = MyPlayer.Get()?.id ?? 0 },
                HandleTransformed,
                judge: Judge.None,
                onEnd: () => _asksToTransform = false
            );
    }

    private void HandleTransformed(ZombieTransforms.Result result)
    {
        zombieGauge = result.zombieGauge;
        if (result.success)
        {
            zombieDuration = result.duration;
            zombieUntilTime = now + result.duration;
        }
        GameManager.Get().DispatchEvent(GameEventType.CLEAR_STAGE);
    }
}
