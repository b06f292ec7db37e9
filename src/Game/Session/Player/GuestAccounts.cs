using System.Globalization;
using Hubbub.Engine.Services;

namespace Hubbub.Game.Session;

/// <summary>
/// A guest's id opens the account, and the operator of a server can read it. So each world server gets the one that it gave out itself: the
/// present server's lies under the usual keys, those of the others wait beside them.
/// </summary>
public static class GuestAccounts
{
    private const string PresentServer = "GUEST_SERVER";

    private static string Account => Preferences.GetText(Constants.Key.GUEST_SNS_ID);

    /// <summary>Lays the id out that belongs to this server; none for a server that has not seen the player yet.</summary>
    /// <param name="server">"HOST:PORT", as lists of servers write it.</param>
    /// <param name="usual">The server where the player is when nobody names another.</param>
    public static void TurnTo(string server, string usual)
    {
        (server, usual) = (Normalize(server), Normalize(usual));
        var last = Preferences.GetText(PresentServer);
        if (last == server)
            return;
        var isGuest =
            Preferences.GetInt(Constants.Key.LOGIN_TYPE) == (int)LoginType.GUEST || Preferences.GetText(Constants.Key.SNS_ID) == Account;

        // An older version did not say whose the id is: it serves here, and at home.
        if (Account != "")
            Preferences.Set(Waiting(last == "" ? usual : last), Account);
        if (last != "" || server == usual)
        {
            Preferences.Set(Constants.Key.GUEST_SNS_ID, Preferences.GetText(Waiting(server)));
            Preferences.Delete(Waiting(server));
        }
        if (isGuest)
            Preferences.Set(Constants.Key.SNS_ID, Account);
        Preferences.Set(PresentServer, server);
        Preferences.Flush();
    }

    private static string Waiting(string server) => $"{Constants.Key.GUEST_SNS_ID} {server}";

    private static string Normalize(string server)
    {
        var (host, port) = Client.Split(server.Trim());
        return string.Create(CultureInfo.InvariantCulture, $"{host.ToLowerInvariant()}:{port}");
    }
}
