using Hubbub.Engine.Templates;

namespace Hubbub.Game.Shop;

public enum Panel_Type
{
    PanelType_Gacha,
    PanelType_Sort,
}

public enum Panel_Category
{
    PanelCategory_SkinGacha,
    PanelCategory_EquipGacha,
    PanelCategory_AccGacha,
    PanelCategory_Package,
    PanelCategory_Reinforce,
    PanelCategory_Gold,
}

/// <summary>What lies below one tab of the shop.</summary>
[Rectangle]
public class Shop_Panel : Component
{
    public Panel_Type Type;
    public Panel_Category Category;

    /// <summary>What the shopkeeper says about it.</summary>
    public virtual string Remark => LocalizerUtility.L($"Popup_Shop_Keeper_{(int)Category}");

    /// <summary>Runs when the tabs are made, when the panel is shown, and again whenever something may have changed.</summary>
    public void Initialize()
    {
        if (GameObject.ActiveSelf)
            Fill();
    }

    protected virtual void Fill() { }
}
