using Hubbub.Engine.Audio;
using Hubbub.Engine.Input;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>
/// The root of every scene. It enters the scene with the central manager, pumps both connections once a frame, knows the back key
/// and carries packets over a scene change.
/// </summary>
public abstract partial class Scene_Base : UIPanel
{
    /// <summary>What only <see cref="UnknownDay"/> equals: no server day was seen yet.</summary>
    private static readonly DateTime UnknownDay = DateTime.UnixEpoch;

    private DateTime _prevServerDateTime = UnknownDay;
    private bool _wasTall;

    public Canvas CanvasScene => field ??= GameObject.GetOrAddComponent<Canvas>();

    /// <summary>Panels go here.</summary>
    public Transform UIRoot => CanvasScene.Transform;

    /// <summary>Popups go here, and those of the system above them.</summary>
    [RuntimeState]
    public Transform PopupRoot
    {
        get => field ?? UIRoot;
        protected set;
    }

    [RuntimeState]
    public Transform SystemRoot
    {
        get => field ?? UIRoot;
        protected set;
    }

    protected override void OnCreate()
    {
        HidePlacedPopups();
        base.OnCreate();
        var platform = PlatformManager.Get();
        GameManager.Get().HandleSceneEntered(this);
        platform.LogScreen(Host.Current.Scenes.Active.Name);
        platform.LogEvent("Scene", "Create", GetType().Name, 0);
        Time.Scale = 1;
        _wasTall = Host.Current.Interface.IsTall;
    }

    protected override void OnStart()
    {
        base.OnStart();
        ProcessGatheredPackets();
        if (WorldClient.Get().connected)
            WorldClient.Get().SendPacket(new TrackScene { name = Host.Current.Scenes.Active.Name });
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        GameManager.Get().HandleSceneLeft(this);
    }

    protected override void OnLateUpdate()
    {
        WorldClient.Get().Pump();
        EdgeClient.Get().Pump();
        if (WorldClient.Get() is { connected: true, knowsServerTime: true })
            NoticeNewDay(WorldClient.Get().serverDateTime);
        HandleKeys();
        if (Host.Current.Interface.IsTall == _wasTall)
            return;
        _wasTall = !_wasTall;
        GameManager.Get().DispatchEvent(GameEventType.SCREEN_ORIENTATION_CHANGED);
    }

    /// <summary>Who plays in PvE leaves nobody behind, so the room can close.</summary>
    protected override void OnApplicationQuit()
    {
        if (Room.Get() is { isPVEMode: true } room)
            room.LeaveRoom(returnToLobby: true, forced: false);
    }

    /// <summary>The back key: closes the newest popup that allows it and says whether there was one.</summary>
    public virtual bool OnBackPressed() => GameManager.Get().HidePopup();

    /// <summary>The return key, when no dialog and no field has a use for it.</summary>
    protected virtual void OnReturnPressed() { }

    public void ShowLoading() => GameManager.Get().ShowLoading();

    public void HideLoading() => GameManager.Get().HideLoading();

    public void PlayMusic(string name) => GameManager.Get().PlayMusic(name);

    public PlayingSound PlayFX(string name) => GameManager.Get().PlayFX(name);

    public void PlayClick() => PlayFX("click");

    public void Vibrate()
    {
        if (GameManager.Get().vibration)
            Device.Vibrate();
    }

    private void HandleKeys()
    {
        var dialogs = DialogKeys.Get();
        if (Inputs.IsPressed(Key.Escape) && !dialogs.HandleEscape())
            OnBackPressed();
        else if (Inputs.IsPressed(Key.Return) && !dialogs.HandleReturn())
            OnReturnPressed();
        dialogs.Update();
    }

    private void NoticeNewDay(DateTime now)
    {
        if (_prevServerDateTime != UnknownDay && _prevServerDateTime.Day != now.Day)
        {
            GameManager.Get().DispatchEvent(GameEventType.CHANGE_DAY);
            Preferences.Set("DAILY_AD_REWARD", 0);
            Preferences.Flush();
        }
        _prevServerDateTime = now;
    }

    /// <summary>Layouts may show popups where they belong; the running scene opens them itself.</summary>
    private void HidePlacedPopups()
    {
        foreach (var popup in GameObject.GetComponentsInChildren<UIPopup>())
            popup.GameObject.Destroy();
        foreach (var popup in GameObject.GetComponentsInChildren<UIPopup_Base>())
            popup.GameObject.SetActive(false);
    }
}
