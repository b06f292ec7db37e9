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
    /// <summary>The size for which the interface was laid out when the listeners last heard of a change.</summary>
    private Size _size;

    private bool _hasGivenBackMemory;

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

    /// <summary>Short notices go here.</summary>
    [RuntimeState]
    public Transform ToastRoot
    {
        get => field ?? SystemRoot;
        protected set;
    }

    /// <summary>The scene of a match: it reconnects after a loss and stays where it is.</summary>
    public virtual bool isMatch => false;

    /// <summary>The scene in which the player signs in, and to which every failure leads.</summary>
    protected virtual bool isStartUp => false;

    /// <summary>Nothing of weight happens in it while the player does nothing.</summary>
    public virtual bool isMenu => isStartUp;

    /// <summary>Nobody walks here: the arrows go from button to button.</summary>
    public virtual bool hasMenuKeys => isMenu;

    protected override void OnCreate()
    {
        Host.Current.Renderer.ShowsMenu = isMenu;
        HidePlacedPopups();
        base.OnCreate();
        var platform = PlatformManager.Get();
        GameManager.Get().HandleSceneEntered(this);
        platform.LogScreen(Scenes.ActiveName);
        platform.LogEvent(GetType().Name, "Awake", "", 0);
        platform.Appsflyer_Event_Appopen();
        GameManager.Get().DispatchEvent(GameEventType.SCREEN_ORIENTATION_CHANGED);
        Time.Scale = 1;
        _size = Host.Current.Interface.LaidOutSize;
    }

    protected override void OnStart()
    {
        base.OnStart();
        ProcessGatheredPackets();
        if (WorldClient.Get().connected)
            WorldClient.Get().SendPacket(new TrackScene { name = Scenes.ActiveName });
        Refresh();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        GameManager.Get().HandleSceneLeft(this);
    }

    protected override void OnLateUpdate()
    {
        HandleKeys(); // first: they are not meant for what an answer only now brings up
        WorldClient.Get().Pump();
        EdgeClient.Get().Pump();
        ProcessInterruptions();
        ReportPreferenceTrouble();
        if (WorldClient.Get() is { connected: true, knowsServerTime: true })
            NoticeNewDay(WorldClient.Get().serverDateTime);
        DialogKeys.Get().Update();
        NoticeNewSize();
        NoticeNewDevice();
        if (_hasGivenBackMemory || !isMenu || !Host.Current.IsLeftAlone)
            return;
        _hasGivenBackMemory = true;
        Host.Current.GiveBackMemory(); // also what a match has left behind
    }

    protected override void OnApplicationPause(bool paused)
    {
        if (!isStartUp)
            Room.Get()?.HandleApplicationPause(paused);
    }

    /// <summary>Who plays in PvE leaves nobody behind, so the room can close.</summary>
    protected override void OnApplicationQuit()
    {
        GameManager.Get().SaveOptions(); // the window may be closed over an open menu
        if (Room.Get() is { isPVEMode: true } room)
            room.LeaveRoom(returnToLobby: true, forced: false);
    }

    /// <summary>The back key: closes the newest popup that allows it and says whether there was one.</summary>
    public virtual bool OnBackPressed() => GameManager.Get().HidePopup();

    /// <summary>The escape key, when no dialog has a use for it: it stands for the back key.</summary>
    protected virtual void OnEscapePressed() => OnBackPressed();

    /// <summary>The return key, when no dialog and no field has a use for it: it takes the scene's own primary button.</summary>
    protected virtual void OnReturnPressed() => DialogKeys.PressPrimary(GameObject);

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

    public void ShowBriefing(string sprite, string text, float duration) =>
        OpenBriefing<Popup_Briefing>().Initialize(sprite, text, duration);

    public void ShowCountBriefing(string sprite, string text, float duration, string value) =>
        OpenBriefing<Popup_Briefing>().Initialize(sprite, text, duration, value);

    public void ShowFullBriefing(string sprite, string text, float duration, string fullsprite) =>
        (Host.Current.Objects.FindFirst<Popup_FullBriefing>() ?? GameManager.Get().ShowPopup<Popup_FullBriefing>()).Initialize(
            sprite,
            text,
            duration,
            fullsprite
        );

    /// <summary>Tells the player why the way into a room was barred.</summary>
    public void HandleJoinRoomResult(long roomID, int status, string message)
    {
        Log.Info($"Room {roomID} was not joined: status {status}");
        if (status == StatusCode.NOT_EXIST_ROOM)
            Host.Current.Objects.FindAll<Popup_Input>().Find(static dialog => dialog.isForRoom)?.Hide(null);
        var text = message == "" ? LocalizerUtility.L("AlertJoinFailed") : message;
        if (_isRoomElsewhere)
            GameManager.Get().AlertThen(text, LeaveForGood);
        else
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, text);
    }

    /// <summary>The one that is open, since only one can speak at a time. It lies under the dialogs, whichever came first.</summary>
    private static T OpenBriefing<T>()
        where T : BriefingPopup
    {
        var briefing = GameManager.Get().GetPopup<T>() ?? GameManager.Get().SpawnPopup_Normal<T>();
        briefing.Transform.SetAsFirstSibling();
        return briefing;
    }

    /// <summary>What Escape does: closes the topmost thing, or asks whether to leave.</summary>
    public void GoBack()
    {
        if (!DialogKeys.Get().HandleEscape())
            OnEscapePressed();
    }

    private void HandleKeys()
    {
        if (Inputs.IsPressed(Key.Escape))
            GoBack();
        else if (Inputs.IsPressed(Key.Return) && !DialogKeys.Get().HandleReturn())
            OnReturnPressed();
    }

    /// <summary>A window can take any shape, so it is not only told of when it turns.</summary>
    private void NoticeNewSize()
    {
        if (Host.Current.Interface.LaidOutSize == _size)
            return;
        _size = Host.Current.Interface.LaidOutSize;
        GameManager.Get().DispatchEvent(GameEventType.SCREEN_ORIENTATION_CHANGED);
    }

    /// <summary>Hints that name keys have other words for fingers.</summary>
    private static void NoticeNewDevice()
    {
        if (Localizer.Get().FollowDevice())
            GameManager.Get().DispatchEvent(GameEventType.KEY_SETTINGS_CHANGED);
    }

    /// <summary>The day is kept between starts: most days begin while nobody plays.</summary>
    private static void NoticeNewDay(DateTime now)
    {
        var today = (int)(now - DateTime.UnixEpoch).TotalDays;
        if (Preferences.GetInt(Constants.Key.SERVER_DAY) == today)
            return;
        Preferences.Set(Constants.Key.SERVER_DAY, today);
        Preferences.Set(Constants.Key.DAILY_AD_REWARD, 0);
        Preferences.Flush();
        GameManager.Get().DispatchEvent(GameEventType.CHANGE_DAY); // the lobby's badges are drawn anew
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
