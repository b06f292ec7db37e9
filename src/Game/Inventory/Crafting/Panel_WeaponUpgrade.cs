/*
 * Lists the weapons and shows the selected one with its stats, skill texts and the price of its
 * next level. Nearly everything passes through Refresh, which reads the selected record again,
 * rebuilds the table and then draws the details and the price. RowClicked only changes the
 * selection before it calls Refresh, and OnClickToUpgrade hands Refresh to Weapons as the callback
 * of the upgrade. The two ColorStat overloads turn stat values into coloured text for the details.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Raises the level of a weapon for story points.</summary>
public sealed class Panel_WeaponUpgrade : UIPanel_New
{
    public UITableView tableEquipment = null!;
    public GameObject panelEquipmentSelected = null!;
    public GameObject panelEquipmentEmpty = null!;
    public Cell_Stat cellSelectedStat = null!;
    public Image imgSelected = null!;
    public Text txtSelectedName = null!;
    public Text txtSelectedDesc = null!;
    public Button btSelectedUpgrade = null!;
    public Text txt_btnUpgrade_Enable = null!;
    public Text txt_btnUpgrade_Disable = null!;
    public GameObject objPrice = null!;
    public Text text_Price = null!;
    public Text txt_selectedSkillHeader = null!;
    public Text txt_selectedSkillLevel = null!;
    public Text txt_selectedSkillDesc = null!;

    private readonly List<ResourceItem> weapons = [];
    /// <summary>
    /// The record of the player's item, not the table row; its level decides the stats and the
    /// price shown.
    /// </summary>
    private TItem? selectWeapon;

    /// <summary>
    /// Writes the value at the present level and, if the next level changes it, an arrow and the
    /// new value. A stat going from 10 to 12.5 reads "10 ▶ 12.5"; one that stays at 10 reads just
    /// "10".
    /// </summary>
    public static string ColorStat(TItem titem, ConditionValue<float> stat)
    {
        var current = stat.Get(titem.level, 0);
        var next = Weapons.NextOf(titem, stat);
        return current == next
            ? $"<color=#FFBC80>{current:#.#}</color>"
            : $"<color=#FFBC80>{current:#.#} ▶</color> <color=#24f7ff>{next:#.#}</color>";
    }

    /// <summary>
    /// Hands the other overload to Weapons.Format as the way to write a stat inside a longer text.
    /// </summary>
    public static string ColorStat(TItem titem, ResourceItem data, string? text) => Weapons.Format(titem, data, text, ColorStat);

    public override void Initialize(GameObject parent)
    {
        base.Initialize(parent);
        cellSelectedStat.SetActive(false);
    }

    public override void Show()
    {
        base.Show();
        Refresh();
    }

    public override void Refresh()
    {
        if (MyPlayer.Get() is not { } player)
            return;
        // Filled once and sorted by id, so a table index means the same weapon from one refresh to
        // the next.
        if (weapons.Count == 0)
            weapons.AddRange(Weapons.All.OrderBy(static row => row.id));

        // Every change of an item brings a new record, so the selection is read again.
        if (selectWeapon != null)
            selectWeapon = Weapons.Find(selectWeapon.dataID);
        else if (weapons.Count > 0)
            selectWeapon = Workbench.Find(weapons[0].id);
        // Must follow the reading of the selection, because RefreshCellForRow compares each row
        // with it.
        tableEquipment.Initialize(weapons.Count, RefreshCellForRow, RowClicked);

        var data = selectWeapon?.GetData();
        panelEquipmentSelected.SetActive(data != null);
        panelEquipmentEmpty.SetActive(selectWeapon == null);
        Weapons.ShowStats(cellSelectedStat, selectWeapon, ColorStat);
        if (data != null)
            ShowWeapon(selectWeapon!, data);
        ShowPrice(player.wallet.GetAmount(CurrencyType.STORY_POINT), data);
    }

    /// <summary>
    /// The selected row is recognised by its data id. Comparing records would fail once an update
    /// has replaced the record.
    /// </summary>
    public void RefreshCellForRow(int row, GameObject cell) =>
        cell.GetComponent<Panel_WeaponUpgrade_Cell>()
            ?.Initialize(weapons[row].id == selectWeapon?.dataID, weapons[row], Weapons.Find(weapons[row].id));

    public void RowClicked(int row)
    {
        PlayClick();
        // If this finds nothing, the Refresh below falls back to the first weapon of the list.
        selectWeapon = Weapons.Find(weapons[row].id);
        Refresh();
    }

    public void OnClickToUpgrade()
    {
        PlayClick_Default();
        if (selectWeapon != null)
            Weapons.AskToUpgrade(selectWeapon, Refresh);
    }

    private void ShowWeapon(TItem weapon, ResourceItem data)
    {
        var hasSkill = Weapons.HasSkill(data);
        imgSelected.Sprite = data.sprite;
        txtSelectedName.Text = data.name;
        txtSelectedDesc.Text = ColorStat(weapon, data, data.desc);
        txt_selectedSkillHeader.SetActive(hasSkill);
        txt_selectedSkillLevel.SetActive(hasSkill);
        txt_selectedSkillDesc.SetActive(hasSkill);
        txt_selectedSkillLevel.Text = ColorStat(weapon, data, data.statDesc4);
        txt_selectedSkillDesc.Text = ColorStat(weapon, data, data.statDesc5);
    }

    /// <summary>
    /// Draws the price and the button from the selection. At level 3 of 10 with a price of 200 and
    /// 150 story points, the price stays visible but counts as unaffordable, and the button is
    /// locked.
    /// </summary>
    private void ShowPrice(long storyPoints, ResourceItem? data)
    {
        var price = GameData.Get().GetWeaponUpgradePrice(selectWeapon?.level ?? 0);
        // The record needs a positive id and a level below the maximum. Without data the
        // comparison with maxLevel is false, and a price of 0 also locks the button.
        var canUpgrade = selectWeapon is { id: > 0 } && selectWeapon.level < data?.maxLevel && price != 0 && storyPoints >= price;
        var isFullyGrown = selectWeapon != null && Weapons.IsFullyGrown(selectWeapon);
        objPrice.SetActive(!isFullyGrown && price != 0); // a weapon that the player lacks has none
        txt_btnUpgrade_Disable.Text = LocalizerUtility.L(isFullyGrown ? "Panel_Iventory_LevelUp_Max" : "Popup_Craft_Upgrade");
        Workbench.ShowCost(text_Price, Utility.ToMoneyNum((long)price), storyPoints >= price);
        btSelectedUpgrade.Interactable = canUpgrade;
        txt_btnUpgrade_Enable.SetActive(canUpgrade);
        txt_btnUpgrade_Disable.SetActive(!canUpgrade);
    }
}
