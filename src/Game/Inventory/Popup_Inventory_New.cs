using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using Hubbub.Game.Account;
using Hubbub.Game.Core;
using Hubbub.Game.Lobby;
using Hubbub.Game.Network;
using network;

namespace Hubbub.Game.Inventory;

/// <summary>
/// The bag: what the player owns, beside the avatar who tries it on. Each main tab is a <see cref="BagSection"/>; at the side stand the
/// numbers of the character, or everything about the item that was touched last.
/// </summary>
public sealed class Popup_Inventory_New : UIPopup_Base, IStandIn
{
    /// <summary>In the order of <see cref="BagSection.All"/>.</summary>
    public Toggle[] toggleTabs = [];

    public Panel_Inventory panel = null!;
    public Panel_Inventory_Slots panel_Inventory_Slots = null!;
    public Inventory_Character_Stat inventory_Character_Stat = null!;

    /// <summary>What the player knows of an item covers the numbers here.</summary>
    public Transform transSidePopup_Root = null!;

    private Popup_Inventory_Info? _popupInfo;
    private TItem? _selected;
    private bool _isStale;

    public override void Initialize()
    {
        base.Initialize();
        panel.Initialize(static _ => true, FillCard);
        panel_Inventory_Slots.InitCallback(ShowInfo);
        toggleTabs[0].IsOn = true;
        ShowSection(BagSection.All[0]);
        Refresh();
    }

    public override void Release()
    {
        base.Release();
        HideInfo();
        Scene_NewLobby.instance?.ShowUnit(isHuman: true);
    }

    // Selling fifty things is fifty changes, but one new look.
    public override void HandleEvent(GameEvent e) => _isStale |= e.type == GameEventType.MY_PLAYER_UPDATED;

    protected override void OnLateUpdate()
    {
        if (!_isStale) return;
        panel.Refresh();
        Refresh();
    }

    /// <summary>What is worn, and what that is worth.</summary>
    public override void Refresh()
    {
        _isStale = false;
        panel_Inventory_Slots.Refresh();
        inventory_Character_Stat.Init();
        if (_selected == null) return;
        if (BagSection.Visible.FirstOrDefault(item => item.id == _selected.id) is { } item) ShowInfo(item);
        else HideInfo();
    }

    public void OnClickToTab(int index)
    {
        GameManager.Get().Play_Sub();
        HideInfo();
        ShowSection(BagSection.All[index]);
    }

    public void OnClickToSellItem()
    {
        GameManager.Get().PlayClick_Default();
        HideInfo();
        OpenInstead(nameof(Popup_Inventory_SellItem));
    }

    /// <summary>Shows everything about an item beside the cards.</summary>
    public void ShowInfo(TItem item)
    {
        var before = _selected;
        _selected = item;
        if (_popupInfo == null)
        {
            _popupInfo = (Popup_Inventory_Info)GameManager.Get().SpawnPopup("Inventory/" + nameof(Popup_Inventory_Info), transSidePopup_Root)!;
            _popupInfo.InitCallback(Equip, Lock, Improve);
            _popupInfo.AddCallback_Hide(_ => Forget());
        }
        _popupInfo.Initialize(item);
        if (before?.id != item.id) panel.RefreshCards();
    }

    public void FillWithStandIns() => InventorySamples.Show(this);

    private void ShowSection(BagSection section)
    {
        panel.Show(section);
        Scene_NewLobby.instance?.ShowUnit(isHuman: section != BagSection.Pursuers);
    }

    private void HideInfo() => _popupInfo?.Hide();

    private void Forget()
    {
        (_popupInfo, _selected) = (null, null);
        panel.RefreshCards();
    }

    private void FillCard(Card_Item card, TItem item)
    {
        card.Initialize(item, isSelected: item.id == _selected?.id, isEquiped: MyPlayer.Get()!.IsEquipped(item.id));
        card.InitCallback(ShowInfo, PlayEmotion);
    }

    private static void PlayEmotion(TItem item)
    {
        GameManager.Get().PlayClick();
        Scene_NewLobby.instance?.PlayEmotion(item.dataID);
    }

    /// <summary>Puts an item on, or takes it off. The avatar follows when the server has said so.</summary>
    private static void Equip(TItem item)
    {
        if (item.GetData() is not { } row) return;
        var canTakeOff = ResourceItem.IsGear(row.type) || ResourceItem.IsAccessory(row.type, includeTrail: false);
        var request = new UseCashItem { itemID = item.id, param2 = canTakeOff && MyPlayer.Get()!.IsEquipped(item.id) ? 1 : 0 };
        WorldClient.Get().SendPacket(request, reply =>
        {
            if (reply?.Get<UseCashItem.Result>() is { } result) GameManager.Get().HandleCommonStatus(result);
        });
    }

    /// <summary>What is locked can be neither sold nor fed to something else.</summary>
    private void Lock(TItem item)
    {
        item.locked = !item.locked;
        WorldClient.Get().SendPacket(new LockCashItem { itemID = item.id, locked = item.locked });
        panel.RefreshCards();
        _popupInfo?.Refresh_Buttons();
    }

    private void Improve(TItem item) => (OpenInstead(nameof(Popup_Inventory_Management)) as Popup_Inventory_Management)?.Initialize(item);

    /// <summary>Another screen takes the place beside the avatar for a while.</summary>
    private UIPopup_Base? OpenInstead(string name)
    {
        var popup = GameManager.Get().SpawnPopup_Normal("Inventory/" + name);
        contents!.SetActive(popup == null);
        popup?.AddCallback_Hide(_ => contents!.SetActive(true));
        return popup;
    }
}
