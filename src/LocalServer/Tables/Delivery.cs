using network;

namespace Hubbub.LocalServer.Tables;

/// <summary>
/// Hands over what was bought, won or earned: boxes are opened unless their owner can do it, capsules are turned, and money goes into the
/// wallet.
/// </summary>
internal static class Delivery
{
    /// <summary>Says what came of it, for the player to see.</summary>
    public static List<TItem> Hand(Session session, IEnumerable<ItemAmount> contents) =>
        [.. contents.SelectMany(content => Hand(session, content))];

    /// <summary>It would only lend what the player has for good.</summary>
    public static bool IsOfNoUse(Player player, IReadOnlyList<ItemAmount> contents) =>
        contents.Count > 0 && contents.All(content => content.Days > 0 && player.HasForGood(content.ID));

    public static List<TItem> Open(Session session, Item box, int count) =>
        Hand(session, box.Content.Select(inside => inside with { Count = inside.Count * count }));

    public static IEnumerable<TItem> Hand(Session session, ItemAmount amount) =>
        Item.Find(amount.ID) switch
        {
            { Kind: ItemKind.SET, IsUsable: false } box => Open(session, box, amount.Count),
            { Kind: ItemKind.GACHA } machine => Hand(session, Enumerable.Range(0, amount.Count).Select(_ => machine.Draw())),
            _ when amount.Days > 0 => [Lend(session, amount)],
            _ => session.Player.Grant(amount.ID, amount.Count),
        };

    /// <summary>Two for a week are one for two weeks. The reply says for how many days, which the bag's entry does not.</summary>
    private static TItem Lend(Session session, ItemAmount amount)
    {
        var days = amount.Days * amount.Count;
        var added = networkSerializer.Clone(session.Player.Lend(amount.ID, (uint)days * Calendar.SecondsOfDay, session.Server.Now));
        added.days = days;
        return added;
    }
}
