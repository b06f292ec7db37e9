namespace Hubbub.Game.Matches;

/// <summary>
/// Something to stand beside until it is done: the player hits it once, a bar fills, and walking off or doing anything else meanwhile ends
/// it. The scene shows the bar.
/// </summary>
public abstract class LoadingHitMark : EventBehaviour, IHitMark
{
    /// <summary>How far the player may sway, in blocks, squared: a push is more, a turn on the spot is less.</summary>
    private const float SwaySquared = 0.3f;

    /// <summary>Zombies may do it, too.</summary>
    public bool enableZombie;

    /// <summary>Seconds that it takes.</summary>
    public float openTimer = 5;

    private MovableUnit? _unit;
    private Vector3 _touchingPt;
    private double _endsAt;

    public bool touching { get; private set; }

    public abstract void OnHit(in DamagePackage pack);

    /// <summary>Breaks it off.</summary>
    public void Reset() => Reset(cancel: true);

    /// <param name="text">The key of what the bar says; none for the usual text.</param>
    protected void Begin(MovableUnit unit, float seconds, string text = "")
    {
        touching = true;
        _unit = unit;
        _touchingPt = unit.position;
        _endsAt = Time.Now + seconds;
        if (seconds > 0)
            GameManager.Get().DispatchEvent(GameEventType.MAP_OBJECT_ACTIVATING, seconds, text);
    }

    protected virtual void Reset(bool cancel)
    {
        touching = false;
        GameManager.Get().DispatchEvent(GameEventType.MAP_OBJECT_ACTIVATING, -1f);
    }

    protected abstract void Complete();

    protected static bool IsStillAt(MovableUnit? unit, Vector3 place) =>
        unit.IsAlive() && Vector3.DistanceSquared(unit.position, place) < SwaySquared;

    /// <summary>What else ends it before its time.</summary>
    protected virtual bool IsInterruptedBy(GameEvent e) => false;

    public override void HandleEvent(GameEvent e)
    {
        if (touching && (e.type is GameEventType.MY_UNIT_DEAD or GameEventType.MY_UNIT_USED_SKILL || IsInterruptedBy(e)))
            Reset(cancel: true);
    }

    protected override void OnUpdate()
    {
        if (!touching)
            return;
        if (!IsStillAt(_unit, _touchingPt))
            Reset(cancel: true);
        else if (Time.Now >= _endsAt)
        {
            Reset(cancel: false);
            Complete();
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (touching)
            Reset(cancel: true);
    }
}
