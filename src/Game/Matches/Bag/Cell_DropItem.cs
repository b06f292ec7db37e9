/*
 * Draws one thing of a left-behind bag, or hides itself when there is none, and asks the server
 * for the thing on a click.
 */
using System.Globalization;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Something in a bag that was left behind. A click takes it.</summary>
public sealed class Cell_DropItem : UICell
{
    public Image imgIcon = null!;
    public Text txtCount = null!;

    public void Show(TItem? item)
    {
        var row = item?.GetData();
        GameObject.SetActive(row != null);
        if (row == null)
            return;
        imgIcon.Sprite = row.sprite;
        txtCount.Text = item!.count > 1 ? item.count.ToString(CultureInfo.InvariantCulture) : "";
        var button = GetComponent<Button>()!;
        button.Interactable = true;
        button.Clicked.Set(() =>
        {
            // Stays off until the answer comes, so a second click sends no second request; the
            // button may be destroyed by then.
            button.Interactable = false;
            EdgeClient.Get().SendPacket(new GetDropItem { dropItemID = item.id }, _ => button.OrNull()?.Interactable = true);
        });
    }
}
