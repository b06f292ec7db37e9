namespace Hubbub.Game.Lobby;

/// <summary>Opens a screen from a button of the lobby, with the button's click.</summary>
internal static class LobbyScreens
{
    /// <summary>Opens a pooled popup.</summary>
    public static T Spawn<T>()
        where T : UIPopup_Base
    {
        GameManager.Get().PlayClick_Default();
        return GameManager.Get().SpawnPopup_Normal<T>();
    }

    /// <summary>The same, unless one is open already.</summary>
    public static void SpawnOnce<T>()
        where T : UIPopup_Base
    {
        if (GameManager.Get().GetPopupNew<T>() == null)
            Spawn<T>();
    }

    /// <summary>Opens one that is made anew each time.</summary>
    public static T Show<T>()
        where T : UIPopup
    {
        GameManager.Get().PlayClick_Default();
        return GameManager.Get().ShowPopup<T>();
    }
}
