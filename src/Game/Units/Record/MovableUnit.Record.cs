using Hubbub.Engine.Audio;

namespace Hubbub.Game.Units;

// Showing what the record says. The server decides all of it: kind, health, death, team, buffs.
public abstract partial class MovableUnit
{
    private const float ZombieStep = 2.5f,
        HumanStep = 1.5f;

    private static readonly string[] FootSteps = ["step"];

    private PlayingSound _loopAudio;
    private GameObject? _remains;
    private int _oldHP,
        _oldMaxHP;
    private uint _oldTeamTag;

    public override void HandleTUnit(TUnit tunit, bool fixPosition)
    {
        var (old, isNew) = (this.tunit, !_isKnown);
        _isKnown = true;
        base.HandleTUnit(tunit, fixPosition);

        if (isNew || resUnit.id != tunit.dataID)
            HandleResUnitChanged();
        if (isNew)
            Introduce();
        else if (old.dataID != tunit.dataID || old.dead && !tunit.dead)
            GameEffectManager.AddEffect(E_GAME_EFFECT.INGAME, "Poof", center);
        TakeWeapon(tunit.clothes?.weapon);
        unitSkin?.Wear(tunit.clothes, resUnit);
        ShowName();
        ShowLife(isNew, old.dead);
        if (fixPosition)
            TakePosition();
        TakeBuffs();

        RefreshMinimap();
        RefreshTeamTag(forced: false);
        RefreshVisibility();
        foreach (var component in _components)
            component.HandleTUnit(tunit, fixPosition);
        if (isNew || tunit.hp != _oldHP || tunit.maxHP != _oldMaxHP || tunit.dataID != old.dataID || tunit.teamTag != old.teamTag)
        {
            if (tunit.hp == 0)
                _entered.Clear();
            RefreshHP();
            (_oldHP, _oldMaxHP) = (tunit.hp, tunit.maxHP);
        }
        if (tunit.rescueDelay != old.rescueDelay)
            scene.RefreshRescue(this);
        if (isNew || tunit.animationState != old.animationState)
            animator?.Set(Constants.keyAnimationState, tunit.animationState);

        MyPlayerUnit.Get()?.RefreshMoveSpeed(); // how fast it is may depend on who is near
        if (isCameraTarget)
            GameManager.Get().DispatchEvent(GameEventType.CAMERA_TARGET_UNIT_UPDATED, this, fixPosition);
        GameManager.Get().DispatchEvent(GameEventType.UNIT_UPDATED, this);
    }

    /// <summary>In thousandths of a full run.</summary>
    public void RefreshMoveSpeed() =>
        starter.charSystem.MoveSpeed = Math.Max(
            0,
            tunit.moveSpeed
                / 1000f
                * (1 + Learned(isZombie ? Tag.TRAIT_ADD_UNIT_MOVE_SPEED_IN_ZOMBIE : Tag.TRAIT_ADD_UNIT_MOVE_SPEED_IN_HUMAN))
        );

    /// <summary>What a trait of the player adds to his own unit; 0 without it.</summary>
    internal float Learned(Tag trait) => isLocalPlayer ? scene.room.GetTraitByTag(trait)?.paramFloat ?? 0 : 0;

    /// <summary>Shows the body, unless the player looks out of it.</summary>
    public void RefreshCamera()
    {
        if (!isLocalPlayer)
            return;
        var flies = scene.cameraType == CameraType.FLY_CAMERA;
        starter.motor.applyGravity = !flies;
        if (flies)
            starter.motor.SetVelocity(default);
        starter.fpsView.SetActive(flies || scene.cameraType == CameraType.FIRST_PERSON);
        RefreshVisibility();
    }

