using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>A PvE trait on the roulette board. It stays covered until the account level reaches its grade.</summary>
[Rectangle]
public sealed class Popup_TraitsUpgrade_Cell : Component
{
    /// <summary>The account level that opens each grade.</summary>
    private static readonly int[] GradeLevels = [0, 5, 15, 20];

    public Image img_Traits = null!;
    public Text txt_TraitsLevel = null!;

    /// <summary>The cover: the trait's silhouette, and the level that opens it.</summary>
    public Image img_TraitsBack = null!;

    public Text txt_TraitName = null!;

    /// <summary>What a level of the trait gives, or when it opens.</summary>
    public Text txtEffect = null!;

    public int index { get; private set; }
    public int grade { get; private set; }

    public void SetInit(int index, int grade, Sprite? sprite)
    {
        this.index = index;
        this.grade = grade;
        img_Traits.Sprite = img_TraitsBack.Sprite = sprite;
        Refresh();
    }

    public void Refresh()
    {
        var dataID = ItemIDs.PVE_ATTACKUP + index;
        var isOpen = ActiveCheck();
        txt_TraitsLevel.Text = $"{Workbench.Find(dataID)?.level ?? 0}";
        txt_TraitName.SetActive(isOpen);
        txt_TraitName.Text = LocalizerUtility.L($"Item_{dataID}_Name");
        txtEffect.Text = isOpen
            ? ResourceItem.Get(dataID)?.desc ?? ""
            : LocalizerUtility.L("Popup_CharacterUpgrade_OpensAt_F", GradeLevels[grade]);
        img_TraitsBack.SetActive(!isOpen);
    }

    public bool ActiveCheck() => (MyPlayer.Get()?.@public.level ?? 0) >= GradeLevels[grade];
}
