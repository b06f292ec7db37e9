/*
 * Registers popups that sell, show or hand out items, giving each the arguments its caller would,
 * except that the tooltip is shown by its own static call at a fixed point.
 */
using System.Numerics;
using network;

namespace Hubbub.Workshop;

internal sealed class ItemsOpeners : Openers
{
    public ItemsOpeners()
    {
        With<Popup_BuyItem>(popup => popup.Initialize(ResourceItem.Get(51001)!));
        With<Popup_BuyItem_AutoAttack>(popup => popup.Initialize(ResourceItem.Get(ItemIDs.AUTO_ATTACK)!, null));
        With<Popup_ItemReward>(popup => popup.Initialize(Prizes, callback: null, Gacha_Type.Gacha_Acc, isAdReward: false));
        With<Popup_GotItems>(popup => popup.Initialize(Prizes, playGreat: false, Acc: false, Event: false));
        Via<Popup_ItemTooltip>(_ => Popup_ItemTooltip.Show(Owned(33000), new Vector2(600, 400)));
    }

    /// <summary>
    /// Built anew at each read, which happens only when a popup opens, since Owned needs the
    /// player's bag. Made-up entries stand beside owned ones, which bring their own ids and counts.
    /// </summary>
    private static TItem[] Prizes =>
        [
            new() { dataID = ItemIDs.COIN, count = 1500 },
            Owned(51001),
            new() { dataID = 61001, count = 3 },
            new() { dataID = 4001, count = 1 },
            new() { dataID = 6001, count = 1 },
            Owned(3104),
            Owned(101),
            new()
            {
                dataID = 51006,
                level = 7,
                count = 1,
            },
            new() { dataID = 54001, count = 1 },
            new()
            {
                dataID = 51047,
                count = 1,
                days = 30,
            },
        ];
}
