/*
 * Fills a grid with the visible accessories of one kind. The rows come from the resource table and
 * not from the player's items, so what he lacks is listed too. A change of tab and an update of
 * the player both lead to Refresh, which builds the grid anew.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The catalogue of all accessories, with the level at which the player owns each.</summary>
public sealed class Popup_Bag : UIPopup
{
    private const int AccessoryShopTab = 9;

    /// <summary>By tab.</summary>
    private static readonly ResourceItem.Type[] Kinds =
    [
        ResourceItem.Type.HAT,
        ResourceItem.Type.FACE,
        ResourceItem.Type.BACK,
        ResourceItem.Type.TRAIL,
    ];

    public UITabBar tab = null!;
    public UITableView table = null!;

    public override void Refresh()
    {
        // A tab without an entry in Kinds shows the hats.
        var kind = Kinds.GetSafe(tab.selected, ResourceItem.Type.HAT);
        var rows = ResourceManager.Get().items.Values.Where(row => row is { shopTab: AccessoryShopTab, visible: true } && row.type == kind);
        table.ShowGrid([.. rows], static (cell, row) => cell.GetComponent<Cell_CatalogueItem>()!.Show(row));
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED)
            Refresh();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        tab.onChanged.Add(Refresh);
    }
}
