/*
 * Registers a component for events in OnStart and removes it in OnDestroy, so an override of
 * either must call the base. Refresh runs once after registering; later events reach only
 * HandleEvent, and a subclass that wants to redraw then has to call Refresh from there.
 */
namespace Hubbub.Game.Session;

/// <summary>A component that redraws itself when something happens. It hears the game, and the other publishers it asks for.</summary>
public abstract class EventBehaviour : Component, EventListener
{
    /// <summary>
    /// These are read at the start and again at destruction: an override must give the same answer
    /// both times, or a listener stays registered.
    /// </summary>
    protected virtual bool listenWorldEvents => false;
    protected virtual bool listenEdgeEvents => false;
    protected virtual bool listenChatEvents => false;

    protected override void OnStart()
    {
        GameManager.Get().AddListener(this);
        if (listenWorldEvents)
            WorldClient.Get().AddListener(this);
        if (listenEdgeEvents)
            EdgeClient.Get().AddListener(this);
        if (listenChatEvents)
            ChatManager.Get().AddListener(this);
        Refresh();
    }

    protected override void OnDestroy()
    {
        GameManager.Get().RemoveListener(this);
        if (listenWorldEvents)
            WorldClient.Get().RemoveListener(this);
        if (listenEdgeEvents)
            EdgeClient.Get().RemoveListener(this);
        if (listenChatEvents)
            ChatManager.Get().RemoveListener(this);
    }

    public virtual void Refresh() { }

    public virtual void HandleEvent(GameEvent e) { }
}
