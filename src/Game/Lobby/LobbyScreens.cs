using Hubbub.Game.Core;

namespace Hubbub.Game.Lobby;

/// <summary>The doors of the lobby.</summary>
internal static class LobbyScreens
{
    /// <summary>Opens a screen by the name of its popup.</summary>
    public static UIPopup_Base? Open(string name)
    {
        GameManager.Get().PlayClick_Default();
        return GameManager.Get().SpawnPopup_Normal(name);
    }

    /// <summary>Opens one that is made anew each time.</summary>
    public static T? Open<T>()
        where T : UIPopup
    {
        GameManager.Get().PlayClick_Default();
        return GameManager.Get().ShowPopup<T>();
    }
}
