/*
 * Draws an emblem in full if the player has it; otherwise the icon is grey and a faint "?"
 * replaces the name, while the hint still gives the description.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>A place of the emblem grid. Without an emblem it is an empty frame.</summary>
public sealed class Cell_Emblem : UICell
{
    private const float UnownedAlpha = 0.5f;

    public Panel contents = null!;
    public Image imgIcon = null!;
    public Text txtName = null!;

    public void Show(ResourceItem? emblem)
    {
        contents.SetActive(emblem != null);
        if (emblem == null)
            return;
        // With both checks off, finding the item is enough.
        var isOwned = MyPlayer.Get()?.GetItemByDataID(emblem.id, checkUntilAt: false, checkCount: false) != null;
        contents.Hint = emblem.desc;
        imgIcon.Sprite = emblem.sprite;
        imgIcon.Greyscale = !isOwned;
        txtName.Text = isOwned ? emblem.name : "?";
        txtName.Alpha = isOwned ? 1 : UnownedAlpha;
    }
}
