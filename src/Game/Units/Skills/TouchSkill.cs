using Hubbub.Engine.Physics;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Units;

/// <summary>
/// A trap: it waits where its owner put it for the first foe to touch it. He is the one who tells the server: his own client knows best where
/// he stepped.
/// </summary>
public sealed class TouchSkill : Component, ITriggerListener
{
    /// <summary>Seconds that it lies there.</summary>
    public float duration = 20;

    /// <summary>What is seen of its end.</summary>
    public Template? endEffect;

    private MovableUnit _sender = null!;
    private ResourceSkill _skill = null!;
    private uint _senderTeam;

    /// <param name="place">Where, and turned how, it lies.</param>
    internal static void Put(Template template, MovableUnit sender, ResourceSkill skill, Vector3 place)
    {
        var trap = template.Create<TouchSkill>();
        (trap.Transform.Position, trap.Transform.Rotation) = (place, sender.Transform.Rotation);
        (trap._sender, trap._skill, trap._senderTeam) = (sender, skill, sender.tunit.teamTag);
        trap.Run(trap.Destroy, trap.duration);
    }

    public void OnTriggerEnter(Collider other)
    {
        if (other.GetComponentInParent<MovableUnit>() is not { tunit.dead: false } unit || (unit.tunit.teamTag & _senderTeam) != 0)
            return;
        if (unit.isLocalPlayer)
        {
            EdgeClient
                .Get()
                .SendPacket(
                    new UnitAttacked
                    {
                        attackerID = _sender.tunit.id,
                        targetID = unit.tunit.id,
                        dataSkillID = _skill.id,
                    }
                );
            unit.PlayHitBy(_skill);
        }
        Destroy();
    }

    public override void Destroy()
    {
        if (endEffect != null)
            GameEffectManager.AddEffect(endEffect, Transform.Position);
        GameObject.Destroy();
    }
}
