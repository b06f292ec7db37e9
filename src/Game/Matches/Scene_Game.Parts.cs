/*
 * Holds the cameras, panels and indicators of a match and gives the rest of the game one place to
 * reach them. Most methods hand the call straight to one part, adding the room or a fixed choice
 * where it is needed. Changes of view do more: they alter the state in cameras first and then come
 * to RefreshCamera, directly or through Refresh, so that the picture and the controls follow. The
 * parts have to be assigned before any of this is called.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

// The parts of a match that live by themselves. Others ask the scene for them, and it passes on.
public sealed partial class Scene_Game : ICenterLabelScene
{
    public MatchPause pause = null!;
    public MatchCameras cameras = null!;

    /// <summary>Hidden until somebody makes the field smaller.</summary>
    public CapsuleFog capsuleFog = null!;

    public MatchControls panelController = null!;
    public Panel_Health panelHealth = null!;
    public Panel_Timer panelTimer = null!;
    public Panel_Race panelRace = null!;
    public Panel_Town panelTown = null!;
    public Panel_Recovery panelRecovery = null!;
    public SidePanels sidePanels = null!;
    public Panel_Feed panelFeed = null!;
    public Panel_Chat panelChat = null!;
    public Panel_Macros panelMacros = null!;
    public Panel_Emotions panelEmotions = null!;
    public Panel_CenterLabel panelCenterLabel = null!;
    public Panel_Reloading panelReloading = null!;
    public Panel_ObjectActivating panelMapObjectActivating = null!;
    public Panel_Activating_Event panelMapObjectActivating_Event = null!;
    public Panel_ZombieBurst panelZombieBurst = null!;
    public HudIndicatorManager hudIndicatorManager = null!;
    public HitText txtHit = null!;
    public HitText txtOutOfReach = null!;
    public HitText txtShielded = null!;

    /// <summary>What the server colours the whole picture with: between stages, and for a scene of a story.</summary>
    public Panel fader = null!;

    public bl_LocalOrbitCamera observeCamera => cameras.observeCamera;

    /// <summary>
    /// The interface allows for there being no such camera, so callers through it must be ready for
    /// null.
    /// </summary>
    bl_LocalOrbitCamera? IMatchScene.observeCamera => observeCamera.OrNull();

    public CameraType cameraType => cameras.cameraType;

    /// <inheritdoc cref="MatchCameras.camera"/>
    public Camera? camera => cameras.camera;

    /// <summary>The world stands still, or will as soon as the server agrees.</summary>
    public bool isPause => pause.isPause;

    bool IMatchScene.isAutoAttackOn => AutoAttackButton.OnAutoAttack;

    bool IMatchScene.isTownAutoAttackOn => Panel_TownAutoAttackButton.OnAutoAttack;

    /// <summary>
    /// The two building pads belong to panelBuilding. Any other key is looked up by
    /// panelController, which may have no pad for it.
    /// </summary>
    public IPad? GetPad(PadKey key) =>
        key switch
        {
            PadKey.Build => panelBuilding.btBuild,
            PadKey.BuildRange => panelBuilding.btBuildRange,
            _ => panelController.GetPad(key),
        };

    public void SetCamera(CameraType type)
    {
        // The type has to be set before the refresh, or the view would be set up for the old one.
        cameras.cameraType = type;
        RefreshCamera();
    }

    public void LookThroughScope(bool looks)
    {
        // The answer of cameras decides whether the view is set up again; on false nothing is
        // refreshed.
        if (cameras.LookThroughScope(looks))
            RefreshCamera();
    }

    /// <param name="customCamera">None brings the view back to the player's unit.</param>
    public void SetCustomCamera(Camera? customCamera)
    {
        myPlayerUnit?.starter.FPSmotor.zooming = false; // the view comes back without the scope
        cameras.SetCustomCamera(customCamera);
        // A popup about the player's death is closed if one is open, but only when a camera takes
        // over, not on the way back.
        if (customCamera != null)
            Popup_Dead.Open?.OnCancel();
        // RefreshCamera alone would not do: whether panelGameUI shows depends on cameraType too.
        // Refresh sees to both.
        Refresh();
    }

    public void RefreshCamera()
    {
        // May be reached after the scene has ended, when there is nothing left to set up.
        if (!IsAlive)
            return;
        // Refresh calls this halfway through. A failure is logged and goes no further, so the
        // panels after it are still brought up to date. If the cameras fail, the visibility of the
        // controls is left as it was.
        try
        {
            cameras.Refresh(room);
            panelController.RefreshVisibility(room);
        }
        catch (Exception exception)
        {
            Log.Warning($"The camera cannot be set up: {exception}");
        }
    }

    public void RefreshController()
    {
        // Refresh calls this for the whole picture, and HandleEvent calls it alone after an item
        // is used.
        panelController.Refresh(room);
        panelHealth.Refresh(room);
    }

    /// <param name="callback">Called when the world stands, or is no longer held by this.</param>
    public void OnPause(bool value, Action? callback)
    {
        // The scene names itself as the one that holds the world, so a release has to come from
        // the same scene as the hold.
        if (value)
            pause.Hold(this, callback);
        else
            pause.Release(this, callback);
    }

    public bool IsInFog(Vector3 position) => capsuleFog.IsOutside(position);

    public void OnTeamRecovery() => panelRecovery.RecoverTeam();

    public void OnEmergencyRecovery() => panelRecovery.RecoverAtOnce();

    public void OnTownChangeTeam() => panelTown.ChangeSides();

    public void ToggleTownTv() => panelTown.ToggleTv();

    public void EnteredSetButtonChangeTeamZoneAndTownAutoAttack(bool showHP, bool changeTeamZone, bool isChangeTeam)
    {
        // At most one of the two buttons shows, and showHP hides both. Inside the zone with showHP
        // false, auto attack shows and the change of team does not, whatever isChangeTeam says.
        // Outside it, the change of team shows only if isChangeTeam is true.
        panelTown.bt_TownChangeTeam.SetActive(isChangeTeam && !changeTeamZone && !showHP);
        panelController.panel_TownAutoAttack.GameObject.SetActive(changeTeamZone && !showHP);
    }

    public void TogglePlayers() => sidePanels.ShowPlayers(room);

    public void ToggleBlockLimits() => sidePanels.ShowBlockLimits();

    public void ToggleModeAhievements() => sidePanels.ShowAchievements();

    public void OnPlayerProgress(IEnumerable<MovableUnit> players) => panelRace.Follow(players);

    public void UpdatePlayerProgress() => panelRace.playerProgress.UpdateUnitMove();

    public void ShowHitText(MovableUnit unit) => txtHit.Show(unit);

    public void ShowOutOfReach(MovableUnit unit) => txtOutOfReach.Show(unit);

    public void ShowShielded(MovableUnit unit) => txtShielded.Show(unit);

    public void ShowWarning(bool visible, float strength) => panelZombieBurst.Show(visible, strength);

    public void Say(string name, string text, uint color, float duration) => panelFeed.Write(name, text, color, duration);

    void ICenterLabelScene.ShowCenterLabel(string text, Color color) => panelCenterLabel.Show(text, color);

    /// <summary>
    /// The difference points from the player to the attacker: with the attacker at (10, 0, 5) and
    /// the player at (4, 0, 5) it is (6, 0, 0). The camera's transform goes along with it. Call it
    /// only while the player's unit and a camera exist.
    /// </summary>
    void IMatchScene.PointAt(MovableUnit attacker, float weight) =>
        hudIndicatorManager.Show(attacker.position - myPlayerUnit!.position, camera!.Transform, weight);

    void IMatchScene.ShowReloading(float seconds, Action done) => panelReloading.Reload(seconds, done.Invoke);

    private void ShowActivating(float seconds, string? key)
    {
        panelMapObjectActivating.Show(seconds, key);
        // Zero seconds means that the activity is over, as when InitMap closes the curtain, and
        // takes the event panel away too. A longer time leaves that panel as it is.
        if (seconds <= float.Epsilon)
            panelMapObjectActivating_Event.GameObject.SetActive(false);
    }
}
