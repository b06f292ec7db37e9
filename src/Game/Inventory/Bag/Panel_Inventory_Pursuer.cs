/*
 * Sorts zombies into sub-tabs by character tag and opens first at the player's current zombie
 * avatar, both by the order of Characters.
 */
namespace Hubbub.Game.Inventory;

/// <summary>Zombies, with a sub-tab for each character.</summary>
public sealed class Panel_Inventory_Pursuer : Panel_Inventory
{
    private static readonly Tag[] Characters = [Tag.GRUB, Tag.MOSS, Tag.MAID_MARI, Tag.RESEARCHER_JEROME, Tag.SUBJECT_X];

    public override bool CanSpawnItem(ResourceItem resItem, int index) => IsOfCharacter(resItem, Characters, index);

    public override int GetDefaultTabIndex() => TabOfCharacter(MyPlayer.Get()?.@public.zombieAvatar, Characters);

    public override string GetTabStringKeyTitle() => "Pursuer_";

    /// <summary>
    /// OnEquip can put the zombie on view in the lobby, so leaving this tab brings the human back.
    /// </summary>
    public override void Hide()
    {
        base.Hide();
        LobbyScene.Current?.ShowUnit(isHuman: true);
        GameManager.Get().DispatchEvent(GameEventType.TAB_SHOP_ITEM_SELECTED);
    }
}
