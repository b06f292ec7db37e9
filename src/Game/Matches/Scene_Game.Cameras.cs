using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Matches;

// Who looks at the match: the camera behind a unit, its own eyes, or a camera of the map.
public sealed partial class Scene_Game
{
    private const float FieldOfViewFromAbove = 62;

    /// <summary>Follows the unit that the player is or watches.</summary>
    public bl_LocalOrbitCamera observeCamera = null!;

    private Camera? _customCamera;

    bl_LocalOrbitCamera? IMatchScene.observeCamera => observeCamera.OrNull();

    public CameraType cameraType { get; private set; } = CameraType.THIRD_PERSON;

    private MovableUnit? Watched => room.observing ? room.observeUnit : MyPlayerUnit.Get();

    public void SetCamera(CameraType type)
    {
        if (type == cameraType)
            return;
        cameraType = type;
        GameManager.Get().DispatchEvent(GameEventType.CAMERA_TYPE_CHANGED);
        RefreshCamera();
    }

    public void LookThroughScope(bool looks)
    {
        if (cameraType is CameraType.FIRST_PERSON or CameraType.THIRD_PERSON)
            SetCamera(looks ? CameraType.FIRST_PERSON : CameraType.THIRD_PERSON);
    }

    /// <summary>Shows a cut scene of the map; an empty name brings the player back to his unit.</summary>
    public void ShowCutscene(string name)
    {
        _customCamera = mapRoot?.ShowCutscene(name);
        SetCamera(_customCamera != null ? CameraType.CUSTOM : CameraType.THIRD_PERSON);
        Refresh();
    }

    public void RefreshCamera()
    {
        if (!IsAlive)
            return;
        var mapCamera = cameraType switch
        {
            CameraType.HUMAN_ESCAPE => mapRoot?.escapeCamera,
            CameraType.HUMAN_DEFEAT => mapRoot?.defeatCamera,
            CameraType.CUSTOM => _customCamera,
            _ => null,
        };
        mapRoot?.escapeCamera?.SetActive(mapRoot.escapeCamera == mapCamera);
        mapRoot?.defeatCamera?.SetActive(mapRoot.defeatCamera == mapCamera);

        var watched = Watched;
        MyPlayerUnit.Get()?.RefreshCamera();
        var looksOut = cameraType is CameraType.FIRST_PERSON or CameraType.FLY_CAMERA && MyPlayerUnit.Get() != null;
        observeCamera.GameObject.SetActive(mapCamera == null && !looksOut && !_isOnPodium);
        observeCamera.target = watched?.Transform;
        if (watched != null)
        {
            observeCamera.targetOffset = watched.resUnit.cameraOffset;
            observeCamera.distance = observeCamera.distanceMax = watched.resUnit.cameraDistance;
        }
        miniMap.Target = watched?.Transform;
        Host.Current.Audio.SetVolume(Constants.Key.BGM, cameraType == CameraType.CUSTOM ? 0 : GameManager.Get().bgmVolume);
    }

    /// <summary>A match begins. in PvE one looks down on it.</summary>
    public void PrepareStart()
    {
        observeCamera.enableTopView = room.isPVEMode;
        if (room.isPVEMode)
            observeCamera.GetComponent<Camera>()!.FieldOfView = FieldOfViewFromAbove;
    }
}
