/*
 * Checks two inventory stat widgets on their own: each test builds one from its template in a
 * GameWorld scene, calls it directly and compares what it shows with an expected value. No window
 * is opened, so only the arguments and the resource tables decide the result.
 */
using Hubbub.Engine.Templates;
using Hubbub.Game.Tests.Core;
using network;

namespace Hubbub.Game.Tests.Inventory;

public sealed class StatWidgetTests : IDisposable
{
    private const int Cone = 51004,
        Cardigan = 3201,
        Button = 61001;

    private readonly GameWorld _world = new();

    /// <summary>
    /// xUnit builds the class anew for each case, so each one starts from freshly loaded tables.
    /// </summary>
    public StatWidgetTests() => ResourceManager.Get().Reload();

    public void Dispose() => _world.Dispose();

    [Theory]
    [InlineData(Cone, 4, "Health +12|Empty option slot|Option at level 5")]
    [InlineData(Cone, 0, "Option at level 2|Option at level 4|Option at level 5")]
    [InlineData(Cardigan, 4, "Health +15|Protection +1%")] // what the level adds is the base stat's
    [InlineData(Button, 0, "")]
    public void OptionRowsFollowTheKind(int dataID, int level, string expected)
    {
        var item = new TItem { dataID = dataID, level = level };
        item.options.Add(new TItemOption { statID = (int)ZimoStatType.HP, value = 12 });
        var options = Make<Inventory_Options_item>();
        options.Set(item.GetData(), item);
        // Only active rows are joined, so a hidden row leaves no separator. At level 0 the item
        // carries the HP option all the same, yet its row names the level it needs.
        Assert.Equal(
            expected,
            string.Join('|', options.textOptions.Where((_, i) => options.textParents[i].ActiveSelf).Select(text => text.Text))
        );
        Assert.Equal(dataID == Button, options.textDesc.IsActive());
    }

    [Theory]
    [InlineData(2, 5, "0110")]
    [InlineData(2, 3, "0000")]
    [InlineData(5, 5, "0000")]
    public void SlotsThatOpenedSparkle(int before, int after, string expected)
    {
        var options = Make<Inventory_Options_item>();
        Assert.Equal(expected.Contains('1'), options.PlayEffect(ResourceItem.Get(Cone)!, before, after));
        // One digit per row, counting its effects: from 2 to 5 the slots of levels 4 and 5 open,
        // hence 0110, while the slot of level 2 was open before.
        Assert.Equal(expected, string.Concat(options.textParents.Select(row => row.GetComponentsInChildren<EffectController>().Count)));
    }

    [Theory]
    [InlineData(Cardigan, 4, "Health 12")]
    [InlineData(Cardigan, 9, "Health 0")]
    [InlineData(3101, 2, "Attack 0")] // a stone without a stat row of its own
    [InlineData(Cone, 2, null)]
    public void OnlyGearHasABaseStat(int dataID, int level, string? expected)
    {
        var status = Make<Inventory_Status_Item>();
        status.Set(new TItem { dataID = dataID, level = level }, ResourceItem.Get(dataID));
        Assert.Equal(expected, status.IsActive() ? $"{status.statusTitleText.Text} {status.statusText.Text}" : null);
    }

    /// <summary>
    /// The template is found by the type's name, so a renamed widget class needs its part renamed
    /// too.
    /// </summary>
    private T Make<T>()
        where T : Engine.Objects.Component => Template.Create<T>("Parts/" + typeof(T).Name, _world.Scene.Transform);
}
