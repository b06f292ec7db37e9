/*
 * Sets which pads, buttons and health displays show, and in what colour, from the state of the
 * room and of the player's unit. RefreshController does the main pass: health, jump, attack icon
 * and ammunition, and after them the rules of jump mode and of hide-and-seek. RefreshWeaponButtons
 * looks after aiming, reloading and grenades separately, frame by frame. In hide-and-seek a
 * settled hider swaps the motor of his unit for rotatePad, and the enabled state of that motor
 * records which of the two is in charge.
 */
using System.Globalization;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

// The pads and buttons that steer the player's unit, and what they show of it.
public sealed partial class Scene_Game
{
    /// <summary>Of an icon whose action is impossible now.</summary>
    private static readonly Color Impossible = new(1, 0, 0);

    public GameObject panelController = null!;
    public DpadController lpad = null!;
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

    /// <summary>Those that the player may put elsewhere.</summary>
    public DpadController[] btCustomKeys => [lpad, btJump, btShot, btSkill];

    /// <summary>On the pad's knob: for the newer style, then for the classic one.</summary>
    public Engine.Rendering.Sprite?[] spArrowKey = [];

    public DpadSkillSlot dpadSkillSlot = null!;
    public DpadSkillSlot dpadSkillSlot2 = null!;
    public RotatePad rotatePad = null!;
    public AutoAttackButton autoAttack = null!;
    public Panel_TownAutoAttackButton panel_TownAutoAttack = null!;

    // A hider who keeps still says nothing
    public GameObject btEmotion = null!;
    public GameObject btMacros = null!;

    /// <summary>How to walk.</summary>
    public GameObject steeringKeys = null!;

    public Icon imgJump = null!;
    public Icon imgGrenade = null!;
    public Image imgAttack = null!;
    public Text txtWeaponCount = null!;

    public Panel_Health panelHealth = null!;
    public Text txtHelath = null!;
    public Icon imgHealth = null!;
    public Color colorTeamRed;
    public Color colorTeamBlue;
    public Color colorTeamNormal;

    /// <summary>Off while the player has something to choose.</summary>
    [RuntimeState]
    public bool visibleController { get; set; } = true;

    bool IMatchScene.isAutoAttackOn => AutoAttackButton.OnAutoAttack;

    bool IMatchScene.isTownAutoAttackOn => Panel_TownAutoAttackButton.OnAutoAttack;

