/*
 * Checks the chance lines that GachaRates derives from an item, once against many bought draws and
 * otherwise against small hand-made rows whose shares can be worked out on paper. Open supplies a
 * world with reloaded resource tables, which the item names come from. Read turns the lines into
 * text, while ReadChances turns those of a real capsule into numbers by item ID and closes its
 * world before the player who draws is created.
 */
using System.Globalization;
using Hubbub.Game.Tests.Core;
using Hubbub.Game.Tests.Network;
using network;

namespace Hubbub.Game.Tests.Shop;

public class GachaRatesTests
{
    /// <summary>
    /// IDs of rows in the resource tables; the expected texts contain the names of those rows, such
    /// as Sunday Cap for 51007.
    /// </summary>
    private const int FriendCapsule = 7001,
        Cap = 51007,
        Cone = 51004,
        Soup = 33000;

    [Fact]
    public void CapsulesKeepToTheChancesThatPlayersRead()
    {
        // With 2000 turns the standard deviation of a share is at most about 1.1 points, so the
        // tolerance of 5 below is over four deviations wide and chance alone hardly ever fails the
        // test.
        const int turns = 2000;
        var published = ReadChances();
        // The shares are parsed from rounded text, so their sum may miss 100 slightly.
        Assert.Equal(100, published.Values.Sum(), 0.1);

        using var rich = new RichPlayer();
        var drawn = new Dictionary<int, int>();
        for (var i = 0; i < turns / 10; i++)
            foreach (var item in rich.Ask<BuyCashItem.Result>(new BuyCashItem { itemID = FriendCapsule, cnt = 10 }).addItems)
                drawn[item.dataID] = drawn.GetValueOrDefault(item.dataID) + 1;
        // Each turn has to give exactly one item, or the shares below would be divided by the
        // wrong number.
        Assert.Equal(turns, drawn.Values.Sum());
        // An item that was never drawn counts as 0 percent instead of being left out.
        Assert.All(published, line => Assert.Equal(line.Value, 100.0 * drawn.GetValueOrDefault(line.Key) / turns, 5.0));
    }

    [Fact]
    public void AShareIsThatInTheGroupTimesThatOfTheGroup()
    {
        using var game = Open();
        // The percents inside a group are weights: 1 and 3 add up to 4, so the cone gets 70 × 1/4
        // = 17.5 and the soup 70 × 3/4 = 52.5. The totals cover only items with a time, so the
        // soup is in none.
        ResourceItem.AddItemGroup[] groups =
        [
            new() { percent = 30, addItems = [new() { id = Cap, days = 7 }] },
            new()
            {
                percent = 70,
                addItems =
                [
                    new()
                    {
                        id = Cone,
                        days = 7,
                        percent = 1,
                    },
                    new()
                    {
                        id = Soup,
                        count = 2,
                        percent = 3,
                    },
                    new() { id = Cap, percent = 0 },
                ],
            },
        ];
        // The cap of the second group has its line in the first one.
        Assert.Equal(
            [
                "Total: 7-day (30%)",
                "Sunday Cap: 7-day (30%)",
                "Total: 7-day (17.5%)",
                "Traffic Cone: 7-day (17.5%)",
                "Grandma’s Soup: ×2 (52.5%)",
            ],
            Read(groups, [])
        );
    }

    /// <summary>
    /// A row without a percent weighs 100 here, so the weights 100, 50 and 50 give 50, 25 and 25
    /// percent. The two cap rows share one line. A set hands out everything, so it shows neither
    /// chances nor a total.
    /// </summary>
    [Theory]
    [InlineData(
        ResourceItem.Type.GACHA,
        "Total: 7-day (50%), Permanent (25%)",
        "Sunday Cap: 7-day (50%), Permanent (25%)",
        "Grandma’s Soup: ×3 (25%)"
    )]
    [InlineData(ResourceItem.Type.SET, "Sunday Cap: 7-day, Permanent", "Grandma’s Soup: ×3")]
    public void WithoutGroupsTheTimesAreSummedUp(ResourceItem.Type type, params string[] lines)
    {
        using var game = Open();
        Assert.Equal(
            lines,
            Read(
                [],
                [
                    new() { id = Cap, days = 7 },
                    new() { id = Cap, percent = 50 },
                    new()
                    {
                        id = Soup,
                        count = 3,
                        percent = 50,
                    },
                ],
                type
            )
        );
    }

    private static string[] Read(
        ResourceItem.AddItemGroup[] groups,
        ResourceItem.AddItem[] items,
        ResourceItem.Type type = ResourceItem.Type.GACHA
    ) =>
        [
            .. GachaRates
                .Of(
                    new ResourceItem
                    {
                        type = type,
                        addItems = items,
                        addItemGroups = groups,
                    }
                )
                .Select(line => $"{line.Name}: {line.Details}"),
        ];

    private static GameWorld Open()
    {
        var game = new GameWorld();
        ResourceManager.Get().Reload();
        return game;
    }

    /// <summary>
    /// ToDictionary throws on a repeated key, so the capsule's lines must each name a different
    /// item.
    /// </summary>
    private static Dictionary<int, double> ReadChances()
    {
        using var game = Open();
        return GachaRates.Of(ResourceItem.Get(FriendCapsule)!).ToDictionary(line => line.Item!.id, line => Percent(line.Details));
    }

    /// <summary>From "Good ones - Permanent (6.25%)".</summary>
    private static double Percent(string details) =>
        double.Parse(details[(details.LastIndexOf('(') + 1)..details.LastIndexOf('%')], CultureInfo.InvariantCulture);
}
