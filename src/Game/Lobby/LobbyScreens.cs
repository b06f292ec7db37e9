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

    /// <summary>Opens one that is made anew each time.</summary>
    public static T Show<T>()
        where T : UIPopup
    {
        GameManager.Get().PlayClick_Default();
        return GameManager.Get().ShowPopup<T>();
    }
}
