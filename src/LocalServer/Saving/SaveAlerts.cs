using network;

namespace Hubbub.LocalServer.Saving;

/// <summary>Tells the players who are signed in what has gone wrong with the saves, each thing once.</summary>
internal sealed class SaveAlerts(SaveFolder saves)
{
    private static readonly Text NotSaved = new("Server_Saves_NotSaved");
    private static readonly Text SavedAgain = new("Server_Saves_SavedAgain");
    private static readonly Text Restored = new("Server_Saves_Restored");
    private static readonly Text Lost = new("Server_Saves_Lost");
    private static readonly Text AccountLost = new("Server_Saves_AccountLost");

    private readonly HashSet<Player> _warned = [];
    private readonly Dictionary<Player, int> _damagesTold = [];

    /// <summary>For whoever came with an account that may be among the lost ones, and got a new one.</summary>
    public static void TellAccountLost(Player player) => Tell(player, AccountLost);

    public void TellAll(IEnumerable<Player> players)
    {
        foreach (var player in players.Where(static player => player.World != null))
        {
            TellDamages(player);
            if (saves.IsFailing && _warned.Add(player))
                Tell(player, NotSaved);
            else if (!saves.IsFailing && _warned.Remove(player))
                Tell(player, SavedAgain);
        }
    }

    private void TellDamages(Player player)
    {
        var news = saves
            .Damages.Skip(_damagesTold.GetValueOrDefault(player))
            .Where(damage => PlayerStore.Concerns(damage.Name, player))
            .ToList();
        _damagesTold[player] = saves.Damages.Count;
        if (news.Count > 0)
            Tell(player, news.TrueForAll(static damage => damage.IsRestored) ? Restored : Lost);
    }

    private static void Tell(Player player, Text text)
    {
        if (player.World is { } session)
            session.Send(new Alert { text = text.In(player.Language, [session.Server.Options.DataFolder ?? ""]) });
    }
}
