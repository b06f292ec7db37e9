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

    public CardTests() => ResourceManager.Get().Reload();

    public void Dispose() => _world.Dispose();

    [Theory]
    [InlineData(Cake, 3, 1, 0, "+3", 6, "")]
    [InlineData(Cone, 0, 1, 3, "", 1, "3 days")]
    [InlineData(Lost, 0, 7, 0, "×7", 1, "")]
    [InlineData(Coin, 0, 500, 0, "", 1, "")]
    [InlineData(Nothing, 2, 2, 0, "", 1, "")]
    public void ACardSaysWhatCounts(int dataID, int level, int count, int days, string note, int dots, string left)
    {
        var card = Card_Item.Spawn(_world.Scene.Transform)!;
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
        var face = card.imageFrame.GetComponent<CardFace>()!;
        Assert.Equal((note, dots, false), (face.note.Text, face.dots.Count, card.imageButton_Lock.ActiveSelf));
        Assert.Equal(left, card.object_day.ActiveSelf ? card.text_day.Text : "");
        Assert.Equal(dataID == Nothing, face.picture.Sprite == null);
    }

    [Theory]
    [InlineData(0, true, "5 4 3 2 1")]
    [InlineData(1, true, "3 2 5 4 1")] // of equal ones the kind with the highest number, then as they came
    [InlineData(1, false, "1 4 2 5 3")]
    [InlineData(2, true, "1 4 2 3 5")]
    [InlineData(9, false, "1 2 3 5 4")]
    public void ItemsStandInOneOrder(int order, bool isDescending, string expected)
    {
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
