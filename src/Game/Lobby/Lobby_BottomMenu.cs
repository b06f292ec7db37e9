using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using Hubbub.Game.Account;
using Hubbub.Game.Achievements;
using Hubbub.Game.Clans;
using Hubbub.Game.Core;
using Hubbub.Game.Shop;

namespace Hubbub.Game.Lobby;

/// <summary>What players come for: a match, and what they own, buy and are owed.</summary>
[Rectangle]
public sealed class Lobby_BottomMenu : Component
{
    private const string ModePicker = "GameMode/Popup_SelectMode",
        ShopWindow = "Shop/Popup_Shop",
        Inventory = "Inventory/Popup_Inventory_New";

    public Panel objbadge_Mission = null!,
        objbadge_Shop = null!,
        objbadge_Inventory = null!;
    public Button btGamePlay = null!;

    private UIPopup_Base? _selectMode,
        _shop,
        _inventory;

    /// <summary>The one thing to do next; the tour of the lobby points at it.</summary>
    public Button GetGamePlayButton() => btGamePlay;

    public void Refresh()
    {
        var done = MyPlayer.Get()?.achievements.Count(static achievement => achievement.state == ResourceAchievement.State.COMPLETED) ?? 0;
        objbadge_Mission.ShowCount(done);
        objbadge_Inventory.ShowCount(Preferences.GetInt(Constants.Key.NEW_INVENTORY_ITEM));
        objbadge_Shop.GameObject.SetActive(Preferences.GetInt(Constants.Key.DAILY_AD_REWARD) == 0);
    }

    /// <summary>The rooms are others now.</summary>
    public void RefreshSelectMode()
    {
        if (IsOpen(_selectMode))
            _selectMode.Refresh();
    }

    public void OnClickToPlayGame() => Open(ref _selectMode, ModePicker);

    public void OnClickToShop()
    {
        Open(ref _shop, ShopWindow);
        Remember(Constants.Key.DAILY_AD_REWARD, 1);
    }

    /// <summary>The same, on a certain tab.</summary>
    public void OnClickToShop_Tab(int tab)
    {
        OnClickToShop();
        (_shop as Popup_Shop)?.RefreshPanel(tab);
    }

    public void OnClickToInventory()
    {
        Remember(Constants.Key.NEW_INVENTORY_ITEM, 0);
        if (IsOpen(_inventory))
            return;
        Open(ref _inventory, Inventory);
        if (_inventory == null || Scene_NewLobby.instance is not { } scene)
            return;
        scene.Cameras_Manager.OnInventory(true);
        _inventory.AddCallback_Hide(_ => scene.Cameras_Manager.OnInventory(false));
    }

    public void OnClickToClan() => LobbyScreens.Open(nameof(Popup_Clan));

    public void OnClickToSqure() => (LobbyScreens.Open(nameof(Popup_SelectTown)) as Popup_SelectTown)?.Initialize(Scene_NewLobby.rooms);

    public void OnClickToMission() => LobbyScreens.Open(nameof(Popup_Mission));

    public void OnClickToTraitsUpgrade() => LobbyScreens.Open("Popup_CharacterUpgrade");

    /// <summary>A second touch while it is open opens nothing more.</summary>
    private static void Open(ref UIPopup_Base? popup, string name)
    {
        if (!IsOpen(popup))
            popup = LobbyScreens.Open(name);
    }

    /// <summary>A closed popup waits in the pool, switched off; one that hides behind its own child is still registered.</summary>
    private static bool IsOpen([NotNullWhen(true)] UIPopup_Base? popup) => popup.IsAlive() && GameManager.Get().IsOpen(popup);

    private void Remember(string key, int value)
    {
        Preferences.Set(key, value);
        Preferences.Flush();
        Refresh();
    }
}
