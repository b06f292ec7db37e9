using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Weapons get better for the points that stories bring.</summary>
public sealed class Panel_WeaponUpgrade : UIPanel_New
{
    /// <summary>Its rows have "Icon", "Name", "Level" and "Selected".</summary>
    public UITableView tableEquipment = null!;

    public Image imgSelected = null!;
    public Text txtSelectedName = null!;
    public WeaponStats stats = null!;
    public Button btSelectedUpgrade = null!;
    public Text text_Price = null!;

    private List<ResourceItem> _weapons = [];
    private TItem? _selectWeapon;

    public override void Refresh()
    {
        if (_weapons.Count == 0)
            _weapons = [.. Weapons.All.OrderBy(static row => row.id)];
        if (_weapons.Count == 0)
            return;
        var weapon = _selectWeapon = _selectWeapon == null ? Weapons.First : Weapons.Find(_selectWeapon.dataID);
        tableEquipment.Initialize(_weapons.Count, FillRow, Choose);

        var row = weapon.GetData()!;
        (imgSelected.Sprite, txtSelectedName.Text) = (row.sprite, row.name);
        stats.Show(weapon);
        var price = GameData.Get().GetWeaponUpgradePrice(weapon.level);
        var canGrow = weapon.id > 0 && weapon.level < row.maxLevel && price > 0;
        text_Price.Text = canGrow || weapon.id == 0 ? Utility.ToMoneyNum((long)price) : LocalizerUtility.L("Panel_Iventory_LevelUp_Max");
        btSelectedUpgrade.Interactable = canGrow && MyPlayer.Get()!.wallet.GetAmount(CurrencyType.STORY_POINT) >= price;
    }

    public void OnClickToUpgrade()
    {
        GameManager.Get().PlayClick_Default();
        Weapons.AskToUpgrade(_selectWeapon!, materials: []);
    }

    private void FillRow(int index, GameObject cell)
    {
        var (row, weapon) = (_weapons[index], Weapons.Find(_weapons[index].id));
        cell.Get<Image>("Icon")!.Sprite = row.sprite;
        cell.Get<Text>("Name")!.Text = row.name;
        cell.Get<Text>("Level")!.Text = Weapons.LevelOf(weapon);
        cell.Get("Selected")!.SetActive(row.id == _selectWeapon?.dataID);
    }

    private void Choose(int index)
    {
        GameManager.Get().PlayClick();
        _selectWeapon = Weapons.Find(_weapons[index].id);
        Refresh();
    }
}
