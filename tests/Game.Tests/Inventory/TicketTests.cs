using Hubbub.Game.Tests.Network;
using network;

namespace Hubbub.Game.Tests.Inventory;

/// <summary>What option tickets bring.</summary>
public sealed class TicketTests : IDisposable
{
    private const int Tickets = 60,
        Costume = 107,
        Cone = 51004;

    private readonly RichPlayer _rich = new((ItemIDs.SCROLL_OPTION, Tickets), (Costume, 1), (Cone, 1), (52001, 1), (52001, 1), (52001, 1));

    public void Dispose() => _rich.Dispose();

    [Fact]
    public void EveryTicketChangesSomething()
    {
        Assert.Equal(0, Upgrade(Cone, UpgradeItemType.UPGRADE_ACCESSORY, 4, 5, 6)); // at level 2 it has its first option
        var (job, option) = (Job(), Option());
        for (var i = 0; i < Tickets / 2; i++)
        {
            Assert.Equal(0, Upgrade(Costume, UpgradeItemType.CHANGE_AVATAR_JOB));
            Assert.Equal(0, Upgrade(Cone, UpgradeItemType.OPTION_ACCESSORY));
            _rich.Return();
            Assert.NotEqual(job, job = Job());
            Assert.NotEqual(option, option = Option());
        }
    }

    private uint Job() => Item(Costume).avatar_weapon;

    private (uint, float) Option() => Item(Cone).options is [var only] ? (only.statID, only.value) : default;

    private int Upgrade(int dataID, int type, params long[] materials)
    {
        var request = new UpgradeItem { id = Item(dataID).id, type = type };
        request.materialIDs.AddRange(materials);
        return _rich.Ask<UpgradeItem.Result>(request).status;
    }

    private TItem Item(int dataID) => _rich.Record.player!.privateBag!.items.Find(item => item.dataID == dataID)!;
}
