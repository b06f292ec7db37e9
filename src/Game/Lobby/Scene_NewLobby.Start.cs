using Hubbub.Engine.Services;

namespace Hubbub.Game.Lobby;

// What happens when a player comes in, and before he goes.
public partial class Scene_NewLobby
{
    /// <summary>Who has played so often may have an opinion.</summary>
    private const int MatchesBeforeRating = 3;

    private static readonly HostLocal<bool> ShowedNotice = new();

    protected override void OnStart()
    {
        base.OnStart();
        if (!WorldClient.Get().connected)
        {
            GoScene(Scenes.Login);
            return;
        }
        PlatformManager.ShowPromotion("lobby");
        PlatformManager.ShowAD(false);
        PlayMusic("bgm");
        ChatManager.Get().RequestChatList(null, null);
        ShowPromotionNotices();
        StartPopupCheck();
        EdgeClient.Get().SendPacket(new JoinLastRoom()); // whoever was thrown out of a match goes on there
        GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE);
    }

    public override bool OnBackPressed()
    {
        if (base.OnBackPressed())
            return true;
        if (!showMainOrCapture)
            ChangeMainOrCapture(true);
        else
            Leave();
        return true;
    }

    /// <summary>The back key, with nothing left to close.</summary>
    protected virtual void Leave() => Popup_ExitGame.Ask();

    /// <summary>One thing at a time: a question about the game, or the news and the tour.</summary>
    private static void ShowPromotionNotices()
    {
        var game = GameManager.Get();
        var hasPlayedALot = Preferences.GetInt(Constants.Key.PLAY_COUNTER) >= MatchesBeforeRating;
        if (hasPlayedALot && Preferences.GetInt(Constants.Key.SHOW_RATE_APP_ALERT) == 0)
        {
            Preferences.Set(Constants.Key.SHOW_RATE_APP_ALERT, 1);
            Preferences.Flush();
            game.SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("Alert_RateApp"), answer =>
            {
                if (answer == 1)
                    PlatformManager.OpenURL(PlatformManager.GetMarketURL());
            });
            return;
        }
        if (!ShowedNotice.Value)
        {
            ShowedNotice.Value = true;
            game.SpawnPopup_Normal<Popup_Notice>();
        }
        if (Popup_LobbyTutorial.IsWanted)
            game.SpawnPopup_System<Popup_LobbyTutorial>();
    }

    /// <summary>Opens what the player chose to see after the last match.</summary>
    private void StartPopupCheck()
    {
        var asked = GameManager.Get().lobbyStartVoidPopup;
        foreach (var popup in asked.ToArray())
            switch (popup)
            {
                case GameManager.PopupIndex.Inventory:
                    main_Manager.BottomMenu.OnClickToInventory();
                    break;
                case GameManager.PopupIndex.Shop:
                    main_Manager.BottomMenu.OnClickToShop();
                    break;
                case GameManager.PopupIndex.Trait:
                    main_Manager.BottomMenu.OnClickToTraitsUpgrade();
                    break;
            }
        asked.Clear();
    }
}
