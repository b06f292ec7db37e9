using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Practice costs gold and makes a character stronger, in all its costumes.</summary>
public sealed class Panel_Inventory_LevelUp : UpgradePanel
{
    public Text txtLevel = null!,
        txtNextLevel = null!;
    public OptionUI attack = null!,
        health = null!;

    /// <summary>Holds a row for each bonus, with the level that opens it.</summary>
    public Transform bonusRoot = null!;

    public Button btnLevelUp = null!;
    public Text txtGoldCost = null!;

    private readonly List<Inventory_LevelUp_OptionUI> _bonuses = [];
    private TItem _data = null!;

    public override string DescKey => "Popup_Inventory_Management_LV_Desc";

    public override bool Suits(ResourceItem row) =>
        row.type == ResourceItem.Type.AVATAR && CharacterOf(row)?.characterLevelOptionListID > 0;

    public override void Initialize(TItem data)
    {
        _data = data;
        var character = CharacterOf(data.GetData()!)!;
        var levels = ResourceItem.Get(character.characterLevelOptionListID);
        var level = LevelItem(character)?.level ?? 1;
        var isLast = level >= (levels?.maxLevel ?? 0);
        txtLevel.Text = LocalizerUtility.L("LV", level);
        txtNextLevel.Text = isLast ? LocalizerUtility.L("Panel_Iventory_LevelUp_Max") : LocalizerUtility.L("LV", level + 1);
        ShowStat(attack, character, ZimoStatType.ATTACK, level);
        ShowStat(health, character, ZimoStatType.HP, level);
        ShowBonuses(levels?.addStats ?? [], level);

        var cost = GameData.Get().GetIntArray("Character_LevelUp").GetSafe(level - 1);
        txtGoldCost.Text = Utility.ToMoneyNum((long)cost);
        btnLevelUp.Interactable = !isLast && MyPlayer.Get()!.wallet.gold >= cost;
    }

    public void OnClickToLevelUp()
    {
        GameManager.Get().PlayClick_Default();
        Send(_data.id, UpgradeItemType.CHARACATER_LEVELUP, LevelItem(CharacterOf(_data.GetData()!)!) is { } item ? [item.id] : []);
    }

    /// <summary>Who wears the costume.</summary>
    private static ResourceItem? CharacterOf(ResourceItem costume) => costume.parentID == 0 ? costume : ResourceItem.Get(costume.parentID);

    private static TItem? LevelItem(ResourceItem character) =>
        MyPlayer.Get()?.GetItemByDataID(character.characterLevelOptionListID, checkUntilAt: false, checkCount: false);

    /// <summary>Now, and after one more level.</summary>
    private static void ShowStat(OptionUI line, ResourceItem character, ZimoStatType stat, int level)
    {
        var (now, next) = (ValueAt(level), ValueAt(level + 1));
        line.Show(stat, next > now ? $"{now:0.##} → {next:0.##}" : $"{now:0.##}");

        float ValueAt(int at) =>
            ResourceItem.Get(character.baseStatListID)?.FindAddStats(at, 0).Find(entry => entry.stat == stat)?.value ?? 0;
    }

    private void ShowBonuses(IReadOnlyList<ResourceItem.AddStat> bonuses, int level)
    {
        foreach (var row in _bonuses)
            row.Hide();
        _bonuses.Clear();
        foreach (var bonus in bonuses)
        {
            var row = Inventory_LevelUp_OptionUI.Spawn(bonusRoot);
            row.Initialize(level >= bonus.level, bonus.level, StatTexts.Line(bonus.stat, bonus.value));
            _bonuses.Add(row);
        }
    }
}
