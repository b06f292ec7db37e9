/*
 * Runs the crafting window: the tab bar, the marks for news and the recipe page. Initialize fills
 * the recipe list, picks the first recipe and opens the bag tab. Refresh draws the marks and the
 * tabs, and goes on to the recipe table and its details only on the recipe tab. It is called by
 * player and currency events, by a change of selection, by server replies and by OnUpdate when a
 * running craft moves on a step. Starting a craft ends on the craft tab once the server has
 * answered.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The crafting window. Its panels show materials, weapons, slots and the craft shop; the recipe page is its own.</summary>
public sealed class Popup_Craft : UIPopup_Base
{
    /// <summary>
    /// BAG, CRAFT and RECIPE are 0, 1 and 2 and serve as indexes of the tab bar, so their order
    /// must match the tabs. NONE means the whole window in HasNew.
    /// </summary>
    public enum E_CRAFT_TYPE
    {
        NONE = -1,
        BAG,
        CRAFT,
        RECIPE,
        END,
    }

    public const int MAX_CRAFT_SLOT = 3;

    private const int ShopTabForMoney = 4;

    public UITabBar tabBar = null!;
    public GameObject imgCraftNew = null!;
    public GameObject imgRecipeNew = null!;

    public UITableView tableReceipes = null!;

    public Image imgRecipeIcon = null!;
    public GameObject panelRecipeSelected = null!;
    public Text txtRecipeName = null!;

    // Templates
    public Cell_Goods cellRecipeReward = null!;
    public Cell_Goods cellRecipeMaterial = null!;

    public Button btRecipeCraft = null!;
    public Text txtRecipeTime = null!;
    public Text txtRecipeDesc = null!;

    private List<ResourceItem> _recipes = [];
    /// <summary>
    /// The count of steps left that the last Refresh drew; OnUpdate compares it with the present
    /// count.
    /// </summary>
    private long _shownStepsLeft;

    public ResourceItem? selectedRecipe { get; private set; }

    /// <summary>Whether a craft is done, or an idle slot could start one.</summary>
    /// <param name="tab">-1 for the whole window.</param>
    public static bool HasNew(int tab)
    {
        // Only the whole window and the craft tab can have news; any other tab gives false.
        if (MyPlayer.Get() == null || (E_CRAFT_TYPE)tab is not (E_CRAFT_TYPE.NONE or E_CRAFT_TYPE.CRAFT))
            return false;
        // A slot with a positive param1 is busy and counts once no seconds are left. Any other
        // slot is idle and counts if the materials of some recipe are at hand. So with one craft
        // still running and two idle slots, a single affordable recipe is enough for true.
        return Enumerable
            .Range(0, MAX_CRAFT_SLOT)
            .Select(Workbench.SlotAt)
            .Any(static slot => slot.param1 > 0 ? Workbench.GetSecondsLeft(slot) == 0 : Workbench.Recipes.Any(Workbench.HasMaterials));
    }

    public override void Initialize()
    {
        base.Initialize();
        // The list and the selection come before the table and the tab change, since the callbacks
        // and the redraw read them. FillRecipe and SelectRecipe use the table's index directly in
        // this list.
        _recipes = [.. Workbench.Recipes.Where(static row => row.visible)];
        selectedRecipe = _recipes.FirstOrDefault();
        tableReceipes.Initialize(_recipes.Count, FillRecipe, SelectRecipe);
        SetStateTabBar((int)E_CRAFT_TYPE.BAG);
    }

    public override void HandleEvent(GameEvent e)
    {
        // The pattern takes in both event types before the && applies, so the window must be open
        // for either of them.
        if (e.type is GameEventType.MY_PLAYER_UPDATED or GameEventType.CURRENCY_UPDATED && GameManager.Get().IsOpen(this))
            Refresh();
    }

    protected override bool cancelsWithEscape => true;

    /// <summary>The edge server must hear of a new weapon.</summary>
    public override void OnClickToCancel()
    {
        base.OnClickToCancel();
        GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE);
    }

    /// <summary>The tab bar's change event redraws the window.</summary>
    public void SetStateTabBar(int tab) => tabBar.selected = tab;

    public override void Refresh()
    {
        if (MyPlayer.Get() == null)
            return;
        // Stored at each redraw so that OnUpdate asks for one refresh per step. If it kept an old
        // value, every update would redraw the window.
        _shownStepsLeft = Workbench.CountStepsLeft();
        imgCraftNew.SetActive(HasNew((int)E_CRAFT_TYPE.CRAFT));
        imgRecipeNew.SetActive(HasNew((int)E_CRAFT_TYPE.RECIPE));
        RefreshTabs();
        if (tabBar.selected != (int)E_CRAFT_TYPE.RECIPE)
            return;
        tableReceipes.ReloadData();
        panelRecipeSelected.SetActive(selectedRecipe != null);
        if (selectedRecipe != null)
            ShowRecipe(selectedRecipe);
    }

    public void OnCraft()
    {
        PlayClick_Default();
        // The tab changes in the reply handler and not at the click, so the craft tab opens after
        // the server's answer.
        if (selectedRecipe != null)
            WorldClient.Get().Ask<StartCraft.Result>(new StartCraft { itemID = selectedRecipe.id }, _ => OnTabCraft(), withLoading: true);
    }

    public void OnResetCraftShop()
    {
        Play_Sub();
        // The request is sent from the confirmation's callback, so pressing the button alone
        // resets nothing.
        Prompts.Confirm(LocalizerUtility.L("Popup_ResetCraftShop"), () =>
            WorldClient.Get().Ask<ResetCraftShop.Result>(new ResetCraftShop(), _ => Refresh(), withLoading: true)
        );
    }

    public void OnHelp()
    {
        Play_Sub();
        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Popup_Craft_Help"));
    }

    public void OnChargeMoney()
    {
        Hide();
        GameManager.Get().DispatchEvent(GameEventType.SHOW_SHOP, ShopTabForMoney);
    }

    public void OnTabCraft() => SetStateTabBar((int)E_CRAFT_TYPE.CRAFT);

    // A running craft gets cheaper to finish, and then it is done.
    protected override void OnUpdate()
    {
        // Time passes without any event from the server, so the count is polled: going from 12
        // steps to 11 causes one redraw.
        if (Workbench.CountStepsLeft() != _shownStepsLeft)
            Refresh();
    }

    private void FillRecipe(int index, GameObject cell) =>
        cell.GetComponent<Cell_Recipe>()!.Show(_recipes[index], _recipes[index] == selectedRecipe);

    private void SelectRecipe(int index)
    {
        PlayClick_Default();
        selectedRecipe = _recipes[index];
        // A full refresh is needed here, since it moves the selection mark in the table as well as
        // changing the details.
        Refresh();
    }

    private void ShowRecipe(ResourceItem recipe)
    {
        imgRecipeIcon.Sprite = recipe.sprite;
        txtRecipeName.Text = recipe.name;
        txtRecipeDesc.Text = recipe.desc;
        txtRecipeTime.Text = Utility.BeautyTimeHMS((int)recipe.time);
        ItemWidgets.ShowCopies(cellRecipeReward, recipe.addItems, FillReward);
        ItemWidgets.ShowCopies(cellRecipeMaterial, recipe.materialItems, FillMaterial);
        ItemWidgets.Dim(btRecipeCraft, !Workbench.HasMaterials(recipe));
    }

    private static void FillReward(Cell_Goods cell, ResourceItem.AddItem reward)
    {
        var row = ResourceItem.Get(reward.id);
        // The card picture is preferred and the plain sprite is the fallback. A reward whose id
        // has no row gets no picture and an empty name.
        cell.imgIcon.Sprite = row == null ? null : (Sprite?)row.spriteCard ?? row.sprite;
        cell.txtName.Text = row?.name ?? "";
        cell.txtCount!.Text = AmountOf(reward, row?.type ?? ResourceItem.Type.UNKNOWN);
    }

    /// <summary>
    /// Weapons and accessories, trails included, show no amount. For the rest, 7 days read as a
    /// duration, and 0 days with a count of 1500 read as that count.
    /// </summary>
    private static string AmountOf(ResourceItem.AddItem reward, ResourceItem.Type type)
    {
        if (type == ResourceItem.Type.WEAPON || ResourceItem.IsAccessory(type, includeTrail: true))
            return "";
        return reward.days < 1 ? Utility.ToMoneyNum((long)reward.count) : LocalizerUtility.L("Days_F", reward.days);
    }

    private static void FillMaterial(Cell_Goods cell, ResourceItem.AddItem material)
    {
        var row = ResourceItem.Get(material.id);
        var owned = OwnedItems.CountOf(material.id);
        cell.imgIcon.Sprite = row?.sprite;
        cell.txtName.Text = row?.name ?? "";
        // Owning 3 of 5 is written "3/5" and passed on as not affordable; 5 or more of 5 count as
        // enough.
        Workbench.ShowCost(cell.txtCount!, $"{owned}/{material.count}", owned >= material.count);
    }

    /// <summary>The weapon rows of one category, in the order of the table.</summary>
    public sealed class CategoryWeapons
    {
        public int category;
        public List<ResourceItem> items = [];
    }
}
