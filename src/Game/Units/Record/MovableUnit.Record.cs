/*
 * Brings a unit on screen into line with the record that the server last sent. HandleTUnit is the
 * way in: it keeps the previous record, lets the base class take the new one, and then compares
 * the two, so that costly work such as changing the model happens only when its value differs.
 * Model, remains, place, visibility and sounds are each handled by a method of their own, which
 * reads the stored record. RefreshVisibility has the last word on what is seen, so whatever
 * changes the model, the camera or the buffs must be followed by it.
 */
using Hubbub.Engine.Audio;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

// Showing what the record says. The server decides all of it: kind, health, death, team, buffs.
public abstract partial class MovableUnit
{
    /// <summary>From one sound of its feet to the next.</summary>
    private const float BlocksPerZombieStep = 2.5f,
        BlocksPerHumanStep = 1.5f;

    /// <summary>The share of its width that it stands on, from the middle: arms are in nobody's way.</summary>
    private const float Girth = 0.36f;

    /// <summary>Among the things of hide and seek, and those who look like them, nobody should get stuck.</summary>
    private const float ThingGirth = 0.1f;

    private readonly List<BlockModel> _deadRenderers = [];
    private PlayingSound loopAudio;
    /// <summary>
    /// What lies there while the unit is dead. It is made on the first dead record and destroyed on
    /// the first living one.
    /// </summary>
    private GameObject? _deadUnit;
    private Vector3 _deadUnitScale;
    /// <summary>
    /// Health as RefreshHP last showed it, compared with the next record to tell whether to show it
    /// anew.
    /// </summary>
    private int _oldHP;
    private int _oldMaxHP;
    private uint _oldTeamTag;

    public override void HandleTUnit(TUnit tunit, bool fixPosition)
    {
        // Must be read before the base call, which replaces the stored record; afterwards there
        // would be nothing left to compare with.
        var old = this.tunit;
        var isNew = !_isKnown;
        _isKnown = true;
        base.HandleTUnit(tunit, fixPosition);

        TakeMainWeapon();
        // A change of kind fills the slots itself, by force, so the plain update is only for a
        // unit that stays what it was.
        if (isNew || old.dataID != tunit.dataID)
            HandleResUnitChanged(tunit);
        else
            UpdateAllSlots(old, tunit, forced: false);
        if (isNew)
            RefreshOrigin();
        else if ((old.dataID != tunit.dataID || old.dead && !tunit.dead) && Match.Scene?.room is not { isStarted: false, isIdle: false })
            GameEffectManager.AddEffect(E_GAME_EFFECT.INGAME, "Poof", center);
        ShowName();
        ShowLife(isNew, old.dead);
        if (fixPosition)
            TakePosition();
        if (tunit.buffs != null)
            TakeBuffs(tunit.buffs.buffs);

        RefreshMinimap();
        RefreshTeamTag(forced: false);
        RefreshVisibility();
        animator?.Set(Constants.keyDead, tunit.dead);
        foreach (var component in _components)
            component.HandleTUnit(tunit, fixPosition);
        starter.imgEnemyMark.SetActive(false);
        UpdateWeaponSlots();
        if (isNew || tunit.hp != _oldHP || tunit.maxHP != _oldMaxHP || tunit.dataID != old.dataID || tunit.teamTag != old.teamTag)
        {
            if (tunit.hp == 0)
                _entered.Clear();
            RefreshHP();
            _oldHP = tunit.hp;
            _oldMaxHP = tunit.maxHP;
        }
        // Comes after ShowLife, which takes the mark off a revived player, so a delay that changed
        // in the same record still gets shown.
        if (isNew || tunit.rescueDelay != old.rescueDelay)
            scene.SetRescueMark(this, tunit.rescueDelay);

        if (isCameraTarget)
            GameManager.Get().DispatchEvent(GameEventType.CAMERA_TARGET_UNIT_UPDATED, this, fixPosition);
        // Any unit's record makes the player's own unit work out its speed again. A moveSpeed of
        // 4500 gives 4.5, and a negative one gives 0.
        MyPlayerUnit.Get()?.RefreshMoveSpeed();
        if (isNew || tunit.animationState != old.animationState)
            animator?.Set(Constants.keyAnimationState, tunit.animationState);
        // Sent last, so that listeners find the unit already refreshed.
        GameManager.Get().DispatchEvent(GameEventType.UNIT_UPDATED, this);
    }

    /// <summary>The record has it in thousandths of a full run.</summary>
    public void RefreshMoveSpeed() => starter.charSystem.MoveSpeed = Math.Max(0, tunit.moveSpeed / 1000f);

    /// <summary>Shows the body, unless the player looks out of it.</summary>
    public void RefreshCamera()
    {
        if (!isLocalPlayer)
            return;
        // A flying camera takes the unit off the ground and frees it from gravity, or it would
        // sink while the player flies.
        var flies = scene.cameraType == CameraType.FLY_CAMERA;
        starter.motor.applyGravity = !flies;
        if (flies)
            starter.motor.grounded = false;
        starter.fpsView.SetActive(flies || scene.cameraType == CameraType.FIRST_PERSON);
        RefreshVisibility();
    }

