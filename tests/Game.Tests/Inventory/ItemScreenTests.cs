/*
 * Sets up what the tests of item windows share: a Preview in a lobby, a list of the packets sent,
 * and steps for finding, opening and clicking things. Select is built on the others: it opens the
 * bag through Do, picks the tabs that hold the item, and lets Click scroll to the card. Find and
 * Do run the game while they wait, so a test can look at the result at once. A subclass names the
 * lobby in its constructor.
 */
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Inventory;

/// <summary>A well equipped player in a lobby, and a record of what the client sends.</summary>
public abstract class ItemScreenTests : IDisposable
{
    protected const int Cap = 51007; // level 3, with a palette
    protected const int Cone = 51004; // three of level 1
    protected const int FoilHat = 51015; // four at the last level
    protected const int WornHat = 51001;

    private readonly List<Packet> _sent = [];

    protected ItemScreenTests(string lobby)
    {
        Preview.EnterLobby(lobby);
        // Both connections write into one list, in the order of sending. This comes after the
        // lobby was entered, so the list begins with what the test itself causes.
        WorldClient.Get().sendCallback = EdgeClient.Get().sendCallback = _sent.Add;
    }

    /// <summary>
    /// Created before the constructor's body runs, which already needs it.
    /// </summary>
    protected Preview Preview { get; } = new();
    protected static MyPlayer Player => MyPlayer.Get()!;

    /// <summary>The first colour of the hat on the lobby's avatar.</summary>
    protected static uint ShownHatColor =>
        Utility.ToColor(LobbyScene.Current!.Skin!.hatTarget!.GameObject.GetComponentsInChildren<BlockFigure>()[^1].Dye1);

    public void Dispose()
    {
        Preview.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>
    /// Leaves out entries with a count of 0, which can stay in the bag after the last copy was
    /// used. The array is a snapshot and does not follow later updates.
    /// </summary>
    protected static TItem[] Owned(int dataID) => [.. Player.bag.Where(item => item.dataID == dataID && item.count > 0)];

    protected static uint[] PaletteOf(int dataID) => [.. ResourceItem.Get(dataID)!.dyeColors1.Select(Utility.ToColor)];

    /// <summary>
    /// An empty T is made only to learn the packet type that belongs to it. The messages come in
    /// the order in which they were sent.
    /// </summary>
    protected T[] Sent<T>()
        where T : Message, new() =>
        [.. _sent.Where(static packet => packet.type == Packet.TypeOf(new T())).Select(static packet => packet.Get<T>()!)];

    protected T Find<T>()
        where T : Component
    {
        // Waits for a window that opens only after an answer. If it does not open, the failure
        // names the type.
        Preview.Test.StepUntil(() => IsOpen<T>(), $"{typeof(T).Name} was open");
        return Preview.Host.Objects.FindFirst<T>()!;
    }

    protected bool IsOpen<T>()
        where T : Component => Preview.Host.Objects.FindFirst<T>() != null;

    /// <summary>Takes those steps and waits for the answers.</summary>
    protected void Do(string steps) => Preview.Do(steps + ", wait:0.1");

    protected void Escape() => Do($"key:{Key.Escape}");

    /// <summary>Scrolls to the item's card and clicks it.</summary>
    protected void Click(Card_Item_Cell list, TItem item)
    {
        // A card exists only while its row is near the visible part, so the list is scrolled row
        // by row until the card turns up. With four cards in a row and ten things in the bag the
        // places are 0, 4 and 8. The bag is at least as long as the list, so its length is a
        // sufficient limit.
        for (var place = 0; place < Player.bag.Count; place += list.constraintCount)
        {
            list.ScrollTo(place);
            Preview.Test.Step(2);
            if (list.GetCard(item.id) is not { } card)
                continue;
            card.btn!.Press();
            return;
        }
        Assert.Fail($"Item {item.id} of row {item.dataID} is not listed.");
    }

    /// <summary>Opens the bag on the sub-tab that holds the item, and clicks it.</summary>
    protected Panel_Inventory Select(TItem item)
    {
        // The bag may still be open from an earlier Select.
        if (!IsOpen<Popup_Inventory_New>())
            Do("bag");
        var bag = Find<Popup_Inventory_New>();
        var row = item.GetData()!;
        bag.toggleTabs[MainTabOf(row)].Press();
        // Read after the tab was pressed, since the main tab decides which panel is shown.
        var panel = bag.ShownPanel!;
        // More than one sub-tab may accept the item; the first is taken. With none, First throws.
        panel.toggleTabs.Where((_, i) => panel.CanSpawnItem(row, i)).First().Press();
        Click(panel.card_Item_Cell, item);
        return panel;
    }

    protected Popup_Inventory_Management Upgrade(TItem item)
    {
        Select(item);
        Do("Upgrade");
        return Find<Popup_Inventory_Management>();
    }

    /// <summary>
    /// The two kinds of costume are recognised by their type before equipment is asked for, and
    /// whatever remains is decoration.
    /// </summary>
    private static int MainTabOf(ResourceItem row) =>
        row.type switch
        {
            ResourceItem.Type.AVATAR => Popup_Inventory_New.CostumeIndex,
            ResourceItem.Type.ZOMBIE_AVATAR => Popup_Inventory_New.PursuerIndex,
            _ when OwnedItems.IsEquipment(row) => Popup_Inventory_New.GearIndex,
            _ => Popup_Inventory_New.DecorationIndex,
        };
}
