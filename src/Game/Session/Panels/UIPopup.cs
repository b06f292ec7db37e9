using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>A popup that is made when it is opened and destroyed when it is hidden.</summary>
[Rectangle]
public class UIPopup : UIComponent, EventListener, IKeyLayer
{
    /// <summary>The visible part, which a popup may hide while it loads.</summary>
    public GameObject? contents;

    public bool cancelable = true;

    /// <summary>Escape cancels it while it is the topmost popup. Otherwise Escape does nothing there.</summary>
    public bool closesWithBack = true;

    /// <summary>
    /// It comes up in the middle of a match, and that keeps the keys: Escape and Return do what they always do there, and who is writing to
    /// the others writes on.
    /// </summary>
    public bool leavesKeys;

    public bool listenEdgeEvents;
    public bool trackAnalyticsEvent = true;
    public UIPanel_New?[] tabs = [];

    /// <summary>Destroyed together with the popup.</summary>
    [RuntimeState]
    public readonly List<EngineObject> managedObjects = [];

    protected override void OnCreate()
    {
        foreach (var publisher in Publishers)
            publisher.AddListener(this);
        DialogKeys.Get().HandlePopupsChanged();
    }

    protected override void OnStart()
    {
        Refresh();
        if (trackAnalyticsEvent)
            PlatformManager.Get().LogEvent("Popup", "ShowPopup", GetType().Name, 0);
    }

    protected override void OnDestroy()
    {
        foreach (var publisher in Publishers)
            publisher.RemoveListener(this);
        DialogKeys.Get().RenewCaret(this);
        foreach (var managed in managedObjects)
            if (managed.IsAlive)
                managed.Destroy();
    }

    public virtual void OnOK()
    {
        PlayClick();
        Hide(null);
    }

    public virtual void OnCancel()
    {
        PlayClick();
        Hide(null);
    }

    public virtual void Hide(Action? callback)
    {
        GameObject.Destroy();
        callback?.Invoke();
    }

    public virtual void HandleEvent(GameEvent e) { }

    public virtual void Refresh() { }

    public virtual void RefreshTabs() => PopupTabs.Refresh(tabs);

    public virtual void InitTabs() => PopupTabs.Initialize(tabs, GameObject);

    public virtual UIPanel_New? GetUITab(int index) => PopupTabs.At(tabs, index);

    public void PlayMusic(string name) => GameManager.Get().PlayMusic(name);

    public T ShowPopup<T>()
        where T : UIPopup => GameManager.Get().ShowPopup<T>();

    public void ShowLoading() => GameManager.Get().ShowLoading();

    public void HideLoading() => GameManager.Get().HideLoading();

    /// <summary>Until it closes, the player can do nothing else.</summary>
    public bool isInTheWay => this is IKeyLayer { TakesKeys: true, IsModal: true };

    bool IKeyLayer.TakesKeys => GameObject.GetComponent<CanvasGroup>() is not { BlocksPointer: false };

    // The loading overlay comes and goes with requests; a chat keeps its caret meanwhile.
    bool IKeyLayer.IsModal => this is not Popup_Loading && !leavesKeys;

    bool IKeyLayer.HandleEscape()
    {
        if (closesWithBack && cancelable)
        {
            OnCancel();
            return true;
        }
        DialogKeys.Get().RenewCaret(this);
        return !leavesKeys;
    }

    private IEnumerable<EventPublisher> Publishers
    {
        get
        {
            yield return WorldClient.Get();
            yield return GameManager.Get();
            yield return ChatManager.Get();
            yield return FriendManager.Get();
            if (listenEdgeEvents)
                yield return EdgeClient.Get();
        }
    }
}