    /// <summary>
    /// A key that has no pad here gives null, so callers have to allow for that. The two building
    /// pads belong to panelBuilding, which must be set before they are asked for.
    /// </summary>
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
            PadKey.Build => panelBuilding.btBuild,
            PadKey.BuildRange => panelBuilding.btBuildRange,
            _ => null,
        };

    /// <summary>
    /// Without a unit only the health panel and its tint are brought up to date, and the buttons
    /// keep their last state.
    /// </summary>
    public void RefreshController()
    {
        var unit = myPlayerUnit;
        panelHealth.Show(room.isBuilding || room.isJumpMode ? null : unit);
        TintHealth(unit);
        if (unit == null)
            return;
        // Health below zero reads as 0, so an hp of -15 does not show a minus sign.
        txtHelath.Text = Math.Max(0, unit.tunit.hp).ToString(CultureInfo.InvariantCulture);
        btJump.SetActive(!room.isBuilding && !unit.isZombie && !room.isPVEMode);
        btZombie.SetActive(room.isPVEMode);
        imgJump.Color = unit.isZombie || unit.HasBuffByTag(Tag.CANNOT_JUMP) ? Impossible : null;
        if (unit.weapons[0]?.resItem is { } weapon)
        {
            // A weapon whose spriteMask has no name falls back to its ordinary sprite.
            imgAttack.Sprite = (string.IsNullOrEmpty(weapon.spriteMask.Name) ? weapon.sprite : weapon.spriteMask).Get();
            imgAttack.Color = unit.HasBuffByTag(Tag.CANNOT_ATTACK) ? Impossible : Color.White;
        }
        RefreshWeaponCount();
        // Hiding is enough, since the mode of a room does not change.
        if (room.isJumpMode)
            btShot.SetActive(false);
        // Has to follow the general rule for btJump above, because a hider's own state decides
        // anew whether that button shows.
        if (room.mode == RoomMode.HIDEANDSEEK)
            RefreshHiderControls(unit);
    }

    /// <summary>
    /// In hide-and-seek only death counts here: a settled hider is observing, yet still has
    /// controls to use. In other modes visibleController must be on and the player must not be
    /// observing.
    /// </summary>
    private void RefreshPanelController() =>
        panelController.SetActive(room.mode == RoomMode.HIDEANDSEEK ? !isDead : visibleController && !room.observing);

    /// <summary>
    /// Needs the player's game record to be there already. With one skill equipped, the second slot
    /// receives the default value instead of an error.
    /// </summary>
    private void RefreshSkillSlots()
    {
        var skills = room.myTRoomPlayer.game!.equipSkills;
        dpadSkillSlot.SetSkillDataID(skills.ElementAtOrDefault(0));
        dpadSkillSlot2.SetSkillDataID(skills.ElementAtOrDefault(1));
    }

    /// <summary>
    /// Reads mainWeapon, not the item in hand that RefreshWeaponButtons looks at. Without a unit or
    /// a main weapon the text is emptied, so no old count remains.
    /// </summary>
    private void RefreshWeaponCount() => txtWeaponCount.Text = myPlayerUnit?.mainWeapon?.leftAmmoText ?? "";

    /// <summary>No event tells of a shot or of a reload, so this runs in every frame.</summary>
    private void RefreshWeaponButtons()
    {
        var unit = myPlayerUnit;
        var weapon = unit?.fpsItem?.unitWeapon;
        btAim.SetActive(weapon?.resItem?.ContainsTag(Tag.SNIPER) == true);
        // A reload that is under way takes its button off the screen until panelReloading has
        // finished.
        btReload.SetActive(weapon?.isRechargable == true && !panelReloading.reloading);
        // A grenade weapon found with false is enough to show the button; if none is found with
        // true, the icon turns red.
        btGrenade.SetActive(unit?.GetGrenadeWeapon(false) != null);
        imgGrenade.Color = unit?.GetGrenadeWeapon(true) == null ? Impossible : null;
        RefreshWeaponCount();
    }

    /// <summary>
    /// Outside team mode the team tag is ignored and the icon takes colorTeamRed, as it does
    /// without a unit. In team mode a unit with tag 2 gets colorTeamBlue on both icon and number.
    /// </summary>
    private void TintHealth(MovableUnit? unit)
    {
        var byTeam = unit != null && room.troomConfig.teamMode;
        var color = (byTeam ? unit!.tunit.teamTag : Room.TEAM_HUMAN) switch
        {
            Room.TEAM_HUMAN => colorTeamRed,
            Room.TEAM_ZOMBIE => colorTeamBlue,
            _ => colorTeamNormal,
        };
        imgHealth.Accent = color;
        txtHelath.Color = byTeam || unit == null ? color : null;
    }

    /// <summary>A hider who has settled down looks on. All that he can still do is to turn, and to get up again.</summary>
    private void RefreshHiderControls(MyPlayerUnit unit)
    {
        var isHiding = room.isPlaying && unit.tunit.teamTag == Room.TEAM_HUMAN;
        // True for seekers and whenever no match is running, whatever the player observes. A hider
        // loses it by dying or by observing.
        var isActive = !isHiding || !isDead && !room.observing;
        btShot.SetActive(isActive);
        btEmotion.SetActive(isActive);
        btMacros.SetActive(isActive);
        steeringKeys.SetActive(isActive && SteeringHint.IsNeeded);
        if (isHiding)
        {
            panelController.SetActive(true);
            btSkill.SetActive(true);
            btJump.SetActive(isActive);
        }

        // Turning is for a living hider who observes his own unit; once he watches another, the
        // pad goes and his motor comes back on.
        var turns = !isActive && !isDead && room.observeUnit == unit;
        // A disabled motor is the sign that the pad is bound to this unit. If the pad is open and
        // a new unit arrives with its motor enabled, turns still equals ActiveSelf, but isBound is
        // false, so the pad is bound again.
        var isBound = !turns || !unit.starter.FPSmotor.Enabled; // a new field brings a new unit
        if (turns == rotatePad.GameObject.ActiveSelf && isBound)
            return;
        rotatePad.GameObject.SetActive(turns);
        unit.starter.FPSmotor.Enabled = !turns;
        if (turns)
            rotatePad.SetTartget(unit.Transform, observeCamera.camera);
    }
}
