/*
 * Fills itself on creation with one copy of a template cell per furniture item; pressing a copy
 * hands its item to the builder, then calls OnOK.
 */
namespace Hubbub.Game.Matches;

/// <summary>Chooses the piece of furniture that <see cref="MyBuilder"/> places next.</summary>
public sealed class Popup_Furniture : UIPopup
{
    public Cell_Tile prefabCell = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        prefabCell.SetActive(false);
        foreach (var item in ResourceManager.Get().GetItemsByType(ResourceItem.Type.FURNITURE))
            AddCell(item);
    }

    private void AddCell(ResourceItem item)
    {
        // The template is already switched off here, so its copy has to be made active explicitly.
        var cell = prefabCell.Clone(prefabCell.Transform.Parent, active: true);
        cell.imgIcon!.Sprite = item.sprite;
        cell.txtName!.Text = item.name;
        cell.Button.Clicked.Set(() =>
        {
            Builder.instance?.SelectFurniture(item);
            OnOK();
        });
    }
}
