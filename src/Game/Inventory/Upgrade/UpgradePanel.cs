using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>A tab of <see cref="Popup_Inventory_Management"/> that spends something at one click.</summary>
public abstract class UpgradePanel : UIPanel_New
{
    protected static long Gold => MyPlayer.Get()?.wallet.gold ?? 0;

    /// <summary>
    /// The player's record has changed: shows the item and its price anew. What is ticked and where the lists stand stays.
    /// </summary>
    /// <param name="materials">What this panel may spend.</param>
    public abstract void Follow(TItem item, TItem[] materials);

    protected static string TitleFor(ResourceItem? row) =>
        LocalizerUtility.L(row?.type == ResourceItem.Type.AVATAR ? "Panel_Inventory_Enhance_Avatar" : "Panel_Inventory_Enhance_Accessory");

    protected static void Allow(Button button, Graphic overlay, bool isPossible)
    {
        button.Interactable = isPossible;
        overlay.SetActive(!isPossible);
    }

    /// <summary>Plays a burst from its start, also while the last one is still in the air.</summary>
    protected static void Burst(Particles? particles)
    {
        particles.SetActive(true);
        particles?.Play();
    }
}
