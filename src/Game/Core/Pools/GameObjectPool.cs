namespace Hubbub.Game.Core;

/// <summary>The base of everything that is parked instead of destroyed: pooled popups, item cards, effects.</summary>
public abstract class GameObjectPool : UIComponent
{
    /// <summary>How many copies <see cref="GameObjectManager.Reserve"/> makes ahead of use.</summary>
    public int reserveLabor;

    private Action<GameObject>? callbackHide;

    /// <summary>What it was copied from: copies are parked by template, whatever they are called.</summary>
    internal PoolTemplate? Template;

    /// <summary>It waits in the pool.</summary>
    internal bool IsParked;

    public int reserveCount => reserveLabor;

    /// <summary>Runs each time the pool hands the object out.</summary>
    public abstract void Initialize();

    /// <summary>Runs each time the pool takes the object back.</summary>
    public abstract void Release();

    /// <summary>Gives the object back to the pool. Hiding it again changes nothing.</summary>
    public virtual void Hide()
    {
        GameObjectManager.Instance.Dismiss(GameObject);

        // Cleared first: a callback may open this very object again and wait for its next end.
        var callback = callbackHide;
        callbackHide = null;
        callback?.Invoke(GameObject);
    }

    /// <summary>Adds a listener for the next hide only.</summary>
    public virtual void AddCallback_Hide(Action<GameObject> callback) => callbackHide += callback;
}
