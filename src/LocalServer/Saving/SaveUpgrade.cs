using network;

namespace Hubbub.LocalServer.Saving;

/// <summary>
/// Brings what a lower <see cref="Database.Version"/> has saved into the form of today. A step that ran already changes nothing, so a crash
/// before the first write loses nothing either. Nothing else knows how saves once were.
/// </summary>
internal static class SaveUpgrade
{
    // The lasting missions had the first numbers once, in the same order
    private const int FormerMissions = 8,
        FirstMission = 302;

    private const int NumberOfMonday = 10_000;

    /// <summary>To be called when all stores are loaded, and before the social bots move in.</summary>
    public static void Run(Server server)
    {
        foreach (var player in server.Players.All)
        {
            UnstackTrails(player);
            OpenParcels(player, server.Now);
            RenumberMissions(player);
            DateScores(player);
        }
        FormerBotIDs.Replace(server.SocialStore);
        foreach (var chat in server.SocialStore.Chats)
            NameLines(chat);
        server.Post.DateLetters();
    }

    /// <summary>Trails were stacks without a level, which nothing could enhance.</summary>
    private static void UnstackTrails(Player player)
    {
        foreach (var trail in player.Bag.ToArray())
        {
            if (Item.Find(trail.dataID) is not { Kind: ItemKind.TRAIL } row || trail.count < 1)
                continue;
            trail.level = Math.Max(trail.level, row.InitLevel);
            for (; trail.count > 1; trail.count--)
                player.Add(trail.dataID).count = 1;
            Wardrobe.Follow(player, trail);
        }
    }

    /// <summary>Parcels lay in the bag, where no screen lists them. Their owner gets what is in them.</summary>
    private static void OpenParcels(Player player, double now)
    {
        foreach (var parcels in player.Bag.ToArray())
        {
            var count = parcels.count;
            if (count < 1 || Item.Find(parcels.dataID) is not { Kind: ItemKind.SET, IsUsable: true } box || !player.Use(box.ID, count))
                continue;
            foreach (var inside in box.Content)
                if (inside.Days > 0)
                    player.Lend(inside.ID, (uint)(inside.Days * count) * Calendar.SecondsOfDay, now);
                else
                    player.Grant(inside.ID, inside.Count * count);
        }
    }

    private static void RenumberMissions(Player player)
    {
        foreach (var record in player.Record.achievements)
            if (record.id <= FormerMissions)
                record.id += FirstMission - 1;
    }

    /// <summary>There was only one week, and its Monday stood as the amount under its first number.</summary>
    private static void DateScores(Player player)
    {
        if (player.Record.currencies.Find(static entry => entry.type == NumberOfMonday) is not { amount: > 1 } monday)
            return;
        player.Record.currencies.Remove(monday);
        Scores.Move(player, from: 1, to: (int)monday.amount);
    }

    /// <summary>What bots wrote was kept in English only.</summary>
    private static void NameLines(Chat chat)
    {
        for (var i = 0; i < chat.Lines.Count; i++)
            if (chat.Lines[i] is { Words: null } line && BotRoster.IsBot(line.SenderID) && BotLines.Find(line.Text) is { } text)
                chat.Lines[i] = line with { Words = text };
    }
}
