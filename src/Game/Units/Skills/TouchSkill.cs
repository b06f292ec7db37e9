using Hubbub.Engine.Physics;

namespace Hubbub.Game.Units;

/// <summary>
/// Stands where its caster stood, for a while. When the player's unit is a foe and touches it, the player's client tells the server, once.
/// </summary>
public sealed class TouchSkill : Component, ITriggerListener
{
    /// <summary>Seconds that it stays.</summary>
    public float duration;

    private MovableUnit? _sender;
    private ResourceSkill _resSkill = null!;
    private uint _senderTeamTag;
    private bool _active = true;

    public void Initialize(MovableUnit sender, ResourceSkill resSkill)
    {
        Transform.Position = sender.position;
        Transform.Rotation = sender.Transform.Rotation;
        _sender = sender;
        _senderTeamTag = sender.tunit.teamTag;
        _resSkill = resSkill;
        Run(WaitAndDestroy());
    }

    public void OnTriggerEnter(Collider other)
    {
        if (!_active || _sender == null || other.GetComponentInParent<MovableUnit>() is not { isLocalPlayer: true, tunit.dead: false } unit)
            return;
        if ((unit.tunit.teamTag & _senderTeamTag) != 0)
            return;
        var report = new UnitAttacked
        {
            attackerID = _sender.tunit.id,
            targetID = unit.tunit.id,
            dataSkillID = _resSkill.id,
        };
        EdgeClient.Get().SendPacket(report);
        unit.PlayHitBy(_resSkill);
        _active = false;
    }

    private IEnumerator<Wait?> WaitAndDestroy()
    {
        yield return Wait.Seconds(duration);
        GameObject.Destroy();
    }
}
