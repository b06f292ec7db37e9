using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>The attach point of a trail. Only allies see it: it would give the unit away.</summary>
public sealed class TrailTarget : AccessoryTarget, EventListener
{
    private readonly List<ParticleSystem> _particleSystems = [];
    private readonly List<TrailRenderer> _trailRenderers = [];
    private MovableUnit? _unit;
    private bool _isAlly,
        _isEmitting;

    /// <summary>What the unit asked for. Whether it shows also depends on who looks.</summary>
    private bool _isWanted = true;

    /// <summary>The unit switches it off while it is in the air.</summary>
    [RuntimeState]
    public bool hideInAir { get; set; }

    public override void Refresh()
    {
        base.Refresh();
        _unit ??= GetComponentInParent<MovableUnit>();
        _particleSystems.Clear();
        _trailRenderers.Clear();
        GameObject.CollectComponents(_particleSystems, includeInactive: true);
        GameObject.CollectComponents(_trailRenderers, includeInactive: true);
        SetEmission(_isWanted, force: true);
    }

    public void SetEmission(bool enabled, bool force)
    {
        _isWanted = enabled;
        // A preview belongs to no unit, and is nobody's foe.
        var isAlly = _unit == null || MyPlayerUnit.Get()?.IsAllyWith(_unit) != false;
        enabled &= isAlly;
        if (!force && enabled == _isEmitting && isAlly == _isAlly)
            return;
        _isEmitting = enabled;
        _isAlly = isAlly;
        foreach (var particles in _particleSystems)
        {
            particles.PlaysAtStart = enabled;
            particles.IsEmitting = enabled;
        }
        foreach (var trail in _trailRenderers)
            trail.GameObject.SetActive(isAlly);
    }

    public void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_UNIT_UPDATED || e.type == GameEventType.UNIT_UPDATED && ReferenceEquals(e.args[0], _unit))
            SetEmission(_isWanted, force: false);
    }

    protected override void OnStart()
    {
        if (GetComponentInParent<MovableUnit>() != null)
            GameManager.Get().AddListener(this);
    }

    protected override void OnDestroy()
    {
        if (GetComponentInParent<MovableUnit>() != null || _unit != null)
            GameManager.Get().RemoveListener(this);
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        foreach (var particles in _particleSystems)
            particles.Rotation = new Vector2(Transform.Euler.Y);
    }
}
