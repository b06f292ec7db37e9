namespace Hubbub.Game.Matches;

// The way from one field to the next. Until its map stands, packets about the field wait.
public sealed partial class Scene_Game
{
    private const float SecondsToLoad = 20,
        SecondsToFindMatch = 100;

    public MatchMap map = null!;

    private bool _isWelcomed;
    private string playBGM = "";

    public ResourceMap? resMap => map.resMap;
    public MapRoot? mapRoot => map.mapRoot;
    public int terrainSeed => map.terrainSeed;
    public WorldTerrain terrain => map.terrain;

    /// <inheritdoc cref="MatchMap.GetFieldVar"/>
    public long GetFieldVar(int id) => map.GetFieldVar(id);

    /// <inheritdoc cref="FieldNumbers.Set"/>
    public void SetFieldVar(int id, long value, bool send) => map.SetFieldVar(id, value, send);

    /// <summary>Closes the curtain at once, and ends what the player was working at.</summary>
    public void InitMap()
    {
        ShowActivating(0, key: null);
        map.Cover();
    }

    public void HandleMapWelcomeField(WelcomeField l)
    {
        room.tfield = l.field;
        _isWelcomed = true;
        GatherPackets();
        map.Fetch(l, isThere => OnDownloaded(l, isThere));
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
            map.Build(welcome, stands =>
            {
                if (stands)
                    OpenMap(welcome);
                else
                    FailMap($"Map {welcome.field.dataID} cannot be built.");
            });
        }
    }

    private void OpenMap(WelcomeField welcome)
    {
        EdgeClient.Get().SendPacket(new FieldReady());
        HideLoading();
        Populate(welcome);
        cameras.HandleNewMap();
        miniMap.Show(mapRoot, terrain);
        map.Uncover(guide.Initalize);
        if (playBGM != resMap!.bgm)
            PlayMusic(playBGM = resMap.bgm);

        var row = resMap; // among the held packets may be the next field
        ReplayHeldPackets();
        GameManager.Get().DispatchEvent(GameEventType.MAP_LOADED);
        foreach (var asset in row.preloads)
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

    /// <summary>Without a map there is no match. The server hears so at once, the player goes back after reading it.</summary>
    private void GiveUp(string text)
    {
        HideLoading();
        room.LeaveRoom(returnToLobby: false, forced: false);
        GameManager.Get().AlertThen(text, () => room.LeaveRoom(returnToLobby: true, forced: false));
    }

    /// <summary>
    /// A room that still looks for its match has no field yet. It gets longer, but not for ever: nothing leads out of the cover.
    /// </summary>
    private IEnumerator<Wait?> WaitForField()
    {
        var limit = SecondsToLoad;
        for (var waited = 0f; !_isWelcomed && isInRoom; waited += Time.UnscaledDelta)
        {
            if (room.state is Room.State.FINDING_MATCH or Room.State.FOUND_MATCH)
                limit = SecondsToFindMatch;
            if (waited > limit)
            {
                FailMap("The server sent no field.");
                yield break;
            }
            yield return null;
        }
    }
}
