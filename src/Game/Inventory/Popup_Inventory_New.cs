using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>
/// The bag: what the player owns, beside the avatar who tries it on. Each main tab is a <see cref="BagSection"/>; at the side stand the
/// numbers of the character, or everything about the item that was touched last.
/// </summary>
[PopupFolder("Inventory")]
public sealed class Popup_Inventory_New : UIPopup_Base
{
    /// <summary>In the order of <see cref="BagSection.All"/>.</summary>
    public Toggle[] toggleTabs = [];

    public Panel_Inventory panel = null!;
    public Panel_Inventory_Slots panel_Inventory_Slots = null!;
    public Inventory_Character_Stat inventory_Character_Stat = null!;
    public Text txt_character_name = null!;
    public Text txt_character_level = null!;

    /// <summary>What the player knows of an item covers the numbers here.</summary>
    public Transform transSidePopup_Root = null!;

    public Button btToggleSlots = null!;

    private Popup_Inventory_Info? _popupInfo;

    /// <summary>The item at the side; none while the numbers are there.</summary>
    [RuntimeState]
    public TItem? Selected { get; private set; }

    public override void Initialize()
    {
        base.Initialize();
        panel.Initialize(static _ => true, FillCard);
        panel_Inventory_Slots.InitCallback(ShowInfo);
        if (panel_Inventory_Slots.ShowsCovers)
            ToggleSlots();
        toggleTabs[0].IsOn = true;
        ShowSection(BagSection.All[0]);
        Refresh();
    }

    public override void Release()
    {
        base.Release();
        HideInfo();
        LobbyScene.Current?.ShowUnit(isHuman: true);
    }

    // Selling fifty things is fifty changes, but one new look.
    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED)
            RefreshSoon();
    }

    protected override void RefreshChanged()
    {
        panel.Refresh();
        Refresh();
    }

    /// <summary>What is worn, and what that is worth.</summary>
    public override void Refresh()
    {
        panel_Inventory_Slots.Refresh();
        inventory_Character_Stat.Init();
        ShowCharacter();
        if (Selected == null)
            return;
        if (BagSection.Visible.FirstOrDefault(item => item.id == Selected.id) is { } item)
            ShowInfo(item);
        else
            HideInfo();
    }

    public void OnClickToTab(int index)
    {
        GameManager.Get().Play_Sub();
        HideInfo();
        ShowSection(BagSection.All[index]);
    }

    /// <summary>Changes between what is worn and what is worn over it. New things go where the player looks.</summary>
    public void ToggleSlots()
    {
        GameManager.Get().Play_Sub();
        panel_Inventory_Slots.ShowsCovers = !panel_Inventory_Slots.ShowsCovers;
        btToggleSlots.Label = LocalizerUtility.L($"Popup_Acceossory_TransButton_{(panel_Inventory_Slots.ShowsCovers ? 2 : 1)}");
        panel_Inventory_Slots.Refresh();
    }

    public void OnClickToEmotions()
    {
        GameManager.Get().PlayClick_Default();
        HideInfo();
        OpenInstead<Popup_Emotions>();
    }

    public void OnClickToCatalogue()
    {
        GameManager.Get().PlayClick_Default();
        HideInfo();
        OpenInstead<Popup_Bag>();
    }

    public void OnClickToSellItem()
    {
        GameManager.Get().PlayClick_Default();
        HideInfo();
        OpenInstead<Popup_Inventory_SellItem>();
    }

    /// <summary>Shows everything about an item beside the cards.</summary>
    public void ShowInfo(TItem item)
    {
        var before = Selected;
        Selected = item;
        if (_popupInfo == null)
        {
            _popupInfo = (Popup_Inventory_Info)GameManager.Get().SpawnPopup<Popup_Inventory_Info>(transSidePopup_Root)!;
            _popupInfo.InitCallback(Equip, Lock, Improve);
            _popupInfo.AddCallback_Hide(_ => Forget());
        }
        _popupInfo.Initialize(item);
        if (before?.id != item.id)
            panel.RefreshCards();
    }

    private void ShowSection(BagSection section)
    {
        panel.Show(section);
        LobbyScene.Current?.ShowUnit(isHuman: section != BagSection.Pursuers);
    }

    private void HideInfo() => _popupInfo?.Hide();

    private void Forget()
    {
        (_popupInfo, Selected) = (null, null);
        panel.RefreshCards();
    }

    private void FillCard(Card_Item card, TItem item)
    {
        card.Initialize(item, isSelected: item.id == Selected?.id, isEquiped: MyPlayer.Get()!.IsEquipped(item.id));
        card.InitCallback(ShowInfo, Lock, PlayEmotion);
    }

    private static void PlayEmotion(TItem item) => LobbyScene.Current?.PlayEmotion(item.dataID);

    private void ShowCharacter()
    {
        if (MyPlayer.Get() is not { } player || player.tplayer.clothes?.avatar is not { } avatar || avatar.GetData() is not { } costume)
            return;
        var character = costume.parentID == 0 ? costume : ResourceItem.Get(costume.parentID);
        var level = player.GetItemByDataID(character?.characterLevelOptionListID ?? 0, checkUntilAt: false, checkCount: false)?.level ?? 1;
        txt_character_name.Text = costume.name;
        txt_character_level.Text = LocalizerUtility.L("LV", level);
    }

    /// <summary>Puts an item on, or takes it off. The avatar follows when the server has said so.</summary>
    private void Equip(TItem item)
    {
        if (item.GetData() is not { } row)
            return;
        var isAccessory = ResourceItem.IsAccessory(row.type, includeTrail: false);
        var request = new UseCashItem
        {
            itemID = item.id,
            param1 = isAccessory && panel_Inventory_Slots.ShowsCovers ? 1 : 0,
            param2 = (isAccessory || ResourceItem.IsGear(row.type)) && MyPlayer.Get()!.IsEquipped(item.id) ? 1 : 0,
        };
        WorldClient
            .Get()
            .Ask<UseCashItem.Result>(request, onEnd: static () => GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE));
    }

    /// <summary>What is locked can be neither sold nor fed to something else.</summary>
    private void Lock(TItem item)
    {
        item.locked = !item.locked;
        WorldClient.Get().SendPacket(new LockCashItem { itemID = item.id, locked = item.locked });
        panel.RefreshCards();
        _popupInfo?.Refresh_Buttons();
    }

    private void Improve(TItem item)
    {
        if (item.GetData() is { type: ResourceItem.Type.NAME_COLOR })
            GameManager
                .Get()
                .ShowPopup<Popup_ChangeColor>()
                .Initialize(LocalizerUtility.L("ChangeNameColor"), MyPlayer.Get()!.@public.name, Popup_ChangeColor.PaintName);
        else
            OpenInstead<Popup_Inventory_Management>().Initialize(item);
    }

    /// <summary>Another screen takes the place beside the avatar for a while.</summary>
    private T OpenInstead<T>()
        where T : UIPopup_Base
    {
        var popup = GameManager.Get().SpawnPopup_Normal<T>();
        contents!.SetActive(false);
        popup.AddCallback_Hide(_ => contents.SetActive(true));
        return popup;
    }
}
