using System.Numerics;

namespace Hubbub.Workshop;

internal sealed class ItemsOpeners : Openers
{
    public ItemsOpeners()
    {
        With<Popup_BuyItem>(popup => popup.Initialize(ResourceItem.Get(51001)!));
        With<Popup_BuyItem_AutoAttack>(popup => popup.Initialize(ResourceItem.Get(ItemIDs.AUTO_ATTACK)!, null));
        With<Popup_ItemReward>(popup =>
            popup.Initialize([Owned(51001), Owned(61001), Owned(3104), Owned(101)], ResourceItem.Get(7003), isGreat: true)
        );
        Via<Popup_ItemTooltip>(_ => Popup_ItemTooltip.Show(Owned(33000), new Vector2(600, 400)));
    }
}
