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
    internal const float ThrownMass = 1;

    private const string Thrown = "Prefabs/Skills/Thrown",
        Placed = "Prefabs/Skills/Placed";
    private const float LookInterval = 0.25f,
        RestSpeed = 0.3f,
        Tumble = 9,
        PVERange = 13,
        PVEMass = 1.7f;

    private static readonly HostLocal<List<ShotSkill>> Live = new(() => []);

    public Collider? collider;
    public Rigidbody? rigidbody;

    /// <summary>Goes along with its sender.</summary>
    public bool followSender;

    // When it has come to rest
    public float stopDestroyDelay = 2;
    public bool stopDisableCollider = true;

    /// <summary>What is seen of its end.</summary>
    public Template? endEffect;

    private Shot _shot = null!;
    private PlayingSound _loop;
    private Vector3 _start;
    private long _senderID;
    private uint _senderTeam;
    private bool _hasEnded;

    /// <summary>Makes the object of a shot. A bare model gets somebody to carry it.</summary>
    internal static void Launch(Template template, Shot shot)
    {
        var made = template.Create();
        var skill = made.GetComponentInChildren<ShotSkill>();
        if (skill == null)
        {
            skill = Template.Create<ShotSkill>(shot.Skill.ContainsTag(Tag.THROW) ? Thrown : Placed);
            made.Transform.SetParent(skill.Transform, keepWorldPlacement: false);
        }
        if (Match.Scene?.room.isPVEMode == true)
            shot.Skill.ballTailPrefab.Get()?.Create(skill.Transform);
        skill.GameObject.SetLayerRecursively(GameLayers.Skills);
        skill.Initialize(shot);
    }

    /// <summary>Clears the field, before another stage begins.</summary>
    public static void EndAll()
    {
        foreach (var skill in Live.Value.ToArray())
            skill.Destroy(); // an end may begin something else
    }

    /// <summary>Ends it; the next skill of a chain begins where it was.</summary>
    public override void Destroy()
    {
        if (_hasEnded)
            return;
        _hasEnded = true;
        GameObject.Destroy();
        if (endEffect != null)
            GameEffectManager.AddEffect(endEffect, Transform.Position);
        var next = _shot.Skill.consecutiveSkillID;
        if (next < 1 || _shot.Sender.OrNull() is not { } sender || !sender.isLocalPlayer && sender.type != UnitType.ENEMY)
            return;
        sender.UseSkill(
            new SkillCast(next)
            {
                Position = Transform.Position,
                Direction = Transform.Forward,
                IsForced = true,
            }
        );
    }

    protected override void OnCreate() => Live.Value.Add(this);

    protected override void OnDestroy()
    {
        Live.Value.Remove(this);
        _loop.Stop();
    }

    protected override void OnUpdate()
    {
        if (_shot.IsPVEAttack && Vector3.Distance(_start, Transform.Position) >= PVERange)
            Destroy();
    }

    private void Initialize(Shot shot)
    {
        _shot = shot;
        (_start, _senderID, _senderTeam) = (shot.Start, shot.Sender.tunit.id, shot.Sender.tunit.teamTag);
        if (followSender)
            Transform.SetParent(shot.Sender.Transform, keepWorldPlacement: false);
        else
        {
            Transform.Position = shot.Start;
            if (!shot.Skill.ContainsTag(Tag.ANGLE_FIXED))
                Transform.Rotation = Rotation.LookAt(shot.Direction);
        }
        TakeCounts();
        if (shot.Skill.ContainsTag(Tag.THROW))
            Throw();

        var extra = shot.Skill.ContainsTag(Tag.HEALER_SKILL) ? shot.Bonus : 0;
        if (shot.Skill.ContainsTag(Tag.THROW_STONE))
            Transform.LocalScale *= shot.Skill.ContainsTag(Tag.BIG) ? 2 : 1 + Math.Max(0, shot.Bonus) * 0.01f;
        var seconds = extra + shot.Skill.time.Get(Level, 0);
        if (seconds > 0)
            this.Run(Destroy, seconds);
        _loop = GameManager.Get().PlayFX(shot.Skill.loopSound, Transform);
    }

    private void Throw()
    {
        if (rigidbody == null)
            return;
        if (_shot.IsPVEAttack)
        {
            (rigidbody.Mass, rigidbody.Drag, rigidbody.AngularDrag) = (PVEMass, 0, 0);
            rigidbody.Constraints = BodyConstraints.FreezePositionY | BodyConstraints.FreezeRotationY;
        }
        // A direction that leads up has been aimed already.
        var push =
            _shot.Skill.ContainsTag(Tag.ADJUST_ANGLE) && _shot.Target is { } target ? _shot.Aim(target - _shot.Start)
            : _shot.Direction.Y == 0 ? Vector3.Transform(_shot.Force, Rotation.LookAt(_shot.Direction))
            : Vector3.Normalize(_shot.Direction) * _shot.Force.Length();
        Push(push);
        Run(WaitForRest());
    }

    private void Push(Vector3 push)
    {
        if (!followSender)
            Transform.Rotation = Rotation.LookAt(push);
        (rigidbody!.Velocity, rigidbody.AngularVelocity) = (default, followSender ? default : Transform.Right * Tumble);
        rigidbody.AddForce(push, Engine.Physics.Push.Impulse);
    }

    private IEnumerator<Wait?> WaitForRest()
    {
        do yield return Wait.Seconds(LookInterval);
        while (rigidbody!.Velocity.LengthSquared() > RestSpeed);
        if (stopDisableCollider)
            collider?.Enabled = false;
        rigidbody.IsKinematic = true;
        yield return Wait.Seconds(_shot.IsPVEAttack ? 0.05f : stopDestroyDelay);
        Destroy();
    }
}
