using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Matches;

/// <summary>Who looks at the match: the camera behind a unit, its own eyes, or a camera of the map.</summary>
public sealed class MatchCameras : Component
{
    /// <summary>Degrees.</summary>
    private const float FieldOfViewFromAbove = 62;

    /// <summary>In degrees.</summary>
    private const float PitchOfSeeker = 26;

    /// <summary>Follows the unit that the player is or watches.</summary>
    public bl_LocalOrbitCamera observeCamera = null!;

    public MatchMap map = null!;
    public MatchEnding ending = null!;
    public MiniMap miniMap = null!;

    /// <summary>Of a cut scene.</summary>
    private Camera? customCamera;

    /// <summary>What was asked for. It counts from the next <see cref="Refresh"/>.</summary>
    [RuntimeState]
    public CameraType cameraType { get; set; } = CameraType.THIRD_PERSON;

    /// <summary>The one in use.</summary>
    public Camera? camera { get; private set; }

    private bool IsEndCameraWanted => cameraType is CameraType.HUMAN_ESCAPE or CameraType.HUMAN_DEFEAT;

    /// <summary>The player hears what is near the unit that he is or watches, or near the camera that shows something else.</summary>
    protected override void OnUpdate()
    {
        var view = Camera.Main;
        var figure = view == observeCamera.camera ? observeCamera.target.OrNull() : null;
        Host.Current.Audio.Listener = figure ?? view?.Transform; // who is watched may be gone, and without ears everything is near
    }

    /// <summary>Or the whole match would stay in memory.</summary>
    protected override void OnDestroy() => Host.Current.Audio.Listener = null;

    /// <summary>
    /// It shows what was in the middle of the screen, and the player goes on looking that way when it is lowered. The scope counts from the
    /// next <see cref="Refresh"/>.
    /// </summary>
    /// <returns>Whether anything changed.</returns>
    public bool LookThroughScope(bool looks)
    {
        var wanted = looks ? CameraType.FIRST_PERSON : CameraType.THIRD_PERSON;
        if (cameraType == wanted || cameraType is not (CameraType.FIRST_PERSON or CameraType.THIRD_PERSON))
            return false;
        if (MyPlayerUnit.Get() is { } me && !observeCamera.enableTopView)
        {
            if (looks)
                LookAtMiddle(me.starter);
            else
                observeCamera.SetView(me.Transform.Euler.Y, observeCamera.rotationXAxis);
        }
        cameraType = wanted;
        return true;
    }

    /// <param name="customCamera">None brings the view back to the player's unit.</param>
    public void SetCustomCamera(Camera? customCamera)
    {
        cameraType = customCamera != null ? CameraType.CUSTOM : CameraType.THIRD_PERSON;
        if (customCamera != null)
            this.customCamera = customCamera;
    }

    /// <summary>In PvE one looks down on the match.</summary>
    public void RefreshTopView(Room room)
    {
        observeCamera.enableTopView = room.isPVEMode;
        if (room.isPVEMode)
            observeCamera.GetComponent<Camera>()!.FieldOfView = FieldOfViewFromAbove;
    }

    /// <summary>A new map has its own limits for the camera behind the unit.</summary>
    public void HandleNewMap()
    {
        if (map.mapRoot is { } root)
            (observeCamera.yMinLimit, observeCamera.rise, observeCamera.retreat) = (root.minPitch, root.cameraRise, root.cameraRetreat);
        FaceAhead();
        observeCamera.SkipWay();
    }

    public void Refresh(Room room)
    {
        var me = MyPlayerUnit.Get();
        var target = room.observing ? room.observeUnit : me;
        observeCamera.target = target?.Transform; // the end's camera asks for it as soon as it shows
        var endCamera = RefreshEndCameras(room);
        var looksOut = me != null && cameraType is CameraType.FIRST_PERSON or CameraType.FLY_CAMERA;
        RefreshOrbitCamera(target, isReplaced: looksOut || endCamera != null || cameraType == CameraType.CUSTOM);
        customCamera.OrNull()?.SetActive(cameraType == CameraType.CUSTOM);
        if (cameraType == CameraType.CUSTOM)
            camera = customCamera;
        Host.Current.Audio.SetVolume(Constants.Key.BGM, cameraType == CameraType.CUSTOM ? 0 : GameManager.Get().bgmVolume);
        me?.RefreshCamera();
        if (looksOut)
            camera = me!.starter.fpsCamera;
        me?.starter.nearFade.Enabled = cameraType == CameraType.FLY_CAMERA;
        miniMap.Target = target?.Transform;
        miniMap.View = camera == observeCamera.camera && !observeCamera.enableTopView ? observeCamera.Transform : null;
    }

    /// <summary>The first view of a map, and of the wait for the next match: where the player's unit looks.</summary>
    public void FaceAhead()
    {
        if (MyPlayerUnit.Get() is { } me)
            observeCamera.SetView(
                me.Transform.Euler.Y,
                map.mapRoot is { startPitch: > 0 } root ? root.startPitch : observeCamera.rotationXAxis
            );
    }

    /// <summary>A seeker's own figure would cover the low things before it.</summary>
    public void LookDown() => observeCamera.SetView(observeCamera.rotationYAxis, PitchOfSeeker);

    /// <summary>The eyes are lower than the camera, so the same direction would show the ground ahead.</summary>
    private void LookAtMiddle(UnitStarter unit)
    {
        var view = observeCamera.Transform;
        var start = view.Position + view.Forward * Vector3.Distance(view.Position, unit.Transform.Position); // what is nearer is glass
        var way = PhysicsWorld.Current.Raycast(start, view.Forward, MyPlayerUnit.FarthestAim, out var hit, GameLayers.Solid)
            ? hit.Point - unit.fpsCamera.Transform.Position
            : view.Forward;
        var angles = Rotation.ToEuler(Rotation.LookAt(way));
        unit.FPSmotor.Reset(angles.Y, -Rotation.Difference(0, angles.X));
    }

    /// <summary>Where the map lacks the camera for an end, the view stays with the player's unit.</summary>
    /// <returns>The one that shows, if any.</returns>
    private Camera? RefreshEndCameras(Room room)
    {
        var defeat = map.mapRoot?.defeatCamera.OrNull();
        var escape = map.mapRoot?.escapeCamera.OrNull();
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
        if (map.resMap is { } row)
            observeCamera.camera?.Far = row.clippingPlanesFar;
        if (isReplaced)
            return;
        camera = observeCamera.camera;
        observeCamera.targetOffset = target?.resUnit.cameraOffset ?? Vector3.Zero;
        if (target != null)
            observeCamera.distanceMax = target.resUnit.cameraDistance;
    }
}
