namespace Hubbub.Game.Session;

// The open pooled popups: those of the system layer first, then the others, the newest first in each group.
public sealed partial class GameManager
{
    private readonly List<UIPopup_Base> popups = [];

    /// <summary>Something open keeps touches from the scene behind it.</summary>
    public bool isPopupOpening => popups.Exists(popup => popup.IsAlive && popup.blockRaycasts);

    /// <summary>Registers a popup; one that is there already moves to the front of its group.</summary>
    public void AddPopups(UIPopup_Base popup)
    {
        popups.Remove(popup);
        var place = IsSystemPopup(popup) ? 0 : popups.FindIndex(other => !IsSystemPopup(other));
        popups.Insert(place < 0 ? popups.Count : place, popup);
        DialogKeys.Get().HandlePopupsChanged();
    }

    public void HandlePopupRemoved(UIPopup_Base popup)
    {
        popups.Remove(popup);
        DialogKeys.Get().RenewCaret(popup);
    }

    public void ClearPopups() => popups.Clear();

    /// <summary>False once it went back to the pool.</summary>
    public bool IsOpen(UIPopup_Base popup) => popups.Contains(popup);

    /// <summary>The back key: closes the newest popup that allows it and says whether there was one.</summary>
    public bool HidePopup()
    {
        var top = popups.Find(popup => popup.IsAlive && popup.cancelable);
        top?.Hide();
        return top != null;
    }

    /// <summary>The frontmost one of that type.</summary>
    public T? GetPopup<T>()
        where T : class => popups.Find(static popup => popup.IsAlive && popup is T) as T;

    public T? GetPopupNew<T>()
        where T : class => GetPopup<T>();

    /// <summary>The oldest one of that type.</summary>
    public T? GetPopupReverse<T>()
        where T : class => popups.FindLast(popup => popup.IsAlive && popup is T) as T;

    public bool HideAllPopupByType<T>(UIPopup_Base? without)
        where T : class
    {
        var found = popups.FindAll(popup => popup.IsAlive && popup is T && popup != without);
        foreach (var popup in found)
            popup.Hide();
        return found.Count > 0;
    }

    public void HideAllPopups<T>()
        where T : class => HideAllPopupByType<T>(null);

    /// <summary>Closes all that the back key could close, but for alerts and what others ask: those are to be read.</summary>
    public void HideScreens(UIPopup_Base? without)
    {
        foreach (var popup in popups.FindAll(popup => popup.IsAlive && popup.cancelable && popup != without))
            if (!IsSystemPopup(popup) || popup is Popup_Alert { IsSecondThought: true })
                popup.Hide();
    }

    private bool IsSystemPopup(UIPopup_Base popup) =>
        popup.IsAlive && popup.Transform.Parent is { } parent && parent == scene.OrNull()?.SystemRoot;
}
