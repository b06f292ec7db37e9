/*
 * Drives the server through a RichPlayer whose bag is filled beforehand, and checks crafting, the
 * craft shop, weapon upgrades, traits and the wheel. Ask sends a request and brings its result,
 * where status 0 is success and a negative one a refusal. Small helpers wrap these requests so
 * that a test reads as a list of moves. Count calls Return before it looks into the bag, while
 * Item reads the Record as it stands, so a test calls Return or Sleep before it trusts Item. Each
 * test has its own player, and its numbers follow from the bag given to the constructor.
 */
using Hubbub.Game.Tests.Network;
using network;

namespace Hubbub.Game.Tests.Inventory;

/// <summary>What the workbench, the craft shop and the teachers of traits take and give.</summary>
public sealed class CraftingServerTests : IDisposable
{
    private const int Button = 61001,
        Spring = 61002,
        Wrench = 32000,
        Swatter = 32007,
        SwatterRecipe = 62011,
        ChickenRecipe = 62023;
    private const int InfectionLine = 82000,
        HeadStart = 82001,
        WideThrow = 82002,
        LateTrait = 82006,
        EscapeTrait = 82102;

    /// <summary>
    /// The pairs are dataID and count. The tests calculate from these numbers: a swatter takes two
    /// buttons and one spring, so eight buttons are enough for exactly four of them.
    /// </summary>
    private readonly RichPlayer _rich = new((Button, 8), (Spring, 8), (Swatter, 3), (InfectionLine, 250), (61004, 6), (61005, 2));

    public void Dispose() => _rich.Dispose();

    [Fact]
    public void AThingTakesItsMaterialsAPlaceAndItsTime()
    {
        Assert.True(Start(Swatter) < 0); // which is no recipe
        Assert.Equal(0, Start(SwatterRecipe));
        Assert.Equal((6, 7), (Count(Button), Count(Spring)));
        // Slot 0 is not finished yet, slot 1 has no work in it, and 99 is no slot at all.
        Assert.True(Take(0).status < 0);
        Assert.True(Take(1).status < 0);
        Assert.True(Take(99).status < 0);

        // The restart comes before the waiting, so the work must have been kept outside the
        // running server to be finished afterwards.
        _rich.World.RestartServer();
        _rich.Sleep(1);
        Assert.Equal([Swatter], Take(0).addItems.Select(item => item.dataID));
        Assert.Equal(4, Count(Swatter));
        Assert.True(Take(0).status < 0);

        // Six buttons are left and each start takes two, so these three use up both the slots and
        // the buttons.
        Assert.Equal([0, 0, 0], new[] { Start(SwatterRecipe), Start(SwatterRecipe), Start(SwatterRecipe) });
        Assert.True(Start(ChickenRecipe) < 0); // no place is left
        _rich.Sleep(1);
        // Emptying a slot first makes sure that the next refusal is about the materials and not
        // about the places.
        Take(1);
        Assert.Equal(StatusCode.NOT_ENOUGH_ITEM, Start(SwatterRecipe)); // no button is left
    }

    [Fact]
    public void NobodyWorksForTheLoanOfWhatIsOwned()
    {
        const int confetti = 54002,
            confettiRecipe = 62005;
        Assert.Equal(0, _rich.Ask<BuyCashItem.Result>(new BuyCashItem { itemID = confetti }).status);
        Assert.Equal(StatusCode.CANNOT_DO_NOW, Start(confettiRecipe));
    }

    [Fact]
    public void WhatEndsWhileThePlayerIsThereIsToldAgain()
    {
        const int rockets = 53007;
        Start(ChickenRecipe);
        Assert.Equal(ItemIDs.CRAFT_SLOT_1, NextToEnd(hours: 2));
        _rich.Ask<BuyCashItem.Result>(new BuyCashItem { itemID = rockets, days = 7 });
        Assert.Equal(rockets, NextToEnd(hours: 7 * 24));

        // Moves the clock to thirty seconds before the end, then lets three pass and throws away
        // what was sent until then. The end falls into the next forty seconds, so the
        // CashItemUpdated that arrives belongs to the thing that ended. For two hours the jump is
        // 7200 - 30 = 7170 seconds.
        int NextToEnd(int hours)
        {
            _rich.World.Calendar.Advance(hours * 3600 - 30);
            _rich.Player.Host.StepSeconds(3); // the craft shop has new goods
            _rich.Player.Packets.Clear();
            _rich.Player.Host.StepSeconds(40);
            return _rich.Player.Await<CashItemUpdated>().titem!.dataID;
        }
    }

