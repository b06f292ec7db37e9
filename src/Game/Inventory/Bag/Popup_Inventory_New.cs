using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>
/// The bag: what the player owns, in four lists beside the lobby's avatar. The lobby hands it the lists and keeps them up to date; the
/// panels do the rest.
/// </summary>
[PopupFolder("Inventory")]
public sealed class Popup_Inventory_New : UIPopup_Base
{
    public const int CostumeIndex = 0;
    public const int PursuerIndex = 1;
    public const int GearIndex = 2;
    public const int DecorationIndex = 3;

    private static readonly HostLocal<Vector3> ModelPosition = new();

    public Lobby_PreviewDrag previewDrag = null!;
    public Toggle[] toggleTabs = [];
    public Dropdown dropOrder = null!;

    /// <summary>Where the info popup opens, over the stat sheet.</summary>
    public Transform transSidePopup_Root = null!;

    public Graphic sidePopup_BackImage = null!;
    public Panel_Inventory_Slots? panel_Inventory_Slots;
    public Text? txt_character_name;
    public Text? txt_character_level;
    public GameObject[] obj_avatar_Stars = [];
    public Inventory_Character_Stat inventory_Character_Stat = null!;

    /// <summary>Marks where the avatar is to stand.</summary>
    public RectTransform? modelPositionRect;

    private TItem[] costumeDatas = [];
    private TItem[] pursuerDatas = [];
    private TItem[] accessoryDatas = [];
    private TItem[] itemDatas = [];
    private int currentTab = -1;
    private bool initialize;
    private bool initShow;
    private bool isSortingChange;
    private bool isDescending = true;

    /// <summary>Where the marker was when the bag opened, for the lobby's camera.</summary>
    public static Vector3 modelPosition => ModelPosition.Value;

    public Transform TransSidePopup_Root => transSidePopup_Root;

    /// <summary>None while no main tab is shown.</summary>
    public Panel_Inventory? ShownPanel => GetUITab(currentTab) as Panel_Inventory;

    private TItem[] ShownDatas =>
        currentTab switch
        {
            CostumeIndex => costumeDatas,
            PursuerIndex => pursuerDatas,
            GearIndex => accessoryDatas,
            _ => itemDatas,
        };

    private static TItem? WornCostume => MyPlayer.Get()?.tplayer.clothes?.avatar;

    public override void Initialize()
    {
        base.Initialize();
        initShow = false;
        isSortingChange = false;
        isDescending = true;
        SetActiveSidePopupBackImage(false);
        modelPositionRect?.LayoutNow();
        ModelPosition.Value = modelPositionRect?.Position ?? Vector3.Zero;
        currentTabIndex = currentTab = -1;
        panel_Inventory_Slots?.Initialize(GameObject);
        dropOrder.Options = ItemWidgets.OrderLabels();
        dropOrder.SetWithoutNotify(0);
    }

    /// <param name="previewTarget">What a drag over the avatar turns.</param>
    public void Initialize(Transform? previewTarget, TItem[] costumeData, TItem[] pursuerData, TItem[] accessoryData, TItem[] itemData)
    {
        previewDrag.target = previewTarget;
        SetDatas(costumeData, pursuerData, accessoryData, itemData);
        initialize = true;
        toggleTabs.SwitchOnOnly(CostumeIndex);
        OnClickToTab();
        initShow = true;
    }

    /// <summary>Leads to what came last: it is the first card on its sub-tab.</summary>
    public void ShowNewest()
    {
        TItem[][] lists = [costumeDatas, pursuerDatas, accessoryDatas, itemDatas];
        if (lists.SelectMany(static list => list).MaxBy(static item => item.id) is not { } newest)
            return;
        var tab = Array.FindIndex(lists, list => list.Contains(newest));
        toggleTabs.SwitchOnOnly(tab);
        SetTab(tab);
        ShownPanel?.ShowFirstWith(newest);
    }

    /// <summary>Also after the back key, or the lobby would keep showing a zombie and the side popup would linger.</summary>
    public override void Hide()
    {
        ShownPanel?.Hide();
        currentTab = -1;
        base.Hide();
    }

