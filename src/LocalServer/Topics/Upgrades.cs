/*
 * Handles a client's request to dye a costume, put a pin on it, take one off or merge pins.
 * Upgrade finds the item, lets request.type choose the operation and turns its outcome into status
 * and message: null means success, a Refusal says why not. Each operation checks first and changes
 * things afterwards, then reports through Tell or, for merging, through the result's addItems.
 */
using Hubbub.LocalServer.Goods;
using Hubbub.LocalServer.Players;
using network;

namespace Hubbub.LocalServer.Topics;

/// <summary>Work on one item: dyes and pins. What it costs is taken, and every change is told, before the answer goes out.</summary>
internal static class Upgrades
{
    private const int DyeTicket = 58000, DyeLevel = 3, PinsToMerge = 3;
    private const int DyeAccessory = 3, PutPinOn = 4, TakePinOff = 5, MergePins = 6;

    private static readonly Refusal
        NotPossible = new(-1, new("That does not work with this one.", "이걸로는 안 돼요.", "これではできません。")),
        NoTicket = new(-1, new("You are out of dye tickets.", "염색권이 다 떨어졌어요.", "染色チケットがありません。"));

    public static void AddTo(Router router) => router.On<UpgradeItem>(Place.World, Upgrade);

    private static void Upgrade(Session session, UpgradeItem request)
    {
        var (player, result) = (session.Player, new UpgradeItem.Result());
        // The item must be owned with a count above zero whatever the type, even for merging,
        // which otherwise works on materialIDs alone.
        var refusal = player.Find(request.id) is not { count: > 0 } item ? Refusal.NotYours : request.type switch
        {
            DyeAccessory => Dye(player, item, wash: request.param2 == 1),
            PutPinOn => PutOn(player, item, request.materialIDs),
            TakePinOff => TakeOff(player, item, request.materialIDs),
            MergePins => Merge(player, request.materialIDs, result.addItems),
            _ => NotPossible,
        };
        (result.status, result.message) = (refusal?.Status ?? 0, refusal?.Reason.In(player.Language) ?? "");
        session.Reply(result);
    }

    /// <summary>Another colour than before, whichever; washing it out costs nothing.</summary>
    private static Refusal? Dye(Player player, TItem item, bool wash)
    {
        // An unknown item or one without dyes leaves this empty and is refused below, as is one
        // whose only dye is its present colour.
        var others = (Item.Find(item.dataID)?.Dyes ?? []).Where(color => color != item.color1).ToArray();
        if (others.Length == 0 || item.level < DyeLevel) return NotPossible;
        // The ticket is used up only after the other checks, so a refused dye costs nothing.
        if (!wash && !player.Use(DyeTicket, 1)) return NoTicket;
        item.color1 = wash ? 0 : others[Random.Shared.Next(others.Length)];
        Tell(player, item);
        return null;
    }

    /// <summary>In place of the one that was there. A pin holds one costume only.</summary>
    private static Refusal? PutOn(Player player, TItem costume, List<long> pins)
    {
        // Only the first id counts. SetPin stands last because it changes the costume: a missing
        // pin or one already in use must be ruled out before. The pin's id marks it as attached,
        // where TakeOff passes 0.
        if (pins.Count == 0 || player.Find(pins[0]) is not { count: > 0 } pin || Wardrobe.IsPinned(player, pin) || !Wardrobe.SetPin(costume, pin, (uint)pin.id)) return NotPossible;
        Tell(player, costume);
        return null;
    }

    private static Refusal? TakeOff(Player player, TItem costume, List<long> pins)
    {
        if (pins.Count == 0 || player.Find(pins[0]) is not { } pin || !Wardrobe.SetPin(costume, pin, 0)) return NotPossible;
        Tell(player, costume);
        return null;
    }

    private static Refusal? Merge(Player player, List<long> ids, List<TItem> made)
    {
        // Distinct keeps one pin sent three times from passing as three: ids 5, 5, 6 leave two
        // pins and are refused. Unknown, locked and attached pins drop out the same way.
        var pins = ids.Distinct().Select(player.Find).OfType<TItem>().Where(pin => pin is { count: > 0, locked: false } && !Wardrobe.IsPinned(player, pin)).ToArray();
        // Exactly three pins of one dataID are needed, and that kind must have a MergeResult. The
        // length test comes first, so pins[0] exists.
        if (pins.Length != PinsToMerge || pins.DistinctBy(static pin => pin.dataID).Count() > 1 || Item.Find(pins[0].dataID) is not { MergeResult: > 0 and var better })
            return NotPossible;
        // Nothing can be refused from here on, so pins are not lost to a failed check.
        foreach (var pin in pins) player.Take(pin);
        made.AddRange(player.Grant(better, 1));
        return null;
    }

    /// <summary>Others see it, too, if it is worn.</summary>
    private static void Tell(Player player, TItem item)
    {
        // The item itself is reported in any case, the player only when Follow returns true.
        player.Changed(item);
        if (Wardrobe.Follow(player, item)) player.Changed();
    }
}
