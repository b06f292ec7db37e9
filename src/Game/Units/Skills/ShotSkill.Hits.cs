/*
 * Turns trigger contacts of a launched shot into hit reports for the server. Both trigger
 * callbacks lead to Meet, which finds the unit behind the collider, lets CanHit apply the rules of
 * time and team, then has one of the two Pierce methods charge the hit against penerationCount.
 * Only when both agree does Report run, and there each client decides whether it is the one to
 * send. Destroy may already have run by then, so Report relies on fields that outlive the ending.
 */
using Hubbub.Engine.Physics;

namespace Hubbub.Game.Units;

// Whom it meets.
public sealed partial class ShotSkill : ITriggerListener
{
    /// <summary>Its sender can be hit, too.</summary>
    public bool includeMe;

    /// <summary>Its victim tells the server, not its sender: for what monsters throw.</summary>
    public bool sendMeAttacked;

    /// <summary>How many hits it is good for.</summary>
    public int penerationCount = 1;

    /// <summary>Seconds until it can hit somebody again; with 0 only who comes anew is hit.</summary>
    public float attackInterval = 3600;

    /// <summary>Works on friends instead of foes.</summary>
    public bool attackSameTeam;

    public bool destroyWhenAttackDone = true;
    public bool destroyWhenCollideNonUnit;
    public bool showHit = true;

    /// <summary>Who was met, and until when that unit is safe from it.</summary>
    private readonly Dictionary<long, double> _targets = [];

    public void OnTriggerEnter(Collider other) => Meet(other);

    /// <summary>
    /// With an interval of 0 staying inside does nothing, so a unit must leave and enter again to
    /// be hit twice.
    /// </summary>
    public void OnTriggerStay(Collider other)
    {
        if (attackInterval != 0)
            Meet(other);
    }

    private void Meet(Collider other)
    {
        // After Destroy further contacts may still arrive; isdestroy keeps them from counting.
        if (!IsLaunched || isdestroy || !other.IsAlive())
            return;
        if (other.GetComponentInParent<MovableUnit>() is { } unit)
        {
            // A unit that is refused does not stop the shot, which flies on through friends, the
            // dead and those hit too recently.
            if (CanHit(unit) && (IsDefaultAttack_PVE ? PierceAgainstTheMachine(unit) : Pierce(unit, other)))
                Report(unit);
        }
        else if (other.GetComponentInParent<FakeEnemyUnit>() is { } dummy)
        {
            GameManager.Get().PlayFX(_resSkill.hitSound, dummy.Transform);
            dummy.HandleAttacked();
            Destroy();
        }
        else if (destroyWhenCollideNonUnit && !other.IsTrigger)
            Destroy();
    }

    /// <summary>
    /// Also records the hit: true means the unit's waiting time has begun, even if Pierce then
    /// refuses it.
    /// </summary>
    private bool CanHit(MovableUnit unit)
    {
        if (IsOutOfBounds(unit))
            return false;
        var id = unit.tunit.id;
        var now = WorldClient.Get().ServerTimeAndPause;
        var isKnown = _targets.TryGetValue(id, out var safeUntil);
        if (isKnown && now < safeUntil)
            return false;
        // A known unit's wait starts anew even if the checks below refuse it; a unit refused at
        // first contact is not recorded and is tested again at the next.
        if (isKnown)
            _targets[id] = now + attackInterval;
        if (unit.tunit.dead || unit == _sender && !includeMe)
            return false;
        // Tags are bit sets, and one shared bit makes a friend.
        if (((unit.tunit.teamTag & _senderTeamTag) != 0) != attackSameTeam)
            return false;
        _targets[id] = now + attackInterval;
        return true;
    }

    private bool IsOutOfBounds(MovableUnit unit)
    {
        var room = Match.Scene?.room;
        if (room?.isPVEMode == true && _resSkill.id is SkillIDs.PVE_HEALING_STONE or SkillIDs.PVE_HEALING_BOX)
            return unit != _sender;
        return room is { isPVEMode: true } or { isStoryMode: true } && unit.isInvincible;
    }

    /// <summary>False when it had no hit left for this one.</summary>
    private bool Pierce(MovableUnit unit, Collider other)
    {
        // A shield costs a hit of its own: with 1 left the unit behind it is spared, with 2 both
        // are used and the unit is hit.
        if (other.GameObject.Layer == GameLayers.Shields)
            UseUpHit();
        // Such a unit is hit without using up a hit.
        if (unit.isMinning)
            return true;
        if (penerationCount < 1)
            return false;
        UseUpHit();
        return true;
    }

    /// <summary>
    /// A bounce costs no hit. The result is true even for the last hit, so that it is still
    /// reported after Destroy.
    /// </summary>
    private bool PierceAgainstTheMachine(MovableUnit unit)
    {
        if (!BounceToEnemy(unit))
            penerationCount--;
        if (!destroyWhenAttackDone)
            return true;
        if (penerationCount < 1)
            Destroy();
        if (unit.tunit.teamTag != _senderTeamTag && HitEffectOf(unit.tunit.teamTag)?.prefab.Get() is { } effect)
            ObjectPoolManager.LoadGameObject(effect, unit.Transform)!.GetComponent<EffectController>()?.Initialize(null);
        return true;
    }

    private static ResourceBuff? HitEffectOf(uint teamTag) =>
        teamTag switch
        {
            Constants.TeamTag.HUMAN => ResourceBuff.Get(BuffIDs.PVE_HIT_HUMAN),
            Constants.TeamTag.ZOMBIE => ResourceBuff.Get(BuffIDs.PVE_HIT_ZOMBIE),
            _ => null,
        };

    private void UseUpHit()
    {
        penerationCount--;
        if (penerationCount < 1 && destroyWhenAttackDone)
            Destroy();
    }

    private void Report(MovableUnit unit)
    {
        var report = new UnitAttacked
        {
            targetID = unit.tunit.id,
            dataSkillID = _resSkill.id,
            showHit = showHit,
        };
        // Exactly one side reports: the victim's client here, naming the attacker, or else the
        // living sender's own client.
        if (sendMeAttacked)
        {
            // Its own player speaks for a unit, and for what that owns.
            if (!unit.isLocalPlayer && (unit.tunit.ownerID == 0 || unit.tunit.ownerID != MyPlayerUnit.id))
                return;
            report.attackerID = _senderID;
            EdgeClient.Get().SendPacket(report);
        }
        else if (_sender is { IsAlive: true, isLocalPlayer: true })
        {
            if (Match.Scene?.room.isPVEMode == true && _resSkill.ContainsTag(Tag.PVE_HEALSOUND))
                GameManager.Get().PlayFX("SFX_Skill_Buff_Heal");
            EdgeClient.Get().SendPacket(report);
            unit.PlayHitBy(_resSkill);
            if (!IsDefaultAttack_PVE)
                unit.ShowHit();
        }
    }
}
