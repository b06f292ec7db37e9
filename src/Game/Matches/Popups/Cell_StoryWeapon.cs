/*
 * Fills the cell for one weapon: name, text and spare icon from its item row, the level from the
 * player's own item. Show reads these once, so it has to run again when the level or the weapon at
 * hand changes.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>What a player may carry through a story. The weapon at hand has a frame and an icon of its own.</summary>
public sealed class Cell_StoryWeapon : UICell
{
    public Image imgIcon = null!,
        imgIconAtHand = null!;
    public Text txtName = null!,
        txtLevel = null!,
        txtDesc = null!;
    public GameObject objAtHand = null!;

    public void Show(int dataID)
    {
        var row = ResourceItem.Get(dataID);
        var player = MyPlayer.Get();
        var owned = player?.GetItemByDataID(dataID, checkUntilAt: false, checkCount: false);
        // An icon made for this id, such as job_12 for 12, comes before the sprite of the item
        // row.
        var icon = JobIcon($"{dataID}") ?? row?.sprite;
        imgIcon.Sprite = icon;
        imgIconAtHand.Sprite = JobIcon($"{dataID}_on") ?? icon;
        txtName.Text = row?.name ?? "";
        txtLevel.Text = owned == null ? LocalizerUtility.L("Popup_SelectWeapon_NotOwned") : $"Lv{owned.level}";
        txtDesc.Text = row?.desc ?? "";
        // Without a player or a story weapon this compares null with an id, which is false, and
        // the frame is hidden.
        objAtHand.SetActive(player?.@public.storyWeapon?.dataID == dataID);
    }

    private static Sprite? JobIcon(string name) => Utility.LoadLocalizedResource<Sprite>($"Units/Items/Storymode_icon/job_{name}.png");
}
