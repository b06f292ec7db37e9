/*
 * Registers how the popups around the bag open. The constructor only stores lambdas: Openers makes
 * the instance by reflection, and player and bag are read when a popup is opened, no earlier. Some
 * popups are given their arguments directly, others are reached through the bag's own controls.
 */
namespace Hubbub.Workshop;

internal sealed class InventoryOpeners : Openers
{
    /// <summary>
    /// A row that the player's bag must hold, as Owned throws when it finds none.
    /// </summary>
    private const int Cap = 51007;

    public InventoryOpeners()
    {
        With<Popup_ChangeColor>(popup => popup.Initialize(L("ChangeNameColor"), Me.@public.name, null));
        With<Popup_CraftInfo>(popup => popup.Initialize(62003));
        With<Popup_Emotions>(popup => popup.Initialize(Me.@public.avatar!.dataID));
        Via<Popup_Inventory_New>(preview => preview.Do("bag"));
        Via<Popup_Inventory_Info>(preview => OpenGear(preview).OnItemInfo(Owned(3202)));
        Via<Popup_Inventory_SellItem>(preview => preview.Do("bag, trash"));
        Via<Popup_Inventory_Management>(preview =>
        {
            var gear = OpenGear(preview);
            gear.OnItemInfo(Owned(Cap));
            gear.OnEnhance(Owned(Cap));
        });
        With<Popup_Inventory_Dye>(popup => popup.Initialize(Owned(Cap), LobbyScene.Current?.PreviewTarget));
        With<Popup_Inventory_Badge>(popup => popup.Initialize(Me.@public.avatar, Popup_Inventory_Badge.LooseBadges()));
        With<popup_Inventory_Merger>(popup => popup.Initialize(Popup_Inventory_Badge.LooseBadges()));
        In<Popup_AccessoryDetails>(scene: Scenes.Rooms);
        Via<Popup_AccessoryUpgrade>(
            preview =>
            {
                // Details that are already open are used again. The item must be selected before
                // the step to its upgrade.
                var closet = Popup_AccessoryDetails.Current ?? preview.Show<Popup_AccessoryDetails>();
                closet.SelectItem(Owned(Cap).id);
                closet.OnDetailsSelected();
            },
            scene: Scenes.Rooms
        );
    }

    private static Panel_Inventory OpenGear(Preview preview)
    {
        preview.Do("bag");
        var bag = Game.GetPopup<Popup_Inventory_New>()!;
        // Pressed before ShownPanel is read, so that the panel returned is the gear's.
        bag.toggleTabs[Popup_Inventory_New.GearIndex].Press();
        return bag.ShownPanel!;
    }
}
