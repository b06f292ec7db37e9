using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>
/// A popup that goes back to the pool when it is hidden. The central manager knows the open ones: the back key closes the newest,
/// and they keep touches from what lies behind.
/// </summary>
[Rectangle]
public class UIPopup_Base : GameObjectPool, EventListener, IKeyLayer
{
    /// <summary>The visible part, which a popup may hide while it loads.</summary>
    public GameObject? contents;

    /// <summary>The back key may close it.</summary>
    public bool cancelable = true;

    /// <summary>While it is open the scene behind it takes no input.</summary>
    public bool blockRaycasts = true;

    public bool registerPopup = true;
    public bool listenEdgeEvents;
    public UIPanel_New?[] tabs = [];
    public bool trackAnalyticsEvent = true;

    /// <summary>Destroyed when the popup goes back to the pool.</summary>
    [RuntimeState]
    public readonly List<EngineObject> managedObjects = [];

    /// <summary>The tab shown last, also after the popup was parked; -1 for none.</summary>
    [RuntimeState]
    public int currentTabIndex = -1;

    /// <summary>Escape does all that the close button does. Otherwise it only hides the popup.</summary>
    protected virtual bool cancelsWithEscape => false;

    protected override void OnCreate() => GameManager.Get().AddListener(this);

    protected override void OnDestroy() => GameManager.Get().RemoveListener(this);

    public override void Initialize()
    {
        if (trackAnalyticsEvent)
            PlatformManager.Get().LogEvent("Popup", "ShowPopup", GetType().Name, 0);
        if (registerPopup)
            GameManager.Get().AddPopups(this);
        InitTabs();
    }

    public override void Release()
    {
        GameManager.Get().HandlePopupRemoved(this);
        foreach (var managed in managedObjects)
            if (managed.IsAlive)
                managed.Destroy();
        managedObjects.Clear();
        foreach (var view in GameObject.GetComponentsInChildren<ScrollView>(includeInactive: true))
            view.Rewind(); // the next opening begins at the top, like the first one
    }

    public virtual void HandleEvent(GameEvent e) { }

    public virtual void Refresh() { }

    public virtual void RefreshTabs() => PopupTabs.Refresh(tabs);

    public virtual void InitTabs() => PopupTabs.Initialize(tabs, GameObject);

    public virtual UIPanel_New? GetUITab(int index) => PopupTabs.At(tabs, index);

    public virtual void ShowTab(int index)
    {
        if (index == currentTabIndex)
            return;
        currentTabIndex = index;
        PopupTabs.ShowOnly(tabs, index);
    }

    public virtual void HideAllTabs()
    {
        currentTabIndex = -1;
        PopupTabs.ShowOnly(tabs, -1);
    }

    public virtual void RefresTab(int? index = null)
    {
        Play_Sub();
        if (index is { } one)
            GetUITab(one)?.Refresh();
        else
            RefreshTabs();
    }

    public virtual void OnClickToCancel()
    {
        Play_Back();
        Hide();
    }

    public virtual void OnClickToOK()
    {
        PlayClick_Default();
        Hide();
    }

    public void PlayMusic(string name) => GameManager.Get().PlayMusic(name);

    public T ShowPopup<T>()
        where T : UIPopup => GameManager.Get().ShowPopup<T>();

    public void ShowLoading() => GameManager.Get().ShowLoading();

    public void HideLoading() => GameManager.Get().HideLoading();

    bool IKeyLayer.TakesKeys => (cancelable || blockRaycasts) && GameManager.Get().IsOpen(this);

    bool IKeyLayer.IsModal => blockRaycasts;

    // A cancelable one is closed by the scene's back handling. Any other keeps the key from the popups beneath it.
    bool IKeyLayer.HandleEscape()
    {
        if (!cancelsWithEscape)
            return !cancelable;
        OnClickToCancel();
        return true;
    }
}
