/*
 * Each time the list is enabled, OnEnable shows every line again and then, if there is a scene
 * with a room, sets the lines by the room's mode and by which controls are active. Nothing follows
 * later changes while the list stays open; they show at the next enabling.
 */
namespace Hubbub.Game.Matches;

/// <summary>Beside the list of keys: in a match it leaves out those that do nothing there.</summary>
public sealed class MatchKeys : Component
{
    public GameObject look = null!,
        lookUp = null!,
        hit = null!,
        build = null!,
        fill = null!,
        jump = null!,
        skills = null!,
        aim = null!,
        reload = null!,
        grenade = null!,
        transform = null!,
        items = null!,
        bag = null!,
        chat = null!,
        macros = null!,
        emotions = null!,
        scores = null!;

    protected override void OnEnable()
    {
        // Brings back what an earlier match hid, so without a scene or a room the whole list
        // shows.
        foreach (var line in Transform.Children)
            line.GameObject.SetActive(true);
        if (Scene_Game.Get() is not { room: { } room, panelController: var controls } scene)
            return;
        look.SetActive(!room.isPVEMode); // the camera looks down on a kitchen
        lookUp.SetActive(!room.isPVEMode);
        hit.SetActive(IsThere(controls.btShot) && !room.isBuilding);
        build.SetActive(room.isBuilding);
        fill.SetActive(room.isBuilding);
        jump.SetActive(IsThere(controls.btJump));
        skills.SetActive(IsThere(controls.btSkill) || IsThere(controls.btSkill2));
        aim.SetActive(IsThere(controls.btAim));
        reload.SetActive(IsThere(controls.btReload));
        grenade.SetActive(IsThere(controls.btGrenade));
        transform.SetActive(IsThere(controls.btZombie));
        items.SetActive(scene.panelShortcut.content.ActiveSelf);
        bag.SetActive(!room.isBuilding);
        chat.SetActive(scene.panel_chat.ActiveSelf);
        macros.SetActive(controls.btMacros.ActiveSelf);
        emotions.SetActive(controls.btEmotion.ActiveSelf);
        scores.SetActive(!room.isPVEMode);
    }

    /// <summary>
    /// ActiveSelf ignores the parents, so a button counts even while the controls as a whole are
    /// hidden. One faded to alpha 0 does not, such as btShot during a long ban on attacks without
    /// touch.
    /// </summary>
    private static bool IsThere(Component control) => control.GameObject.ActiveSelf && !DeskRow.IsFaded(control);
}
