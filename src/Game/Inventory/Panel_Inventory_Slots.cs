using Hubbub.Engine.Templates;

namespace Hubbub.Game.Inventory;

/// <summary>What the player wears, each in its place beside the avatar.</summary>
public sealed class Panel_Inventory_Slots : UIPanel_New
{
    /// <summary>For the stone, the hat, the clothes, the face, the zombie and what is on the back. An empty one shows its icon.</summary>
    public Transform[] slots = [];

    private readonly Dictionary<int, Card_Item_small> dic_CardItemSmall = [];
    private Action<TItem>? _callback;

    /// <summary>Shows what is worn over hat, face and back for its looks, instead of what lies beneath.</summary>
    [RuntimeState]
    public bool ShowsCovers { get; set; }

    /// <param name="callback">Hears which item the player wants to see.</param>
    public void InitCallback(Action<TItem> callback) => _callback = callback;

    public override void Refresh()
    {
        var (self, clothes) = (MyPlayer.Get()?.@public, MyPlayer.Get()?.tplayer.clothes);
        var (hat, face, back) = ShowsCovers
            ? (clothes?.hatSkin, clothes?.faceSkin, clothes?.backSkin)
            : (clothes?.hat, clothes?.face, clothes?.back);
        TItem?[] worn = [self?.stoneAvatar, hat, clothes?.armor, face, self?.zombieAvatar, back];
        foreach (var (slot, item) in worn.Index())
            SetSlot(slot, item);
    }

    /// <summary>Shows the item as it lies in the bag.</summary>
    private void SetSlot(int index, TItem? item)
    {
        var owned = item == null ? null : MyPlayer.Get()?.GetItem(item.id, checkUntilAt: false, checkCount: false);
        var card = dic_CardItemSmall.GetValueOrDefault(index);
        if (owned == null)
        {
            card.SetActive(false);
            return;
        }
        if (!card.IsAlive())
            dic_CardItemSmall[index] = card = Card_Item_small.Spawn(slots[index])!;
        card.SetActive(true);
        card.Initialize(owned);
        card.InitCallback(_callback);
    }
}
