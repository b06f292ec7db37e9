/*
 * Draws one row of the weapon list, with the icon, the name text and the highlight switched by
 * whether the row is selected.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>A weapon in the list of the upgrade panel.</summary>
[Rectangle]
public sealed class Panel_WeaponUpgrade_Cell : Component
{
    public Image img_icon = null!;
    public GameObject img_on = null!;
    public Text txt_Level = null!;
    public Text txt_name = null!;
    public Text txt_name_on = null!;

    public void Initialize(bool isSelect, ResourceItem? data, TItem? titem)
    {
        // Without both the table row and the player's record nothing is touched, not even the
        // visibility, so the cell keeps what it had before.
        if (data == null || titem == null)
            return;
        GameObject.SetActive(true);
        img_icon.Sprite = isSelect ? data.spriteMask : data.sprite;
        img_on.SetActive(isSelect);
        txt_Level.Text = LocalizerUtility.L("LV", titem.level);
        // Both name texts get the name, and the two lines below show just one of them.
        txt_name.Text = txt_name_on.Text = data.name;
        txt_name.SetActive(!isSelect);
        txt_name_on.SetActive(isSelect);
    }
}
