using Hubbub.Engine.Animation;
using Hubbub.Engine.Audio;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Units;

/// <summary>
/// A skill's object in the world: a stone in the air, a trap on the ground, a healing field. Every client has it; the one of its sender, or
/// of its victim, tells the server whom it hits.
/// </summary>
public sealed partial class ShotSkill : Component
{
    private const float RestCheckSeconds = 0.25f;
    private const float RestSpeedSquared = 0.3f;
    private const float TumbleSpeed = 9;
    private const float PVERange = 13;
    private const float PVEMass = 1.7f;
    private const float PVEStopDelay = 0.05f;

    /// <summary>What moves and ends; the component's own object unless a template names another.</summary>
    public GameObject? root;

    public Collider? collider;
    public Rigidbody? rigidbody;

    /// <summary>Goes along with its sender.</summary>
    public bool followSender;

    // When it has come to rest
    public float stopDestroyDelay = 2;
    public bool stopDisableCollider = true;

    /// <summary>What is seen of its end.</summary>
    public Template? endEffect;

    private MovableUnit _sender = null!;
    private long _senderID;
    private uint _senderTeamTag;
    private ResourceSkill _resSkill = null!;
    private Animator? _animator;
    private PlayingSound loopAudio;
    private int param1;
    private int param2;
    private Vector3 target;
    private Vector3 pveStartPos;
    private Vector3 pveStartDir;
    private float? pveDistance;
    private bool isdestroy;

    /// <summary>Before it grew for its thrower.</summary>
    private Vector3 _plainScale;

    public Vector3 Position => Root.Position;

    private Transform Root => (root.OrNull() ?? GameObject).Transform;

    /// <summary>Until then it is a mere thing, such as a stone in a picture.</summary>
    private bool IsLaunched => _resSkill != null;

    private bool IsDefaultAttack_PVE => IsLaunched && Throwing.IsDefaultAttack_PVE(_resSkill);

    public ResourceSkill GetResSkill() => _resSkill;

    public MovableUnit? GetSenderMovableUnit() => _sender.OrNull();

    /// <param name="_target">What it is aimed at; zero for nothing.</param>
    /// <param name="_param1">How many percent larger a stone is, or how many seconds longer a healer's field stays.</param>
    /// <param name="_param2">How many times the skill's force is added to the throw.</param>
    public void Initialize(
        MovableUnit sender,
        ResourceSkill resSkill,
        Vector3 pos,
        Vector3 dir,
        Vector3 _target,
        int _param1 = 0,
        int _param2 = 0
    )
    {
        dir = Throwing.Normalised(dir);
        Keep(sender, resSkill, _target, _param1, _param2);
        Place(pos, dir);
        if (resSkill.ContainsTag(Tag.THROW))
        {
            var force = resSkill.force * (param2 + 1);
            if (resSkill.ContainsTag(Tag.ADJUST_ANGLE) && !Throwing.IsZero(target))
            {
                dir = NetworkState.Heading(target.X - pos.X, target.Z - pos.Z);
                force = GetForce(target - pos, force);
            }
            else // a direction that leads up has been aimed already
                force = dir.Y == 0 ? Vector3.Transform(force, Rotation.LookAt(dir)) : dir * force.Length();
            Throw(force);
        }
        BeginLife();
        if (IsDefaultAttack_PVE)
            BeginAgainstTheMachine(dir);
    }

    /// <summary>The push that brings it that way.</summary>
    /// <param name="dir">From where it is to its aim.</param>
    public Vector3 GetForce(Vector3 dir, Vector3 force) =>
        rigidbody != null ? Throwing.Solve(dir, force, _resSkill, rigidbody, GetComponentInChildren<ConstantForce>()) : force;

    /// <summary>Ends it; the next skill of a chain begins where it was.</summary>
    public override void Destroy()
    {
        if (endEffect != null && !isdestroy)
            GameEffectManager.AddEffect(endEffect, Position);
        End();
    }

    protected override void OnCreate()
    {
        root ??= GameObject;
        rigidbody ??= GetComponentInChildren<Rigidbody>();
        Match.Scene?.AddShotSkill(this);
    }

    protected override void OnDestroy()
    {
        loopAudio.Stop();
        Match.Scene?.RemoveShotSkill(this);
    }

    protected override void OnUpdate()
    {
        if (pveDistance is { } range && Vector3.Distance(pveStartPos, Position) >= range)
            Destroy();
    }

