/*
 * Shows an item with its options and the ones it may still get, and spends a ticket on a new
 * option or, for a costume, on another job. Initialize, Refresh and Follow all lead to ShowAll,
 * which draws from baseData and its row. Both kinds of purchase go through SpendTicket: it sends
 * the request, reads the item anew, redraws and then plays the effect. Hide clears baseData, which
 * makes a late reply end without a trace.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Spends option tickets: on a random bonus for an item, or on another job for a costume.</summary>
public sealed class Panel_Inventory_Option : UpgradePanel
{
    public Transform transBaseItem_Root = null!;
    public RectTransform verticalBox = null!;
    public Inventory_Options_item options = null!;
    public GameObject statusParent = null!;
    public Inventory_Status_Item status = null!;
    public Graphic disableAddOption = null!;
    public Button btnAddOption = null!;

    /// <summary>The list of the options that may come.</summary>
    public ScrollView scrollRect = null!;

    public RectTransform optionContent = null!;
    public Button btn_changeJob = null!;
    public GameObject panel_ChangeJob = null!;
    public Image img_currentJob = null!;
    public Text txtJob = null!;
    public GameObject jobArrow = null!;

    /// <summary>Covers the job panel's button while the player has no ticket.</summary>
    public Graphic disablechangeJob = null!;

    /// <summary>
    /// The lines now in the list, kept so that the next redraw can hide them.
    /// </summary>
    private readonly List<OptionUI> optionUIs = [];
    private TItem? baseData;
    private ResourceItem? baseResourceData;
    private Card_Item? baseCardItem;

    private static bool HasTicket => OwnedItems.CountOf(ItemIDs.SCROLL_OPTION) >= 1;

    /// <summary>A costume can get any entry of its list; other items those of their level, or of the list's first level.</summary>
    public static IEnumerable<OptionRange> PossibleOptions(TItem item, ResourceItem row, IReadOnlyList<ResourceItem.AddStat> entries)
    {
        if (row.type == ResourceItem.Type.AVATAR)
            return OptionRange.Of(entries);
        // Zero stands for no level found yet. With entries for levels 3 and 5, an item at level 1
        // is shown those of 3, and one at level 5 those of 5.
        var minLevel = 0;
        foreach (var entry in entries)
            if (minLevel == 0 || entry.level < minLevel)
                minLevel = entry.level;
        var level = Math.Max(item.level, minLevel);
        return OptionRange.Of(entries.Where(entry => entry.level == level));
    }

    public override void Initialize(GameObject parent)
    {
        base.Initialize(parent);
        panel_ChangeJob.SetActive(false);
    }

    public void Initialize(TItem? baseData)
    {
        this.baseData = baseData;
        baseResourceData = baseData?.GetData();
        Refresh();
    }

    public override void Refresh()
    {
        if (baseData == null || baseResourceData == null)
            return;
        // Only a full refresh goes back to the top; Follow leaves the list where the player has
        // scrolled it.
        OnTopScrollView();
        ShowAll();
    }

    public override void Follow(TItem item, TItem[] materials)
    {
        baseData = item;
        baseResourceData = item.GetData();
        if (baseResourceData != null)
            ShowAll();
    }

    public override void Hide()
    {
        base.Hide();
        panel_ChangeJob.SetActive(false);
        baseData = null;
    }

    public void OnTopScrollView()
    {
        scrollRect.StopMoving();
        scrollRect.ScrollToTop();
    }

    /// <summary>
    /// Only costumes have a job to change.
    /// </summary>
    public void Refresh_ButtonChangeJob() => btn_changeJob.SetActive(baseResourceData?.type == ResourceItem.Type.AVATAR);

    public void SpawnBaseCard() => (baseCardItem ??= Card_Item.Spawn(transBaseItem_Root)).Display(baseData!);

    public void Refresh_Status()
    {
        status.Set(baseData!, baseResourceData);
        statusParent.SetActive(status.IsActive());
    }

    public void Refresh_MyOptions() => options.Set(baseResourceData, baseData);

    /// <summary>
    /// The server decides which slot the option goes to. With no free one left it draws them all anew, so the player is asked.
    /// </summary>
    public void OnClickToAddOption()
    {
        // Asks first when the options fill all open slots. Without an item it goes straight on to
        // SpendTicket, which then stops by itself.
        if (baseData != null && baseData.options.Count >= OpenSlots(baseData))
            ItemWidgets.Confirm("AlertUpgradeAccessoryOptions", Draw);
        else
            Draw();

        // The effect reads the fields when it runs, after the item was fetched anew, so it sees
        // the new options.
        void Draw() => SpendTicket(UpgradeItemType.OPTION_ACCESSORY, () => options.PlayEffect(baseResourceData!, 0, baseData!.level));
    }

    public void OnClickToChangeJob() => SpendTicket(UpgradeItemType.CHANGE_AVATAR_JOB, null);

    public void OnClickToOpenChangeJob()
    {
        panel_ChangeJob.SetActive(!panel_ChangeJob.ActiveSelf);
        // Drawn at each toggle, so the job and the ticket cover are up to date when the panel
        // opens.
        RefreshPanelChangeJob();
    }

    public void RefreshPanelChangeJob()
    {
        if (baseData == null)
            return;
        // A costume without a job finds no skill; picture and arrow are then hidden and a text
        // says that there is none.
        var job = ResourceSkill.Get((int)baseData.avatar_weapon);
        img_currentJob.Sprite = job?.sprite;
        img_currentJob.SetActive(job != null);
        jobArrow.SetActive(job != null);
        txtJob.Text = job?.name ?? LocalizerUtility.L("Panel_Inventory_AddOptions_NoJob");
        disablechangeJob.SetActive(!HasTicket);
    }

    /// <summary>
    /// Counts the levels that the item has reached. With slots at 1, 3 and 5, an item at level 3
    /// has two; entries of zero do not count, and an item without a row has none.
    /// </summary>
    private static int OpenSlots(TItem item) =>
        item.GetData() is { } row
            ? (GameData.Get().GetItemOpenAddOptionLevelByGrade(row) ?? []).Count(level => level > 0 && level <= item.level)
            : 0;

    private void ShowAll()
    {
        Refresh_ButtonChangeJob();
        SpawnBaseCard();
        Refresh_Status();
        Refresh_OptionList();
        Refresh_MyOptions();
        RefreshAddOptionButton();
        RefreshPanelChangeJob();
        // Last, since the parts above change what the box has to hold.
        verticalBox.LayoutNow();
    }

    private void SpendTicket(int type, Action? playEffect)
    {
        Play_Sub();
        if (baseData == null)
            return;
        UpgradeRequest
            .For(baseData.id, type)
            .Send(_ =>
            {
                // Checked again, because the panel may have been hidden while the request was
                // under way.
                if (baseData == null)
                    return;
                // The item is read anew before the effect starts. It may be gone by then, which is
                // why the row is tested before the effect.
                Initialize(OwnedItems.CopyOf(baseData.id));
                Play_SFX_UI_Option_Change();
                if (baseResourceData != null)
                    playEffect?.Invoke();
            });
    }

    private void Refresh_OptionList()
    {
        // The old lines go before the list is looked up, so an item without one shows none instead
        // of those of the item before.
        foreach (var line in optionUIs)
            line.Hide();
        optionUIs.Clear();
        if (ResourceItem.Get(baseResourceData!.optionListID) is not { } list)
            return;
        foreach (var range in PossibleOptions(baseData!, baseResourceData, list.addStats))
        {
            var line = OptionUI.Spawn(optionContent);
            line.Show(range.Stat, $"<color=#A7EA9B>{range.ValueText}</color>");
            optionUIs.Add(line);
        }
    }

    private void RefreshAddOptionButton()
    {
        // Where no slot level is given, the fallback is a level out of reach, and the button stays
        // off.
        var firstSlot = GameData.Get().GetItemOpenAddOptionLevelByGrade(baseResourceData!).GetSafe(0, int.MaxValue);
        Allow(btnAddOption, disableAddOption, HasTicket && baseData!.level >= firstSlot);
    }
}
