using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

// Loading the square.
public sealed partial class Lobby_Map_Manager
{
    public const int MAP_ID = 20000;

    private const float CurtainSeconds = 0.3f;

    /// <summary>After these the curtain is on the screen, and frames may be long.</summary>
    private const float SecondsUntilCovered = 0.1f;

    /// <summary>Covers the screen until there is something to see.</summary>
    public Panel imgTransition = null!;

    private Routine? _loading;
    private SceneLoad? _map;

    /// <summary>Packets wait meanwhile.</summary>
    public bool IsLoading { get; private set; }

    /// <summary>Brings the map with that number in place of the one that stands there. Without a player nothing happens.</summary>
    public void SpawnMap(int mapID)
    {
        if (MyPlayer.Get() == null)
            return;
        IsLoading = true;
        this.Run(() => Run(PrepareWindows()), SecondsUntilCovered);
        _scene.GatherPackets();
        imgTransition.KillTweens();
        imgTransition.GameObject.SetActive(true);
        imgTransition.TweenAlpha(1, CurtainSeconds).OnComplete(() => Download(ResourceMap.Get(mapID)));
    }

    /// <summary>Most players open one of these soon after they enter the lobby.</summary>
    private IEnumerator<Wait?> PrepareWindows()
    {
        _scene.Main_Manager.BottomMenu.CreateToShopTab();
        yield return null;
        GameManager.Get().SpawnPopup_Normal<Popup_SelectMode>().Hide();
        yield return null;
        yield return Run(Popup_SelectMode.DrawPictures());
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        UnloadMap();
    }

    private void UnloadMap()
    {
        _map?.Cancel(); // it may still be on its way
        if (_map?.Scene is { } old)
            Host.Current.Scenes.Unload(old);
    }

    private void Download(ResourceMap? map)
    {
        if (map == null)
            Fail();
        else
            AssetBundleManager
                .Get()
                .DownloadAndLoad(
                    "Map_" + map.fileName,
                    (isThere, _, _) => OnDownloaded(map, isThere),
                    GameManager.Get().SetLoadingProgress
                );
    }

    private void OnDownloaded(ResourceMap map, bool isThere)
    {
        if (!IsAlive)
            return; // the player went elsewhere meanwhile
        _loading?.Stop();
        if (isThere)
            _loading = Run(CoLoadMap(map.fileName, () => OnLoaded(map)));
        else
            Fail();
    }

    private IEnumerator<Wait?> CoLoadMap(string fileName, Action callback)
    {
        UnloadMap();
        _map = Host.Current.Scenes.LoadAdditive(fileName);
        yield return _map;
        if (_map.Scene == null)
        {
            Fail();
            yield break;
        }
        yield return null;
        callback();
    }

    private void OnLoaded(ResourceMap map)
    {
        Host.Current.CollectGarbage();
        GameManager.Get().HideLoading();
        imgTransition.TweenAlpha(0, FadeSeconds).OnComplete(() => imgTransition.GameObject.SetActive(false));
        LetPacketsThrough();
        GameManager.Get().DispatchEvent(GameEventType.MAP_LOADED);
        foreach (var asset in map.preloads)
            AssetBundleManager.Get().AsyncLoadAsset(asset);
    }

    private void LetPacketsThrough()
    {
        IsLoading = false;
        _scene.ProcessGatheredPackets();
    }

    /// <summary>A lobby without a floor is no place to stay.</summary>
    private void Fail()
    {
        GameManager.Get().HideLoading();
        var text = GameManager.MapFailedText;
        GameManager.Get().AlertThen(text, () => _scene.GoScene(Scenes.Login, forced: true));
        LetPacketsThrough();
    }
}
