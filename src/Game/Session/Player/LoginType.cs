namespace Hubbub.Game.Session;

/// <summary>How a player signs in. The choice is kept and sent to the servers by its number.</summary>
public enum LoginType
{
    NONE = -1,
    GOOGLE_PLAY,
    FACEBOOK,
    GAME_CENTER,
    GUEST,
    APPLE2,
    ETH_ADDRESS,
}
