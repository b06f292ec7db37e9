/*
 * Checks what the signed-in player's bag, wallet, clothes and achievements answer, and how updates
 * change them. The constructor loads a small item table, signs in with a prepared LoginResult and
 * then empties the list of heard events, so each test starts from the same player and hears just
 * what it causes itself. Server updates are imitated by Take, which hands a packet to
 * WorldClient's listeners without a network. Dispose releases the data world.
 */
using Hubbub.Game.Tests.Core;
using Hubbub.Game.Tests.Data;
using network;

namespace Hubbub.Game.Tests.Session;

public sealed class MyPlayerTests : IDisposable
{
    private const int Hat = 100,
        Bread = 101,
        Soup = 102,
        Hour = 3600;

    private readonly DataWorld _data = new();
    /// <summary>
    /// Event names in the order they were dispatched; one test compares the whole list, so an extra
    /// or missing event fails it.
    /// </summary>
    private readonly List<string> _heard = [];
    /// <summary>
    /// Server time at setup, in seconds. Expiry times are set an hour to either side of it, far
    /// enough that the test's own running time doesn't matter.
    /// </summary>
    private readonly uint _now;

    public MyPlayerTests()
    {
        _data
            .Table(
                "Items",
                """
                <Item ID="100"><Type>HAT</Type></Item>
                <Item ID="7"><Type>CURRENCY</Type><CurrencyType>RED_SOUL</CurrencyType></Item>
                <Item ID="200"><Type>WEAPON</Type><Category>1</Category></Item>
                """
            )
            .Load();
        GameManager.Get().AddListener(new Listener(e => _heard.Add($"{e.type}")));
        _now = (uint)WorldClient.Get().serverTime;
        GameManager
            .Get()
            .HandleLoginResult(
                new LoginResult
                {
                    snsID = "me",
                    player = new TPlayer
                    {
                        id = 5,
                        @private = new TPlayerPrivate { gameMoney = 3_000_000_000 },
                        clothes = new TUnitClothes
                        {
                            hat = new TItem
                            {
                                id = 1,
                                dataID = Hat,
                                options =
                                {
                                    new TItemOption { statID = 17, value = 0.5f },
                                },
                            },
                        },
                        privateBag = new TPlayerPrivateBag
                        {
                            items =
                            {
                                new TItem
                                {
                                    // The order of these entries matters. The bread with count 0
                                    // stands before the bread with count 4, which shows whether a
                                    // lookup stops at the first match or passes over empty
                                    // entries. The soup ran out an hour ago although two are left.
                                    id = 1,
                                    dataID = Hat,
                                    count = 1,
                                },
                                new TItem
                                {
                                    id = 2,
                                    dataID = Bread,
                                    count = 0,
                                },
                                new TItem
                                {
                                    id = 3,
                                    dataID = Bread,
                                    count = 4,
                                    untilAt = _now + Hour,
                                },
                                new TItem
                                {
                                    id = 4,
                                    dataID = Soup,
                                    count = 2,
                                    untilAt = _now - Hour,
                                },
                                new TItem
                                {
                                    id = 6,
                                    dataID = ItemIDs.STONE,
                                    count = 1,
                                },
                            },
                        },
                    },
                    currencies =
                    {
                        new TCurrency { type = 1, amount = 50 },
                    },
                }
            );
        // Signing in dispatches events of its own, which would otherwise stand at the front of the
        // list.
        _heard.Clear();
    }

    /// <summary>
    /// Asks for the player anew at each use, so no test holds on to an instance from before the
    /// sign-in.
    /// </summary>
    private static MyPlayer Me => MyPlayer.Get()!;

    public void Dispose() => _data.Dispose();

