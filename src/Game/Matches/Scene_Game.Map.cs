using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

// Bringing the map of a field, behind a curtain. Until it stands, packets about the field wait.
public sealed partial class Scene_Game
{
    private const float CloseSeconds = 0.3f,
        OpenSeconds = 0.5f,
        Patience = 20,
        MatchingPatience = 100;

    /// <summary>What lies around maps that come as blocks and have no scene of their own.</summary>
    private const string BlockMaps = "Blocks";

    /// <summary>The curtain.</summary>
    public Panel imgTransition = null!;

    /// <summary>What the server colours the whole picture with: between stages, and for a scene of a story.</summary>
    public Panel fader = null!;

    /// <summary>The blocks of fields that have some.</summary>
    public WorldTerrain terrain = null!;

    private Routine? _loadMapCoroutine;
    private SceneLoad? _loadMapOp;
    private bool _isWelcomed;
    private string playBGM = "";

    public ResourceMap? resMap { get; private set; }

    /// <summary>None while no map stands.</summary>
    public MapRoot? mapRoot
    {
        get => field.OrNull();
        private set;
    }

    /// <summary>Lets all players see the same random doors.</summary>
    public int terrainSeed { get; private set; }

    /// <summary>Closes the curtain at once, and ends what the player was working at.</summary>
    public void InitMap()
    {
        ShowActivating(0, key: null);
        imgTransition.SetActive(true);
        imgTransition.Alpha = 1;
    }

    public void HandleMapWelcomeField(WelcomeField l)
    {
        resMap = ResourceMap.Get(l.field!.dataID);
        if (resMap != null)
            observeCamera.camera?.Far = resMap.clippingPlanesFar;
        room.tfield = l.field;
        _isWelcomed = true;
        GatherPackets();
        imgTransition.KillTweens();
        imgTransition.SetActive(true);
        imgTransition.TweenAlpha(1, CloseSeconds).Unscaled().OnComplete(() => Download(l));
    }

    private void Download(WelcomeField welcome)
    {
        if (resMap == null)
            OnDownloaded(welcome, isThere: false);
        else
            AssetBundleManager
                .Get()
                .DownloadAndLoad(
                    "Map_" + resMap.fileName,
                    (isThere, _, _) => OnDownloaded(welcome, isThere),
                    GameManager.Get().SetLoadingProgress
                );
    }

    private void OnDownloaded(WelcomeField welcome, bool isThere)
    {
        if (!IsAlive)
            return; // the player went elsewhere meanwhile
        if (!isThere)
            FailMap($"Map {welcome.field!.dataID} did not come.");
        else if (room.tfield!.dataID != welcome.field!.dataID)
            GiveUp(LocalizerUtility.L("Invalid dataID found."));
        else
        {
            InitMap();
            EdgeClient.Get().SendPacket(new FieldReady());
            myPlayerUnit?.starter.FPSmotor.zooming = false; // the next field has another unit, whose scope is down
            fieldUnits.EndAll();
            fieldDrops.Clear();
            _loadMapCoroutine?.Stop();
            _loadMapCoroutine = Run(_LoadMap(welcome, Config.startMap ?? resMap!.fileName, () => OpenMap(welcome)));
        }
    }

    private IEnumerator<Wait?> _LoadMap(WelcomeField l, string fileName, Action callback)
    {
        var scenes = Host.Current.Scenes;
        if (_loadMapOp is { IsOver: false })
            yield return _loadMapOp;
        if (_loadMapOp?.Scene is { } old && scenes.All.Contains(old))
            scenes.Unload(old);
        mapRoot = null;
        SharedNumbers.Clear();
        yield return null;

        _loadMapOp = scenes.LoadAdditive(Host.Current.Content.Exists($"Scenes/{fileName}.xml") ? fileName : BlockMaps);
        yield return _loadMapOp;
        mapRoot = _loadMapOp.Scene is { } loaded ? MapRoot.Of(loaded) : null;
        if (mapRoot != null)
            (observeCamera.yMinLimit, observeCamera.rise, observeCamera.retreat) = (
                mapRoot.minPitch,
                mapRoot.cameraRise,
                mapRoot.cameraRetreat
            );
        mapFog.Begin(mapRoot?.air);
        _fieldVariables.Load(l.variablesData);
        terrainSeed = l.terrainSeed;
        RandomMaterialDoorObjectHitMark.UsedFieldVarID.Reset();
        terrain.SetActive(true); // its tiles wake up as they are put; the next refresh decides whether they are seen
        if (_loadMapOp.Scene == null || !terrain.Load(l))
        {
            FailMap($"The map {fileName} cannot be built.");
            yield break;
        }
        Log.Info($"Map: {fileName}");
        EdgeClient.Get().SendPacket(new FieldReady());
        callback();
    }

    private void OpenMap(WelcomeField welcome)
    {
        HideLoading();
        Populate(welcome);
        FaceAhead();
        miniMap.Show(mapRoot, terrain);
        imgTransition
            .TweenAlpha(0, OpenSeconds)
            .Unscaled()
            .OnComplete(() =>
            {
                guide.Initalize();
                imgTransition.SetActive(false);
            });
        if (playBGM != resMap!.bgm)
            PlayMusic(playBGM = resMap.bgm);

        var map = resMap; // among the held packets may be the next field
        ReplayHeldPackets();
        GameManager.Get().DispatchEvent(GameEventType.MAP_LOADED);
        foreach (var asset in map.preloads)
            AssetBundleManager.Get().AsyncLoadAsset(asset);
        if (!isInRoom)
            return;
        room.modeManager.OnEndLoadMap(welcome);
        room.CatchUp(this);
    }

    private void Populate(WelcomeField welcome)
    {
        if (welcome.me != null)
            CreateUnit(welcome.me, isMyPlayer: true);
        foreach (var unit in welcome.units)
            if (ResourceUnit.Get(unit.dataID) != null && unit.playerID != MyPlayer.Get()?.id)
                CreateUnit(unit, isMyPlayer: false);
        foreach (var drop in welcome.dropItems)
            CreateDropItem(drop, erupt: false);
    }

    private void FailMap(string reason)
    {
        Log.Warning(reason);
        GiveUp(GameManager.MapFailedText);
        ReplayHeldPackets();
    }

    /// <summary>Without a map there is no match. The server hears so at once, the player goes back when he has read it.</summary>
    private void GiveUp(string text)
    {
        HideLoading();
        room.LeaveRoom(returnToLobby: false, forced: false);
        GameManager.Get().AlertThen(text, () => room.LeaveRoom(returnToLobby: true, forced: false));
    }

    /// <summary>A room that still looks for its match has no field yet. It gets longer, but not for ever: nothing leads out of the cover.</summary>
    private IEnumerator<Wait?> WaitForField()
    {
        var limit = Patience;
        for (var waited = 0f; !_isWelcomed && isInRoom; waited += Time.UnscaledDelta)
        {
            if (room.state is Room.State.FINDING_MATCH or Room.State.FOUND_MATCH)
                limit = MatchingPatience;
            if (waited > limit)
            {
                FailMap("The server sent no field.");
                yield break;
            }
            yield return null;
        }
    }
}
