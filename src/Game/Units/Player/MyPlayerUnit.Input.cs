namespace Hubbub.Game.Units;

// From the controls to the motor, the weapon and the skills.
public sealed partial class MyPlayerUnit
{
    /// <summary>
    /// The part of a turn that a unit makes in a second. It faces another way within a few frames, and still does not jump.
    /// </summary>
    private const float TurnPartPerSecond = 30;

    /// <summary>So mouse and finger turn the eyes as fast as they turn the camera behind the unit.</summary>
    private const float EyeTurn = 0.34f;

    private const float SecondsBetweenFogBites = 1;

    /// <summary>In blocks. Humans fight by themselves at any distance.</summary>
    private const float DistanceOfZombieAttack = 4;

    /// <summary>From a press to its blow, which hits where the unit looks by then.</summary>
    private const float SecondsToAim = 0.4f;

    // From the pixels that a free finger moves to the turn of the eyes
    public float touchXSpeed = 0.1f;
    public float touchYSpeed = 0.1f;

    private bool _oldJump,
        _oldBuild,
        _oldBuildRange;

    /// <summary>The key or button that is still down has had its leap.</summary>
    private bool _hasLeapt;

    private bool isMoveDieState;
    private float _fogAttackedAt = -1;
    private double _aimsUntil;

    /// <summary>Turns the crosshair red for this frame.</summary>
    [RuntimeState]
    public bool enemyFound { get; set; }

    /// <summary>Runs, or would if it could: the camera of somebody who only looks on flies instead.</summary>
    public bool IsMoving() =>
        isFreeze || tunit.dead ? _controls.Direction != default : animator is { } body && body.GetInt(Constants.keyLowerState) != 0;

    /// <summary>It strikes by itself: the player stands still and has switched that on.</summary>
    public bool CanAutoAttack(bool checkMonster) =>
        IsAutoAttacking && !IsMoving() && (!checkMonster || scene.HasTargetMonster(isZombie ? DistanceOfZombieAttack : null));

    /// <summary>It would strike by itself, but the player walks on.</summary>
    public bool IsAutoCancel() => IsAutoAttacking && IsMoving();

    public bool IsAutoAttackInTown() =>
        scene.room.mode == RoomMode.TOWN && scene.isTownAutoAttackOn && !IsMoving() && CanUseSkill(EquippedSkill(0));

    private bool IsAutoAttacking => scene.room is { isPVEMode: true, isPlaying: true } && scene.isAutoAttackOn;

    private bool CanAct => !tunit.dead && moveEnabled && !scene.room.observing;

    private bool CanTurn => !isFreeze && !HasBuffByTag(Tag.CANNOT_ROTATION);

    private bool CanJump =>
        !HasBuffByTag(Tag.CANNOT_JUMP) && resUnit.jumpBaseHeight > 0 && (deJumpTimer < 0 || deJumpRatio > float.Epsilon);

    private void UpdateLocalInput()
    {
        var canAuto = CanAutoAttack(checkMonster: true);
        var cancels = IsAutoCancel();
        if (cancels)
            CancelAutoAttacks();
        starter.charSystem.CancelAnimation(cancels);

        enemyFound = false;
        var jump = WantsJump();
        if (CanAct)
        {
            var fire = isInPVE && scene.isAutoAttackOn ? canAuto : _controls.IsHeld(PadKey.Shot);
            if (IsCaughtMoving(jump || fire))
                return;
            jump &= CanJump;
            Steer();
            Jump(jump);
            PickUp();
            UseWeapon(fire && !HasBuffByTag(Tag.CANNOT_ATTACK), canAuto);
            Build();
            ReportFog();
            if (_controls.IsHeld(PadKey.Zombie))
                AskToTransform();
        }
        else
        {
            if (tunit.dead)
                isMoveDieState = false;
            RemoveState(UnitState.SHOOTING | UnitState.AIM_GRENADE);
            starter.FPSmotor.Move(default);
            starter.FPSmotor.Jump(false);
        }
        if (_controls.IsChosen(PadKey.Skill) || IsAutoAttackInTown())
            UseEquipped(0);
        if (_controls.IsChosen(PadKey.Skill2))
            UseEquipped(1);
        _oldJump = jump;
        _oldBuild = _controls.IsHeld(PadKey.Build);
        _oldBuildRange = _controls.IsHeld(PadKey.BuildRange);
    }

    /// <summary>
    /// On a jump course each leap takes a press of its own. Who holds the key to get far would leap again on landing, long before the next
    /// edge.
    /// </summary>
    private bool WantsJump()
    {
        var isHeld = _controls.IsHeld(PadKey.Jump);
        _hasLeapt &= isHeld;
        return isHeld && !(_hasLeapt && starter.motor.grounded && scene.room.isJumpMode && PlayerControls.IsAtDesk);
    }

    /// <summary>In the statue game a move at the wrong time is fatal, and input is ignored from then on.</summary>
    private bool IsCaughtMoving(bool acts)
    {
        if ((acts || _controls.Direction != default) && HasBuffByTag(Tag.PLAY_MOVE_DIE))
        {
            isMoveDieState = true;
            RemoveBuff(BuffIDs.MOVE_DIE);
            UseSkill(SkillIDs.MOVE_DIE, position, target: position);
        }
        if (isMoveDieState)
            starter.FPSmotor.Move(default);
        return isMoveDieState;
    }

