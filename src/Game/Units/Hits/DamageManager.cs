using Hubbub.Engine.Physics;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Units;

/// <summary>
/// The part of a unit that takes hits on this client. Its hit points are local only: the real ones are in the unit's record.
/// </summary>
public class DamageManager : UnitComponent
{
    private const float ShortLifeTime = 3;

    public int HP = 100;
    public int HPmax = 100;
    public int Armor;
    public int Armormax = 100;
    public bool isAlive = true;
    public List<string> SoundPain = [];

    /// <summary>The body that stays behind, in the same pose, when this is destroyed.</summary>
    public Template? DeadReplacement;

    public float DeadReplaceLifeTime = 180;
    public bool dieByLifeTime;

    /// <summary>The spectator camera follows the replacement.</summary>
    public bool spectreThis;

    public string Team = "";
    public string ID = "";
    public string UserID = "";
    public string UserName = "";
    public string LastHitByID = "";

    private Vector3 directionHit;
    private bool isQuitting;

    [RuntimeState]
    public bool initialized { get; private set; }

    /// <summary>Only cries out: the server decides what a hit costs.</summary>
    public virtual void ApplyDamage(int damage, Vector3 direction, long attackerUnitID, string team, UnitWeapon? weapon) =>
        SoundPain.PlayOne(Transform);

    public void DirectDamage(in DamagePackage pack) =>
        ApplyDamage(pack.Damage, pack.Direction, pack.unit?.tunit.id ?? 0, pack.Team, pack.weapon);

    /// <summary>Takes local hit points, unless the attacker is of the same team.</summary>
    public void applyDamage(int damage, Vector3 direction, string attackerID, string team)
    {
        LastHitByID = attackerID;
        directionHit = direction;
        if (team != Team || team == "")
            HP -= damage;
    }

    public void OnDead()
    {
        foreach (var listener in GameObject.Components.OfType<IDeathListener>().ToArray())
            listener.OnThisThingDead();
        GameObject.Destroy();
    }

    public void initializeData(int hp)
    {
        initialized = true;
        HP = hp;
    }

    public void updateData(string id, string team, int hp)
    {
        HP = hp;
        ID = id;
        Team = team;
    }

    protected override void OnStart()
    {
        base.OnStart();
        initialized = false;
    }

    protected override void OnApplicationQuit() => isQuitting = true;

    protected override void OnDestroy()
    {
        if (isQuitting || DeadReplacement == null || Host.Current.Scenes.IsLoading)
            return;
        var replacement = DeadReplacement.Create();
        if (spectreThis)
            Match.Scene?.observeCamera?.target = replacement.Transform;
        CopyPose(Transform, replacement.Transform);
        if (dieByLifeTime)
            DeadReplaceLifeTime = ShortLifeTime;
        replacement.Destroy(DeadReplaceLifeTime);
    }

    private void CopyPose(Transform source, Transform target)
    {
        target.Position = source.Position;
        target.Rotation = source.Rotation;
        target.GetComponent<Rigidbody>()?.Velocity += directionHit;
        foreach (var child in target.Children)
            if (source.Children.FirstOrDefault(namesake => namesake.Name == child.Name) is { } namesake)
                CopyPose(namesake, child);
    }
}