    [Fact]
    public void TheBagAnswersByTheFirstEntryThatFits()
    {
        // Without the count check the empty bread 2 is found first; with it the search goes on to
        // bread 3. Bread 2 has no untilAt and still passes the expiry check.
        Assert.Equal((2, 3), (Me.GetItemByDataID(Bread, true, false)!.id, Me.GetItemByDataID(Bread, true, true)!.id));
        // GetItemCountByDataID reads the first matching entry, which is empty, while CountItems
        // reaches the 4 in the second.
        Assert.Equal((0, 4), (Me.GetItemCountByDataID(Bread, false, false), Me.CountItems(Bread)));
        Assert.Null(Me.GetItemByDataID(Soup, checkUntilAt: true, checkCount: true));
        // HasItem with true refuses the expired soup and also the hat, which has no untilAt at
        // all. This differs from GetItemByDataID, which accepts an entry without one.
        Assert.Equal((true, false, false), (Me.HasItem(Soup, false), Me.HasItem(Soup, true), Me.HasItem(Hat, true)));
        // The 0.5 comes from the worn hat, since the hat in the bag carries no options.
        Assert.Equal((true, false, 0.5f), (Me.IsEquippedByDataID(Hat), Me.IsEquippedByDataID(Bread), Me.GetOptionData(17)));
        Assert.Equal(
            (int.MaxValue, 50, 0), // a balance too large for the question counts as the largest answer
            (
                Me.GetItemCountByDataID(ItemIDs.COIN, false, false),
                Me.GetItemCountByDataID(ItemIDs.RED_SOUL, false, false),
                Me.GetItemCountByDataID(ItemIDs.RUBY, false, false)
            )
        );
        // The wallet itself gives the full 3,000,000,000. Item 7 leads to the 50 through its
        // CurrencyType in the table, and the hat, being no currency, gives 0.
        Assert.Equal(
            (3_000_000_000, 50, 0),
            (Me.wallet.GetAmountByItemID(ItemIDs.COIN), Me.wallet.GetAmountByItemID(7), Me.wallet.GetAmountByItemID(Hat))
        );
        Assert.Equal(1, Me.maxWeaponLevel);
    }

    /// <summary>
    /// The bag holds one hat, so using two is refused and takes nothing. Using one stone succeeds
    /// but leaves the stone there, and an item that is not in the bag fails with a count of 0.
    /// </summary>
    [Theory]
    [InlineData(Hat, 1, true, 0)]
    [InlineData(Hat, 2, false, 1)]
    [InlineData(Hat, -1, false, 1)] // would be a present
    [InlineData(ItemIDs.STONE, 1, true, 1)]
    [InlineData(999, 1, false, 0)]
    public void ItemsAreUsedUpUnlessTheyAreStones(int dataID, int count, bool works, int left)
    {
        Assert.Equal(works, Me.UseItemByDataID(dataID, count, sendSync: false, checkUntilAt: true));
        Assert.Equal(left, Me.GetItemCountByDataID(dataID, false, false));
    }

    [Fact]
    public void UpdatesReplaceWhatTheyCarryAndTellTheScreens()
    {
        // Entries are matched by id and not by dataID: soup 9 is added at the end although soup 4
        // is there, while hat 1 is replaced at its place in front.
        Take(
            new CashItemUpdated
            {
                titem = new TItem
                {
                    id = 9,
                    dataID = Soup,
                    count = 7,
                },
            }
        );
        Take(
            new CashItemUpdated
            {
                titem = new TItem
                {
                    id = 1,
                    dataID = Hat,
                    count = 3,
                },
            }
        );
        Assert.Equal((9, 3), (Me.bag[^1].id, Me.bag[0].count));

        // This record has a public part and nothing else, so the gold and the six bag entries have
        // to survive the assignment.
        Me.tplayer = new TPlayer
        {
            id = 5,
            @public = new TPlayerPublic { name = "Pip" },
        };
        Assert.Equal(("Pip", 3_000_000_000, 6), (Me.@public.name, Me.wallet.gold, Me.bag.Count));

        // State 0 adds the achievement, 100 replaces it under the same id and -1 removes it. The
        // second -1 finds nothing to remove, yet it is announced like the others, hence four
        // events below.
        foreach (var (state, count) in new[] { (0, 1), (100, 1), (-1, 0), (-1, 0) })
        {
            Take(
                new AchievementUpdated
                {
                    achievement = new TAchievement { id = 4, state = state },
                }
            );
            Assert.Equal(count, Me.achievements.Count);
        }
        Me.wallet.UpdateCurrency(new TCurrency { type = 1, amount = 60 });
        // The second argument counts hundred-millionths: 1 + 50,000,000 / 100,000,000 = 1.5.
        Me.wallet.UpdateSuperSoul(1, 50_000_000);
        Assert.Equal((60, 1.5m), (Me.wallet.redSoul, Me.wallet.superSoul));
        Assert.Equal(
            [
                .. Enumerable.Repeat("MY_PLAYER_UPDATED", 3),
                .. Enumerable.Repeat("MY_ACHIEVEMENT_UPDATED", 4),
                "CURRENCY_UPDATED",
                "SUPER_SOUL_UPDATED",
            ],
            _heard
        );
    }

    /// <summary>
    /// The listeners run before this returns, so callers can assert straight away.
    /// </summary>
    private static void Take(Message message) => WorldClient.Get().DispatchEvent(GameEventType.SOCKET_GOT_PACKET, Packet.For(message, 0));
}
