using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>What an item is good for: the qualities that its levels open, the numbers of gear, or a few words about anything else.</summary>
[Rectangle]
public sealed class Inventory_Options_item : Component
{
    public OptionUI prefab = null!;
    public Text textDesc = null!;

    private OptionLines? _lines;

    public void Set(TItem data)
    {
        (_lines ??= new OptionLines(prefab)).Clear();
        var row = data.GetData();
        var hasOptions = row != null && (row.type == ResourceItem.Type.AVATAR || ResourceItem.IsAccessory(row.type, includeTrail: false));
        if (hasOptions)
            ShowOptions(data, row!);
        else if (row != null && ResourceItem.IsGear(row.type))
            ShowGear(data, row);
        textDesc.SetActive(!hasOptions && row != null && !ResourceItem.IsGear(row.type));
        textDesc.Text = row?.desc ?? "";
    }

    private void ShowOptions(TItem data, ResourceItem row)
    {
        foreach (var (i, level) in (GameData.Get().GetItemOpenAddOptionLevelByGrade(row) ?? []).Index())
            if (data.level < level)
                _lines!.Add().Show("lock", LocalizerUtility.L("Panel_Inventory_Enhance_Socket", level), "");
            else if (i < data.options.Count)
                _lines!.Add().Show((ZimoStatType)data.options[i].statID, data.options[i].value);
            else
                _lines!.Add().Show("plus", LocalizerUtility.L("Popup_Acceossory_Option_Available"), "");
    }

    /// <summary>What it always has, with what its level adds.</summary>
    private void ShowGear(TItem data, ResourceItem row)
    {
        var stats = ResourceItem.Get(row.type == ResourceItem.Type.STONE_AVATAR ? data.stone_statDataId : row.baseStatListID);
        var now = (stats?.addStats ?? []).Where(stat =>
            (stat.level, stat.grade) == (0, 0) || (stat.level, stat.grade) == (data.level, row.grade)
        );
        foreach (var stat in now.GroupBy(static entry => entry.stat))
            _lines!.Add().Show(stat.Key, stat.Sum(static entry => entry.value));
    }
}
