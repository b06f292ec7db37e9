using network;

namespace Hubbub.LocalServer.Goods;

/// <summary>Hands over what was bought, won or earned: boxes are opened unless their owner can do it, capsules are turned, and money goes into the wallet.</summary>
internal static class Delivery
{
    private const uint SecondsOfDay = 86400;

    /// <summary>Says what came of it, for the player to see.</summary>
    public static List<TItem> Hand(Session session, IEnumerable<Portion> contents) =>
        [.. contents.SelectMany(content => Hand(session, content))];

    public static List<TItem> Open(Session session, Item box, int count) =>
        Hand(session, box.Content.Select(inside => inside with { Count = inside.Count * count }));

    public static IEnumerable<TItem> Hand(Session session, Portion portion) =>
        Item.Find(portion.ID) switch
        {
            { Kind: ItemKind.SET, IsUsable: false } box => Open(session, box, portion.Count),
            { Kind: ItemKind.GACHA } machine => Hand(session, Enumerable.Range(0, portion.Count).Select(_ => machine.Draw())),
            _ when portion.Days > 0 => [session.Player.Lend(portion.ID, (uint)portion.Days * SecondsOfDay, session.Server.Now)],
            _ => session.Player.Grant(portion.ID, portion.Count),
        };
}
