/*
 * Fills the bag of the sample player so that each crafting screen has something to draw. Prepare
 * adds Things, which have a count and a level, and then Places, whose parameters describe craft
 * slots and shop offers.
 */
namespace Hubbub.Game.Inventory;

/// <summary>A workbench in use, for looking at its screens without a server.</summary>
internal static class CraftingSamples
{
    private static readonly (int ID, int Count, int Level)[] Things =
    [
        (61001, 24, 0),
        (61002, 41, 0),
        (61003, 7, 0),
        (61004, 3, 0),
        (32000, 2, 0),
        (32001, 7, 2),
        (32003, 1, 1),
        (32012, 4, 5),
        (82000, 420, 0),
        (80001, 1, 3),
        (80002, 1, 1),
        (ItemIDs.PVE_TRAITS_COUNT, 4, 0),
    ];

    /// <summary>
    /// The first slot runs for another 4210 seconds, while the second ended 10 seconds ago and can
    /// be collected. Offer 31004 has no item, so it shows as sold.
    /// </summary>
    private static readonly (int ID, int Param1, int Param2, int Param3, int Param4, int Seconds)[] Places =
    [
        (ItemIDs.CRAFT_SLOT_1, 62003, 0, 0, 0, 4210),
        (ItemIDs.CRAFT_SLOT_2, 62001, 0, 0, 0, -10),
        (ItemIDs.CRAFT_SHOP, 1, 3, 0, 0, 7260),
        (31001, 61002, 5, 120, 0, 0),
        (31002, 61005, 1, -8, 1, 0),
        (31003, 61001, 10, 90, 0, 0),
        (31004, 0, 0, 0, 0, 0),
        (31005, 32000, 1, -6, 2, 0),
        (31006, 61004, 4, 150, 0, 0),
    ];

    public static void Prepare()
    {
        // Must come first, because the next line needs a player.
        InventorySamples.Prepare();
        var bag = MyPlayer.Get()!.bag;
        // The ids grow with the bag: when it holds 5 items, the next one gets 1005.
        foreach (var (id, count, level) in Things)
            bag.Add(
                new TItem
                {
                    id = 1000 + bag.Count,
                    dataID = id,
                    count = count,
                    level = level,
                }
            );
        var now = WorldClient.Get().serverTime;
        // Zero seconds stands for no end time, not for one that is now.
        foreach (var (id, param1, param2, param3, param4, seconds) in Places)
            bag.Add(
                new TItem
                {
                    id = 1000 + bag.Count,
                    dataID = id,
                    param1 = param1,
                    param2 = param2,
                    param3 = param3,
                    param4 = param4,
                    untilAt = seconds == 0 ? 0 : (uint)(now + seconds),
                }
            );
    }
}
