/*
 * Breaks or delays the simulated network at chosen moments of a paid request and compares three
 * things: the reply that the caller gets, the alerts that the player sees and what the server has
 * kept. Prepare fetches a request and first plays the steps that it depends on, Send returns a
 * list that fills as replies come, and Told and Fortune read the alerts and the server's record.
 * Fortune signs in again to do so, which also restores a broken connection; the tests rely on that
 * between their tries.
 */
using Hubbub.Game.Tests.Core;
using network;

namespace Hubbub.Game.Tests.Network;

/// <summary>
/// Whenever the connection breaks, what the player is told of a request and what the server keeps agree, and the price was taken once or
/// not at all.
/// </summary>
public sealed class PaidRequestTests : IDisposable
{
    private const string NotSent = "AlertServerDisconnected",
        NoAnswer = "AlertNoAnswerToPayment";
    private const int Cone = 51004,
        Swatter = 32007,
        SwatterRecipe = 62011,
        MegaphonePrice = 500;

    /// <summary>One request of each kind that the player can afford, and what has to happen before it.</summary>
    private static readonly Dictionary<Type, Message[]> Purchases = new Message[][]
    {
        [new BuyCashItem { itemID = Cone }],
        [new BuyEventCashItem { itemID = 51012, currenyTypeID = ItemIDs.CHRISTMAS_COIN }],
        [new BuyMegaphone { text = "Who has seen my spoon?" }],
        [new BuyChangeName { name = "Pancake" }],
        [new CreateClan { name = "Ponders" }, new ChangeClanName { name = "Puddles" }],
        [new CreateClan { name = "Ponders" }, new ClanDonate { gameMoney = 1 }],
        [new StartCraft { itemID = SwatterRecipe }],
        [new StartCraft { itemID = 62023 }, new GetCraftReward { buyNow = true }],
        [new BuyCraftShopItem()],
        [new LearnTrait { itemID = 82001 }],
        [new SetPveTrait { trait = 1 }],
        [new UpgradeItem { id = 1 }],
        [new SetWalletAddress { address = "0x52908400098527886E0F7030069857D2E4169EE7" }, new ExchangeSoul { type = 1, amountHigh = 40 }],
        [new UseCashItem { itemID = 2, param1 = 2 }],
    }.ToDictionary(static steps => steps[^1].GetType());

    /// <summary>
    /// RichPlayer numbers the bag from 1 in this order, and the table above refers to those ids:
    /// UpgradeItem { id = 1 } means the swatters and UseCashItem { itemID = 2 } the picture. Add
    /// new items at the end.
    /// </summary>
    private readonly RichPlayer _rich = new(
        (Swatter, 3),
        (64002, 1), // a season's picture, whose missing pieces cost souls
        (61001, 8),
        (61002, 8),
        (61004, 6),
        (61005, 2),
        (82000, 250), // experience in a line of traits
        (ItemIDs.CHRISTMAS_COIN, 100)
    );
    private readonly Front _front = new();

    public PaidRequestTests()
    {
        // The front is set inside the player's host, the same one that Send enters, so that the
        // alerts of its requests land in _front.
        using var _ = _rich.Player.Host.Host.Enter();
        GameFront.Current = _front;
    }

    /// <summary>
    /// The cases are found by reflection: a new class that implements IPaidRequest is tested
    /// without being listed here, and fails in Prepare until Purchases has a row for it.
    /// </summary>
    public static TheoryData<string> Requests =>
        [
            .. typeof(IPaidRequest)
                .Assembly.GetTypes()
                .Where(static type => type.IsClass && type.IsAssignableTo(typeof(IPaidRequest)))
                .Select(static type => type.Name),
        ];

    public void Dispose() => _rich.Dispose();

    [Theory, MemberData(nameof(Requests))]
    public void ALostConnectionNeverCostsTwice(string name)
    {
        var request = Prepare(name);
        // Taken after Prepare, so that the price of the preparing steps is not counted.
        var before = Fortune();

        _rich.World.Network.Break();
        // Without a connection the callback gets its null before SendPacket returns, so the list
        // is already filled here.
        Assert.Equal([null], Send(request));
        Assert.Equal([NotSent], Told());
        Assert.Equal(before, Fortune());

        // Fortune has just signed in again, so this try starts on a working connection. No time
        // passes before the break, and the request never reaches the server.
        var replies = Send(request);
        _rich.World.Network.Break(); // on its way there
        Assert.Equal(before, Fortune());
        Assert.Equal([NoAnswer], Told());

        _rich.World.Network.Delay = 0.03;
        Send(request);
        // The request left with the short delay and arrives within the second below. The answer
        // leaves under the delay of 5 seconds and is still under way when the connection breaks,
        // so the server has taken the price and the player cannot know.
        _rich.World.Network.Delay = 5;
        _rich.Player.Host.StepSeconds(1);
        _rich.World.Network.Break(); // on its way back
        _rich.World.Network.Delay = 0.03;
        var after = Fortune();
        Assert.Equal([NoAnswer], Told());
        Assert.NotEmpty(Paid(before, after));
        Assert.Empty(replies); // only what was asked for hears of a reconnect
    }

