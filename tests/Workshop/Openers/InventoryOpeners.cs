namespace Hubbub.Workshop;

internal sealed class InventoryOpeners : Openers
{
    public InventoryOpeners()
    {
        With<Popup_ChangeColor>(popup => popup.Initialize(L("ChangeNameColor"), Me.@public.name, null));
        Via<Popup_Inventory_Info>(preview => preview.Show<Popup_Inventory_New>().ShowInfo(Owned(51001)));
        Via<Popup_Inventory_SellItem>(preview => preview.Do("bag, trash"));
        With<Popup_Inventory_Management>(popup => popup.Initialize(Owned(51001)));
        With<Popup_CraftInfo>(popup => popup.Initialize(62003));
    }
}
