/*
 * Shows the level of a character with its attack, health and bonuses, and buys the next level.
 * Initialize finds the character of the given costume, and Refresh_Data then finds the row of its
 * levels and the owned item that carries the level; the other Refresh methods read those two. A
 * click sends the request, and OnLeveledUp redraws before it plays effects on the newly opened
 * bonuses. Running effects are kept in effectControllers and must be released before their lines
 * go.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Raises the level of a character for gold. All its costumes share that level, which an item of its own carries.</summary>
public sealed class Panel_Inventory_LevelUp : UpgradePanel
{
    /// <summary>
    /// These are places in both currentStatus and nextStatus, so the labels of the two arrays must
    /// stand in this order.
    /// </summary>
    public const int TextIndexLevel = 0;
    public const int TextIndexAttack = 1;
    public const int TextIndexHP = 2;

    public Image image_Character = null!;
    public Text text_Character = null!;
    public Text[] currentStatus = [];
    public Text[] nextStatus = [];
    public Text txtGoldCost = null!;
    public Graphic disableLevelUp = null!;
    public Button btnLevelUp = null!;

    /// <summary>The list of the bonuses.</summary>
    public ScrollView scrollRect = null!;

    public RectTransform optionContent = null!;
    public Particles? uIParticleButton;

    /// <summary>
    /// In the same order as the bonuses of the row, which PlayEffect relies on when it pairs them.
    /// </summary>
    private readonly List<Inventory_LevelUp_OptionUI> optionUIs = [];
    private readonly List<EffectController> effectControllers = [];

    /// <summary>The character's row.</summary>
    private ResourceItem? parentResourceData;

    /// <summary>The row of its levels and their bonuses.</summary>
    private ResourceItem? optionListResourceData;

    private TItem? baseData;

    /// <summary>The item that carries the level; none before the first step.</summary>
    private TItem? optionListData;

    private static string MaxText => LocalizerUtility.L("Panel_Iventory_LevelUp_Max");

    /// <summary>
    /// Where there is no label at that place, nothing is written.
    /// </summary>
    public static void SetText(Text[]? texts, int index, string value) => texts.GetSafe(index)?.Text = value;

    public override void Initialize(GameObject parent)
    {
        base.Initialize(parent);
        uIParticleButton.SetActive(false);
    }

    public void Initialize(TItem? baseData)
    {
        this.baseData = baseData;
        parentResourceData = OwnedItems.CharacterOf(baseData?.GetData());
        Refresh();
    }

    public override void Refresh()
    {
        if (parentResourceData == null)
            return;
        // Everything below reads the level and the rows that this finds, so it has to come first.
        Refresh_Data();
        Refresh_Charater();
        OnTopScrollView();
        Refresh_Status();
        Refresh_OptionList();
        Refresh_LevelUpButton();
    }

    public override void Follow(TItem item, TItem[] materials)
    {
        baseData = item;
        parentResourceData = OwnedItems.CharacterOf(item.GetData());
        if (parentResourceData == null)
            return;
        // Read before Refresh_Data replaces the item. The lines are rebuilt only for another
        // level, since rebuilding cuts off the effects that play on them.
        var shownLevel = GetPlayerOptionItemLevel();
        Refresh_Data();
        if (GetPlayerOptionItemLevel() != shownLevel)
        {
            Refresh_Status();
            Refresh_OptionList();
        }
        // Runs even at an unchanged level, because the gold may have changed.
        Refresh_LevelUpButton();
    }

    public override void Hide()
    {
        base.Hide();
        // With no character set, a level-up reply that comes later is dropped in OnLeveledUp.
        parentResourceData = null;
        uIParticleButton.SetActive(false);
        ReleaseEffect();
    }

    public void OnClickToLevelUp()
    {
        PlayClick_Default();
        if (baseData == null)
            return;
        var previousLevel = GetPlayerOptionItemLevel();
        ReleaseEffect();
        // Before the first step there is no item that carries the level, so the request goes out
        // with an empty list and names only the costume.
        long[] levelItem = optionListData == null ? [] : [optionListData.id];
        UpgradeRequest.For(baseData.id, UpgradeItemType.CHARACATER_LEVELUP, levelItem).Send(_ => OnLeveledUp(previousLevel));
    }

    public void OnTopScrollView()
    {
        // A list still in motion is halted first, so that it does not run on from the top.
        scrollRect.StopMoving();
        scrollRect.ScrollToTop();
    }

    /// <summary>
    /// A character without a level item counts as level 1.
    /// </summary>
    public int GetPlayerOptionItemLevel() => optionListData?.level ?? 1;

    /// <summary>
    /// False without a level item, and also when its row is missing, as a comparison with null does
    /// not hold.
    /// </summary>
    public bool IsMaxLevel() => optionListData != null && optionListData.level >= optionListData.GetData()?.maxLevel;

    public void ReleaseEffect()
    {
        // Walks over a copy, because hiding an effect calls back and takes it out of the list
        // meanwhile.
        foreach (var effect in effectControllers.ToArray())
            effect.Hide();
        effectControllers.Clear();
    }

    // The redraw comes first: it replaces the lines that the effects hang on.
    private void OnLeveledUp(int previousLevel)
    {
        // Hidden in the meantime, there is nothing to redraw and no line to play on.
        if (parentResourceData == null)
            return;
        Initialize(OwnedItems.CopyOf(baseData!.id));
        PlayEffect(previousLevel);
    }

    private void PlayEffect(int previousLevel)
    {
        if (optionListResourceData == null)
            return;
        Burst(uIParticleButton);
        Play_SFX_UI_Upgrade();
        // Each bonus is paired with its line. Only those opened by this step light up: from level
        // 4 to 5, a bonus of level 5 does and one of level 4 does not.
        foreach (var (bonus, line) in optionListResourceData.addStats.Zip(optionUIs))
            if (bonus.level > previousLevel && bonus.level <= GetPlayerOptionItemLevel())
                PlayOpening(line);
        if (effectControllers.Count > 0)
            Play_SFX_UI_Option_Change();
    }

    private void PlayOpening(Inventory_LevelUp_OptionUI line)
    {
        var spawned = GameEffectManager.AddEffect(E_GAME_EFFECT.LOBBY, "fx_itemaddoption", parent: line.Transform, isLocal: true);
        if (spawned?.GetComponent<EffectController>() is not { } effect)
            return;
        effectControllers.Add(effect);
        effect.AddCallback_Hide(_ => effectControllers.Remove(effect)); // the pool may give it to somebody else
    }

    private void Refresh_Data()
    {
        optionListResourceData = ResourceItem.Get(parentResourceData!.characterLevelOptionListID);
        // The level item is the one in the bag whose data id is that of the character's level row;
        // the costume itself does not hold the level.
        var owned = MyPlayer.Get()?.bag.Find(item => item.dataID == optionListResourceData?.id);
        // A clone keeps the level as it was last shown, so Follow can notice that the bag has
        // moved on.
        optionListData = owned == null ? null : Utility.Clone(owned);
    }

    private void Refresh_Charater()
    {
        image_Character.Sprite = parentResourceData!.sprite;
        text_Character.Text = parentResourceData.name;
    }

    private void Refresh_Status()
    {
        var level = GetPlayerOptionItemLevel();
        SetText(currentStatus, TextIndexLevel, $"{level}");
        SetText(nextStatus, TextIndexLevel, IsMaxLevel() ? MaxText : $"{level + 1}");
        SetStatText(currentStatus, level);
        SetStatText(nextStatus, level + 1);
    }

    private void SetStatText(Text[] texts, int level)
    {
        var entries = ResourceItem.Get(parentResourceData!.baseStatListID)?.FindAddStats(level, 0) ?? [];
        // No entries for a level means that the table ends before it, as for the next level of a
        // character at its last; both labels then say so.
        if (entries.Count == 0)
        {
            SetText(texts, TextIndexAttack, MaxText);
            SetText(texts, TextIndexHP, MaxText);
        }
        foreach (var entry in entries)
            if (entry.stat is ZimoStatType.ATTACK or ZimoStatType.HP)
                SetText(texts, entry.stat == ZimoStatType.ATTACK ? TextIndexAttack : TextIndexHP, StatTexts.Number(entry.value));
    }

    private void Refresh_OptionList()
    {
        // The effects hang on the lines, so they are let go before the lines are hidden and
        // replaced.
        ReleaseEffect();
        foreach (var line in optionUIs)
            line.Hide();
        optionUIs.Clear();
        foreach (var bonus in optionListResourceData?.addStats ?? [])
        {
            var line = Inventory_LevelUp_OptionUI.Spawn(optionContent);
            // A bonus counts as open from its own level on; at level 5, those of levels 1 to 5
            // are.
            line.Initialize(GetPlayerOptionItemLevel() >= bonus.level, bonus.level, StatTexts.Line(bonus.stat, bonus.value));
            optionUIs.Add(line);
        }
    }

    private void Refresh_LevelUpButton()
    {
        var level = GetPlayerOptionItemLevel();
        var costs = GameData.Get().GetIntArray("Character_LevelUp") ?? [];
        // The price of a step stands at the present level less one: going from level 1 to 2 reads
        // index 0.
        long cost = costs.GetSafe(level - 1);
        Workbench.ShowCost(txtGoldCost, Utility.ToMoneyNum(cost), Gold >= cost);
        // Without a level row the highest level is taken as 0, which keeps the button off. An
        // empty price list does so too, as its cost would otherwise pass for free.
        Allow(btnLevelUp, disableLevelUp, level < (optionListResourceData?.maxLevel ?? 0) && costs.Length > 0 && Gold >= cost);
    }
}
