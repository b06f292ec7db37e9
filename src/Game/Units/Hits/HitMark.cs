using Hubbub.Engine.Physics;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Units;

/// <summary>A body part of a unit. It turns a hit into a pain sound, an effect and the attacker's report to the server.</summary>
public class HitMark : Component, IHitMark, ITriggerListener
{
    private const float EffectSeconds = 3;

    public Template? HitFX;
    public float DamageMult = 1;
    public bool Freeze = true;
    public string bodyPart = "";
    public List<string> Clips = [];

    private CharacterSystem? _charSystem;

    /// <summary>The last hit that it received.</summary>
    [RuntimeState]
    public DamagePackage? hitPack { get; private set; }

    public virtual void OnHit(in DamagePackage pack)
    {
        hitPack = pack;
        if (!pack.isAttack)
            return;
        if (_charSystem.OrNull() is { unit: var victim } character)
        {
            if (pack.unit != null && pack.weapon?.resItem?.attackSameTeam != true && victim.IsAllyWith(pack.unit))
                return;
            character.ApplyDamage((int)(DamageMult * pack.Damage), pack.Direction, pack.unit?.tunit.id ?? 0, pack.Team, pack.weapon);
            victim.HandleAttackedLocal(pack.unit, pack.weapon, pack.Position, bodyPart);
        }
        ParticleFX(Raise(pack.Position), pack.Normal);
    }

    public void ParticleFX(Vector3 position, Vector3 normal) => PooledEffect.Show(HitFX, position, Rotation.LookAt(normal), EffectSeconds);

    public void StartSound(int idx) => GameManager.Get().PlayFX(Clips[idx], Transform);

    public void OnTriggerEnter(Collider other)
    {
        if (hitPack != null || Match.Scene?.room.mode != RoomMode.TOWN)
            return;
        if (other.GetComponent<ShotSkill>()?.GetResSkill()?.id == SkillIDs.THROW_TOWN_STONE)
            PooledEffect.Show(HitFX, other.Transform.Position, Quaternion.Identity, EffectSeconds);
    }

    protected override void OnStart() => _charSystem = GetComponentInParent<CharacterSystem>();

    /// <summary>Swings name the object's origin, which is at the feet. Their effect belongs on the body.</summary>
    private Vector3 Raise(Vector3 position) =>
        position == Transform.Position && GetComponent<Collider>() is { } body ? body.Bounds.Center : position;
}