    private void Steer()
    {
        var controller = starter.FPSmotor;
        var move = new Vector3(_controls.Direction.X, 0, _controls.Direction.Y);
        var sign = HasBuffByTag(Tag.REVERSE_MOVE) ? -1 : 1;
        if (scene.cameraType != CameraType.THIRD_PERSON || scene.observeCamera.OrNull() is not { } camera)
        {
            controller.Enabled = true;
            controller.mouseDirection = LookDrag() * new Vector2(touchXSpeed, touchYSpeed);
        }
        else if (CanTurn && IsAiming() && !camera.enableTopView)
        {
            var aim = Rotation.ToEuler(Rotation.LookAt(FindWay(camera)));
            controller.Reset(aim.Y, -Rotation.Difference(0, aim.X));
        }
        else if (CanTurn && !Throwing.IsZero(move))
        {
            TurnTo(move * sign, camera.Transform);
            move = Vector3.UnitZ * sign;
        }
        controller.Move(move * sign);
    }

    /// <summary>A blow goes where the player looks, also during a step aside or back.</summary>
    private bool IsAiming()
    {
        if (PlayerControls.IsAtDesk && _controls.IsHeld(PadKey.Shot))
            _aimsUntil = Time.Now + SecondsToAim;
        return Time.Now < _aimsUntil;
    }

    /// <summary>
    /// What is thrown goes where the player looks, too, or at the foe who is marked beside the middle. So does a dash of somebody who stands;
    /// else it goes where the player runs.
    /// </summary>
    private void UseEquipped(int slot)
    {
        var skill = EquippedSkill(slot);
        if (
            PlayerControls.IsAtDesk
            && CanAct
            && CanTurn
            && scene is { cameraType: CameraType.THIRD_PERSON, observeCamera: { enableTopView: false } camera }
            && ResourceSkill.Get(skill) is { } row
            && (row.ContainsTag(Tag.THROW) || row.ContainsTag(Tag.KNOCKBACK_SELF) && _controls.Direction == default)
        )
        {
            _aimsUntil = Time.Now + SecondsToAim;
            starter.FPSmotor.Face(aimedUnit.OrNull() is { } foe ? WayTo(foe) : camera.Transform.Forward);
        }
        UseSkill(skill);
    }

    private static Vector2 LookDrag() =>
        (TouchUtility.GetFreeTouch(check: true)?.Delta ?? default) * EyeTurn * Math.Max(0.1f, GameManager.Get().sensitivity);

    /// <summary>Turns to where the stick points on the screen.</summary>
    private void TurnTo(Vector3 push, Transform camera)
    {
        var wish = Rotation.LookAt(Vector3.Transform(push, camera.LocalRotation));
        var turned = Quaternion.Lerp(Transform.Rotation, wish, Math.Min(1, Time.Delta * TurnPartPerSecond));
        starter.FPSmotor.Enabled = false;
        starter.FPSmotor.Reset(Rotation.ToEuler(turned).Y, -Rotation.Difference(0, camera.LocalEuler.X));
    }

    private void Jump(bool jump)
    {
        starter.FPSmotor.Jump(jump);
        if (jump && !_oldJump && GetBuffByTag(Tag.JUMP_TRIGGER) is { } buff)
            EdgeClient.Get().SendPacket(new BuffTriggered { dataID = buff.id });
    }

    private void UseWeapon(bool fire, bool isAuto)
    {
        if (fire && fpsItem != null && !_controls.IsHeld(PadKey.Grenade) && !_controls.IsHeld(PadKey.Aim))
        {
            fpsItem.Trigger();
            GameManager.Get().DispatchEvent(GameEventType.MY_ITEM_COOLTIME_STARTED);
            if (isAuto)
                fpsItem.EnableMove();
        }
        else
        {
            RemoveState(UnitState.SHOOTING);
            fpsItem?.OnTriggerRelease();
        }
        if (_controls.IsHeld(PadKey.Reload))
            fpsItem?.Reload();
        if (_controls.IsChosen(PadKey.Aim))
            fpsItem?.Trigger2();
    }

    private void Build()
    {
        var builds = _controls.IsHeld(PadKey.Build) && !_oldBuild;
        var buildsRange = _controls.IsHeld(PadKey.BuildRange) && !_oldBuildRange;
        if (!(builds || buildsRange) || fpsItem == null || GetComponent<IBuilder>() is not { IsActiveAndEnabled: true } builder)
            return;
        if (builds)
            builder.DoBuild();
        if (buildsRange)
            builder.DoBuildRange();
    }

    /// <summary>What lies ahead is taken along.</summary>
    private void PickUp()
    {
        var eyes = starter.fpsCamera.Transform;
        if (!GameManager.Get().isPopupOpening && starter.charSystem.Interactive(eyes.Position, eyes.Forward))
            return;
        activateItem = null;
        activateTime = 0;
    }

    private void ReportFog()
    {
        var isInFog = scene.IsInFog(position);
        _fogAttackedAt = isInFog ? _fogAttackedAt - Time.Delta : SecondsBetweenFogBites;
        if (_fogAttackedAt > 0)
            return;
        _fogAttackedAt = SecondsBetweenFogBites;
        HandleStateChanged(Command.IN_FOG);
    }
}
