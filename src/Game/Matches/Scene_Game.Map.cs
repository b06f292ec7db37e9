using Hubbub.Engine.Rendering;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

// Bringing the map of a field, behind a curtain. Until it stands, packets about the field wait.
public sealed partial class Scene_Game
{
    private const float CloseSeconds = 0.3f,
        OpenSeconds = 0.5f,
        Patience = 20;

    /// <summary>What lies around maps that come as blocks and have no scene of their own.</summary>
    private const string BlockMaps = "Blocks";

    /// <summary>The curtain.</summary>
    public Panel imgTransition = null!;

    /// <summary>What the server colours the whole picture with, for a scene of a story.</summary>
    public Panel fader = null!;

    /// <summary>Hidden until somebody makes the field smaller.</summary>
    public CapsuleFog capsuleFog = null!;

    /// <summary>The blocks of fields that have some.</summary>
    public WorldTerrain terrain = null!;

    private Routine? _loadMap;
    private Scene? _mapScene;
    private string _playBGM = "";

    public ResourceMap? resMap { get; private set; }

    /// <summary>None before the first map, and on maps that are blocks only.</summary>
    public MapRoot? mapRoot { get; private set; }

    /// <summary>Lets all players see the same random doors.</summary>
    public int terrainSeed { get; private set; }

    private void HandleMapWelcomeField(WelcomeField welcome)
    {
        room.tfield = welcome.field;
        GatherPackets();
        imgTransition.SetActive(true);
        imgTransition.KillTweens();
        imgTransition.TweenAlpha(1, CloseSeconds).Unscaled().OnComplete(() => Download(welcome));
    }

    private void Download(WelcomeField welcome)
    {
        if (ResourceMap.Get(welcome.field!.dataID) is { } map)
            AssetBundleManager
                .Get()
                .DownloadAndLoad(
                    "Map_" + map.fileName,
                    (isThere, _, _) => OnDownloaded(welcome, map, isThere),
                    GameManager.Get().SetLoadingProgress
                );
        else
            GiveUp($"There is no map {welcome.field.dataID}.");
    }

    private void OnDownloaded(WelcomeField welcome, ResourceMap map, bool isThere)
    {
        if (!IsAlive)
            return; // the player went elsewhere meanwhile
        if (!isThere)
            GiveUp($"The map {map.fileName} did not come.");
        else if (room.tfield!.dataID != map.id)
            GiveUp($"The field became another one while {map.fileName} was on its way.");
        else
        {
            resMap = map;
            EdgeClient.Get().SendPacket(new FieldReady());
            ClearUnits();
            ClearDropItems();
            _loadMap?.Stop();
            _loadMap = Run(LoadMap(welcome));
        }
    }

    private IEnumerator<Wait?> LoadMap(WelcomeField welcome)
    {
        var scenes = Host.Current.Scenes;
        if (_mapScene != null)
            scenes.Unload(_mapScene);
        (_mapScene, mapRoot) = (null, null);
        SharedNumbers.Clear();
        yield return null;

        var file = Config.startMap ?? resMap!.fileName;
        var isBuilt = Host.Current.Content.Exists($"Scenes/{file}.xml");
        var load = scenes.LoadAdditive(isBuilt ? file : BlockMaps);
        yield return load;
        if (load.Scene == null || !terrain.Load(welcome))
        {
            GiveUp($"The map {file} cannot be built.");
            yield break;
        }
        _mapScene = load.Scene;
        mapRoot = MapRoot.Of(_mapScene);
        TakeVariables(welcome.variablesData);
        terrainSeed = welcome.terrainSeed;
        EdgeClient.Get().SendPacket(new FieldReady());
        Open(welcome);
    }

    private void Open(WelcomeField welcome)
    {
        HideLoading();
        if (welcome.me != null)
            CreateUnit(welcome.me, isMyPlayer: true);
        foreach (var unit in welcome.units)
            if (ResourceUnit.Get(unit.dataID) != null && unit.id != welcome.me?.id)
                CreateUnit(unit, isMyPlayer: false);
        MyBuilder.singleton?.HandleTField(welcome.field!);
        foreach (var drop in welcome.dropItems)
            CreateDropItem(drop, erupt: false);
        FaceAhead();
        imgTransition
            .TweenAlpha(0, OpenSeconds)
            .Unscaled()
            .OnComplete(() =>
            {
                imgTransition.SetActive(false);
                guide.Initalize();
            });
        if (_playBGM != resMap!.bgm)
            PlayMusic(_playBGM = resMap.bgm);

        _roomKnows = true;
        ProcessGatheredPackets();
        _roomKnows = false;
        GameManager.Get().DispatchEvent(GameEventType.MAP_LOADED);
        miniMap.Show(mapRoot, terrain);
        Refresh();
        RefreshMapFog();
        foreach (var asset in resMap.preloads)
            AssetBundleManager.Get().AsyncLoadAsset(asset);
        room.modeManager.OnEndLoadMap(welcome);
    }

    /// <summary>Without a map there is no match: the player reads so and goes back.</summary>
    private void GiveUp(string reason)
    {
        Log.Warning(reason);
        HideLoading();
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.OK, GameManager.MapFailedText, _ => room.LeaveRoom(returnToLobby: true, forced: false));
    }

    private IEnumerator<Wait?> WaitForField()
    {
        yield return Wait.Seconds(Patience);
        if (room.tfield == null)
            GiveUp("The server sent no field.");
    }

    public bool IsInFog(Vector3 position) => capsuleFog.IsOutside(position);

    private void Cover()
    {
        imgTransition.SetActive(true);
        imgTransition.Alpha = 1;
    }

    /// <summary>The camera looks where the player's unit does.</summary>
    private void FaceAhead()
    {
        if (MyPlayerUnit.Get() is { } me)
            observeCamera.SetView(me.Transform.Euler.Y, observeCamera.rotationXAxis);
    }

    /// <summary>How far one sees depends on the map, on what one is, and on what the server or a buff makes of it.</summary>
    private void RefreshMapFog()
    {
        if (resMap == null || room.tfield is not { } field || MyPlayerUnit.Get() is not { } me || mapRoot?.air is not { } air)
            return;
        var (start, end) = me.isZombie
            ? (resMap.zombieFogStart, field.zombieFog >= 0 ? field.zombieFog : resMap.zombieFogEnd)
            : (resMap.humanFogStart, field.humanFog >= 0 ? field.humanFog : resMap.humanFogEnd);
        if (me.GetBuffByTag(Tag.FOG) is { } buff)
            (end, air.FogColor) = (buff.fog, new Color(buff.red, buff.green, buff.blue));
        else
        {
            if (field.forcedFog > 0)
                end = field.forcedFog;
            if (field.fogColorRed >= 0)
                air.FogColor = new Color(field.fogColorRed, field.fogColorGreen, field.fogColorBlue);
        }
        if (end > 0)
            air.FogEnd = end + (room.GetTraitByTag(Tag.TRAIT_ADD_FOG_DISTANCE)?.paramFloat ?? 0);
        if (Math.Min(start, end) is > 0 and var near)
            air.FogStart = near;
        if (room.mode == RoomMode.CUSTOM)
            air.HasFog = room.isPlaying;
    }
}
