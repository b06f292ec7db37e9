/*
 * Builds a fixed bag for the current player, creating one through a made-up login if there is
 * none. Prepare replaces the bag's contents, dresses the player from them and then refreshes the
 * lobby. Show does the same and drives an already spawned bag popup to a chosen tab, shelf, order
 * and item.
 */
namespace Hubbub.Game.Inventory;

/// <summary>A well-filled bag for looking at its screens without a server.</summary>
internal static class InventorySamples
{
    /// <summary>Rows with their levels; the first of each kind is worn.</summary>
    private static readonly (int ID, int Level)[] Things =
    [
        (51001, 7),
        (51006, 2),
        (51002, 4),
        (51003, 0),
        (51007, 3),
        (51008, 0),
        (51010, 1),
        (51011, 0),
        (51004, 0),
        (51005, 0),
        (51012, 2),
        (51013, 0),
        (51014, 0),
        (51015, 0),
        (52005, 0),
        (52001, 0),
        (53001, 3),
        (53003, 0),
        (3104, 1),
        (3101, 0),
        (3202, 5),
        (54003, 0),
        (100, 2),
        (106, 0),
        (107, 0),
        (101, 0),
        (2001, 0),
        (2002, 0),
        (4000, 0),
        (4002, 0),
        (6000, 0),
        (6004, 0),
        (4701, 0),
        (4702, 0),
        (4801, 0),
        (4811, 0),
        (4811, 0),
        (4821, 0),
        (7810, 0),
        (58000, 0),
        (59000, 0),
        (61001, 0),
        (33000, 0),
    ];

    /// <summary>Fills the bag of the player who is there, or of one made up.</summary>
    public static void Prepare()
    {
        LobbySamples.Prepare();
        if (MyPlayer.Get() == null)
            GameManager
                .Get()
                .HandleLoginResult(
                    new LoginResult
                    {
                        player = new TPlayer
                        {
                            id = 1001,
                            @public = new TPlayerPublic { name = "Pip" },
                        },
                    }
                );
        // Item ids count up from 100 in list order and are unrelated to row ids: row 51001 becomes
        // item 100, while row 100 becomes item 122.
        var (player, next) = (MyPlayer.Get()!, 100L);
        player.bag.Clear();
        foreach (var (id, level) in Things)
            player.bag.Add(
                new TItem
                {
                    id = next++,
                    dataID = id,
                    level = level,
                    count = 1,
                    stone_statDataId = ResourceItem.Get(id)!.baseStatListID,
                }
            );
        // The first entry, row 51001 at level 7, gets options because Show opens its details.
        player.bag[0].options.AddRange([Option(ZimoStatType.HP, 12), Option(ZimoStatType.ADD_MOVE_SPEED_PERCENT, 4)]);

        var clothes = player.tplayer.clothes ??= new TUnitClothes();
        (clothes.hat, clothes.face, clothes.back, clothes.armor, clothes.trail) = (
            First(ResourceItem.Type.HAT),
            null,
            First(ResourceItem.Type.BACK),
            First(ResourceItem.Type.ARMOR),
            First(ResourceItem.Type.TRAIL)
        );
        // The avatar and the stone are entered both in the public record and in the clothes, as
        // the slots and the character panel read from different ones.
        player.@public.avatar = clothes.avatar = First(ResourceItem.Type.AVATAR);
        player.@public.stoneAvatar = clothes.stone_avatar = First(ResourceItem.Type.STONE_AVATAR);
        player.@public.zombieAvatar = First(ResourceItem.Type.ZOMBIE_AVATAR);
        // Comes after the dressing, so that the scene refreshes with the new outfit.
        Scene_NewLobby.instance?.Cameras_Manager.OnInventory(true);
        Scene_NewLobby.instance?.Refresh();

        static TItemOption Option(ZimoStatType stat, float value) => new() { statID = (uint)stat, value = value };
        // Gives the bag's own record, not a copy, or null if no entry has the type.
        TItem? First(ResourceItem.Type type) => player.bag.Find(item => item.GetData()!.type == type);
    }

    public static void Show(Popup_Inventory_New bag)
    {
        // The player must exist before the popup is initialized, since its panel asks him what he
        // wears.
        Prepare();
        bag.Initialize();
        bag.toggleTabs[2].Press();
        bag.panel.OnClickToTab(2);
        // Set before the call below, whose refresh sorts by this value; 2 is the place of
        // "Filter_Rarity". That call also turns the sort direction round.
        bag.panel.dropOrder.Value = 2;
        bag.panel.OnClickToDroporderItem();
        // Comes last, because changing the main tab closes the details.
        bag.ShowInfo(MyPlayer.Get()!.bag[0]);
    }
}
