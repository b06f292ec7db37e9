using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>Work on one item. What it costs is taken, and every change is told, before the answer goes out.</summary>
internal static class Upgrades
{
    private const int DyeTicket = 58000,
        DyeLevel = 3,
        PinsToMerge = 3;
    private const int Improve = 0,
        Enhance = 1,
        DrawOptions = 2,
        DyeAccessory = 3,
        PutPinOn = 4,
        TakePinOff = 5,
        MergePins = 6,
        Promote = 7,
        ChangeJob = 8,
        Practise = 9;

    public static readonly Refusal NotPossible =
            new(-1, new("That does not work with this one.", "이걸로는 안 돼요.", "これではできません。")),
        NoTicket = new(-1, new("You are out of tickets for this.", "티켓이 다 떨어졌어요.", "チケットがありません。"));

    public static void AddTo(Router router) => router.On<UpgradeItem>(Place.World, Upgrade);

    private static void Upgrade(Session session, UpgradeItem request)
    {
        var (player, result) = (session.Player, new UpgradeItem.Result());
        var refusal = player.FindOwned(request.id) is not { } item
            ? Refusal.NotYours
            : request.type switch
            {
                Improve => LevelUps.Improve(player, item, isForPoints: request.materialIDs.Count == 0),
                Enhance => LevelUps.Feed(player, item, request.materialIDs),
                DrawOptions => LevelUps.DrawOptions(player, item),
                DyeAccessory => Dye(player, item, wash: request.param2 == 1),
                PutPinOn => PutOn(player, item, request.materialIDs),
                TakePinOff => TakeOff(player, item, request.materialIDs),
                MergePins => Merge(player, request.materialIDs, result.addItems),
                Promote => LevelUps.Promote(player, request.materialIDs, result.addItems),
                ChangeJob => LevelUps.ChangeJob(player, item),
                Practise => LevelUps.Practise(player, item),
                _ => NotPossible,
            };
        if (refusal == null)
            Tell(player, player.Find(request.id)!);
        (result.status, result.message) = (refusal?.Status ?? 0, refusal?.Reason.In(player.Language) ?? "");
        session.Reply(result);
    }

    /// <summary>Another colour than before, whichever; washing it out costs nothing.</summary>
    private static Refusal? Dye(Player player, TItem item, bool wash)
    {
        var others = (Item.Find(item.dataID)?.Dyes ?? []).Where(color => color != item.color1).ToArray();
        if (others.Length == 0 || item.level < DyeLevel)
            return NotPossible;
        if (!wash && !player.Use(DyeTicket, 1))
            return NoTicket;
        item.color1 = wash ? 0 : others[Random.Shared.Next(others.Length)];
        return null;
    }

    /// <summary>In place of the one that was there. A pin holds one costume only.</summary>
    private static Refusal? PutOn(Player player, TItem costume, List<long> pins) =>
        FindFree(player, pins) is [var pin] && Wardrobe.SetPin(costume, pin, (uint)pin.id) ? null : NotPossible;

    private static Refusal? TakeOff(Player player, TItem costume, List<long> pins)
    {
        if (pins.Count == 0 || player.Find(pins[0]) is not { } pin || !Wardrobe.SetPin(costume, pin, 0))
            return NotPossible;
        return null;
    }

    private static Refusal? Merge(Player player, List<long> ids, List<TItem> made)
    {
        var pins = FindFree(player, ids);
        if (
            pins.Length != PinsToMerge
            || Array.Exists(pins, pin => pin.dataID != pins[0].dataID)
            || Item.Find(pins[0].dataID) is not { MergeResult: > 0 and var better }
        )
            return NotPossible;
        foreach (var pin in pins)
            player.Take(pin);
        made.AddRange(player.Grant(better, 1));
        return null;
    }

    /// <summary>Those of them that hold nothing.</summary>
    private static TItem[] FindFree(Player player, List<long> ids) =>
        [
            .. ids.Distinct()
                .Select(player.Find)
                .OfType<TItem>()
                .Where(pin => pin is { count: > 0, locked: false } && !Wardrobe.IsPinned(player, pin)),
        ];

    /// <summary>Others see it, too, if it is worn.</summary>
    private static void Tell(Player player, TItem item)
    {
        player.Changed(item);
        if (Wardrobe.Follow(player, item))
            player.Changed();
    }
}
