using network;

namespace Hubbub.LocalServer.Saving;

/// <summary>Tells the players who are signed in what has gone wrong with the saves, each thing once.</summary>
internal sealed class SaveAlerts(Saves saves)
{
    private static readonly Text NotSaved = new("Server_Saves_NotSaved");
    private static readonly Text SavedAgain = new("Server_Saves_SavedAgain");
    private static readonly Text Restored = new("Server_Saves_Restored");
    private static readonly Text Lost = new("Server_Saves_Lost");
    private static readonly Text AccountLost = new("Server_Saves_AccountLost");
    private static readonly Text Newer = new("Server_Saves_Newer");
    private static readonly Text Closed = new("Server_Saves_Closed");

    private readonly HashSet<Player> _warned = [];
    private readonly HashSet<Player> _toldOfDamage = [];

    /// <summary>Why nobody can sign in.</summary>
    public static string Describe(ClosedSavesException obstacle, string language, string? folder) =>
        (obstacle.IsNewer ? Newer : Closed).With(folder ?? "").In(language);

    /// <summary>For players who came with an account that may be among the lost ones, and got a new one.</summary>
    public void TellAccountLost(Player player)
    {
        _toldOfDamage.Add(player);
        Tell(player, AccountLost);
    }

    /// <summary>Players who have just deleted their account are among them, as that may fail, too.</summary>
    public void TellAll(IEnumerable<Session> sessions)
    {
        if (!saves.IsFailing && _warned.Count == 0 && saves.Damage == Damage.None)
            return;
        foreach (
            var player in sessions
                .Where(static session => session is { Kind: ServerKind.World, IsSignedIn: true })
                .Select(static session => session.Player)
        )
        {
            if (saves.Damage != Damage.None && _toldOfDamage.Add(player))
                Tell(player, saves.Damage == Damage.Restored ? Restored : Lost);
            if (saves.IsFailing && _warned.Add(player))
                Tell(player, NotSaved);
            else if (!saves.IsFailing && _warned.Remove(player))
                Tell(player, SavedAgain);
        }
    }

    private static void Tell(Player player, Text text)
    {
        if (player.World is { } session)
            session.Send(new Alert { text = text.With(session.Server.Options.DataFolder ?? "").In(player.Language) });
    }
}
