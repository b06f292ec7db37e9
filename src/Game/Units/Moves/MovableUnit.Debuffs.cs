namespace Hubbub.Game.Units;

// Blows that still have their effect. Timers are in seconds and below zero when it is over; the motor reads them.
public abstract partial class MovableUnit
{
    public float sturnTimer { get; private set; } = -1;
    public float sturnSpeedRatio { get; private set; } = 0.6f;
    public float deJumpTimer { get; private set; } = -1;
    public float deJumpRatio { get; private set; } = 0.6f;
    public float knockbackTimer { get; private set; } = -1;

    /// <summary>The speed at which it is pushed away; that ebbs with the seconds that are left.</summary>
    public Vector3 knockbackDir { get; private set; }

    public void ClearDebuff() => sturnTimer = deJumpTimer = knockbackTimer = -1;

    /// <summary>Slows it down. Of several blows the strongest counts, for as long as the longest.</summary>
    public void MakeSturn(float timer, float speedRatio)
    {
        sturnSpeedRatio = Strongest(resUnit.addSturnSpeedRatio + speedRatio, sturnSpeedRatio, sturnTimer);
        sturnTimer = Longest(resUnit.addSturnTimer + timer, sturnTimer);
    }

    /// <summary>Lets it jump lower than usual.</summary>
    public void MakeDejump(float timer, float jumpRatio)
    {
        deJumpRatio = Strongest(resUnit.addDejumpRatio + jumpRatio, deJumpRatio, deJumpTimer);
        deJumpTimer = Longest(resUnit.addDejumpTimer + timer, deJumpTimer);
    }

    public void MakeKnockback(float timer, Vector3 dir, float ratio)
    {
        knockbackDir = dir * Math.Max(0, resUnit.addKnockbackRatio + ratio);
        knockbackTimer = Longest(resUnit.addKnockbackTimer + timer, knockbackTimer);
        AddState(UnitState.KNOCKBACK);
    }

    private static float Strongest(float ratio, float runningRatio, float runningTimer) =>
        runningTimer > 0 ? Math.Min(Math.Max(0, ratio), runningRatio) : Math.Max(0, ratio);

    private static float Longest(float timer, float runningTimer) => Math.Max(Math.Max(0, timer), runningTimer);

    private void RunDebuffs()
    {
        if (HasState(UnitState.KNOCKBACK))
        {
            knockbackTimer -= Time.Delta;
            if (knockbackTimer < 0)
                RemoveState(UnitState.KNOCKBACK);
        }
        sturnTimer -= Time.Delta;
        deJumpTimer -= Time.Delta;
    }
}
