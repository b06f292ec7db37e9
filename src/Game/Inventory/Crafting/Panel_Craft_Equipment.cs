/*
 * Draws the weapons by category and the details of the selected one, and sends its upgrade or use.
 * Refresh does the main work: it rebuilds categoryEquipments, reads the selection again, hands
 * both to the table and fills the details. The table calls back into the section and row methods,
 * which all index categoryEquipments, so that list must be complete before the table is
 * initialized. A click on a weapon only changes the selection and refreshes. An upgrade is paid
 * with copies and a material, or with story points if these fall short.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The weapons that can be crafted, by category. An upgrade takes copies of the weapon, and at some levels a material.</summary>
public sealed class Panel_Craft_Equipment : UIPanel_New, UIAdvancedTableViewDelegate
{
    /// <summary>Its headers are texts.</summary>
    public UIAdvancedTableView tableEquipment = null!;

    public GameObject panelEquipmentSelected = null!;
    public GameObject panelEquipmentEmpty = null!;
    public Cell_Stat cellSelectedStat = null!;
    public Text textSelectedName = null!;
    public Text txtSelectedDesc = null!;
    public Text txtSelectedCount = null!;

    /// <summary>What the next level takes, if there is one.</summary>
    public GameObject panelSelectedCost = null!;

    public GameObject panelSelectedMaterials = null!;

    /// <summary>An upgrade has one material at most, so only the first shows.</summary>
    public Cell_Goods[] cellSelectedMaterials = [];

    public Button btSelectedUpgrade = null!;
    public Button btSelectedUse = null!;

    /// <summary>The story points that stand in for missing copies and materials.</summary>
    public GameObject panelSelectedPrice = null!;

    public Text txtSelectedPrice = null!;
    public GameObject objPanelSelectedSkillHeader = null!;

    public GameObject objPanelSelectedSkillContents = null!;
    public Text txtSelectedSkillLevel = null!;
    public Text txtSelectedSkill = null!;

    // Of the copies in the list
    public Color colorEnough;
    public Color colorTooFew;

    private Popup_Craft craft = null!;
    /// <summary>
    /// Lets only the first Refresh after Initialize scroll to the selection, so later ones do not
    /// move the list under the player's finger.
    /// </summary>
    private bool _hasShown;

    public List<Popup_Craft.CategoryWeapons> categoryEquipments { get; } = [];
    public TItem? selectedEquipment { get; private set; }

    /// <summary>
    /// Writes the stat at the present level and, if the next level changes it, an arrow and the new
    /// value: 12 and 14 give "12 → 14", 12 and 12 give just "12". At most one decimal is kept.
    /// </summary>
    public static string ColorStat(TItem titem, ConditionValue<float> stat)
    {
        var current = stat.Get(titem.level, 0);
        var next = Weapons.NextOf(titem, stat);
        var text = $"<color=#24f7ff>{current:#.#}</color>";
        return current == next ? text : $"{text}<color=#ffc53a> → {next:#.#}</color>";
    }

    public static string ColorStat(TItem titem, ResourceItem data, string? text) => Weapons.Format(titem, data, text, ColorStat);

    public override void Initialize(GameObject parent)
    {
        base.Initialize(parent);
        craft = parent.GetComponent<Popup_Craft>()!;
        _hasShown = false;
        tableEquipment.Initialize(this);
        cellSelectedStat.SetActive(false);
    }

    public override void Refresh()
    {
        if (MyPlayer.Get() == null)
            return;
        categoryEquipments.Clear();
        // Sorted by category, because the place in this list decides the table's sections.
        foreach (var group in Weapons.All.GroupBy(static row => row.category).OrderBy(static group => group.Key))
            categoryEquipments.Add(new Popup_Craft.CategoryWeapons { category = group.Key, items = [.. group] });

        // Every change of an item brings a new record, so the selection is read again.
        selectedEquipment =
            selectedEquipment != null
                ? Weapons.Find(selectedEquipment.dataID)
                : Weapons.All.Select(static row => Workbench.Find(row.id)).FirstOrDefault(static owned => owned != null);
        // Comes after the list and the selection are set, since the cells read both.
        tableEquipment.Initialize(this);
        if (!_hasShown)
            ScrollToSelected();
        _hasShown = true;
        RefreshSelected();
    }

    public void OnClickToUpgradeSelected()
    {
        PlayClick();
        if (selectedEquipment == null)
            return;
        Weapons.AskToUpgrade(selectedEquipment, Refresh, status =>
        {
            // A player who lacks copies is led to the recipes tab.
            if (status == StatusCode.NOT_ENOUGH_WEAPON_ITEM)
                craft.SetStateTabBar((int)Popup_Craft.E_CRAFT_TYPE.RECIPE);
        });
    }

    public void OnClickToUseSelected()
    {
        if (selectedEquipment != null)
            MyPlayer.Get()?.SendUseCashItem(selectedEquipment.id, HandleUsed, withLoading: true);

        void HandleUsed()
        {
            Refresh();
            Weapons.TellEdge();
        }
    }

    /// <summary>Each category has two: its header and its weapons.</summary>
    public int NumberOfSections() => categoryEquipments.Count * 2;

    /// <summary>
    /// Section 5 belongs to the group at index 2 and holds its weapons, as it is odd; section 4 is
    /// its header. A category of 1 or lower has no header row, so its weapons stand without a
    /// title.
    /// </summary>
    public int NumberOfRowsInSection(int section)
    {
        var group = categoryEquipments[section / 2];
        if (section % 2 == 1)
            return group.items.Count;
        return group.category > 1 ? 1 : 0;
    }

    /// <summary>
    /// Even sections use prefab 0, the header, and odd ones prefab 1, the weapon. The table's
    /// prefabs must keep that order.
    /// </summary>
    public int PrefabIndexForRow(int section, int row) => section % 2;

    public int GetHeightForRow(int section, int row) => 0;

    public void RefreshCellForRow(int section, int row, GameObject cell)
    {
        var group = categoryEquipments[section / 2];
        if (section % 2 == 0)
            cell.GetComponentInChildren<Text>()!.Text = LocalizerUtility.L($"ItemCategory_{group.category}");
        else if (group.items.GetSafe(row) is { } weapon)
            FillWeapon(cell.GetComponent<Cell_CraftWeapon>()!, weapon);
    }

    public void RowClicked(int section, int row)
    {
        PlayClick();
        // A header makes the click sound but cannot be selected.
        if (section % 2 == 0)
            return;
        selectedEquipment = Weapons.Find(categoryEquipments[section / 2].items[row].id);
        Refresh();
    }

    /// <summary>
    /// Gives "3 / 10" when the next level takes 10 copies. A fully grown weapon has no next level,
    /// so only the count is left.
    /// </summary>
    private static string CopiesOf(TItem weapon, ResourceItem row) =>
        Weapons.IsFullyGrown(weapon) ? $"{weapon.count}" : $"{weapon.count} / {row.upgradeCount.Get(weapon.level, 0)}";

    /// <summary>
    /// False at the highest level, however many copies there are.
    /// </summary>
    private static bool HasCopies(TItem weapon, ResourceItem row) =>
        weapon.level < row.maxLevel && weapon.count >= row.upgradeCount.Get(weapon.level, 0);

    /// <summary>
    /// Says whether the next level can be had without story points. A material id of 0 means that
    /// this level takes none. If it takes 20 copies and 3 of a material, 20 copies and 2 unexpired
    /// pieces are not enough.
    /// </summary>
    private static bool IsReady(TItem weapon, ResourceItem row)
    {
        var material = row.upgradeMaterialID.Get(weapon.level, 0);
        var unexpired = MyPlayer.Get()?.GetItemCountByDataID(material, checkUntilAt: true, checkCount: false) ?? 0;
        return HasCopies(weapon, row) && (material == 0 || unexpired >= row.upgradeMaterialPrice.Get(weapon.level, 0));
    }

    private static long CountPoints() => MyPlayer.Get()?.wallet.GetAmount(CurrencyType.STORY_POINT) ?? 0;

    /// <summary>
    /// True if the copies and the material are there, or if the points cover the price. A price of
    /// 0 does not make the upgrade free; it rules out paying with points.
    /// </summary>
    private static bool CanPay(TItem weapon) =>
        weapon.GetData() is { } row && IsReady(weapon, row)
        || GameData.Get().GetWeaponUpgradePrice(weapon.level) is > 0 and var price && CountPoints() >= price;

    private void FillWeapon(Cell_CraftWeapon cell, ResourceItem row)
    {
        // The list holds data rows, so the player's own record is looked up for level and count.
        var weapon = Weapons.Find(row.id);
        cell.imgIcon.Sprite = row.sprite;
        cell.txtLevel.Text = $"Lv.{weapon.level}";
        cell.txtName.Text = row.name;
        cell.txtCount.Text = CopiesOf(weapon, row);
        cell.txtCount.Color = HasCopies(weapon, row) ? colorEnough : colorTooFew;
        cell.objSelected.SetActive(row.id == selectedEquipment?.dataID);
        cell.objEquipped.SetActive(MyPlayer.Get()?.IsEquippedByDataID(row.id) == true);
        cell.objNew.SetActive(IsReady(weapon, row));
    }

    private void ScrollToSelected()
    {
        // The weapons of the category at index i are in section 2i + 1, so those of the third are
        // in section 5.
        foreach (var (i, group) in categoryEquipments.Index())
            tableEquipment.ScrollsTo(i * 2 + 1, group.items.FindIndex(row => row.id == selectedEquipment?.dataID));
    }

    /// <summary>
    /// Runs without a selection too. What comes before the early return must cope with null; what
    /// follows needs both the weapon and its data row.
    /// </summary>
    private void RefreshSelected()
    {
        var weapon = selectedEquipment;
        var row = weapon?.GetData();
        var hasSkill = row != null && Weapons.HasSkill(row);
        panelEquipmentSelected.SetActive(weapon != null);
        panelEquipmentEmpty.SetActive(weapon == null);
        // Both start hidden, and ShowMaterial and ShowPoints bring them back when needed.
        // Otherwise they would stay from the weapon selected before.
        panelSelectedMaterials.SetActive(false);
        panelSelectedPrice.SetActive(false);
        objPanelSelectedSkillHeader.SetActive(hasSkill);
        objPanelSelectedSkillContents.SetActive(hasSkill);
        Weapons.ShowStats(cellSelectedStat, weapon, ColorStat);
        var isEquipped = weapon != null && MyPlayer.Get()?.IsEquippedByDataID(weapon.dataID) == true;
        btSelectedUse.Label = LocalizerUtility.L(isEquipped ? "Tab_Shop_Equipped" : "Popup_Craft_Use");
        btSelectedUse.Interactable = weapon is { id: > 0 };
        // Needs a positive id and a level below the highest. Without a data row the comparison
        // with null is false, which keeps the button off.
        btSelectedUpgrade.Interactable = weapon is { id: > 0 } && weapon.level < row?.maxLevel;
        if (weapon == null || row == null)
            return;

        var isFullyGrown = Weapons.IsFullyGrown(weapon);
        panelSelectedCost.SetActive(!isFullyGrown);
        btSelectedUpgrade.Label = LocalizerUtility.L(isFullyGrown ? "Panel_Iventory_LevelUp_Max" : "Popup_Craft_Upgrade");
        textSelectedName.Text = Weapons.TitleOf(weapon);
        txtSelectedDesc.Text = ColorStat(weapon, row, row.desc);
        Workbench.ShowCost(txtSelectedCount, CopiesOf(weapon, row), HasCopies(weapon, row));
        txtSelectedSkillLevel.Text = ColorStat(weapon, row, row.statDesc4);
        txtSelectedSkill.Text = ColorStat(weapon, row, row.statDesc5);
        // Dims a button that works but that the player cannot pay for. It reads Interactable, so
        // it must come after the lines that set it.
        ItemWidgets.Dim(btSelectedUpgrade, btSelectedUpgrade.Interactable && !CanPay(weapon));
        if (row.upgradeMaterialID.Get(weapon.level, 0) is not 0 and var material)
            ShowMaterial(material, row.upgradeMaterialPrice.Get(weapon.level, 0));
        // Points are offered only when copies or material fall short. The price depends on the
        // level alone, so one missing copy costs as much as ten.
        if (btSelectedUpgrade.Interactable && !IsReady(weapon, row))
            ShowPoints(GameData.Get().GetWeaponUpgradePrice(weapon.level));
    }

    private void ShowPoints(int price)
    {
        var owned = CountPoints();
        // A level that points cannot buy keeps the panel hidden.
        panelSelectedPrice.SetActive(price > 0);
        Workbench.ShowCost(txtSelectedPrice, $"{owned} / {price}", owned >= price);
    }

    private void ShowMaterial(int dataID, int needed)
    {
        var owned = OwnedItems.CountOf(dataID);
        var row = ResourceItem.Get(dataID);
        panelSelectedMaterials.SetActive(true);
        // Hides the other cells, as one material is shown. The array must have at least one cell.
        foreach (var (i, each) in cellSelectedMaterials.Index())
            each.SetActive(i == 0);
        var cell = cellSelectedMaterials[0];
        cell.imgIcon.Sprite = row?.sprite;
        cell.txtName.Text = row?.name ?? "";
        Workbench.ShowCost(cell.txtCount!, $"{owned}/{needed}", owned >= needed);
    }
}
