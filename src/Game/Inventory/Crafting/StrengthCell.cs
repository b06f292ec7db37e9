using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>One of the strengths on the wheel, with its level. It stays covered until the player is old enough.</summary>
[Rectangle]
public sealed class StrengthCell : Component
{
    /// <summary>Player levels at which the next grade opens.</summary>
    private static readonly int[] Grades = [1, 5, 15, 20];

    /// <summary>A row of the item table.</summary>
    public int itemID;

    public Image img_Traits = null!;
    public Text txt_TraitsLevel = null!,
        txt_TraitName = null!;

    /// <summary>Says which level opens it.</summary>
    public GameObject img_TraitsBack = null!;

    public Text txtOpensAt = null!;

    /// <summary>The light is on it.</summary>
    public GameObject Select = null!;

    /// <summary>When it has become better.</summary>
    public Particles sparks = null!;

    public bool IsOpen => MyPlayer.Get()?.@public.level >= OpensAt;

    private int OpensAt => Grades.GetSafe(ResourceItem.Get(itemID)?.grade ?? 0, int.MaxValue);

    public void Refresh()
    {
        var row = ResourceItem.Get(itemID);
        var level = MyPlayer.Get()?.GetItemByDataID(itemID, checkUntilAt: false, checkCount: false)?.level ?? 0;
        (img_Traits.Sprite, txt_TraitName.Text) = (row?.sprite, row?.name ?? "");
        txt_TraitsLevel.Text = LocalizerUtility.L("LV", level);
        img_TraitsBack.SetActive(!IsOpen);
        txtOpensAt.Text = LocalizerUtility.L("LV", OpensAt);
    }
}
