using System.Globalization;
using Hubbub.Engine.Services;

namespace Hubbub.Game.Session;

/// <summary>
/// A guest's id opens the account, and the operator of a server can read it. So there is one for each realm: the servers that have the same
/// accounts, wherever they are. The present realm's lies under the usual keys, those of the others wait beside them.
/// </summary>
public static class GuestAccounts
{
    /// <summary>The realm of the servers that nobody but this build names.</summary>
    private const string Build = "build";

    private const string OwnServer = "127.0.0.1";

    private static string Account => Preferences.GetText(Constants.Key.GUEST_SNS_ID);

    /// <summary>
    /// Lays the id out that belongs to the server's realm; none for one that has not seen the player yet. A realm belongs to whoever named the
    /// server: the player, or else the publisher, whose string table may name another one tomorrow. The game's own server is nobody else's.
    /// </summary>
    /// <param name="usual">The server where the player is when the program was told of no other, "HOST:PORT".</param>
    /// <param name="formerServer">Where the server was before it moved, if the player says so. Its id moves along.</param>
    public static void TurnTo(string usual, string? formerServer)
    {
        var home = Client.Split(usual).Host == OwnServer ? usual : ServerAddresses.Content ?? Build;
        var server = Normalize(ServerAddresses.World ?? usual);
        var realm = ServerAddresses.World == null ? home : server;
        var last = Preferences.GetText(Constants.Key.GUEST_SERVER);
        if (last == realm && formerServer == null)
            return;
        var isGuest =
            Preferences.GetInt(Constants.Key.LOGIN_TYPE) == (int)LoginType.GUEST || Preferences.GetText(Constants.Key.SNS_ID) == Account;
        Preferences.Set(Constants.Key.GUEST_SERVER, realm);
        if (Account != "")
            Preferences.Set(Waiting(last == "" ? home : last), Account);
        if (formerServer != null && Take(Normalize(formerServer)) is { Length: > 0 } moved)
            Replace(Waiting(realm), moved);

        // Before there were realms the id waited under the server's address. Still earlier there was one for all: it serves here and at home.
        string[] known = [Take(realm), Preferences.GetText(Waiting(server)), last == "" ? Account : ""];
        Preferences.Set(Constants.Key.GUEST_SNS_ID, Array.Find(known, static id => id != "") ?? "");
        if (isGuest)
            Preferences.Set(Constants.Key.SNS_ID, Account);
        Preferences.Flush();
    }

    /// <summary>
    /// The id of a sign-in's answer opens the account from now on. A known one only makes room for an account with a name: a server that has
    /// lost its players, for a day or for good, answers with a new one. A player-made game has accounts of its own, and a developer's id is for
    /// one run only.
    /// </summary>
    public static void Keep(string id, bool hasName)
    {
        if (id == "" || !string.IsNullOrEmpty(Config.snsID) || GameManager.Get().myGame != null)
            return;
        var isGuest =
            Preferences.GetInt(Constants.Key.LOGIN_TYPE) == (int)LoginType.GUEST || Preferences.GetText(Constants.Key.SNS_ID) == "";
        string[] keys = isGuest ? [Constants.Key.SNS_ID, Constants.Key.GUEST_SNS_ID] : [Constants.Key.SNS_ID];
        var others = Array.FindAll(keys, key => Preferences.GetText(key) != id);
        if (others.Length == 0 || !hasName && Array.Exists(others, static key => Preferences.GetText(key) != ""))
            return;
        foreach (var key in others)
            Replace(key, id);
        Preferences.Set(Constants.Key.SNS_LEGACY_ID, "");
        Preferences.Flush();
    }

    /// <summary>Forgets the present account, also where an older version has kept its id under the server's address.</summary>
    public static void Forget()
    {
        var kept = Waiting(Normalize($"{WorldClient.Get().address}:{WorldClient.Get().port}"));
        if (Preferences.GetText(kept) == Account)
            Preferences.Delete(kept);
        Preferences.Delete(Constants.Key.SNS_ID);
        Preferences.Delete(Constants.Key.GUEST_SNS_ID);
    }

    /// <summary>Nothing else opens the old account, so its id stays in the file, for whoever has to bring it back.</summary>
    private static void Replace(string key, string id)
    {
        if (Preferences.GetText(key) is { Length: > 0 } old && old != id)
            Preferences.Set($"REPLACED_SNS_ID {old}", Preferences.GetText(Constants.Key.GUEST_SERVER));
        Preferences.Set(key, id);
    }

    private static string Take(string realm)
    {
        var id = Preferences.GetText(Waiting(realm));
        Preferences.Delete(Waiting(realm));
        return id;
    }

    private static string Waiting(string realm) => $"{Constants.Key.GUEST_SNS_ID} {realm}";

    private static string Normalize(string server)
    {
        var (host, port) = Client.Split(server.Trim());
        return string.Create(CultureInfo.InvariantCulture, $"{host.ToLowerInvariant()}:{port}");
    }
}
