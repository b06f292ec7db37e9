using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The catalogue of everything that can be worn. The avatar tries on what the player touches, also what he does not own.</summary>
[PopupFolder("Inventory")]
public sealed class Popup_Bag : UIPopup_Base
{
    private static readonly ResourceItem.Type[] Kinds =
    [
        ResourceItem.Type.HAT,
        ResourceItem.Type.FACE,
        ResourceItem.Type.BACK,
        ResourceItem.Type.TRAIL,
    ];

    public Toggle[] toggleTabs = [];
    public Card_Item_Cell grid = null!;

    /// <summary>How many of this kind the player has.</summary>
    public Text txtOwned = null!;

    private TItem? _tried;

    public override void Initialize()
    {
        base.Initialize();
        toggleTabs[0].IsOn = true;
        ShowKind(Kinds[0]);
    }

    public override void Release()
    {
        base.Release();
        Popup_ItemTooltip.HideAllItemTooltip();
        _tried = null;
        LobbyScene.Current?.TryOn([]);
    }

    public void OnClickToTab(int index)
    {
        GameManager.Get().Play_Sub();
        ShowKind(Kinds[index]);
    }

    /// <summary>What the player owns as he owns it, the rest as it comes from the shop.</summary>
    private void ShowKind(ResourceItem.Type kind)
    {
        var items = ResourceManager
            .Get()
            .GetItemsByType(kind)
            .Where(static row => row.visible)
            .Select(static row =>
                MyPlayer.Get()?.GetItemByDataID(row.id, checkUntilAt: true, checkCount: true) ?? new TItem { dataID = row.id }
            )
            .ToArray();
        txtOwned.Text = $"{items.Count(static item => item.id > 0)} / {items.Length}";
        grid.Show(items, FillCard);
        grid.ScrollTo(0);
    }

    private void FillCard(Card_Item card, TItem item)
    {
        card.Initialize(item, isSelected: item == _tried, isEquiped: item.id > 0);
        card.InitCallback(TryOn);
    }

    private void TryOn(TItem item)
    {
        _tried = item;
        grid.Refresh();
        LobbyScene.Current?.TryOn([item]);
        Popup_ItemTooltip.Show(item);
    }
}
