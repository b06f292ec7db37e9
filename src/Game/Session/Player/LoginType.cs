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

public static class LoginTypeExtensions
{
    /// <summary>What the servers call a user of that service; the prefix tells the accounts of different services apart.</summary>
    public static string AccountID(this LoginType kind, string userID) =>
        kind switch
        {
            LoginType.FACEBOOK => "FB_" + userID,
            LoginType.GAME_CENTER => "APPLE_" + userID,
            LoginType.APPLE2 => "APPLE2_" + userID,
            LoginType.ETH_ADDRESS => "ETH_" + userID,
            _ => userID,
        };
}
