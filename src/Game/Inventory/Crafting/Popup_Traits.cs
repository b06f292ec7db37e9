/*
 * Lets the player learn, equip and reset traits, mode by mode. Refresh takes the line of the
 * chosen mode, filters its traits by human or zombie, spreads them over three category rows and
 * ends with RefreshSelected, which draws the details of the chosen trait. A click on a trait runs
 * only RefreshSelected, while a change of tab clears the selection first. Learning and equipping
 * go to the server and come back through HandleChanged, which sets the changed flag; OnCancel uses
 * it to decide whether the edge server must be told.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>
/// The traits of the modes. Each mode has a line: an item of the bag whose count is the experience in that mode and whose four
/// parameters name the equipped traits. A trait is learned when the bag has an item of its id.
/// </summary>
public sealed class Popup_Traits : UIPopup
{
    /// <summary>One tab for each mode, made from <see cref="cellTab"/>.</summary>
    public UITabBar tab = null!;

    /// <summary>The first tab shows the traits of humans, any other those of zombies.</summary>
    public UITabBar tabTarget = null!;

    public Button cellTab = null!;

    public Cell_Trait[] category1Cells = [];
    public Cell_Trait[] category2Cells = [];
    public Cell_Trait[] category3Cells = [];
    public Text category1Name = null!;
    public Text category2Name = null!;
    public Text category3Name = null!;

    public Image imgIcon = null!;
    public Text txtName = null!;
    public Text txtDesc = null!;
    public Button btLearn = null!;
    public Button btEquip = null!;
    public GameObject panelTraitPoint = null!;
    public GameObject panelModeEXP = null!;
    public Text txtTraitPoint = null!;
    public Text txtModeEXP = null!;
    public Text txtNeedTraitPoint = null!;
    public Text txtNeedModeEXP = null!;

    /// <summary>
    /// The cells drawn by the last Refresh, by trait id. RefreshSelected uses them to move the
    /// selection mark without filling the rows again.
    /// </summary>
    private readonly Dictionary<int, Cell_Trait> _traitCells = [];

    /// <summary>
    /// Cleared when a tab changes; the next Refresh then takes the first trait it draws.
    /// </summary>
    public ResourceItem? selectedTrait { get; private set; }

    /// <summary>The line of the current mode: <c>param1</c> is what a reset sends, <c>param2</c> the number of its slots.</summary>
    public ResourceItem? selectedTraitEXP { get; private set; }

    /// <summary>
    /// Runs parallel to the tabs: the id at index 2 belongs to the third tab, so "TraitModes" and
    /// "TraitEXPIDs" must keep the same order.
    /// </summary>
    public IReadOnlyList<int> traitEXPIDs { get; private set; } = [];

    /// <summary>Something was learned or equipped that the edge server does not know yet.</summary>
    public bool changed { get; private set; }

    /// <summary>
    /// Counts as 0 while there is no player.
    /// </summary>
    private static long TraitPoints => MyPlayer.Get()?.wallet.traitPoint ?? 0;

    /// <summary>Whether some trait could be learned now.</summary>
    public static bool HasNew() =>
        (GameData.Get().GetIntArray("TraitEXPIDs") ?? [])
            .SelectMany(TraitsOf)
            .Any(static trait => HasPointsFor(trait) && HasExperienceFor(trait) && !IsLearned(trait));

    protected override void OnCreate()
    {
        base.OnCreate();
        // The template is hidden, and MakeTab activates each of its clones.
        cellTab.SetActive(false);
        tab.buttons = [.. (GameData.Get().GetIntArray("TraitModes") ?? []).Select(MakeTab)];
        traitEXPIDs = GameData.Get().GetIntArray("TraitEXPIDs") ?? [];
        // The handlers are added after the buttons and the ids are in place, since a tab change
        // leads to Refresh, which reads both.
        tab.onChanged.Add(HandleTabChanged);
        tabTarget.onChanged.Add(HandleTabChanged);
    }

    public override void OnCancel()
    {
        base.OnCancel();
        if (changed)
            GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE);
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED)
            Refresh();
    }

    public override void Refresh()
    {
        // An index outside the list gives the id 0. If no row is found, the rest of the window
        // stays as it was.
        selectedTraitEXP = ResourceItem.Get(traitEXPIDs.GetSafe(tab.selected, 0));
        if (selectedTraitEXP is not { } line)
            return;
        txtTraitPoint.Text = Utility.ToMoneyNum(TraitPoints);
        txtModeEXP.Text = $"{line.name}: {Utility.ToMoneyNum((long)OwnedItems.CountOf(line.id))}";

        var target = tabTarget.selected == 0 ? Tag.HUMAN : Tag.ZOMBIE;
        // GroupBy keeps the order in which categories first appear, without sorting them. Traits
        // of the categories 2, 1, 2, 3 fill the rows as 2, 1 and 3; a fourth category would not be
        // drawn.
        var categories = TraitsOf(line.id).Where(trait => trait.ContainsTag(target)).GroupBy(static trait => trait.traitCategory).ToArray();
        // Emptied before the rows are filled, or RefreshSelected would still reach cells by traits
        // of the former tab.
        _traitCells.Clear();
        FillCategory(category1Name, category1Cells, [.. categories.GetSafe(0) ?? Enumerable.Empty<ResourceItem>()]);
        FillCategory(category2Name, category2Cells, [.. categories.GetSafe(1) ?? Enumerable.Empty<ResourceItem>()]);
        FillCategory(category3Name, category3Cells, [.. categories.GetSafe(2) ?? Enumerable.Empty<ResourceItem>()]);
        // Comes last, because FillCategory registers the cells and may pick the selection that
        // this draws.
        RefreshSelected();
    }

    /// <summary>
    /// Draws one of three states. With no trait both buttons are hidden, an unlearned trait shows
    /// the learn button and its costs, and a learned one shows the equip button alone.
    /// </summary>
    public void RefreshSelected()
    {
        var trait = selectedTrait;
        foreach (var (dataID, cell) in _traitCells)
            cell.objSelected.SetActive(dataID == trait?.id);
        var isLearned = trait != null && IsLearned(trait);
        var canBeLearned = trait != null && !isLearned;
        imgIcon.Sprite = trait == null ? null : GlobalData.Get().ValidateSprite(trait.sprite);
        txtName.Text = trait?.name ?? "";
        txtDesc.Text = trait?.desc ?? "";
        btLearn.SetActive(canBeLearned);
        btEquip.SetActive(isLearned);
        ShowEquipped(trait != null && IsEquipped(trait));
        panelTraitPoint.SetActive(canBeLearned);
        panelModeEXP.SetActive(canBeLearned);
        if (canBeLearned)
            ShowCosts(trait!);
        else
            txtNeedTraitPoint.Text = txtNeedModeEXP.Text = "";
    }

    public void OnLearnTrait()
    {
        if (selectedTrait != null)
            WorldClient.Get().Ask<LearnTrait.Result>(new LearnTrait { itemID = selectedTrait.id }, HandleChanged, withLoading: true);
    }

    public void OnEquipTrait()
    {
        if (selectedTrait is not { } trait || selectedTraitEXP is not { } line)
            return;
        // With a single slot there is nothing to choose, so the trait goes to slot 0 without a
        // question.
        if (line.param2 == 1)
        {
            Equip(0);
            return;
        }
        // The labels count from 1, so a param2 of 3 gives "Slot #1" to "Slot #3", while the first
        // slot in a request is 0. Math.Max guards Range, which throws on a negative count.
        string[] slots = [.. Enumerable.Range(1, Math.Max(0, line.param2)).Select(static number => $"Slot #{number}")];
        // The names now in the slots, in slot order; an id without a row gives an empty name.
        string[] worn = [.. EquippedIn(line.id).Select(static id => ResourceItem.Get(id)?.name ?? "")];
        ShowPopup<Popup_Select>().Initialize(LocalizerUtility.L("Popup_Traits_SelectSlot"), trait.name, slots, Equip, worn);

        void Equip(int slot)
        {
            // A negative slot sends nothing.
            if (slot >= 0)
                WorldClient
                    .Get()
                    .Ask<EquipTrait.Result>(new EquipTrait { itemID = trait.id, slot = slot }, HandleChanged, withLoading: true);
        }
    }

    public void OnReset()
    {
        PlayClick();
        // No reply handler is given, so the reply itself redraws nothing here; the window follows
        // when a player update reaches HandleEvent.
        if (selectedTraitEXP is { } line)
            Prompts.Confirm(LocalizerUtility.L("Popup_Traits_Reset"), () =>
                WorldClient.Get().Ask<BuyResetTraits.Result>(new BuyResetTraits { mode = line.param1 }, withLoading: true)
            );
    }

    public void OnHelp()
    {
        PlayClick();
        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Popup_Traits_Help"));
    }

    /// <summary>
    /// A trait belongs to a line by its parentID, which is also the id of the item that counts the
    /// experience.
    /// </summary>
    private static IEnumerable<ResourceItem> TraitsOf(int lineID) =>
        ResourceManager.Get().GetItemsByType(ResourceItem.Type.TRAIT).Where(trait => trait.parentID == lineID);

    private static bool IsLearned(ResourceItem trait) => Workbench.Find(trait.id) != null;

    /// <summary>By slot; 0 where there is none.</summary>
    private static int[] EquippedIn(int lineID) =>
        Workbench.Find(lineID) is { } line ? [line.param1, line.param2, line.param3, line.param4] : [];

    /// <summary>
    /// Asks the line that the trait itself belongs to, not the selected one. The parameters read
    /// are those of the player's item and hold trait ids, unlike those of the table row in
    /// selectedTraitEXP.
    /// </summary>
    private static bool IsEquipped(ResourceItem trait) => EquippedIn(trait.parentID).Contains(trait.id);

    private static bool HasPointsFor(ResourceItem trait) => TraitPoints >= trait.traitPrice;

    /// <summary>
    /// Experience is the count of the line's item: with 120 of it, a trait that asks for 100 is
    /// within reach and one that asks for 150 is not.
    /// </summary>
    private static bool HasExperienceFor(ResourceItem trait) => OwnedItems.CountOf(trait.parentID) >= trait.traitEXPPrice;

    private Button MakeTab(int mode)
    {
        var button = cellTab.Clone(cellTab.Transform.Parent, active: true);
        button.Label = LocalizerUtility.L($"Mode_{mode}");
        return button;
    }

    private void HandleTabChanged()
    {
        // FillCategory keeps a selection that is already set, so without this the details would go
        // on showing a trait of the former tab.
        selectedTrait = null;
        // Blanks the details first, in case Refresh finds no line and returns early.
        RefreshSelected();
        Refresh();
    }

    /// <summary>
    /// Shared by learning and equipping, whose replies are handled alike; the content of the
    /// message is not read.
    /// </summary>
    private void HandleChanged(Message _)
    {
        changed = true;
        Play_Get();
        Refresh();
    }

    /// <summary>A row without traits is hidden; traits beyond its last cell are not drawn.</summary>
    private void FillCategory(Text title, Cell_Trait[] cells, ResourceItem[] traits)
    {
        title.SetActive(traits.Length > 0);
        foreach (var (i, cell) in cells.Index())
        {
            // With five cells and three traits, the first three are shown and filled, and the last
            // two are hidden.
            cell.SetActive(i < traits.Length);
            if (i < traits.Length)
                FillTrait(cell, traits[i]);
        }
        if (traits.Length == 0)
            return;
        // The traits come from one group, so the first one names the category for all of them.
        title.Text = LocalizerUtility.L($"TraitCategory_{traits[0].traitCategory}");
        // The rows are filled in order, so the default is the first trait of the first row that
        // has any. A selection that is already set survives the refresh.
        selectedTrait ??= traits[0];
    }

    private void FillTrait(Cell_Trait cell, ResourceItem trait)
    {
        _traitCells[trait.id] = cell;
        // The click handler keeps its own trait and only redraws the selection, as nothing in the
        // rows but the mark changes.
        cell.Show(trait, IsLearned(trait), IsEquipped(trait), () =>
        {
            selectedTrait = trait;
            RefreshSelected();
        });
    }

    /// <summary>Pressed again, the button moves the trait to another slot.</summary>
    private void ShowEquipped(bool isEquipped)
    {
        btEquip.Label = LocalizerUtility.L(isEquipped ? "Tab_Shop_Equipped" : "Popup_Traits_Wear");
        btEquip.GetComponent<CanvasGroup>()!.Greyscale = isEquipped;
    }

    private void ShowCosts(ResourceItem trait)
    {
        var points = $"{LocalizerUtility.L("NeedTraitPoint")}: {Utility.ToMoneyNum((long)trait.traitPrice)}";
        var experience = $"{LocalizerUtility.L("Need_F", selectedTraitEXP?.name)}: {Utility.ToMoneyNum((long)trait.traitEXPPrice)}";
        Workbench.ShowCost(txtNeedTraitPoint, points, HasPointsFor(trait));
        Workbench.ShowCost(txtNeedModeEXP, experience, HasExperienceFor(trait));
        // Either shortage is enough to dim the button: plenty of points do not make up for missing
        // experience.
        ItemWidgets.Dim(btLearn, !HasPointsFor(trait) || !HasExperienceFor(trait));
    }
}
