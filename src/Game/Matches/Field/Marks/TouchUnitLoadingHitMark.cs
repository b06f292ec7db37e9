using Hubbub.Engine.Animation;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Matches;

/// <summary>Somebody who needs a hand for a while, like a friend who was knocked down.</summary>
public sealed class TouchUnitLoadingHitMark : LoadingHitMark, IDestroyDelay
{
    /// <summary>The unit moves on a little after the last picture, not in it.</summary>
    private const float SecondsAfterEnd = 1;

    /// <summary>The key of what the bar says.</summary>
    public string message = "";

    /// <summary>Seconds that it takes a zombie.</summary>
    public float zombieOpenTimer;

    public bool resetOnHit;

    // How it ends
    public BoxCollider? boxCollider;
    public List<ParticleSystem> dstroyEffectList = [];

    public override void OnHit(in DamagePackage pack)
    {
        if (pack.unit is not { isLocalPlayer: true } unit || !DoorLeaf.Admits(unit, enableZombie) || touching)
            return;
        TownChangeTeamUI(false);
        Begin(unit, unit.isZombie ? zombieOpenTimer : openTimer, message);
    }

    /// <summary>Plays its end, and says how many seconds the unit has to wait for it.</summary>
    public float DestoryTime()
    {
        if (GetComponent<Animator>() is not { } animator)
            return 0;
        boxCollider?.Enabled = false;
        animator.SetTrigger("Destroy");
        foreach (var effect in dstroyEffectList)
            effect.Play();
        return (animator.CurrentState.Clip?.Seconds ?? 0) + SecondsAfterEnd;
    }

    protected override bool IsInterruptedBy(GameEvent e) => resetOnHit && e.type == GameEventType.MY_UNIT_HURT;

    protected override void Reset(bool cancel)
    {
        base.Reset(cancel);
        TownChangeTeamUI(true);
    }

    protected override void Complete()
    {
        if (MyPlayerUnit.Get() is { } me)
            GetComponentInParent<MovableUnit>()?.HandleTouched(me);
    }

    /// <summary>Nobody changes sides in the middle of it.</summary>
    private static void TownChangeTeamUI(bool isActive)
    {
        if (Room.Get()?.mode == RoomMode.TOWN)
            Scene_Game.Get()?.panelTown.bt_TownChangeTeam.SetActive(isActive);
    }
}
