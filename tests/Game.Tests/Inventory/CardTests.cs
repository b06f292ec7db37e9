/*
 * Tests item cards, dyed sprites and the sorting of the bag with hand-made records, without
 * signing in. The game world supplies a scene for the cards, and the item table has to be loaded
 * before a record can find its name, icon or kind. The results are flattened to short strings, so
 * that one comparison covers several parts of a card or a whole order.
 */
using Hubbub.Game.Tests.Core;
using network;

namespace Hubbub.Game.Tests.Inventory;

public sealed class CardTests : IDisposable
{
    private const int Cone = 51004,
        Cake = 51006,
        Lost = 61001,
        Coin = -1,
        Nothing = 4;

    private readonly GameWorld _world = new();

    /// <summary>
    /// Runs after the world has been created by the field above, which it needs.
    /// </summary>
    public CardTests() => ResourceManager.Get().Reload();

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// The rows differ in what the kind of item shows: gear has stars and a padlock but hides its
    /// count of 7, other things show the count, and an unknown ID shows nothing.
    /// </summary>
    [Theory]
    [InlineData(Cake, 3, 7, 0, "Birthday Cake, 3 stars, lock")]
    [InlineData(Cone, 0, 1, 3, "Traffic Cone, 0 stars, lock, 3 days")]
    [InlineData(Lost, 0, 7, 0, "Lost Button 7")]
    [InlineData(Coin, 0, 1500, 0, "Gold, 1,500")]
    [InlineData(Nothing, 2, 2, 0, "")]
    public void ACardSaysWhatCounts(int dataID, int level, int count, int days, string expected)
    {
        // Cards are reused for other items, so this one first gets a locked cake with seven stars.
        // Anything left of it would show in the result.
        var card = Card_Item.Spawn(_world.Scene.Transform);
        card.Initialize(
            new TItem
            {
                dataID = Cake,
                level = 7,
                count = 1,
                locked = true,
            }
        ); // it has shown something else before
        card.Initialize(
            new TItem
            {
                dataID = dataID,
                level = level,
                count = count,
                days = days,
            }
        );
        // Hidden parts become null and are dropped below, so the expected string also proves what
        // is not shown.
        string?[] shown =
        [
            card.textName.Text,
            card.objStarParent!.ActiveSelf ? $"{card.objStars.Count(star => star.ActiveSelf)} stars" : null,
            card.imageButton_Lock!.IsActive() ? "lock" : null,
            card.object_day!.ActiveSelf ? card.text_day!.GetComponent<Engine.UI.Text>()!.Text : null,
            card.amount!.IsActive() ? card.amount!.Label : null,
        ];
        Assert.Equal(expected, string.Join(", ", shown.OfType<string>()));
        // The icon must be reset even where the padlock is hidden, or the next item would start
        // with the lock of the last.
        Assert.Equal(card.spriteUnlock, card.imageButton_Lock!.Icon);
        Assert.Equal(dataID == Nothing, card.imageIcon.Sprite == null);
    }

    [Fact]
    public void OnlyWhatWasDyedLooksDifferent()
    {
        const int cap = 51007;
        // The plain cap is asked for again after the dyed one, to show that dyeing makes its own
        // sprite and leaves the shared one as it was.
        var looks = new uint[] { 0, 0xFFFFC53A, 0 }
            .Select(dye => new TItem { dataID = cap, color1 = dye }.GetSprite())
            .ToArray();
        Assert.Equal(ResourceItem.Get(cap)!.sprite.Get(), looks[0]);
        Assert.NotEqual(looks[0], looks[1]);
        Assert.Equal(looks[0], looks[2]);
    }

    [Theory]
    [InlineData(0, true, "5 4 3 2 1")]
    [InlineData(1, true, "3 2 5 4 1")] // of equal ones the kind with the highest number, then as they came
    [InlineData(1, false, "1 4 2 5 3")]
    [InlineData(2, true, "1 4 2 3 5")]
    [InlineData(9, false, "1 2 3 5 4")]
    public void ItemsStandInOneOrder(int order, bool isDescending, string expected)
    {
        // Item 6 has the highest level but is refused by the filter, so it may not appear in any
        // order.
        TItem[] items = [Item(1, Cake, 0), Item(2, Cone, 2), Item(3, Cone, 5), Item(4, 51003, 1), Item(5, Cone, 2), Item(6, Cake, 9)];
        var sorted = Panel_Inventory.SortingOrderTItem(items, item => item.id != 6, order, isDescending);
        Assert.Equal(expected, string.Join(' ', sorted.Select(item => item.id)));

        static TItem Item(long id, int dataID, int level) =>
            new()
            {
                id = id,
                dataID = dataID,
                level = level,
            };
    }
}
