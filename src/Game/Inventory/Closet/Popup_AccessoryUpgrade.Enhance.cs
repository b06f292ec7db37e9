using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

// The enhancement page: other accessories of the same kind become experience.
public sealed partial class Popup_AccessoryUpgrade
{
    public Bar sliderEXP = null!;

    /// <summary>The bar as it would be with the ticked materials.</summary>
    public Bar? sliderNewEXP;

    public Text txtEXP = null!;
    public Button btEnhance = null!;
    public UITableView tableItems = null!;
    public Dropdown dropOrder = null!;

    private readonly HashSet<long> _selectedIDs = [];

    /// <summary>What the item needs for its next level; below 1 at its last.</summary>
    private int RequiredEXP => EXPOf("AccessoryUpgradeEXPs_Grade_", _titem!);

    private long AddedEXP => _selectedIDs.Sum(id => (long)WorthOf(id));

    /// <summary>Each tier that a material lies below the item takes a third of its experience, down to 1.</summary>
    public static int Worth(int experience, int tiersBelow) =>
        tiersBelow <= 0 ? experience : Math.Max(1, (int)MathF.Round((tiersBelow / -3f + 1) * experience));

    public void OnUpgrarde()
    {
        PlayClick();
        ItemWidgets.Confirm("AlertUpgradeAccessory", () => Send(UpgradeItemType.UPGRADE_ACCESSORY, _selectedIDs));
    }

    public void OnReset()
    {
        PlayClick();
        _selectedIDs.Clear();
        Refresh();
    }

    private static int EXPOf(string list, TItem item) =>
        GameData.Get().GetIntArray($"{list}{item.GetData()?.grade}").GetSafe(item.level - 1);

    private int WorthOf(long id) =>
        OwnedItems.Find(id) is { } material && material.GetData() is { } row
            ? Worth(EXPOf("AccessoryEXPs_Grade_", material), _resItem!.tierID - row.tierID)
            : 0;

    private void ShowMaterials()
    {
        var materials = AccessoryGrid
            .ItemsOf(_resItem!.type, dropOrder.Value)
            .Where(item => item.id != _titem!.id && !item.locked && !OwnedItems.IsWorn(item))
            .ToArray();
        _selectedIDs.IntersectWith(materials.Select(static item => item.id)); // the player could no longer untick them
        tableItems.ShowGrid(materials, (cell, item) =>
            cell.GetComponent<Cell_Accessory>()!.Show(item, _selectedIDs.Contains(item.id), () => Tick(item))
        );
    }

    /// <summary>More can be ticked until the bar is full; the last one may overfill it.</summary>
    private void Tick(TItem material)
    {
        PlayClick();
        if (!_selectedIDs.Remove(material.id))
        {
            if (_titem!.level >= _resItem!.maxLevel || _titem.exp + AddedEXP >= RequiredEXP)
                return;
            _selectedIDs.Add(material.id);
        }
        Refresh();
    }

    private void ShowExperience()
    {
        var required = RequiredEXP;
        var added = AddedEXP;
        var gain = added >= 1 ? $" (+ {added})" : "";
        var goal = required >= 1 ? $" / {required}" : "";
        ItemWidgets.Dim(btEnhance, _selectedIDs.Count == 0);
        txtEXP.Text = $"{_titem!.exp}{gain}{goal}";
        sliderEXP.Value = required < 1 ? 1 : (float)_titem.exp / required;
        sliderNewEXP?.Value = required < 1 ? 1 : (float)(_titem.exp + added) / required;
    }
}