    /// <summary>It is something else now: another model, another size, another voice.</summary>
    private void HandleResUnitChanged()
    {
        if (ResourceUnit.Get(tunit.dataID) is not { } row)
        {
            Log.Warning($"There is no unit {tunit.dataID} for {this}. It stays what it was.");
            return;
        }
        resUnit = row;
        var body = starter.charController;
        (body.Height, body.Center) = (row.height, new Vector3(0, row.height / 2, 0));
        starter.footstep.Use(type == UnitType.ENEMY ? [] : FootSteps, isZombie ? ZombieStep : HumanStep);
        starter.PlaceAbove(row);

        unitSkin.OrNull()?.GameObject.Destroy();
        unitSkin = row.SpawnPrefab(Transform);
        unitSkin?.GameObject.SetLayerRecursively(GameObject.Layer);
        starter.charSystem.HandleSkinChanged();
        if (row.ContainsTag(Tag.SHOW_NAME_IN_PREFAB) && unitSkin?.Get<Engine.UI.Text>("Name") is { } label)
            label.Text = tunit.name;

        _loopAudio.Stop();
        _loopAudio = GameManager.Get().PlayFX(row.loopSound, Transform);
        RefreshTeamTag(forced: true);
        RefreshCamera();
        if (isLocalPlayer)
            GameManager.Get().DispatchEvent(GameEventType.MY_UNIT_RES_UNIT_CHANGED, this);
    }

    private void Introduce()
    {
        if (!isLocalPlayer)
            _marker = scene.AddMarker(this);
        var player = scene.room.GetTPlayerByID(tunit.playerID)?.@public;
        starter.ShowOrigin(player?.clanName ?? "", player?.title?.GetData()?.name ?? "");
    }

    private void ShowLife(bool isNew, bool wasDead)
    {
        if (tunit.dead)
        {
            _remains ??= resUnit.deadPrefab.Get()?.Create(Transform);
            if (!wasDead)
                HandleDead();
        }
        else
        {
            _remains.OrNull()?.Destroy();
            _remains = null;
            if (isNew || wasDead)
                HandleRevive();
        }
        animator?.Set(Constants.keyDead, tunit.dead);
    }

    private void TakePosition()
    {
        var direction = NetworkState.Heading(tunit.dirX, tunit.dirZ);
        var place = new Vector3(tunit.posX, tunit.posY, tunit.posZ);
        if (!float.IsFinite((place + direction).LengthSquared()))
            return;
        starter.motor.ResetPlatformMove();
        ClearState(place, direction);
        if (isLocalPlayer && scene.room is { isJumpMode: true, isPlaying: true })
            scene.observeCamera?.SetDirectionView(direction);
    }

    private void RefreshVisibility()
    {
        var hidden = HasBuffByTag(Tag.HIDE_PREFAB);
        var looksOut = isLocalPlayer && scene.cameraType is CameraType.FIRST_PERSON or CameraType.FLY_CAMERA;
        unitSkin?.GameObject.SetActive(!hidden && !looksOut && (isLocalPlayer || !HasBuffByTag(Tag.CLOAKING)));
        unitSkin?.ShowOutline(
            !isLocalPlayer && (HasBuffByTag(Tag.SHOW_OUTLINE) || HasBuffByTag(isMyAlly ? Tag.SHOW_OUTLINE_ALLY : Tag.SHOW_OUTLINE_ENEMY))
        );
        starter.motor.Enabled = isLocalPlayer && !hidden;
        starter.ShowRedLight(ShowsRedLight);
    }

    /// <summary>On some maps zombies glow in the dark.</summary>
    private bool ShowsRedLight =>
        isZombie
        && !tunit.dead
        && scene.resMap is { showRedLight: true }
        && !HasBuffByTag(Tag.STAKEOUT)
        && scene.room is { isStoryMode: false, isPVEMode: false, mode: not (RoomMode.TOWN or RoomMode.CLAN_HOME) } room
        && (room.mode != RoomMode.TEMPLE || !isMyAlly || isLocalPlayer);

    /// <summary>It has died, or was dead when it came.</summary>
    protected virtual void HandleDead() => PlayOwnSound(resUnit.deadSound, resUnit);

    /// <summary>It lives again, or was alive when it came.</summary>
    protected virtual void HandleRevive() { }

    /// <summary>A sound at the unit that, as its row may say, only the unit's player or only its team hears.</summary>
    private void PlayOwnSound(string sound, ResourceBase row, float delay = 0)
    {
        if (row.ContainsTag(Tag.PLAY_SOUND_TO_ME) && !isLocalPlayer)
            return;
        if (row.ContainsTag(Tag.PLAY_SOUND_MYTEAM) && tunit.teamTag != MyPlayerUnit.Get()?.tunit.teamTag)
            return;
        GameManager.Get().PlayFX(sound, Transform, delay: delay);
    }
}
