using System.Globalization;
using Hubbub.Engine.Input;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The pads and buttons that steer the player's unit, and what they show of it.</summary>
[Rectangle]
public sealed class MatchControls : Component
{
    /// <summary>Of an icon whose action is impossible now.</summary>
    private static readonly Color Impossible = new(1, 0, 0);

    /// <summary>Who cannot strike for longer than that does not wait for it.</summary>
    private const int MaxSecondsToWait = 60;

    public DpadController btJump = null!;
    public DpadController btShot = null!;
    public DpadController btSkill = null!;
    public DpadController btSkill2 = null!;
    public DpadController btZombie = null!;

    // Shown while the weapon has a use for them
    public DpadController btAim = null!;
    public DpadController btReload = null!;
    public DpadController btGrenade = null!;

    public DeskRow deskRow = null!;

    /// <summary>On the pad's knob: for the newer style, then for the classic one.</summary>
    public Engine.Rendering.Sprite?[] spArrowKey = [];

    public DpadSkillSlot dpadSkillSlot = null!;
    public DpadSkillSlot dpadSkillSlot2 = null!;
    public AutoAttackButton autoAttack = null!;
    public Panel_TownAutoAttackButton panel_TownAutoAttack = null!;

    public Icon imgJump = null!;
    public Icon imgGrenade = null!;
    public Image imgAttack = null!;

    /// <summary>The seconds until the unit can strike again.</summary>
    public Text txtAttackWait = null!;
    public Text txtWeaponCount = null!;

    // These lie elsewhere on the screen
    public DpadController lpad = null!;
    public RotatePad rotatePad = null!;
    public Panel_Reloading panelReloading = null!;
    public bl_LocalOrbitCamera observeCamera = null!;

    /// <summary>How to walk.</summary>
    public GameObject steeringKeys = null!;

    // A hider who keeps still has none of them, but the key of the quick messages
    public GameObject btEmotion = null!;
    public GameObject btMacros = null!;

    /// <summary>As a hider, also one who watches others meanwhile.</summary>
    private bool _keepsStill;

    /// <summary>Those that the player may put elsewhere.</summary>
    public DpadController[] btCustomKeys => [lpad, btJump, btShot, btSkill];

    /// <summary>Off while the player has something to choose.</summary>
    [RuntimeState]
    public bool visibleController { get; set; } = true;

    /// <summary>None for a key that works something else.</summary>
    public IPad? GetPad(PadKey key) =>
        key switch
        {
            PadKey.Move => lpad,
            PadKey.Jump => btJump,
            PadKey.Shot => btShot,
            PadKey.Grenade => btGrenade,
            PadKey.Reload => btReload,
            PadKey.Aim => btAim,
            PadKey.Skill => btSkill,
            PadKey.Skill2 => btSkill2,
            PadKey.Zombie => btZombie,
            _ => null,
        };

    /// <summary>A hider does not see the button for quick messages, so its key is heeded here.</summary>
    protected override void OnUpdate()
    {
        if (!_keepsStill || !Inputs.IsPressed(Key.T) || Scene_Game.Get() is not { } scene)
            return;
        if (scene.panelMacros.IsActiveAndEnabled || DialogKeys.Get().Top == null)
            scene.OnShowMacros();
    }

    public void SetKeySettings()
    {
        deskRow.Release();
        foreach (var control in btCustomKeys)
            control.SetKeySetting();
    }

    public void Refresh(Room room)
    {
        var unit = MyPlayerUnit.Get();
        RefreshVisibility(room);
        var skills = room.myTRoomPlayer.game!.equipSkills;
        dpadSkillSlot.SetSkillDataID(skills.ElementAtOrDefault(0));
        dpadSkillSlot2.SetSkillDataID(skills.ElementAtOrDefault(1));
        if (unit == null)
            return;
        btJump.SetActive(!room.isBuilding && !unit.isZombie && !room.isPVEMode);
        btZombie.SetActive(room.isPVEMode);
        imgJump.Color = unit.isZombie || unit.HasBuffByTag(Tag.CANNOT_JUMP) ? Impossible : null;
        if (unit.weapons[0]?.resItem is { } weapon)
        {
            imgAttack.Sprite = (string.IsNullOrEmpty(weapon.spriteMask.Name) ? weapon.sprite : weapon.spriteMask).Get();
            imgAttack.Color = unit.HasBuffByTag(Tag.CANNOT_ATTACK) ? Impossible : Color.White;
        }
        if (room.isJumpMode)
            btShot.SetActive(false);
        if (room.mode == RoomMode.HIDEANDSEEK)
            RefreshHider(room, unit);
        RefreshWeapon();
    }

