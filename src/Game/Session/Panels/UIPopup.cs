using Hubbub.Engine.Templates;

namespace Hubbub.Game.Session;

/// <summary>A popup that is made when it is opened and destroyed when it is hidden.</summary>
[Rectangle]
public class UIPopup : Component, EventListener
{
    /// <summary>The visible part, which a popup may hide while it loads.</summary>
    public GameObject? contents;

    public bool cancelable = true;

    /// <summary>The back key reaches it while it lies above all others.</summary>
    public bool closesWithBack;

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
        foreach (var managed in managedObjects)
            if (managed.IsAlive)
                managed.Destroy();
    }

    public virtual void OnOK()
    {
        GameManager.Get().PlayFX("click");
        Hide(null);
    }

    public virtual void OnCancel()
    {
        GameManager.Get().PlayFX("click");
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
