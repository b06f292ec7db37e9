using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The map of the field. The next one is brought behind a curtain.</summary>
public sealed class MatchMap : Component
{
    private const float CloseSeconds = 0.3f,
        OpenSeconds = 0.5f;

    /// <summary>Moves and cool times that begin before the first ping have this machine's time, which may be far ahead.</summary>
    private const float SecondsToHearTheTime = 6;

    /// <summary>What lies around maps that come as blocks and have no scene of their own.</summary>
    private const string BlockMaps = "Blocks";

    private readonly FieldNumbers _fieldVariables = new();

    /// <summary>The curtain.</summary>
    public Panel imgTransition = null!;

    /// <summary>The blocks of fields that have some.</summary>
    public WorldTerrain terrain = null!;

    public MapFog fog = null!;

    private Routine? _loadMapCoroutine;
    private SceneLoad? _loadMapOp;

    public ResourceMap? resMap { get; private set; }

    /// <summary>None while no map stands.</summary>
    public MapRoot? mapRoot
    {
        get => field.OrNull();
        private set;
    }

    /// <summary>Lets all players see the same random doors.</summary>
    public int terrainSeed { get; private set; }

    /// <summary>One of the numbers that the things on a map share between all players.</summary>
    public long GetFieldVar(int id) => _fieldVariables[id];

    /// <inheritdoc cref="FieldNumbers.Set"/>
    public void SetFieldVar(int id, long value, bool send) => _fieldVariables.Set(id, value, send);

    /// <summary>Brings the files of a field's map.</summary>
    /// <param name="done">Says whether they are there. The curtain is closed by then.</param>
    public void Fetch(WelcomeField welcome, Action<bool> done)
    {
        resMap = ResourceMap.Get(welcome.field!.dataID);
        imgTransition.KillTweens();
        if (mapRoot?.air.OrNull() is { } air)
            imgTransition.Color = air.SkyMiddle; // a pale curtain would be a flash in the night
        imgTransition.SetActive(true);
        imgTransition.TweenAlpha(1, CloseSeconds).Unscaled().OnComplete(Download);

        void Download()
        {
            if (resMap is { } map)
                AssetBundleManager
                    .Get()
                    .DownloadAndLoad("Map_" + map.fileName, (isThere, _, _) => done(isThere), GameManager.Get().SetLoadingProgress);
            else
                done(false);
        }
    }

    /// <summary>Puts the map in the place of the one before it.</summary>
    /// <param name="done">Says whether it stands. The curtain is still closed.</param>
    public void Build(WelcomeField welcome, Action<bool> done)
    {
        _loadMapCoroutine?.Stop();
        _loadMapCoroutine = this.Run(_LoadMap(welcome, Config.startMap ?? resMap!.fileName, done));
    }

    /// <summary>Closes the curtain at once.</summary>
    public void Cover()
    {
        imgTransition.SetActive(true);
        imgTransition.Alpha = 1;
    }

    /// <param name="done">Called when it is open.</param>
    public void Uncover(Action done) =>
        imgTransition
            .TweenAlpha(0, OpenSeconds)
            .Unscaled()
            .OnComplete(() =>
            {
                done();
                imgTransition.SetActive(false);
            });

    private IEnumerator<Wait?> _LoadMap(WelcomeField welcome, string fileName, Action<bool> done)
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
        fog.Begin(mapRoot?.air);
        _fieldVariables.Load(welcome.variablesData);
        terrainSeed = welcome.terrainSeed;
        RandomMaterialDoorObjectHitMark.UsedFieldVarID.Reset();
        terrain.SetActive(true); // its tiles wake up as they are put; the next refresh decides whether they are seen
        var stands = _loadMapOp.Scene != null && terrain.Load(welcome);
        if (stands)
            Log.Info($"Map: {fileName}");
        Host.Current.CollectGarbage();
        for (var waited = 0f; !EdgeClient.Get().knowsServerTime && waited < SecondsToHearTheTime; waited += Time.UnscaledDelta)
            yield return null;
        done(stands);
    }
}
