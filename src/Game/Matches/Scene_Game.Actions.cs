namespace Hubbub.Game.Matches;

// What the buttons over the world do.
public sealed partial class Scene_Game
{
    private Popup_Scoreboard? _scoreboard;

    /// <summary>The room's master has waited long enough, or the maker of a map tries it out.</summary>
    public void StartGame()
    {
        if (GameManager.Get().isPopupOpening)
            return;
        PlayClick();
        var required = room.isBuilding ? ResourceMap.Get(room.troom.customMapMode + RoomMode.CUSTOM)?.requiredTileID ?? 0 : 0;
        if (required > 0 && terrain.tileCnt.GetValueOrDefault(required) < 1)
            panelCenterLabel.Show(LocalizerUtility.L("Mode_Custom_RequiredBlock", ResourceTile.Get(required)?.name ?? ""), Color.White);
        else
            EdgeClient.Get().SendPacket(new StartGame());
    }

    public void ChangeTeam()
    {
        PlayClick();
        EdgeClient.Get().SendPacket(new ChangeTeam());
    }

    /// <summary>What to carry through the story. During the countdown it is too late.</summary>
    public void OnChangeWeapon()
    {
        if (room.state == Room.State.FINAL_READY)
            return;
        var rows = ResourceManager.Get().GetItemsByType(ResourceItem.Type.WEAPON).Where(static row => row.category > 0).ToList();
        GameManager
            .Get()
            .SpawnPopup_Normal<Popup_SelectWeapon>()
            .Initialize(LocalizerUtility.L("ChangeWeapon"), "", rows.ConvertAll(static row => Owned(row)?.dataID ?? ItemIDs.HAND), index =>
            {
                if (index < 0 || room.state == Room.State.FINAL_READY || Owned(rows[index]) is not { } weapon)
                    return;
                WorldClient.Get().SendPacket(new UseCashItem { itemID = weapon.id });
                EdgeClient.Get().SendPacket(new UseCashItem { itemID = weapon.id });
            });

        static TItem? Owned(ResourceItem row) => MyPlayer.Get()?.GetItemByDataID(row.id, checkUntilAt: false, checkCount: false);
    }

    /// <summary>Those of the quick messages and the emotions.</summary>
    public void ClosePickers()
    {
        panelMacros.GameObject.SetActive(false);
        panelEmotions.GameObject.SetActive(false);
    }

    /// <summary>The pickers would keep the words that are changed there.</summary>
    public void OnMenu()
    {
        ClosePickers();
        GameManager.Get().PlayClick();
        GameManager.Get().SpawnPopup_Normal<Popup_Menu>();
    }

    public void OnEditRoom()
    {
        if (room.troom.masterPlayerID != MyPlayer.Get()?.id)
            return;
        PlayClick();
        GameManager.Get().SpawnPopup_Normal<Popup_EditRoom>();
    }

    public void OnLeaveRoom()
    {
        GameManager.Get().Play_Open();
        room.LeaveRoom(returnToLobby: true, forced: false);
    }

    public void OnLeaveRoom_Check()
    {
        GameManager.Get().Play_Open();
        var question = LocalizerUtility.L(room.mode == RoomMode.CLAN_HOME ? "Popup_Clan_House_Out" : "Popup_Pause_LeaveRoom_Alert");
        var price = PriceOfLeaving;
        if (price != null)
            question += $"\n{price}";
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, question, answer =>
            {
                if (answer == 1)
                    Leave();
            })
            .holds = () => PriceOfLeaving == price;
    }

    /// <summary>
    /// What leaving means in a match: what another one costs, or what one does not get. Until it begins, nothing was taken; a ticket is good
    /// for the matches after it, too. The test of a map has no rewards.
    /// </summary>
    internal string? PriceOfLeaving =>
        room is { mode: RoomMode.SQUIDGAME_HARD, hasPlayed: true } ? LocalizerUtility.L("Popup_Pause_LeaveRoom_Ticket")
        : !room.isPlaying || isWorkshop ? null
        : room.isPVEMode ? LocalizerUtility.L("Popup_Pause_LeaveRoom_Stamina")
        : LocalizerUtility.L("Popup_Pause_LeaveRoom_Rewards");

    /// <summary>Without a question.</summary>
    public void Leave()
    {
        if (room.mode == RoomMode.CLAN_HOME)
            ReturnToClan();
        OnLeaveRoom();
    }

    private static void OpenPauseMenu()
    {
        GameManager.Get().Play_Open();
        if (GameManager.Get().GetPopup<Popup_Pause>() == null)
            GameManager.Get().SpawnPopup_Normal<Popup_Pause>();
    }

    /// <summary>The clan home is entered from the clan's window, so the next lobby opens that again.</summary>
    private static void ReturnToClan()
    {
        var scenes = Host.Current.Scenes;
        scenes.Loaded += OpenClan;

        void OpenClan(Scene loaded)
        {
            if (loaded.Name != Scenes.Lobby)
                return;
            scenes.Loaded -= OpenClan;
            LobbyScene.Current?.OpenClanPopup();
        }
    }

    public void OnScoreboard()
    {
        GameManager.Get().Play_Open();
        _scoreboard = GameManager.Get().ShowPopup<Popup_Scoreboard>();
    }

    public void OnShowInventory()
    {
        GameManager.Get().Play_Open();
        HideEvery<Popup_Inventory>();
        GameManager.Get().ShowPopup<Popup_Inventory>();
    }

    public void OnChat()
    {
        if (Popup_GlobalChats.CanOpen())
            Popup_GlobalChats.Open();
    }

    public void OnInvatePlayer()
    {
        GameManager.Get().Play_Open();
        GameManager.Get().ShowPopup<Popup_Invate>();
    }

    public void OnShowCommunity()
    {
        GameManager.Get().Play_Open();
        GameManager.Get().ShowPopup<Popup_Community>();
    }

    public void OnClickToPauseButton()
    {
        if (room is not { isPVEMode: true, isPlaying: true } || AdvertisementManager.Get().isShowAd)
            return;
        pause.Hold(typeof(Popup_Pause), OpenPauseMenu, isAsked: true);
    }

    /// <summary>Says how strong the player is.</summary>
    public void OnClickToInfoButton()
    {
        if (room.isPVEMode && GameManager.Get().GetPopup<Popup_PlayerInfoPVE>() == null)
            GameManager.Get().SpawnPopup_Normal<Popup_PlayerInfoPVE>();
    }

    /// <summary>Watches another one.</summary>
    public void OnObservePlayer(int offset)
    {
        PlayClick();
        if (room.mode == RoomMode.HIDEANDSEEK)
            room.ObserveNextPlayer(1, room.GetHideAndSeekObserveTargets());
        else
            room.ObserveNextPlayer(offset);
    }

    public void OnWatchSelf()
    {
        PlayClick();
        room.ObserveNextPlayer(0, [myPlayerUnit!]);
    }

    public void OnShowMacros()
    {
        panelEmotions.GameObject.SetActive(false); // they would stay open unseen behind the messages
        panelMacros.GameObject.SetActive(!panelMacros.GameObject.ActiveSelf);
    }

    public void OnShowEmotions() => panelEmotions.Toggle();
}
