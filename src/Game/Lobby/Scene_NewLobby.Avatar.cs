namespace Hubbub.Game.Lobby;

// What the screens of the lower layers do with the avatar, the camera and the shop.
public partial class Scene_NewLobby : ILobbyScene
{
    public ResourceItem? Costume => Lobby_Map_Manager.Costume;

    public Transform PreviewTarget => camera_Manager.Camera_MeshPivot;

    public UnitSkin? Skin => map_Manager.Skin;

    public void SelectInInventory(TItem item) => main_Manager.BottomMenu.Change_PanelInventory_SelectData(item);

    /// <summary>Only the room-list lobby has the shop with those tabs.</summary>
    void ILobbyScene.OnSelectShop(int tab) { }

    public void SetUnitVisible(bool visible)
    {
        if (visible)
            map_Manager.Unit_On();
        else
            map_Manager.Unit_Off();
    }

    public ResourceItem? SelectedSummon => null; // its shop has no summon tab

    public bool ChatSelectsChannel => GameManager.Get().loginResult is { edgeServers.Count: > 1 };

    public void OpenClanPopup() => Main_Manager.BottomMenu.OpenClanPopup();

    public void RefreshShop()
    {
        if (GameManager.Get().GetPopupNew<Popup_Shop>() is { } shop)
            shop.RefreshPanel(shop.select_Tab);
    }

    public void ShowShopView(bool isOpen)
    {
        map_Manager.OnShop(isOpen);
        camera_Manager.OnShop(isOpen);
    }
}
