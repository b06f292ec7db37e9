using Hubbub.Engine.Physics;

namespace Hubbub.Game.Units;

// Whom it meets.
public sealed partial class ShotSkill : ITriggerListener, ICollisionListener
{
    private const string Wall = "Wall";
    private const float BounceReach = 6;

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
    private readonly Dictionary<long, double> _safeUntil = [];

    private readonly List<MovableUnit> _bouncedFrom = [];
    private int _enemyBounces,
        _wallBounces;
    private Collider? _lastWall;

    private static int Level => MyPlayerUnit.Get()?.GetWeaponLevel() ?? 1;

    public void OnTriggerEnter(Collider other) => Meet(other);

    public void OnTriggerStay(Collider other)
    {
        if (attackInterval > 0)
            Meet(other);
    }

    public void OnCollisionEnter(in Collision collision) => BounceOffWall(collision);

    public void OnCollisionExit(Collider other) => _lastWall = null;

    private void TakeCounts()
    {
        if (_shot.Skill.penerationCount.Get(Level, 0) is > 0 and var hits)
            penerationCount = hits;
        if (!_shot.IsPVEAttack)
            return;
        var sender = _shot.Sender;
        _enemyBounces = sender.GetBuffLevel(Tag.PVE_ENEMYREBOUND, BuffIDs.PVE_ENEMYREBOUND);
        _wallBounces = sender.GetBuffLevel(Tag.PVE_WALLREBOUND, BuffIDs.PVE_WALLREBOUND);
        if (sender.GetBuffLevel(Tag.PVE_PENETRATESHOT, BuffIDs.PVE_PENETRATESHOT) is > 0 and var more)
            penerationCount = more + 1;
    }

    private void Meet(Collider other)
    {
        if (_hasEnded || !other.IsAlive())
            return;
        if (other.GetComponentInParent<MovableUnit>() is { } unit)
        {
            if (CanHit(unit) && UseUp(unit, other))
                Report(unit);
        }
        else if (other.GetComponentInParent<FakeEnemyUnit>() is { } target)
        {
            GameManager.Get().PlayFX(_shot.Skill.hitSound, other.Transform);
            target.HandleAttacked();
            Destroy();
        }
        else if (destroyWhenCollideNonUnit && !other.IsTrigger)
            Destroy();
    }

    private bool CanHit(MovableUnit unit)
    {
        if (IsOutOfBounds(unit))
            return false;
        var (id, now) = (unit.tunit.id, EdgeClient.Get().ServerTimeAndPause);
        var isKnown = _safeUntil.TryGetValue(id, out var safeUntil);
        if (isKnown && now < safeUntil)
            return false;
        if (isKnown)
            _safeUntil[id] = now + attackInterval;
        if (unit.tunit.dead || unit == _shot.Sender && !includeMe)
            return false;
        if (((unit.tunit.teamTag & _senderTeam) != 0) != attackSameTeam)
            return false;
        _safeUntil[id] = now + attackInterval;
        return true;
    }

    private bool IsOutOfBounds(MovableUnit unit)
    {
        var room = Match.Scene?.room;
        if (room?.isPVEMode == true && _shot.Skill.id is SkillIDs.PVE_HEALING_STONE or SkillIDs.PVE_HEALING_BOX)
            return unit != _shot.Sender;
        return room is { isPVEMode: true } or { isStoryMode: true }
            && (unit.resUnit.ContainsTag(Tag.INVINCIBLE) || unit.HasBuffByTag(Tag.INVINCIBLE));
    }

    /// <summary>False when it had no hit left for this one.</summary>
    private bool UseUp(MovableUnit unit, Collider other)
    {
        if (_shot.IsPVEAttack && BounceToEnemy(unit))
            return true;
        if (!_shot.IsPVEAttack && unit.isMinning)
            return true;
        if (penerationCount-- < 1 && !_shot.IsPVEAttack)
            return false;
        if (other.GameObject.Layer == GameLayers.Shields)
            penerationCount--;
        if (penerationCount < 1 && destroyWhenAttackDone)
            Destroy();
        return true;
    }

    private void Report(MovableUnit unit)
    {
        var report = new UnitAttacked
        {
            targetID = unit.tunit.id,
            dataSkillID = _shot.Skill.id,
            showHit = showHit,
        };
        if (sendMeAttacked)
        {
            // Its own player speaks for a unit, and for what that owns.
            if (!unit.isLocalPlayer && (unit.tunit.ownerID == 0 || unit.tunit.ownerID != MyPlayerUnit.id))
                return;
            report.attackerID = _senderID;
            EdgeClient.Get().SendPacket(report);
        }
        else if (_shot.Sender is { IsAlive: true, isLocalPlayer: true })
        {
            if (_shot.Skill.ContainsTag(Tag.PVE_HEALSOUND))
                GameManager.Get().PlayFX("SFX_Skill_Buff_Heal");
            EdgeClient.Get().SendPacket(report);
            unit.PlayHitBy(_shot.Skill);
            unit.ShowHit();
        }
    }

    /// <summary>Flies on to the next one.</summary>
    private bool BounceToEnemy(MovableUnit from)
    {
        if (_enemyBounces < 1 || rigidbody == null || !_shot.Sender.IsAlive())
            return false;
        _bouncedFrom.Add(from);
        if (_shot.Sender.FindEnemy(BounceReach, from.center, _bouncedFrom) is not { } next)
            return false;
        _enemyBounces--;
        Push(_shot.Aim(next.center - from.center));
        return true;
    }

    private void BounceOffWall(in Collision collision)
    {
        if (_hasEnded || !_shot.IsPVEAttack || rigidbody == null || collision.Other.GameObject.Tag != Wall || collision.Other == _lastWall)
            return;
        if (_wallBounces-- < 1)
        {
            Destroy();
            return;
        }
        var way = Transform.Position - _start;
        _lastWall = collision.Other;
        _start = Transform.Position;
        _safeUntil.Clear(); // from here on it is another shot
        Push(_shot.Aim(Vector3.Reflect(way with { Y = 0 }, collision.Normal)));
    }
}
