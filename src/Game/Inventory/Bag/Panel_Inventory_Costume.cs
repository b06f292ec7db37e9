/*
 * Sorts costumes into sub-tabs by character tag; the order of Characters decides both what a
 * sub-tab holds and, through the player's current avatar, which one opens first.
 */
namespace Hubbub.Game.Inventory;

/// <summary>Costumes, with a sub-tab for each character.</summary>
public sealed class Panel_Inventory_Costume : Panel_Inventory
{
    private static readonly Tag[] Characters = [Tag.DOROTHY, Tag.ELIOT, Tag.ELLE, Tag.RALPH, Tag.CHARLOTTE];

    public override bool CanSpawnItem(ResourceItem resItem, int index) => IsOfCharacter(resItem, Characters, index);

    public override int GetDefaultTabIndex() => TabOfCharacter(MyPlayer.Get()?.@public.avatar, Characters);

    public override string GetTabStringKeyTitle() => "Costume_";
}
