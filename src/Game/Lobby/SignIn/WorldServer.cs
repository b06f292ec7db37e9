using Hubbub.Engine.Services;

namespace Hubbub.Game.Lobby;

/// <summary>
/// A game server to sign in on. The string table lists them: ServerHost_1 with ServerName_1, and so on; DefaultServerID is the one to
/// begin with.
/// </summary>
public sealed record WorldServer(int ID, string Name, string Address)
{
    /// <summary>Where a server runs that was started by itself on this machine.</summary>
    private const string OwnServer = "127.0.0.1:20001";

    /// <summary>All there are to choose from; only one when the program was told which.</summary>
    public static IReadOnlyList<WorldServer> All
    {
        get
        {
            var addresses = ServerAddresses.World == null ? Localizer.Get().GetList("ServerHost") : [];
            if (addresses.Length > 0)
                return [.. addresses.Select((address, i) => new WorldServer(i + 1, LocalizerUtility.L($"ServerName_{i + 1}"), address))];

            var only = ServerAddresses.World ?? OwnServer;
            var isHere = only.StartsWith("127.0.0.1:", StringComparison.Ordinal) || only.StartsWith("localhost:", StringComparison.Ordinal);
            return [new WorldServer(0, isHere ? LocalizerUtility.L("SignIn_ThisComputer") : only, only)];
        }
    }

    /// <summary>The player's choice, or the one to begin with.</summary>
    public static WorldServer Chosen
    {
        get
        {
            var all = All;
            _ = int.TryParse(LocalizerUtility.LRaw("DefaultServerID", ""), out var first);
            var chosen = Preferences.GetInt(Constants.Key.SELECTED_SERVER_ID, first);
            return all.FirstOrDefault(server => server.ID == chosen) ?? all.FirstOrDefault(server => server.ID == first) ?? all[0];
        }
    }
}
