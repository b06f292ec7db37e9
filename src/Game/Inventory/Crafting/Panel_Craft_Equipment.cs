using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The weapons that can be made, by their kinds. Spare copies, and sometimes a tool, make one better.</summary>
public sealed class Panel_Craft_Equipment : UIPanel_New, UIAdvancedTableViewDelegate
{
    /// <summary>Headers have a text "Name"; weapons "Icon", "Level", "Name", "Count", "Selected", "Equipped" and "New", the mark of what can be improved.</summary>
    public UIAdvancedTableView tableEquipment = null!;

    public Text textSelectedName = null!;
    public WeaponStats stats = null!;

    /// <summary>What the next level takes.</summary>
    public CellRow needs = null!;

    public Button btSelectedUpgrade = null!,
        btSelectedUse = null!;

    private List<IGrouping<int, ResourceItem>> _categories = [];
    private TItem? _selected;

    private Popup_Craft Craft => objParent!.GetComponent<Popup_Craft>()!;

    public override void Initialize(GameObject parent)
    {
        base.Initialize(parent);
        _categories = [.. Weapons.All.GroupBy(static row => row.category).OrderBy(static group => group.Key)];
        _selected = null;
    }

    public override void Refresh()
    {
        if (_categories.Count == 0)
            return;
        var weapon = _selected = _selected == null ? Weapons.First : Weapons.Find(_selected.dataID);
        tableEquipment.Initialize(this);

        var row = weapon.GetData()!;
        textSelectedName.Text = $"{LocalizerUtility.L("LV", weapon.level)} {row.name}";
        stats.Show(weapon);
        needs.Show(weapon.level < row.maxLevel ? Weapons.NeedsOf(weapon) : [], static (cell, need) =>
            cell.GetComponent<GoodsCell>()!.ShowNeed(need.ID, need.Count)
        );
        btSelectedUpgrade.Interactable = weapon.id > 0 && weapon.level < row.maxLevel;
        btSelectedUse.Interactable = weapon.id > 0 && !MyPlayer.Get()!.IsEquipped(weapon.id);
    }

    public void OnClickToUpgradeSelected()
    {
        GameManager.Get().PlayClick_Default();
        var (weapon, craft) = (_selected!, Craft);
        var materials = Weapons.NeedsOf(weapon).Select(static need => Weapons.Find(need.ID).id);
        Weapons.AskToUpgrade(weapon, materials, status =>
        {
            if (status == StatusCode.NOT_ENOUGH_WEAPON_ITEM)
                craft.SetStateTabBar(Popup_Craft.RECIPE);
        });
    }

    public void OnClickToUseSelected()
    {
        GameManager.Get().PlayClick_Default();
        MyPlayer.Get()?.SendUseCashItem(_selected!.id, onSuccess: null, withLoading: true);
    }

    // A header and its weapons are two sections. The first kind is what everybody begins with: it needs no name.
    int UIAdvancedTableViewDelegate.NumberOfSections() => _categories.Count * 2;

    int UIAdvancedTableViewDelegate.NumberOfRowsInSection(int section) =>
        section % 2 == 1 ? _categories[section / 2].Count()
        : _categories[section / 2].Key > 1 ? 1
        : 0;

    int UIAdvancedTableViewDelegate.PrefabIndexForRow(int section, int row) => section % 2;

    int UIAdvancedTableViewDelegate.GetHeightForRow(int section, int row) => 0;

    void UIAdvancedTableViewDelegate.RefreshCellForRow(int section, int row, GameObject cell)
    {
        var category = _categories[section / 2];
        if (section % 2 == 0)
            cell.Get<Text>("Name")!.Text = LocalizerUtility.L($"ItemCategory_{category.Key}");
        else
            FillWeapon(cell, category.ElementAt(row));
    }

    void UIAdvancedTableViewDelegate.RowClicked(int section, int row)
    {
        GameManager.Get().PlayClick();
        if (section % 2 == 0)
            return;
        _selected = Weapons.Find(_categories[section / 2].ElementAt(row).id);
        LobbyScene.Current?.TryOn(_selected == null ? [] : [_selected]);
        Refresh();
    }

    private void FillWeapon(GameObject cell, ResourceItem row)
    {
        var weapon = Weapons.Find(row.id);
        cell.Get<Image>("Icon")!.Sprite = row.sprite;
        cell.Get<Text>("Name")!.Text = row.name;
        cell.Get<Text>("Level")!.Text = Weapons.LevelOf(weapon);
        cell.Get("Selected")!.SetActive(row.id == _selected?.dataID);
        cell.Get("Equipped")!.SetActive(MyPlayer.Get()!.IsEquippedByDataID(row.id));
        cell.Get("New")!.SetActive(Weapons.CanUpgrade(weapon));
    }
}