    [Fact]
    public void WhoCannotWaitPaysForEveryFiveMinutes()
    {
        Start(ChickenRecipe);
        var now = _rich.Ask<GetCraftReward.Result>(new GetCraftReward { slot = 0, buyNow = true });
        Assert.Equal([32012], now.addItems.Select(item => item.dataID));
        // Two hours are 24 times five minutes. As a moment has passed, only 23 whole ones remain,
        // at three souls each: 69 souls.
        Assert.Equal(RichPlayer.Souls - 3 * 23, _rich.Return().currencies[0].amount); // of two hours a moment has passed
    }

    [Fact]
    public void TheCraftShopSellsEachThingOnceAndComesBack()
    {
        // In a shop entry param1 is the dataID of the goods, param2 how many are given and param3
        // the price, whose sign does not count here.
        var offer = Item(ItemIDs.CRAFT_SHOP_ITEM_1);
        var before = Count(offer.param1);
        var (gold, souls) = (_rich.Record.player!.@private!.gameMoney, _rich.Record.currencies[0].amount);
        Assert.Equal(0, Buy());
        Assert.Equal(StatusCode.ITEM_HAS_ALREADY_BEEN_SOLD, Buy());
        var now = _rich.Return();
        Assert.Equal(before + offer.param2, Count(offer.param1));
        // The price may be in gold or in souls. Adding what is missing from both purses checks the
        // amount without asking which one was used.
        Assert.Equal(Math.Abs(offer.param3), gold - now.player!.@private!.gameMoney + souls - now.currencies[0].amount);

        // Showing other goods works three times and then no more. It also puts slot 0 on sale
        // again, which is why the next Buy succeeds.
        Assert.Equal([0, 0, 0], new[] { ShowOthers(), ShowOthers(), ShowOthers() });
        Assert.True(ShowOthers() < 0);
        Assert.Equal(0, Buy());
        _rich.Sleep(1);
        // After the sleep param1 is back at 3, and the slot that was just sold can be bought
        // again.
        Assert.Equal((3, 0), (Item(ItemIDs.CRAFT_SHOP).param1, Buy()));

        int Buy() => _rich.Ask<BuyCraftShopItem.Result>(new BuyCraftShopItem { slot = 0 }).status;
        int ShowOthers() => _rich.Ask<ResetCraftShop.Result>(new ResetCraftShop()).status;
    }

    [Fact]
    public void AWeaponEatsItsCopiesAndStays()
    {
        Assert.Equal(0, Upgrade(Swatter));
        _rich.Return();
        // The three copies are gone, but the entry stays in the bag with a count of 0 and carries
        // the level. The code below can therefore still put the weapon on by its id.
        Assert.Equal((2, 0), (Item(Swatter).level, Item(Swatter).count));
        Assert.Equal(StatusCode.NOT_ENOUGH_WEAPON_ITEM, Upgrade(Swatter)); // the player has no story points either
        Assert.True(Upgrade(Button) < 0);
        Assert.Equal(0, _rich.Ask<UseCashItem.Result>(new UseCashItem { itemID = Item(Swatter).id }).status);
        Assert.Equal(2, _rich.Return().player!.clothes!.weapon!.level);
    }

