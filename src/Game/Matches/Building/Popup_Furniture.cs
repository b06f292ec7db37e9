using System.Globalization;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>What the player can put up. Whatever he does not own yet, he can buy here.</summary>
public sealed class Popup_Furniture : UIPopup
{
    /// <summary>Its children are "Icon", "Name" and "Price".</summary>
    public Button prefabCell = null!;

    private readonly List<Button> _cells = [];

    public override void Refresh()
    {
        prefabCell.SetActive(false);
        var items = ResourceManager.Get().GetItemsByType(ResourceItem.Type.FURNITURE).ToArray();
        while (_cells.Count < items.Length)
            _cells.Add(prefabCell.Clone(prefabCell.Transform.Parent, active: true));
        for (var i = 0; i < items.Length; i++)
            Show(_cells[i], items[i]);
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED)
            Refresh();
    }

    private void Show(Button cell, ResourceItem item)
    {
        var isOwned = MyPlayer.Get()?.GetItemByDataID(item.id, checkUntilAt: false, checkCount: false) != null;
        cell.Get<Image>("Icon")?.Sprite = item.sprite;
        cell.Get<Text>("Name")?.Text = item.name;
        cell.Get("Price")?.SetActive(!isOwned);
        cell.Get<Text>("Amount")?.Text = item.price.ToString(CultureInfo.InvariantCulture);
        cell.Clicked.Set(() =>
        {
            if (!isOwned)
                GameManager.Get().SpawnPopup_Normal<Popup_BuyItem>().Initialize(item, callback: Refresh);
            else
            {
                Scene_Game.Get()?.myBuilder.SetPreview(item);
                Hide(null);
            }
        });
    }
}
