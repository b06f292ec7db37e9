using Hubbub.Engine.Animation;

namespace Hubbub.Game.Matches;

/// <summary>
/// The model of a unit that goes after players who come near. Each client shows how it hunts its own player; when it has caught up, the
/// unit counts as touched.
/// </summary>
public abstract class ActiveUnitTrigger : PlayerTrigger
{
    protected const int Waits = 0,
        Hunts = 1;

    private static readonly int LowerState = StateMachine.Hash(Constants.keyLowerState);

    /// <summary>How far from its unit it notices somebody.</summary>
    public float radius = 2;

    /// <summary>Blocks a second, when it hunts.</summary>
    public float moveSpeed = 1;

    /// <summary>It goes after zombies instead of people.</summary>
    public bool isTargetZombie;

    public string attackSoundName = "";

    private MovableUnit? _target;

    protected MovableUnit? target
    {
        get => _target.OrNull();
        set => _target = value;
    }

    protected Animator? animator { get; private set; }

    protected override void OnStart() => animator = GetComponentInChildren<Animator>();

    protected override void OnPlayerEnter(MovableUnit unit)
    {
        if (unit.isZombie == isTargetZombie)
            owner?.HandleTouched(unit);
    }

    protected void ShowState(int state) => animator?.Set(LowerState, state);

    /// <summary>Looks for prey. Somebody who cannot run away is none.</summary>
    protected void Look()
    {
        if (
            owner == null
            || MyPlayerUnit.Get() is not { } me
            || me == owner
            || me.tunit.dead
            || me.isZombie != isTargetZombie
            || me.HasBuff(BuffIDs.PRISONED)
        )
            return;
        if (
            Vector3.DistanceSquared(me.starter.charController.ClosestPoint(owner.position), owner.position) > radius * radius
            || !CanSee(me)
        )
            return;
        target = me;
        GameManager.Get().PlayFX(attackSoundName);
    }

    protected virtual bool CanSee(MovableUnit unit) => true;

    protected static Vector3 Towards(Vector3 from, Vector3 to, float step)
    {
        var way = to - from;
        return way.LengthSquared() <= step * step ? to : from + Vector3.Normalize(way) * step;
    }

    /// <summary>Turns a part of the way.</summary>
    protected void TurnTo(Vector3 direction, float part)
    {
        if (direction.LengthSquared() > 1e-10f)
            Transform.Forward = Vector3.Lerp(Transform.Forward, Vector3.Normalize(direction), Math.Clamp(part, 0, 1));
    }
}
