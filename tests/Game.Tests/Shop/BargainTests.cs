/*
 * Buys each of the receipt's goods with two values for days, up to three times each, and compares
 * the player's record before and after to find purchases that succeeded but brought nothing.
 */
using Hubbub.Game.Tests.Network;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Shop;

/// <summary>The whole shop is bought up, each thing as often as it can be had.</summary>
public sealed class BargainTests : IDisposable
{
    private const int MaxPurchases = 3;

    private readonly RichPlayer _rich = new();

    public void Dispose() => _rich.Dispose();

    [Fact]
    public void NobodyPaysForNothing()
    {
        var (bought, inVain) = (0, new HashSet<(int Item, int Days)>());
        foreach (var item in Receipt.Goods)
        foreach (var days in (int[])[-1, 7])
            for (var times = 0; times < MaxPurchases; times++)
            {
                // Encoded at once, so that the purchase cannot change the state it is compared
                // with.
                var before = networkSerializer.Encode(_rich.Return());
                var request = new BuyCashItem
                {
                    itemID = item,
                    cnt = 1,
                    days = days,
                    adUnitID = -1,
                };
                // A refusal ends the repeats of this item and days only.
                if (_rich.Ask<BuyCashItem.Result>(request).status != StatusCode.SUCCESS)
                    break;
                bought++;
                if (!Receipt.HasGained(before, _rich.Return()))
                    inVain.Add((item, days));
            }
        // The lower bound keeps the test from passing when the shop refuses nearly everything.
        Assert.True(bought > 100 && inVain.Count == 0, $"{bought} were bought, in vain {string.Join(", ", inVain)}");
    }
}