    public void RefreshVisibility(Room room)
    {
        GameObject.SetActive(
            room.mode == RoomMode.HIDEANDSEEK ? MyPlayerUnit.Get()?.tunit.dead != true : visibleController && !room.observing
        );
        lpad.SetActive(GameObject.ActiveSelf || room.mode == RoomMode.HIDEANDSEEK); // who was found flies with it
        if (room.mode != RoomMode.HIDEANDSEEK)
            steeringKeys.SetActive(GameObject.ActiveSelf && SteeringHint.IsNeeded); // who looks on or chooses a skill does not walk
    }

    /// <summary>No event tells of a shot or of a reload, so this runs in every frame.</summary>
    public void RefreshWeapon()
    {
        var unit = MyPlayerUnit.Get();
        deskRow.GameObject.GetOrAddComponent<CanvasGroup>().Greyscale = unit?.tunit.dead == true; // nothing in it does anything then
        var weapon = unit?.fpsItem?.unitWeapon;
        btAim.SetActive(weapon?.resItem?.ContainsTag(Tag.SNIPER) == true);
        btReload.SetActive(weapon?.isRechargable == true && !panelReloading.reloading);
        btGrenade.SetActive(unit?.GetGrenadeWeapon(false) != null);
        imgGrenade.Color = unit?.GetGrenadeWeapon(true) == null ? Impossible : null;
        txtWeaponCount.Text = unit?.mainWeapon?.leftAmmoText ?? "";
        ShowWait(unit?.GetBuffByTag(Tag.CANNOT_ATTACK) is { } row ? unit.GetBuff(row.id) : null);
    }

    /// <summary>
    /// The seconds take the picture's place, as on the button of a skill. Who has keys and a mouse sees no button that does nothing in the whole match.
    /// </summary>
    /// <param name="ban">Its end is told in whole seconds, and never too early.</param>
    private void ShowWait(TBuff? ban)
    {
        var seconds = ban == null ? 0 : Math.Max(1, (int)(ban.untilAt - EdgeClient.Get().serverTime));
        var isShort = seconds is > 0 and <= MaxSecondsToWait;
        imgAttack.Alpha = isShort ? 0.12f : 1;
        var button = btShot.GameObject.GetOrAddComponent<CanvasGroup>();
        button.BlocksPointer = ban == null || isShort || Host.Current.Input.UsesTouch;
        button.Alpha = button.BlocksPointer ? 1 : 0;
        txtAttackWait.Text = isShort ? seconds.ToString(CultureInfo.InvariantCulture) : "";
    }

    /// <summary>A hider who has settled down looks on, and can only turn, or get up again.</summary>
    private void RefreshHider(Room room, MyPlayerUnit unit)
    {
        var isHiding = room.isPlaying && unit.tunit.teamTag == Room.TEAM_HUMAN;
        var isActive = !isHiding || !unit.tunit.dead && !room.observing;
        btShot.SetActive(isActive);
        btEmotion.SetActive(isActive);
        btMacros.SetActive(isActive);
        steeringKeys.SetActive(isActive && SteeringHint.IsNeeded);
        if (isHiding)
        {
            btSkill.SetActive(true);
            btJump.SetActive(isActive);
        }

        _keepsStill = !isActive && !unit.tunit.dead;
        var turns = _keepsStill && room.observeUnit == unit;
        var isBound = !turns || !unit.starter.FPSmotor.Enabled; // a new field brings a new unit
        if (turns == rotatePad.GameObject.ActiveSelf && isBound)
            return;
        rotatePad.GameObject.SetActive(turns);
        unit.starter.FPSmotor.Enabled = !turns;
        if (turns)
            rotatePad.SetTartget(unit.Transform, observeCamera.camera);
        else
            unit.starter.FPSmotor.Face(unit.Transform.Forward); // or it would turn back by itself, before the seekers' eyes
    }
}