    /// <summary>It is something else now: another model, another size, another voice.</summary>
    private void HandleResUnitChanged(TUnit tunit)
    {
        // Looked up before anything is touched, so an unknown kind leaves model, body and sounds
        // whole.
        if (ResourceUnit.Get(tunit.dataID) is not { } row)
        {
            Log.Warning($"There is no unit {tunit.dataID} for {this}. It stays what it was.");
            return;
        }
        resUnit = row;
        var body = starter.charController;
        // A row 1 wide gives a radius of 0.36, or 0.1 for others in hide and seek. The centre at
        // half the height puts the feet at the unit's origin.
        body.Radius = row.width * (isInHideAndSeek && !isLocalPlayer ? ThingGirth : Girth);
        body.Height = row.height;
        body.Center = new Vector3(0, row.height / 2, 0);
        var steps = isZombie ? starter.zombieFootsteps : starter.humanFootsteps;
        starter.footstep.Footsteps = type == UnitType.ENEMY ? [] : steps;
        starter.footstep.Delay = isZombie ? BlocksPerZombieStep : BlocksPerHumanStep;
        starter.PlaceAbove(row, scene.room.isPVEMode);

        unitSkin.OrNull()?.GameObject.Destroy();
        unitSkin = row.CreateModel(Transform);
        unitSkin?.Init(isLocalPlayer);
        if (isLocalPlayer)
            unitSkin?.GameObject.AddComponent<SpineLean>();
        // These need the new model in place: what hung on the old one went with it, hence no old
        // record and forced slots.
        RestoreBuffEffects();
        CollectItemStickers();
        UpdateAllSlots(null, tunit, forced: true);
        if (row.ContainsTag(Tag.SHOW_NAME_IN_PREFAB) && unitSkin?.GameObject.Find("Name")?.GetComponent<Engine.UI.Text>() is { } label)
            label.Text = tunit.name;

        // Stopped before the handle is overwritten, or nothing could end the old loop any more.
        loopAudio.Stop();
        loopAudio = GameManager.Get().PlayFX(row.loopSound, Transform);
        PutOnMap();
        RefreshTeamTag(forced: true);
        // For the player's own unit this ends in RefreshVisibility, which hides the fresh model
        // again if the camera looks out of it.
        RefreshCamera();
        if (isLocalPlayer)
            GameManager.Get().DispatchEvent(GameEventType.MY_UNIT_RES_UNIT_CHANGED, this);
    }

    private void PutOnMap()
    {
        // The old marker goes first, so a change of kind never leaves two.
        _minimapItem?.Remove();
        if (!isLocalPlayer && scene.room is { isPVEMode: false, isJumpMode: false, mode: not RoomMode.TOWN })
            _minimapItem = scene.AddMarker(this, resUnit.miniMapSprite.Get() ?? starter.iconCircle);
    }

    private void ShowLife(bool isNew, bool wasDead)
    {
        if (tunit.dead)
        {
            // Runs for every dead record, whereas HandleDead runs only when the record before was
            // not dead, so the death sound is not repeated.
            ShowRemains();
            if (!wasDead)
                HandleDead();
            return;
        }
        _deadUnit.OrNull()?.Destroy();
        _deadUnit = null;
        if (wasDead && type == UnitType.PLAYER)
            scene.SetRescueMark(this, seconds: -1);
        if (isNew || wasDead)
            HandleRevive();
    }

    private void ShowRemains()
    {
        // Remains that still exist are used again; only fresh ones are measured, so the scale set
        // below is always the template's own.
        if (!_deadUnit.IsAlive())
        {
            if (resUnit.deadPrefab.Get() is not { } template)
                return;
            _deadUnit = template.Create(Transform);
            _deadUnit.Transform.LocalPosition = default;
            _deadUnitScale = _deadUnit.Transform.LocalScale;
            _deadRenderers.Clear();
            _deadUnit.CollectComponents(_deadRenderers, includeInactive: true);
        }
        _deadUnit.SetActive(true);
        _deadUnit.Transform.LocalScale = _deadUnitScale;
    }

    private void TakePosition()
    {
        var direction = NetworkState.Heading(tunit.dirX, tunit.dirZ);
        var place = new Vector3(tunit.posX, tunit.posY, tunit.posZ);
        // One test for all the numbers: a NaN or infinity in any of them spoils the sum.
        // Coordinates around 2e19 fail too, as their square overflows a float. The unit then stays
        // where it is.
        if (!float.IsFinite((place + direction).LengthSquared()))
            return;
        if (scene.room.isJumpMode)
            starter.motor.ResetPlatformMove();
        ClearState(place, direction);
        if (isLocalPlayer && scene.room is { isJumpMode: true, isPlaying: true })
            scene.observeCamera?.SetDirectionView(direction);
    }

    private void RefreshVisibility()
    {
        // HIDE_PREFAB takes away model, shadow and motor for everybody. CLOAKING hides only the
        // model, and only on others, so players still see themselves.
        var hidden = HasBuffByTag(Tag.HIDE_PREFAB);
        var looksOut = isLocalPlayer && scene.cameraType is CameraType.FIRST_PERSON or CameraType.FLY_CAMERA;
        unitSkin?.GameObject.SetActive(!hidden && !looksOut && (isLocalPlayer || !HasBuffByTag(Tag.CLOAKING)));
        unitSkin?.ShowOutline(
            !isLocalPlayer && HasBuffByTag(Tag.SHOW_OUTLINE) || HasBuffByTag(isMyAlly ? Tag.SHOW_OUTLINE_ALLY : Tag.SHOW_OUTLINE_ENEMY)
        );
        starter.shadow.SetActive(!hidden && !resUnit.ContainsTag(Tag.HIDE_SHADOW));
        // Only the player's own unit is driven by its motor; the others are placed by their
        // records.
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
        // PLAY_SOUND_TO_ME outranks PLAY_SOUND_MYTEAM. While the player has no unit, the team
        // comparison is false and a team sound stays silent.
        var isHeard = row.ContainsTag(Tag.PLAY_SOUND_TO_ME)
            ? isLocalPlayer
            : !row.ContainsTag(Tag.PLAY_SOUND_MYTEAM) || tunit.teamTag == MyPlayerUnit.Get()?.tunit.teamTag;
        if (isHeard)
            GameManager.Get().PlayFX(sound, Transform, delay: delay);
    }
}
