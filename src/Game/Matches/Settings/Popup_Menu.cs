using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The options, the player's account, and the ways out. The options are saved whenever it closes.</summary>
public sealed partial class Popup_Menu : UIPopup_Base
{
    /// <summary>One for each of the tab panels.</summary>
    public Toggle[] toggleTabs = [];

    /// <summary>Shown in a room only.</summary>
    public Button btLeaveRoom = null!,
        btReport = null!;

    /// <summary>Shown where there is a service to link to, and an address to write to.</summary>
    public Button btConnect = null!,
        btEmail = null!;

    public override void Initialize()
    {
        base.Initialize();
        btLeaveRoom.SetActive(Room.Get() != null);
        btReport.SetActive(Room.Get() != null);
        btConnect.SetActive(OfferedLinks.Length > 0);
        btEmail.SetActive(LocalizerUtility.L("SupportEmail").Contains('@'));
        foreach (var (i, toggle) in toggleTabs.Index())
            toggle.SetWithoutNotify(i == 0);
        OnClickToTab();
    }

    public override void Refresh() => GetUITab(currentTabIndex)?.Refresh();

    public void OnClickToTab()
    {
        foreach (var (i, toggle) in toggleTabs.Index())
        {
            if (!toggle.IsOn)
                continue;
            GetUITab(i)?.Refresh();
            ShowTab(i);
        }
    }

    public override void Hide()
    {
        waitWalletConnected = false;
        base.Hide();
        GameManager.Get().SaveOptions();
    }

    public void OnLeaveRoom()
    {
        Play_Close();
        GameManager.Get().SaveOptions(); // the menu goes with the scene, without being hidden
        Room.Get()?.LeaveRoom(returnToLobby: true, forced: false);
    }

    public void OnExitGame()
    {
        Play_Back();
        Host.Current.Quit();
    }

    /// <summary>Fingers move the controls on an empty screen. With keys and mouse it is a list to read, and the menu waits behind it.</summary>
    public void OnKeySettings()
    {
        Play_Sub();
        if (Host.Current.Input.UsesTouch)
            Hide();
        GameManager.Get().SpawnPopup_Normal<Popup_KeySettings>();
    }

    /// <summary>Asks which player of the room the report is about.</summary>
    public void OnReportPlayer()
    {
        Play_Sub();
        Hide();
        var game = GameManager.Get();
        var others = Room.Get()?.troom.players.FindAll(static player => player.id != MyPlayer.Get()?.id) ?? [];
        if (others.Count == 0)
        {
            game.SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Popup_ReportPlayer_None"));
            return;
        }
        Popup_Select
            .ShowScrolling()
            .Initialize(
                LocalizerUtility.L("Popup_ReportPlayer"),
                "",
                others.ConvertAll(static player => player.@public?.name ?? ""),
                index =>
                {
                    if (index >= 0)
                        game.ShowPopup<Popup_ReportPlayer>().Initialize(others[index]);
                }
            );
    }

    /// <summary>Begins a mail to support that says who writes. A guest's id opens the account, so it is left out.</summary>
    public void OnEmail()
    {
        Play_Sub();
        var game = GameManager.Get();
        var body =
            $"{LocalizerUtility.L("EmailBody")}PlayerID : {MyPlayer.Get()?.id}"
            + $"\nSNS ID : {(Panel_Menu_Info.IsGuest ? "" : game.GetSNSID())}"
            + $"\nv{CurrentBundleVersion.version}"
            + $"\nServer : {game.loginEdgeResult?.serverName}"
            + $"\n\n{LocalizerUtility.L("CS_Noti")}";
        Links.WriteMail(LocalizerUtility.L("SupportEmail"), LocalizerUtility.L("EmailSubject"), body);
    }
}
