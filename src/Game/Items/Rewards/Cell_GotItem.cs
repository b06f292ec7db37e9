/*
 * Fills one cell of opened rewards from an item and its table row, choosing by the row's type
 * which pictures appear.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>Something that was in a present.</summary>
public sealed class Cell_GotItem : UICell
{
    public Text txtName = null!;
    public Image imgIcon = null!,
        imgGrade = null!;

    /// <summary>The player's name on a name tag or in its new colour.</summary>
    public Image imgNametag = null!;

    public Text txtNametag = null!;

    public void Show(TItem item, ResourceItem row, Sprite? plainNametag)
    {
        var isNametag = row.type == ResourceItem.Type.NAMETAG;
        txtName.Text = item.GetName();
        // A name tag leaves the icon empty, as its picture goes to imgNametag; other types prefer
        // the card sprite and fall back to the plain one.
        ShowSprite(imgIcon, isNametag ? null : row.spriteCard.Get() ?? row.sprite.Get());
        ShowSprite(imgGrade, HasGradeMark(row.type) ? GlobalData.Get().spriteGrades.GetSafe(row.grade) : null);
        imgNametag.SetActive(isNametag || row.type == ResourceItem.Type.NAME_COLOR);
        // A name colour, or a name tag whose row names no sprite, gets the caller's plain tag.
        imgNametag.Sprite = isNametag && row.nametagSprite.HasName ? row.nametagSprite.Get() : plainNametag;
        txtNametag.Text = GlobalUtility.ColorfyName(MyPlayer.Get()?.@public.name ?? "", row.color);
    }

    private static bool HasGradeMark(ResourceItem.Type type) =>
        type is ResourceItem.Type.AVATAR or ResourceItem.Type.ZOMBIE_AVATAR || ResourceItem.IsAccessory(type, includeTrail: false);

    private static void ShowSprite(Image image, Sprite? sprite)
    {
        image.Sprite = sprite;
        // Set both ways, so a cell that is filled again regains an image hidden earlier.
        image.Enabled = sprite != null;
    }
}
