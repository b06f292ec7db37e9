using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

// Who looks at the match: the camera behind a unit, its own eyes, or a camera of the map.
public sealed partial class Scene_Game
{
    private const float FieldOfViewFromAbove = 62;
    private const float FarthestAim = 60;

    /// <summary>Follows the unit that the player is or watches.</summary>
    public bl_LocalOrbitCamera observeCamera = null!;

    /// <summary>Of a cut scene.</summary>
    private Camera? customCamera;

    bl_LocalOrbitCamera? IMatchScene.observeCamera => observeCamera.OrNull();

    /// <summary>What was asked for. It counts from the next <see cref="RefreshCamera"/>.</summary>
    [RuntimeState]
    public CameraType cameraType { get; set; } = CameraType.THIRD_PERSON;

    /// <summary>The one in use.</summary>
    public Camera? camera { get; private set; }

    private bool IsEndCameraWanted => cameraType is CameraType.HUMAN_ESCAPE or CameraType.HUMAN_DEFEAT;

    public void SetCamera(CameraType type)
    {
        cameraType = type;
        RefreshCamera();
    }

    /// <summary>It shows what was in the middle of the screen, and the player goes on looking that way when he lowers it.</summary>
    public void LookThroughScope(bool looks)
    {
        var wanted = looks ? CameraType.FIRST_PERSON : CameraType.THIRD_PERSON;
        if (cameraType == wanted || cameraType is not (CameraType.FIRST_PERSON or CameraType.THIRD_PERSON))
            return;
        if (myPlayerUnit is { } me && !observeCamera.enableTopView)
        {
            if (looks)
                LookAtMiddle(me.starter);
            else
                observeCamera.SetView(me.Transform.Euler.Y, observeCamera.rotationXAxis);
        }
        SetCamera(wanted);
    }

    /// <summary>The eyes are lower than the camera, so the same direction would show the ground before him.</summary>
    private void LookAtMiddle(UnitStarter unit)
    {
        var view = observeCamera.Transform;
        var start = view.Position + view.Forward * Vector3.Distance(view.Position, unit.Transform.Position); // what is nearer is glass
        var way = PhysicsWorld.Current.Raycast(start, view.Forward, FarthestAim, out var hit, GameLayers.Solid)
            ? hit.Point - unit.fpsCamera.Transform.Position
            : view.Forward;
        var angles = Rotation.ToEuler(Rotation.LookAt(way));
        unit.FPSmotor.Reset(angles.Y, -Rotation.Difference(0, angles.X));
    }

    /// <param name="customCamera">None brings the player back to his unit.</param>
    public void SetCustomCamera(Camera? customCamera)
    {
        cameraType = customCamera != null ? CameraType.CUSTOM : CameraType.THIRD_PERSON;
        if (customCamera != null)
        {
            this.customCamera = customCamera;
            Popup_Dead.Open?.OnCancel();
        }
        Refresh();
    }

    /// <summary>In PvE one looks down on the match.</summary>
    public void RefreshTopView()
    {
        observeCamera.enableTopView = room.isPVEMode;
        if (room.isPVEMode)
            observeCamera.GetComponent<Camera>()!.FieldOfView = FieldOfViewFromAbove;
    }

    public void RefreshCamera()
    {
        if (!IsAlive)
            return;
        try
        {
            ChooseCamera();
        }
        catch (Exception exception)
        {
            Log.Warning($"The camera cannot be set up: {exception}");
        }
    }

    private void ChooseCamera()
    {
        var me = myPlayerUnit;
        var target = room.observing ? room.observeUnit : me;
        var endCamera = RefreshEndCameras();
        var looksOut = me != null && cameraType is CameraType.FIRST_PERSON or CameraType.FLY_CAMERA;
        RefreshOrbitCamera(target, isReplaced: looksOut || endCamera != null || cameraType == CameraType.CUSTOM);
        customCamera.OrNull()?.SetActive(cameraType == CameraType.CUSTOM);
        if (cameraType == CameraType.CUSTOM)
            camera = customCamera;
        Host.Current.Audio.SetVolume(Constants.Key.BGM, cameraType == CameraType.CUSTOM ? 0 : GameManager.Get().bgmVolume);
        me?.RefreshCamera();
        if (looksOut)
            camera = me!.starter.fpsCamera;
        miniMap.Target = target?.Transform;
        panelController.RefreshVisibility(room);
    }

    /// <summary>Where the map lacks the camera for an end, the player goes on looking at his unit.</summary>
    /// <returns>The one that shows, if any.</returns>
    private Camera? RefreshEndCameras()
    {
        var defeat = mapRoot?.defeatCamera.OrNull();
        var escape = mapRoot?.escapeCamera.OrNull();
        if (room.isPVEMode && escape != defeat)
            escape = null; // the only end camera of PvE is the one that takes over the view from above

        var shown = cameraType switch
        {
            CameraType.HUMAN_ESCAPE => escape,
            CameraType.HUMAN_DEFEAT => defeat,
            _ => null,
        };
        if (ending.IsOnPodium)
            shown = null;
        else if (!room.isPVEMode && shown == null && IsEndCameraWanted)
            cameraType = CameraType.THIRD_PERSON;
        if (room.isPVEMode && defeat != null)
        {
            defeat.Transform.Position = observeCamera.Transform.Position;
            defeat.Transform.Rotation = observeCamera.Transform.Rotation;
        }
        escape?.SetActive(escape == shown);
        defeat?.SetActive(defeat == shown);
        camera = defeat ?? escape ?? camera;
        return shown;
    }

    private void RefreshOrbitCamera(MovableUnit? target, bool isReplaced)
    {
        // It draws the picture whenever no other camera does. At the end of a PvE match it does so standing still.
        observeCamera.GameObject.SetActive(!isReplaced && !ending.IsOnPodium);
        observeCamera.Enabled = !IsEndCameraWanted;
        observeCamera.target = target?.Transform;
        if (resMap != null)
            observeCamera.camera?.Far = resMap.clippingPlanesFar;
        if (isReplaced)
            return;
        camera = observeCamera.camera;
        observeCamera.targetOffset = target?.resUnit.cameraOffset ?? Vector3.Zero;
        if (target != null)
            observeCamera.distanceMax = target.resUnit.cameraDistance;
    }

    /// <summary>The first view of a map, and of the wait for the next match: where the player's unit looks.</summary>
    public void FaceAhead()
    {
        if (myPlayerUnit is { } me)
            observeCamera.SetView(me.Transform.Euler.Y, mapRoot is { startPitch: > 0 } map ? map.startPitch : observeCamera.rotationXAxis);
    }
}
