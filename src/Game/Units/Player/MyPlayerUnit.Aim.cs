namespace Hubbub.Game.Units;

// Whom the player is about to hit.
public sealed partial class MyPlayerUnit
{
    /// <summary>The foe whom the next blow hits if it comes now. A player with a touch screen is shown none.</summary>
    [RuntimeState]
    public MovableUnit? aimedUnit { get; private set; }

    private void RefreshAim()
    {
        var aimed = Host.Current.Input.UsesTouch || !CanAct || HasBuffByTag(Tag.CANNOT_ATTACK) ? null : FindAimed();
        if (aimed == aimedUnit)
            return;
        aimedUnit.OrNull()?.unitSkin.OrNull()?.ShowAimed(false);
        aimed?.unitSkin.OrNull()?.ShowAimed(true);
        aimedUnit = aimed;
    }

    private MovableUnit? FindAimed()
    {
        if (isInPVE && scene.isAutoAttackOn)
            return CanAutoAttack(checkMonster: true) ? scene.GetTargetEnemyUnit() : null;
        var turnsToView = scene.cameraType == CameraType.THIRD_PERSON && scene.observeCamera is { enableTopView: false };
        var eyes = turnsToView ? scene.observeCamera!.Transform : starter.fpsCamera.Transform;
        return (fpsItem as FPSWeaponEquipment)?.FindTarget(eyes.Forward);
    }
}
