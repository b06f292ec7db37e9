using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>What players come for: a match, and what they own, buy and are owed.</summary>
[Rectangle]
public sealed class Lobby_BottomMenu : Component
{
    public Panel objbadge_Mission = null!,
        objbadge_Shop = null!,
        objbadge_Inventory = null!;
    public Button btGamePlay = null!;

    private Popup_SelectMode? _selectMode;
    private Popup_Shop? _shop;
    private Popup_Clan? clanPopup;
    private Popup_Inventory_New? _inventory;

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

    public void OnClickToPlayGame() => Open(ref _selectMode);

    public void OnClickToShop()
    {
        Open(ref _shop);
        Remember(Constants.Key.DAILY_AD_REWARD, 1);
    }

    /// <summary>The same, on a certain tab.</summary>
    public void OnClickToShop_Tab(int tab)
    {
        OnClickToShop();
        _shop?.RefreshPanel(tab);
    }

    public void OnClickToInventory()
    {
        Remember(Constants.Key.NEW_INVENTORY_ITEM, 0);
        if (IsOpen(_inventory))
            return;
        Open(ref _inventory);
        if (_inventory == null || Scene_NewLobby.instance is not { } scene)
            return;
        scene.Cameras_Manager.OnInventory(true);
        _inventory.AddCallback_Hide(_ => scene.Cameras_Manager.OnInventory(false));
    }

    public void OnClickToClan()
    {
        GameManager.Get().PlayClick_Default();
        OpenClanPopup();
    }

    public void OpenClanPopup()
    {
        clanPopup = GameManager.Get().SpawnPopup_Normal<Popup_Clan>();
        clanPopup.AddCallback_Hide(_ => clanPopup = null);
    }

    public void RefreshClanPlayerUpdate(long clanID) => clanPopup?.RefreshPlayerUpdate(clanID);

    public void RefreshClanUpdate() => clanPopup?.RefreshClanUpdate();

    public void RefreshClanDonate(ClanDonateHistory clanDonateHistory) => clanPopup?.RefreshDonate(clanDonateHistory);

    public void OnClickToSqure() => LobbyScreens.Spawn<Popup_SelectTown>().Initialize(Scene_NewLobby.rooms);

    public void OnClickToMission() => LobbyScreens.Spawn<Popup_Mission>();

    public void OnClickToTraitsUpgrade() => LobbyScreens.Spawn<Popup_CharacterUpgrade>();

    /// <summary>A second touch while it is open opens nothing more.</summary>
    private static void Open<T>(ref T? popup)
        where T : UIPopup_Base
    {
        if (!IsOpen(popup))
            popup = LobbyScreens.Spawn<T>();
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
