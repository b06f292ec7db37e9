using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

// Loading the square.
public sealed partial class Lobby_Map_Manager
{
    private const int LobbyMapID = 20000;

    /// <summary>Covers the screen until there is something to see.</summary>
    public Panel imgTransition = null!;

    private Routine? _loading;
    private SceneLoad? _map;

    /// <summary>Brings the map with that number in place of the one that stands there. Without a player nothing happens.</summary>
    public void SpawnMap(int mapID)
    {
        if (MyPlayer.Get() == null)
            return;
        imgTransition.GameObject.SetActive(true);
        imgTransition.Alpha = 1;
        if (ResourceMap.Get(mapID) is { } map)
            AssetBundleManager.Get().DownloadAndLoad("Map_" + map.fileName, (isThere, _, _) => OnDownloaded(map, isThere));
        else
            Fail();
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

    private void OnDownloaded(ResourceMap map, bool isThere)
    {
        if (!IsAlive)
            return; // the player went elsewhere meanwhile
        _loading?.Stop();
        if (isThere)
            _loading = Run(LoadMap(map.fileName));
        else
            Fail();
    }

    private IEnumerator<Wait?> LoadMap(string fileName)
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
        GameManager.Get().HideLoading();
        imgTransition.TweenAlpha(0, FadeSeconds).OnComplete(() => imgTransition.GameObject.SetActive(false));
        GameManager.Get().DispatchEvent(GameEventType.MAP_LOADED);
    }

    /// <summary>A lobby without a floor is no place to stay.</summary>
    private void Fail()
    {
        GameManager.Get().HideLoading();
        var text = GameManager.MapFailedText;
        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, text, _ => _scene.GoScene(Scenes.Login, forced: true));
    }
}
