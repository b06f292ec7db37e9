using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;
using Hubbub.Game.Account;
using Hubbub.Game.Core;

namespace Hubbub.Game.Lobby;

// Loading the square. Packets wait until it stands.
public sealed partial class Lobby_Map_Manager
{
    private const int LobbyMapID = 20000;

    /// <summary>Covers the screen until there is something to see.</summary>
    public Panel imgTransition = null!;

    private Routine? _loading;

    /// <summary>Brings the map with that number in place of the one that stands there. Without a player nothing happens.</summary>
    public void SpawnMap(int mapID)
    {
        if (MyPlayer.Get() == null) return;
        _scene.GatherPackets();
        imgTransition.GameObject.SetActive(true);
        imgTransition.Alpha = 1;
        if (ResourceMap.Get(mapID) is { } map)
            AssetBundleManager.Get().DownloadAndLoad("Map_" + map.fileName, (isThere, _, _) => OnDownloaded(map, isThere), GameManager.Get().SetLoadingProgress);
        else OnDownloaded(null, isThere: false);
    }

    private void OnDownloaded(ResourceMap? map, bool isThere)
    {
        if (!IsAlive) return; // the player went elsewhere meanwhile
        _loading?.Stop();
        if (isThere) _loading = Run(LoadMap(map!.fileName));
        else Fail();
    }

    private IEnumerator<Wait?> LoadMap(string fileName)
    {
        var scenes = Host.Current.Scenes;
        if (scenes.Find(fileName) is { } old) scenes.Unload(old);
        var load = scenes.LoadAdditive(fileName);
        yield return load;
        if (load.Scene == null)
        {
            Fail();
            yield break;
        }
        yield return null;
        GameManager.Get().HideLoading();
        imgTransition.TweenAlpha(0, FadeSeconds).OnComplete(() => imgTransition.GameObject.SetActive(false));
        _scene.ProcessGatheredPackets();
        GameManager.Get().DispatchEvent(GameEventType.MAP_LOADED);
    }

    /// <summary>A lobby without a floor is no place to stay.</summary>
    private void Fail()
    {
        GameManager.Get().HideLoading();
        _scene.ProcessGatheredPackets();
        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("AlertMapFailed"), _ => _scene.GoScene(Scenes.Login, forced: true));
    }
}
