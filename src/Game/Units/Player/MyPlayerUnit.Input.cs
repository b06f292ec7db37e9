using Hubbub.Engine.Physics;

namespace Hubbub.Game.Units;

// From the controls to the motor, the weapon and the skills.
public sealed partial class MyPlayerUnit
{
    private const float TouchTurn = 0.1f,
        TurnSpeed = 30,
        FogPause = 1,
        ZombieReach = 4,
        PickupReach = 5;

    private bool _jumped,
        _diesOfMoving,
        _asksToTransform;
    private float _untilFogReport;

    /// <summary>Runs, or would if it could.</summary>
    public bool IsMoving() => isFreeze ? _controls.Direction != default : starter.charSystem.IsMoving;

    /// <summary>It strikes by itself: the player stands still and has switched that on.</summary>
    public bool CanAutoAttack(bool checkMonster) =>
        IsAutoAttacking && !IsMoving() && (!checkMonster || FindEnemy(isZombie ? ZombieReach : float.PositiveInfinity) != null);

    private bool IsAutoAttacking => scene.room is { isPVEMode: true, isPlaying: true } && scene.isAutoAttackOn;

    private bool IsAutoAttackInTown =>
        scene.room.mode == RoomMode.TOWN && scene.isTownAutoAttackOn && !IsMoving() && CanUseSkill(EquippedSkill(0));

    private bool CanAct => !tunit.dead && moveEnabled && !scene.room.observing;

    private void UpdateLocalInput()
    {
        var stopsBlow = IsAutoAttacking && IsMoving();
        if (stopsBlow)
            CancelBlows();
        starter.charSystem.CancelAnimation(stopsBlow);

        var jump = _controls.IsHeld(PadKey.Jump);
        if (CanAct)
        {
            var fire = !stopsBlow && (isInPVE && scene.isAutoAttackOn ? CanAutoAttack(checkMonster: true) : _controls.IsHeld(PadKey.Shot));
            if (StandsForItsLife(jump || fire))
                return;
            jump &= !HasBuffByTag(Tag.CANNOT_JUMP) && resUnit.jumpBaseHeight > 0 && dejump.Factor > 0;
            Steer();
            Jump(jump);
            UseWeapon(fire && !HasBuffByTag(Tag.CANNOT_ATTACK));
            PickUp();
            ReportFog();
            if (_controls.IsHeld(PadKey.Zombie))
                AskToTransform();
        }
        else
        {
            if (tunit.dead)
                _diesOfMoving = false;
            RemoveState(UnitState.SHOOTING | UnitState.AIM_GRENADE);
            starter.motor.inputMoveDirection = default;
            starter.motor.inputJump = false;
        }
        if (_controls.IsChosen(PadKey.Skill) || IsAutoAttackInTown)
            UseSkill(new SkillCast(EquippedSkill(0)));
        if (_controls.IsChosen(PadKey.Skill2))
            UseSkill(new SkillCast(EquippedSkill(1)));
        _jumped = jump;
    }

    /// <summary>In the squid games whoever moves at the wrong time is done for: from then on nothing he does counts.</summary>
    private bool StandsForItsLife(bool acts)
    {
        if (!_diesOfMoving && (acts || _controls.Direction != default) && HasBuffByTag(Tag.PLAY_MOVE_DIE))
        {
            _diesOfMoving = true;
            RemoveBuff(BuffIDs.MOVE_DIE);
            UseSkill(new SkillCast(SkillIDs.MOVE_DIE) { Position = position, Target = position });
        }
        if (_diesOfMoving)
            starter.FPSmotor.Move(default, flies: false);
        return _diesOfMoving;
    }

    private void Steer()
    {
        var (push, controller) = (_controls.Direction, starter.FPSmotor);
        var move = new Vector3(push.X, 0, push.Y);
        var reverses = HasBuffByTag(Tag.REVERSE_MOVE);
        if (scene.cameraType != CameraType.THIRD_PERSON || scene.observeCamera.OrNull() is not { } camera)
        {
            controller.Enabled = true;
            var look = TouchUtility.GetFreeTouch(check: true) is { } touch ? touch.Delta * TouchTurn : default;
            controller.mouseDirection = look;
        }
        else
        {
            // The unit turns to where the stick points on the screen, and runs straight ahead.
            controller.Enabled = false;
            var heading = Transform.LocalEuler.Y;
            if (push != default && !isFreeze && !HasBuffByTag(Tag.CANNOT_ROTATION))
            {
                var wish = Vector3.Transform(reverses ? -move : move, Rotation.FromEuler(0, camera.heading, 0));
                var turned = Quaternion.Slerp(Transform.LocalRotation, Rotation.LookAt(wish), Math.Min(1, Time.Delta * TurnSpeed));
                heading = Rotation.ToEuler(turned).Y;
                move = Vector3.UnitZ;
                reverses = false;
            }
            controller.Reset(heading, -camera.pitch);
        }
        controller.Move(reverses ? -move : move, flies: scene.cameraType == CameraType.FLY_CAMERA);
    }

    private void Jump(bool jump)
    {
        starter.FPSmotor.Jump(jump);
        if (jump && !_jumped && GetBuffByTag(Tag.JUMP_TRIGGER) is { } buff)
            EdgeClient.Get().SendPacket(new BuffTriggered { dataID = buff.id });
    }

    private void UseWeapon(bool fire)
    {
        if (fire && !_controls.IsHeld(PadKey.Grenade) && !_controls.IsHeld(PadKey.Aim))
        {
            _held.Trigger();
            GameManager.Get().DispatchEvent(GameEventType.MY_ITEM_COOLTIME_STARTED);
        }
        else
            _held.OnTriggerRelease();
        if (_controls.IsHeld(PadKey.Reload))
            _held.Reload();
    }

    /// <summary>What lies before him he takes along.</summary>
    private void PickUp()
    {
        var (origin, direction) = Aim;
        if (
            !GameManager.Get().isPopupOpening
            && PhysicsWorld.Current.Raycast(origin, direction, PickupReach, out var hit, GameLayers.Pickups, Triggers.Include)
        )
            hit.Collider.GetComponentInParent<ItemData>()?.Pickup();
    }

    /// <summary>The fog bites once a second.</summary>
    private void ReportFog()
    {
        var isInFog = scene.IsInFog(position);
        _untilFogReport = isInFog ? _untilFogReport - Time.Delta : FogPause;
        if (_untilFogReport > 0)
            return;
        _untilFogReport = FogPause;
        HandleStateChanged(Command.IN_FOG);
    }

    private void AskToTransform()
    {
        if (_asksToTransform || isZombie || !CanZombieTransforms())
            return;
        _asksToTransform = true;
        EdgeClient
            .Get()
            .SendPacket(new ZombieTransforms { id = MyPlayer.Get()?.id ?? 0 }, reply =>
            {
                _asksToTransform = false;
                if (reply?.Get<ZombieTransforms.Result>() is { } result)
                    HandleTransformed(result);
            });
    }
}
