using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Chooses the piece of furniture that <see cref="MyBuilder"/> places next.</summary>
public sealed class Popup_Furniture : UIPopup
{
    /// <summary>Its children are "Icon" and "Name".</summary>
    public Button prefabCell = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        prefabCell.SetActive(false);
        foreach (var item in ResourceManager.Get().GetItemsByType(ResourceItem.Type.FURNITURE))
            AddCell(item);
    }

    private void AddCell(ResourceItem item)
    {
        var cell = prefabCell.Clone(prefabCell.Transform.Parent, active: true);
        cell.Get<Image>("Icon")?.Sprite = item.sprite;
        cell.Get<Text>("Name")?.Text = item.name;
        cell.Clicked.Set(() =>
        {
            MyBuilder.singleton?.SetEnabled(true);
            MyBuilder.singleton?.SetPreview(item);
            OnOK();
        });
    }
}
