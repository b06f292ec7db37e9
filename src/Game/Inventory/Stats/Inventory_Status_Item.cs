using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The base stat of a piece of gear at its level and grade: a stone's attack, or an armour's health.</summary>
[Rectangle]
public sealed class Inventory_Status_Item : Component
{
    public string spriteAttackIcon = "";
    public string spriteHealthIcon = "";
    public Icon statusImage = null!;

    /// <summary>The name of the item's stat row.</summary>
    public Text statusTypeText = null!;

    public Text statusTitleText = null!;
    public Text statusText = null!;

    public static bool CanStatus(ResourceItem? resourceData) => resourceData != null && ResourceItem.IsGear(resourceData.type);

    /// <summary>A stone has its own stat row; armour has that of its kind.</summary>
    internal static ResourceItem? StatRowOf(TItem data, ResourceItem gear) =>
        ResourceItem.Get(gear.type == ResourceItem.Type.STONE_AVATAR ? data.stone_statDataId : gear.baseStatListID);

    public void Set(TItem data, ResourceItem? resourceData)
    {
        GameObject.SetActive(CanStatus(resourceData));
        if (!CanStatus(resourceData))
            return;
        var isArmor = resourceData!.type == ResourceItem.Type.ARMOR;
        statusImage.Shape = isArmor ? spriteHealthIcon : spriteAttackIcon;
        statusTitleText.Text = LocalizerUtility.L(isArmor ? "Panel_Inventory_Enhance_HP" : "Panel_Inventory_Enhance_Attack");

        var wanted = isArmor ? ZimoStatType.HP : ZimoStatType.ATTACK;
        var stats = StatRowOf(data, resourceData);
        statusTypeText.Text = stats?.name ?? "";
        statusText.Text = StatTexts.Number(
            stats?.FindAddStats(data.level, resourceData.grade).Find(entry => entry.stat == wanted)?.value ?? 0
        );
    }
}