    private void End()
    {
        if (isdestroy)
            return;
        isdestroy = true;
        StopRoutines();
        var wasActive = Root.GameObject.ActiveSelf;
        var place = Position;
        var ahead = Root.Forward;
        Root.GameObject.Destroy();
        if (!wasActive || _resSkill is not { consecutiveSkillID: > 0 and var next } || GetSenderMovableUnit() is not { } sender)
            return;
        // The follow-ups of other players come from their own clients.
        if (sender.isLocalPlayer || sender.type == UnitType.ENEMY)
            sender.UseSkill(next, place, ahead, send: sender.isLocalPlayer);
    }

    private void Keep(MovableUnit sender, ResourceSkill resSkill, Vector3 aim, int first, int second)
    {
        _sender = sender;
        _senderID = sender.tunit.id;
        _senderTeamTag = sender.tunit.teamTag;
        _resSkill = resSkill;
        target = aim;
        param1 = first;
        param2 = second;
    }

    private void Place(Vector3 pos, Vector3 dir)
    {
        if (followSender)
        {
            Root.SetParent(_sender.Transform, keepWorldPlacement: false);
            Root.LocalPosition = default;
            Root.LocalRotation = Quaternion.Identity;
        }
        else
        {
            Root.Position = pos;
            if (!_resSkill.ContainsTag(Tag.ANGLE_FIXED))
                Root.Rotation = Rotation.LookAt(dir);
        }
        collider?.Enabled = true;
        _animator = GetComponentInChildren<Animator>();
    }

    private void Throw(Vector3 force)
    {
        if (rigidbody == null)
            return;
        Push(force);
        // A follow-up goes where the object looks, so only what has none may tumble.
        if (!followSender && _resSkill.consecutiveSkillID < 1 && !IsDefaultAttack_PVE)
            rigidbody.AngularVelocity = Root.Right * TumbleSpeed;
        Run(WaitForRest());
    }

    private void Push(Vector3 force)
    {
        if (!followSender)
            Root.Rotation = Rotation.LookAt(force);
        rigidbody!.Velocity = default;
        rigidbody.AngularVelocity = default;
        rigidbody.AddForce(force, Engine.Physics.Push.Impulse);
    }

    /// <summary>Its size, its hits, its time and its noise.</summary>
    private void BeginLife()
    {
        var isStone = _resSkill.ContainsTag(Tag.THROW_STONE);
        _plainScale = Root.LocalScale;
        if (isStone)
            Root.LocalScale *= _resSkill.ContainsTag(Tag.BIG) ? 2 : 1 + Math.Max(0, param1) * 0.01f;

        var level = MyPlayerUnit.Get()?.GetWeaponLevel() ?? 1;
        if (_resSkill.penerationCount.Get(level, 0) is > 0 and var hits)
            penerationCount = hits;
        var extra = !isStone && _resSkill.ContainsTag(Tag.HEALER_SKILL) ? param1 : 0;
        if (extra + _resSkill.time.Get(level, 0) is > 0 and var seconds)
            this.Run(Destroy, seconds);
        loopAudio = GameManager.Get().PlayFX(_resSkill.loopSound, Root);
    }

    /// <summary>Keeps it at its height. The throw has acted already, so only bounces feel the new mass.</summary>
    private void Level()
    {
        if (rigidbody == null)
            return;
        rigidbody.Mass = PVEMass;
        rigidbody.Drag = 0;
        rigidbody.AngularDrag = 0;
        rigidbody.Constraints = BodyConstraints.FreezePositionY | BodyConstraints.FreezeRotationY;
    }

    private void BeginAgainstTheMachine(Vector3 dir)
    {
        Level();
        pveDistance = PVERange;
        pveStartDir = dir;
        pveStartPos = Position;
        if (_sender.GetBuffLevel(Tag.PVE_ENEMYREBOUND, BuffIDs.PVE_ENEMYREBOUND) is > 0 and var enemies)
            enemyReboundCount = enemies;
        if (_sender.GetBuffLevel(Tag.PVE_PENETRATESHOT, BuffIDs.PVE_PENETRATESHOT) is > 0 and var pierced)
            penerationCount = pierced + 1;
        wallReboundCount = _sender.GetBuffLevel(Tag.PVE_WALLREBOUND, BuffIDs.PVE_WALLREBOUND);
    }

    private IEnumerator<Wait?> WaitForRest()
    {
        do yield return Wait.Seconds(RestCheckSeconds);
        while (rigidbody!.Velocity.LengthSquared() > RestSpeedSquared);
        if (stopDisableCollider)
            collider?.Enabled = false;
        rigidbody.IsKinematic = true;
        _animator?.SetTrigger(Constants.keyGrounded);
        if (IsDefaultAttack_PVE)
            stopDestroyDelay = PVEStopDelay;
        yield return Wait.Seconds(stopDestroyDelay);
        Destroy();
    }
}
