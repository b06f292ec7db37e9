/*
 * Lifts one accessory to level 2 by a request, then spends thirty tickets one by one and checks
 * after each that its single option differs from the one before.
 */
using Hubbub.Game.Tests.Network;
using network;

namespace Hubbub.Game.Tests.Inventory;

/// <summary>What option tickets bring.</summary>
public sealed class TicketTests : IDisposable
{
    private const int Tickets = 30,
        Cone = 51004;

    private readonly RichPlayer _rich = new((ItemIDs.SCROLL_OPTION, Tickets), (Cone, 1), (52001, 1), (52001, 1), (52001, 1));

    public void Dispose() => _rich.Dispose();

    [Fact]
    public void EveryTicketBringsAnotherOption()
    {
        Upgrade(UpgradeItemType.UPGRADE_ACCESSORY, 3, 4, 5); // at level 2 it has its first option
        var option = Option();
        for (var i = 0; i < Tickets; i++)
        {
            Upgrade(UpgradeItemType.OPTION_ACCESSORY);
            _rich.Return();
            // The old value is passed before the assignment runs, so this compares old with new
            // and keeps the new one for the next round.
            Assert.NotEqual(option, option = Option());
        }
    }

    private TItem Item => _rich.Record.player!.privateBag!.items.Find(static item => item.dataID == Cone)!;

    /// <summary>
    /// Zero or several options give (0, 0), so a second option that stayed would fail one round
    /// later.
    /// </summary>
    private (uint, float) Option() => Item.options is [var only] ? (only.statID, only.value) : default;

    private void Upgrade(int type, params long[] materials)
    {
        var request = new UpgradeItem { id = Item.id, type = type };
        request.materialIDs.AddRange(materials);
        Assert.Equal(0, _rich.Ask<UpgradeItem.Result>(request).status);
    }
}