    [Fact]
    public void TraitsAreLearnedWornAndForgotten()
    {
        Assert.True(Wear(HeadStart, 0) < 0); // not learned
        Assert.True(Learn(LateTrait) < 0); // not experienced enough
        Assert.True(Learn(EscapeTrait) < 0); // in another mode
        Assert.True(Learn(Button) < 0);
        Assert.Equal((0, 0), (Learn(HeadStart), Learn(WideThrow)));
        Assert.True(Learn(HeadStart) < 0); // once is enough
        // A trait is worn in one place only. The third call moves HeadStart from place 0 to place
        // 1, where it replaces WideThrow and leaves place 0 empty.
        Assert.Equal((0, 0, 0), (Wear(HeadStart, 0), Wear(WideThrow, 1), Wear(HeadStart, 1)));
        Assert.True(Wear(WideThrow, 2) < 0); // there are two places
        Assert.True(Wear(HeadStart, 1) < 0); // it is there

        var points = _rich.Return().player!.@private!.traitMoney;
        // The line's own entry holds what is worn: param1 is place 0 and param2 is place 1. The
        // two traits have cost three points together.
        Assert.Equal((RichPlayer.TraitPoints - 3, 0, HeadStart), (points, Item(InfectionLine).param1, Item(InfectionLine).param2));
        Assert.Equal(0, Reset());
        points = _rich.Return().player!.@private!.traitMoney;
        // The reset gives all three points back and empties the places, but the 250 of the line
        // itself remain.
        Assert.Equal((RichPlayer.TraitPoints, 0, 250), (points, Item(InfectionLine).param2, Count(InfectionLine)));
        Assert.Null(Item(HeadStart)); // an entry without a count would still be a learned trait
        Assert.True(Reset() < 0); // nothing is left

        int Learn(int trait) => _rich.Ask<LearnTrait.Result>(new LearnTrait { itemID = trait }).status;
        int Reset() => _rich.Ask<BuyResetTraits.Result>(new BuyResetTraits { mode = 1 }).status;
        int Wear(int trait, int slot) => _rich.Ask<EquipTrait.Result>(new EquipTrait { itemID = trait, slot = slot }).status;
    }

    [Fact]
    public void TheWheelCostsMoreEachTimeAndStopsAtWhatThePlayerIsOldEnoughFor()
    {
        // Seven kinds with eleven steps each make 77 turns. Whatever the order in which they are
        // won, each kind must come up exactly eleven times, so a full one is not drawn again.
        // Sorting lines the ids up with the expected range.
        var won = Enumerable.Range(0, 77).Select(_ => _rich.Ask<SetPveTrait.Result>(new SetPveTrait { trait = 1 }).traitresult).ToArray();
        Assert.Equal(
            Enumerable.Range(ItemIDs.PVE_ATTACKUP, 7).Select(id => (id, 11)),
            won.Order().CountBy(id => id).Select(entry => (entry.Key, entry.Value))
        );
        Assert.Equal(StatusCode.NOT_BUY_PVE_TRAIT, _rich.Ask<SetPveTrait.Result>(new SetPveTrait { trait = 1 }).status);
        _rich.Return();
        Assert.Equal((77, 11), (Count(ItemIDs.PVE_TRAITS_COUNT), Item(ItemIDs.PVE_EVASION).level));
        // The price rises from turn to turn, so only the sum of all 77 is compared. The refused
        // turn before this must have cost nothing.
        Assert.Equal(127300, RichPlayer.Gold - _rich.Record.player!.@private!.gameMoney);
    }

    private int Start(int recipe) => _rich.Ask<StartCraft.Result>(new StartCraft { itemID = recipe }).status;

    private GetCraftReward.Result Take(int slot) => _rich.Ask<GetCraftReward.Result>(new GetCraftReward { slot = slot });

    private int Upgrade(int item) => _rich.Ask<UpgradeItem.Result>(new UpgradeItem { id = Item(item).id }).status;

    /// <summary>
    /// A missing entry and an entry with a count of 0 both give 0 here. Use Item where the
    /// difference matters.
    /// </summary>
    private int Count(int dataID) => _rich.Return().player!.privateBag!.items.Find(item => item.dataID == dataID)?.count ?? 0;

    private TItem Item(int dataID) => _rich.Record.player!.privateBag!.items.Find(item => item.dataID == dataID)!;
}