    [Theory, MemberData(nameof(Requests))]
    public void ADoubleClickPaysOnce(string name)
    {
        var request = Prepare(name);
        var before = Fortune();
        var (replies, more) = (Send(request), Send(request));
        // The second click is turned down at once with null while the first is still waiting, and
        // no alert tells of it.
        Assert.Equal([null], more);
        _rich.World.StepUntil(() => replies.Count > 0, "it was answered");
        // With the answer received nothing is pending any more, so this break must neither add a
        // second reply nor raise an alert.
        _rich.World.Network.Break();
        Assert.NotNull(replies.Single());
        Assert.NotEmpty(Paid(before, Fortune()));
        Assert.Empty(Told());
    }

    /// <summary>Before the second try, or after it. After a minute that is no second try any more.</summary>
    [Theory]
    [InlineData(0, 1), InlineData(10, 1), InlineData(90, 2)]
    public void ASecondTryGetsTheLateAnswerToTheFirst(int pause, int paid)
    {
        var request = Prepare(nameof(BuyMegaphone));
        var before = Fortune();
        _rich.World.Network.Delay = 8; // there, and again on the way back
        var replies = Send(request);
        // The answer needs 8 + 8 = 16 seconds, and the player gives up before that. The server got
        // the request after 8 seconds, so the price is taken although the reply is null.
        _rich.World.StepUntil(() => replies.Count > 0, "the player has waited long enough", seconds: 16);
        Assert.Equal([NoAnswer], Told());
        _rich.World.Network.Delay = 0.03;
        _rich.Player.Host.StepSeconds(pause);

        var more = Send(request);
        _rich.World.StepUntil(() => more.Count > 0, "the answer came");
        Assert.Equal([null], replies);
        Assert.NotNull(more.Single());
        // One entry alone may have fallen: by 500 if the second try was matched with the first, by
        // 1000 if it counted as a new purchase.
        Assert.Equal([paid * MegaphonePrice], Paid(before, Fortune()).Values);
    }

    /// <summary>Before the second try, or after it.</summary>
    [Theory, InlineData(0), InlineData(10)]
    public void WhatWasMadeWithoutAnAnswerIsNotMadeTwice(int pause)
    {
        var request = new CreateCustomMap { name = "Attic" };
        // Made before the delay is set, only to learn which id came last.
        var last = _rich.Player.Ask<CreateCustomMap.Result>(_rich.Player.World, new CreateCustomMap { name = "Cellar" }).mapID;
        _rich.World.Network.Delay = 8; // there, and again on the way back
        var replies = Send(request);
        _rich.World.StepUntil(() => replies.Count > 0, "the player has waited long enough", seconds: 16);
        _rich.Player.Host.StepSeconds(pause);

        var more = Send(request);
        _rich.World.StepUntil(() => more.Count > 0, "the answer came");
        // The first try already made "Attic" as last + 1. A second map would have got a higher id.
        Assert.Equal(last + 1, more.Single()!.Get<CreateCustomMap.Result>()!.mapID);
    }

    private Message Prepare(string name)
    {
        Assert.True(Purchases.Any(entry => entry.Key.Name == name), $"{name} needs a line in the table above.");
        var steps = Purchases.First(entry => entry.Key.Name == name).Value;
        // Ask waits for each answer, so a clan exists, for example, before the request that
        // renames it is sent.
        foreach (var step in steps[..^1])
            _rich.Player.Ask<Packet>(_rich.Player.World, step);
        return steps[^1];
    }

    /// <summary>
    /// The list is returned at once and grows later, while the test steps time. An empty list means
    /// no reply yet, a null in it that the request ended without an answer.
    /// </summary>
    private List<Packet?> Send(Message request)
    {
        var replies = new List<Packet?>();
        using var _ = _rich.Player.Host.Host.Enter();
        _rich.Player.World.SendPacket(request, replies.Add);
        return replies;
    }

    /// <summary>
    /// Reading empties the list, so each check sees only the alerts since the one before.
    /// </summary>
    private string[] Told()
    {
        var told = _front.Alerts.ToArray();
        _front.Alerts.Clear();
        return told;
    }

    /// <summary>All that the server has kept for the player and that can be a price.</summary>
    private Dictionary<string, long> Fortune()
    {
        var record = _rich.Return();
        var fortune = record.currencies.ToDictionary(static entry => $"currency {entry.type}", static entry => entry.amount);
        (fortune["gold"], fortune["traits"]) = (record.player!.@private!.gameMoney, record.player.@private.traitMoney);
        // Items are keyed by their own id, not by kind, so one that is used up vanishes from the
        // dictionary and a new one adds a key.
        foreach (var item in record.player.privateBag!.items)
            fortune[$"item {item.id}"] = item.count;
        return fortune;
    }

    /// <summary>
    /// Keeps only what has fallen, and by how much: 8 pieces that became 5 give 3, and an entry
    /// that is gone counts as 0 now. Whatever was gained is left out.
    /// </summary>
    private static Dictionary<string, long> Paid(Dictionary<string, long> before, Dictionary<string, long> after) =>
        before
            .Where(entry => after.GetValueOrDefault(entry.Key) < entry.Value)
            .ToDictionary(static entry => entry.Key, entry => entry.Value - after.GetValueOrDefault(entry.Key));
}
