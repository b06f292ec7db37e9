namespace Hubbub.Game.Matches;

// What the buttons over the world do.
public sealed partial class Scene_Game
{
    /// <summary>The room's master has waited long enough.</summary>
    public void StartGame()
    {
        if (GameManager.Get().isPopupOpening)
            return;
        PlayClick();
        EdgeClient.Get().SendPacket(new StartGame());
    }

    public void ChangeTeam()
    {
        PlayClick();
        EdgeClient.Get().SendPacket(new ChangeTeam());
        GameManager.Get().ShowPopup<Popup_TeamSelect>();
    }

    /// <summary>What to carry through the story, as long as it has not begun.</summary>
    public void OnChangeWeapon()
    {
        if (!room.isIdle)
            return;
        PlayClick();
        int[] weapons =
        [
            .. ResourceManager.Get().GetItemsByType(ResourceItem.Type.WEAPON).Where(row => row.category > 0).Select(row => row.id),
        ];
        GameManager
            .Get()
            .SpawnPopup_Normal<Popup_SelectWeapon>()
            .Initialize("", "", weapons, index =>
            {
                if (index < 0 || !room.isIdle)
                    return;
                if (MyPlayer.Get()?.GetItemByDataID(weapons[index], checkUntilAt: false, checkCount: false) is not { } weapon)
                    return;
                WorldClient.Get().SendPacket(new UseCashItem { itemID = weapon.id });
                EdgeClient.Get().SendPacket(new UseCashItem { itemID = weapon.id });
            });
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
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, question, answer =>
            {
                if (answer == 1)
                    OnLeaveRoom();
            });
    }

    public void OnScoreboard()
    {
        GameManager.Get().Play_Open();
        GameManager.Get().ShowPopup<Popup_Scoreboard>();
    }

    public void OnShowInventory()
    {
        GameManager.Get().Play_Open();
        GameManager.Get().ShowPopup<Popup_Inventory>();
    }

    public void OnChat()
    {
        if (ChatManager.Get().edgeServerChat != null)
            Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Game);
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

    /// <summary>Watches another one.</summary>
    public void OnObservePlayer(int offset)
    {
        PlayClick();
        if (room.mode == RoomMode.HIDEANDSEEK)
            room.ObserveNextPlayer(1, room.GetHideAndSeekObserveTargets());
        else
            room.ObserveNextPlayer(offset);
    }

    public void OnShowMacros()
    {
        PlayClick();
        panelMacros.Toggle();
    }

    public void OnShowEmotions()
    {
        PlayClick();
        panelEmotions.Toggle();
    }
}
