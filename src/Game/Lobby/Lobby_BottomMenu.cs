using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using ItemType = Hubbub.Game.Data.ResourceItem.Type;

namespace Hubbub.Game.Lobby;

/// <summary>What players come for: a match, and what they own, buy and are owed.</summary>
[Rectangle]
public sealed class Lobby_BottomMenu : Component
{
    public GameObject objbadge_Mission = null!,
        objbadge_Shop = null!,
        objbadge_Inventory = null!;
    public Button btGamePlay = null!;

    /// <summary>Says which of person and zombie is shown.</summary>
    public Button btCharacter = null!;

    private Action? onCallbackChangeUnit;

    private static Popup_Inventory_New? inventory => GameManager.Get().GetPopupNew<Popup_Inventory_New>();

    public void Initialize(Action onCallbackChangeUnit) => this.onCallbackChangeUnit = onCallbackChangeUnit;

    /// <summary>The one thing to do next; the tour of the lobby points at it.</summary>
    public Button GetGamePlayButton() => btGamePlay;

    public void Refresh()
    {
        RefreshUnitName();
        RefreshBadges();
        RefreshInventory();
    }

    public void RefreshUnitName()
    {
        var isHuman = Scene_NewLobby.showHumanOrZombie;
        btCharacter.Label = LocalizerUtility.L(isHuman ? "Lobby_Tab_Human" : "Lobby_Tab_Zombie");
        btCharacter.Icon = isHuman ? "person" : "zombie";
    }

    public void RefreshBadges()
    {
        objbadge_Mission.SetActive(Popup_Achievements.HasNew().IsClaimable);
        objbadge_Shop.SetActive(Preferences.GetInt(Constants.Key.DAILY_AD_REWARD) == 0);
        objbadge_Inventory.SetActive(Preferences.GetInt(Constants.Key.NEW_INVENTORY_ITEM) == 1);
    }

    public void RefreshInventory()
    {
        if (inventory is not { } bag)
            return;
        var (costumes, pursuers, accessories, items) = GetInventoryDatas();
        bag.Refresh_Data(costumes, pursuers, accessories, items);
    }

    public void Change_PanelInventory_SelectData(TItem item) => inventory?.Change_SelectData(item);

    public void OnClickToPlayGame() => LobbyScreens.SpawnOnce<Popup_SelectMode>();

    public void OnClickToChangeCharacter()
    {
        GameManager.Get().PlayClick_Default();
        onCallbackChangeUnit?.Invoke();
        RefreshUnitName();
        GameEffectManager.AddEffect(E_GAME_EFFECT.LOBBY, "fx_blacksmoke", Scene_NewLobby.instance?.Map_Manager.TrUnitSpawnRoot.Position);
    }

    public void OnClickToShop()
    {
        Remember(Constants.Key.DAILY_AD_REWARD, 1);
        LobbyScreens.SpawnOnce<Popup_Shop>();
    }

    /// <summary>Opens the shop on a tab, or turns the open one to it.</summary>
    public void OnClickToShop_Tab(int idx)
    {
        Remember(Constants.Key.DAILY_AD_REWARD, 1);
        (GameManager.Get().GetPopupNew<Popup_Shop>() ?? GameManager.Get().SpawnPopup_Normal<Popup_Shop>()).RefreshPanel(idx);
    }

    /// <summary>Builds the shop ahead of time; it waits in the pool. One that is open stands at the stall already, and must stay there.</summary>
    public void CreateToShopTab()
    {
        if (GameManager.Get().GetPopupNew<Popup_Shop>() != null)
            return;
        var shop = GameManager.Get().SpawnPopup_Normal<Popup_Shop>();
        shop.Hide();
        Host.Current.Rehearse(shop.GameObject);
    }

    /// <param name="idx">The item's row.</param>
    public void OnBuyItem(int idx)
    {
        if (ResourceItem.Get(idx) is { } row)
            GameManager.Get().SpawnPopup_Normal<Popup_BuyItem>().Initialize(row);
    }

    public void OnClickToInventory()
    {
        GameManager.Get().PlayClick_Default();
        SpawnInventory();
        GameManager.Get().DispatchEvent(GameEventType.TAB_SHOP_ITEM_SELECTED);
    }

    public void SpawnInventory()
    {
        var hasNew = objbadge_Inventory.ActiveSelf;
        Remember(Constants.Key.NEW_INVENTORY_ITEM, 0);
        if (inventory != null || Scene_NewLobby.instance is not { } scene)
            return;
        GameManager.Get().HideAllPopups<Popup_GlobalChats>();
        var bag = GameManager.Get().SpawnPopup_Normal<Popup_Inventory_New>();
        var (costumes, pursuers, accessories, items) = GetInventoryDatas();
        bag.Initialize(scene.Map_Manager.TrUnitSpawnRoot, costumes, pursuers, accessories, items);
        if (hasNew)
            bag.ShowNewest();
        bag.AddCallback_Hide(_ =>
        {
            Remember(Constants.Key.NEW_INVENTORY_ITEM, 0); // what was bought meanwhile lay there in sight
            scene.Cameras_Manager.OnInventory(false);
        });
        scene.Cameras_Manager.OnInventory(true);
    }

    /// <summary>The four lists of the bag.</summary>
    public static (TItem[] Costumes, TItem[] Pursuers, TItem[] Accessories, TItem[] Items) GetInventoryDatas() =>
        (
            GetInventoryData(ItemType.AVATAR),
            GetInventoryData(ItemType.ZOMBIE_AVATAR),
            GetInventoryData(ItemType.STONE_AVATAR, ItemType.ARMOR, ItemType.HAT, ItemType.FACE, ItemType.BACK),
            GetInventoryData(ItemType.TRAIL, ItemType.AVATAR_EMOTION, ItemType.NAMETAG, ItemType.NAME_COLOR)
        );

    /// <summary>What the player can use of these types: type by type, the best first. It ends the shop's preview.</summary>
    public static TItem[] GetInventoryData(params ItemType[] types)
    {
        ShopPreview.selectedItemID = MyPlayer.Get()?.@public.avatar;
        GameManager.Get().DispatchEvent(GameEventType.TAB_SHOP_ITEM_SELECTED);
        var usable = MyPlayer.Get()?.bag.FindAll(OwnedItems.IsListed) ?? [];
        return
        [
            .. types.SelectMany(type =>
                usable.Where(item => item.GetData()!.type == type).OrderByDescending(static item => item.GetData()!.grade)
            ),
        ];
    }

    public void OnClickToClan()
    {
        GameManager.Get().PlayClick_Default();
        OpenClanPopup();
    }

    /// <summary>Without a click: for a player who is back from the clan's home.</summary>
    public void OpenClanPopup() => GameManager.Get().SpawnPopup_Normal<Popup_Clan>();

    public void OnClickToSqure() => LobbyScreens.Spawn<Popup_SelectTown>().Initialize(Scene_NewLobby.rooms);

    public void OnClickToRoomList() => LobbyScreens.Spawn<Popup_RoomList>();

    public void OnClickToMission() => LobbyScreens.Spawn<Popup_Mission>();

    public void OnClickToTraitsUpgrade() => LobbyScreens.Spawn<Popup_CharacterUpgrade>();

    private void Remember(string key, int value)
    {
        Preferences.Set(key, value);
        Preferences.Flush();
        RefreshBadges();
    }
}