    /// <summary>Starts the shown panel over, on its first sub-tab.</summary>
    public override void Refresh()
    {
        if (!initialize)
            return;
        ShownPanel?.Initialize(ShownDatas, dropOrder.Value, isDescending);
        panel_Inventory_Slots?.Refresh();
        Refresh_CharacterStatAndInfo();
    }

    /// <summary>The player's record has changed. The sub-tab, the selection and the open popups stay.</summary>
    public void Refresh_Data(TItem[] costumeData, TItem[] pursuerData, TItem[] accessoryData, TItem[] itemData)
    {
        SetDatas(costumeData, pursuerData, accessoryData, itemData);
        ShownPanel?.Refresh_Data(ShownDatas);
        panel_Inventory_Slots?.Refresh();
        Refresh_CharacterStatAndInfo();
    }

    public void Change_SelectData(TItem item) => ShownPanel?.Change_SelectData(item);

    public void SetDatas(TItem[] costumeData, TItem[] pursuerData, TItem[] accessoryData, TItem[] itemData)
    {
        costumeDatas = costumeData;
        pursuerDatas = pursuerData;
        accessoryDatas = accessoryData;
        itemDatas = itemData;
    }

    public void SetTab(int index)
    {
        if (index == currentTab)
            return;
        currentTab = index;
        ShowTab(index);
        Refresh();
    }

    public void RefreshSortCard() => ShownPanel?.RefreshSortCard(dropOrder.Value, isDescending);

    public void SetActiveSidePopupBackImage(bool active) => sidePopup_BackImage.SetActive(active);

    public void OnClickToTab()
    {
        if (initShow)
            Play_Sub();
        SetTab(Array.FindIndex(toggleTabs, static toggle => toggle.IsOn));
    }

    public void OnClickToDroporder() => Play_Sub();

    /// <summary>Another order was picked: it starts with the highest.</summary>
    public void OnClickToSorting() => isSortingChange = true;

    /// <summary>Picking the same order again turns it round.</summary>
    public void OnClickToDroporderItem()
    {
        Play_Sub();
        isDescending = isSortingChange;
        isSortingChange = !isSortingChange;
        RefreshSortCard();
    }

    public void OnClickToSellItem()
    {
        PlayClick_Default();
        var sale = GameManager.Get().SpawnPopup_Normal<Popup_Inventory_SellItem>();
        MakeRoomFor(sale);
        sale.AddCallback_Hide(_ => ShownPanel?.Refresh());
    }

    public void OnClickToEmotions()
    {
        PlayClick_Default();
        if (WornCostume is { } costume)
            ShowPopup<Popup_Emotions>().Initialize(costume.dataID);
    }

    public void OnClickToCatalogue()
    {
        PlayClick_Default();
        ShowPopup<Popup_Bag>();
    }

    public void OnClickToBadges()
    {
        PlayClick_Default();
        GameManager
            .Get()
            .SpawnPopup_Normal<Popup_Inventory_Badge>()
            .Initialize(OwnedItems.Find(WornCostume?.id ?? 0), Popup_Inventory_Badge.LooseBadges());
    }

    /// <summary>Steps aside for a screen that takes the place beside the avatar, until that one closes.</summary>
    internal void MakeRoomFor(UIPopup_Base popup)
    {
        contents!.SetActive(false);
        popup.AddCallback_Hide(_ => contents.SetActive(true));
    }

    private void Refresh_CharacterStatAndInfo()
    {
        inventory_Character_Stat.Init();
        if (WornCostume is not { } worn || worn.GetData() is not { } costume || OwnedItems.CharacterOf(costume) is not { } character)
            return;
        var level = MyPlayer.Get()!.GetItemByDataID(character.characterLevelOptionListID, checkUntilAt: false, checkCount: false)?.level;
        txt_character_name?.Text = costume.name;
        txt_character_level?.Text = LocalizerUtility.L("LV", level ?? 1);
        obj_avatar_Stars.ShowLevel(worn.level);
    }
}
