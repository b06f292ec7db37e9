/*
 * Sends the server requests that it must refuse, and checks that the account is the same after a
 * restart as before. Each test has a TestWorld that keeps its data in a temporary folder, signs a
 * player in and holds on to that first LoginResult. SignInAgain then restarts the server and reads
 * the same account once more, so the comparison is made with what was stored and not with what was
 * in memory.
 */
using Hubbub.Game.Tests.Content;
using Hubbub.Game.Tests.Network;
using network;

namespace Hubbub.Game.Tests.Inventory;

/// <summary>What the server makes of requests that no screen would send, and what it keeps.</summary>
public sealed class GoodsTests : IDisposable
{
    private const int Pip = 100,
        Cap = 51007,
        Cone = 51004,
        Specs = 52001,
        ButtonPin = 4811,
        CorkPin = 4801,
        DyeTicket = 58000;
    private const int Feed = 1,
        Dye = 3,
        PutPinOn = 4,
        MergePins = 6,
        Promote = 7;

    private readonly string _folder = Directory.CreateTempSubdirectory("goods").FullName;
    private readonly TestWorld _world;

    public GoodsTests() => _world = new TestWorld(_folder);

    public void Dispose()
    {
        // The world goes first, since it works in the folder that is deleted next.
        _world.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Theory]
    [InlineData(Feed, Cap, Pip)] // of another family
    [InlineData(Feed, Cap, Cap)]
    [InlineData(Feed, Cap)]
    [InlineData(Dye, Cone)] // it comes in one colour only
    [InlineData(Dye, Specs)] // and these are too young
    [InlineData(PutPinOn, Cap, ButtonPin)]
    [InlineData(PutPinOn, Pip, Cone)]
    [InlineData(MergePins, ButtonPin, ButtonPin, ButtonPin)] // the same one three times
    [InlineData(MergePins, ButtonPin, CorkPin)]
    [InlineData(Promote, Cone, Cone)]
    [InlineData(99, Cap)]
    public void WhatCannotBeDoneChangesNothing(int type, int item, params int[] materials)
    {
        var player = _world.Join();
        var signedIn = player.SignIn();
        // Find gives the first entry of a dataID, so naming ButtonPin three times sends one id
        // three times, and Cap with Cap feeds the hat to itself.
        var request = new UpgradeItem { id = Find(signedIn, item).id, type = type };
        request.materialIDs.AddRange(materials.Select(dataID => Find(signedIn, dataID).id));
        Assert.True(player.Ask<UpgradeItem.Result>(player.World, request).status < 0);

        var locked = Find(signedIn, Cone).id;
        player.Ask<UseCashItem.Result>(player.World, new UseCashItem { itemID = Find(signedIn, Pip).id, param2 = 1 }); // nobody goes without a costume
        // This packet is sent without waiting for an answer. The sale follows it, so the cone is
        // already locked when the server looks at the sale.
        using (player.Host.Host.Enter())
            player.World.SendPacket(new LockCashItem { itemID = locked, locked = true });
        var sale = new SellItem();
        // One of the two could be sold. The locked one must stop the whole sale, or the specs
        // would be missing below.
        sale.materialIDs.AddRange([Find(signedIn, Specs).id, locked]);
        Assert.True(player.Ask<SellItem.Result>(player.World, sale).status < 0);

        var now = SignInAgain(signedIn);
        // The lock is the one change that was meant to succeed, so it is taken out of both texts
        // before they are compared.
        Assert.Equal(Describe(signedIn).Replace("locked ", ""), Describe(now).Replace("locked ", ""));
    }

    /// <summary>No shop has Pip again.</summary>
    [Fact]
    public void WhoChangesCostumeCannotSellTheFirstOneByMistake()
    {
        const int Bao = 101;
        var player = _world.Join();
        var signedIn = player.SignIn();
        var bought = player.Ask<BuyCashItem.Result>(player.World, new BuyCashItem { itemID = Bao }).addItems.Single();
        // Putting on the second costume takes the first one off. The refusal below therefore
        // cannot come from Pip being worn.
        Assert.Equal(0, player.Ask<UseCashItem.Result>(player.World, new UseCashItem { itemID = bought.id }).status);
        var sale = new SellItem();
        sale.materialIDs.Add(Find(signedIn, Pip).id);
        Assert.True(player.Ask<SellItem.Result>(player.World, sale).status < 0);
    }

    [Fact]
    public void WhatIsWornAndOwnedOutlivesTheServer()
    {
        var player = _world.Join();
        var signedIn = player.SignIn();
        var cap = Find(signedIn, Cap).id;
        player.Ask<UseCashItem.Result>(player.World, new UseCashItem { itemID = cap });
        player.Ask<UpgradeItem.Result>(player.World, new UpgradeItem { id = cap, type = Dye });
        player.Ask<BuyCashItem.Result>(player.World, new BuyCashItem { itemID = Cone });

        var now = SignInAgain(signedIn);
        Assert.Equal(cap, now.player!.clothes!.hat!.id);
        Assert.NotEqual(0u, now.player.clothes.hat.color1);
        // Dyeing has used one ticket, and 2700 is the gold that remains after the requests above.
        Assert.Equal((Find(signedIn, DyeTicket).count - 1, 2700), (Find(now, DyeTicket).count, now.player.@private!.gameMoney));
        // Cones do not stack: each has its own entry, so a purchase shows in the number of entries
        // and not in a count.
        Assert.Equal(Count(signedIn) + 1, Count(now));

        static int Count(LoginResult account) => account.player!.privateBag!.items.Count(item => item.dataID == Cone);
    }

    private LoginResult SignInAgain(LoginResult signedIn)
    {
        _world.RestartServer();
        return _world.Join().SignIn(signedIn.snsID);
    }

    /// <summary>
    /// Gives null when there is no such entry, and the caller then fails at its first use of it.
    /// </summary>
    private static TItem Find(LoginResult account, int dataID) => account.player!.privateBag!.items.Find(item => item.dataID == dataID)!;

    /// <summary>
    /// Writes one line for each entry, in the order of the bag, and the gold at the end. A test
    /// notices only changes in the values listed here; what the player wears is not among them.
    /// </summary>
    private static string Describe(LoginResult account) =>
        string.Join(
            '\n',
            account.player!.privateBag!.items.Select(item =>
                $"{item.id} {(item.locked ? "locked " : "")}{item.dataID} {item.count} {item.level} {item.exp} {item.color1} {item.badge_hat}"
            )
        ) + account.player.@private!.gameMoney;
}
