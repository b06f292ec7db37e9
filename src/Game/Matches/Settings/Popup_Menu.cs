using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The options, the player's account, and the ways out. What was changed is kept when it closes.</summary>
public sealed class Popup_Menu : UIPopup_Base, IEndsWithPause
{
    /// <summary>One for each of the tab panels.</summary>
    public Toggle[] toggleTabs = [];

    /// <summary>For those who are in a room.</summary>
    public Button btLeaveRoom = null!,
        btReport = null!;

    public override void Initialize()
    {
        base.Initialize();
        btLeaveRoom.SetActive(Room.Get() != null);
        btReport.SetActive(Room.Get() != null);
        Choose(0);
    }

    public void OnClickToTab(int tab)
    {
        GameManager.Get().Play_Sub();
        Choose(tab);
    }

    public override void Hide()
    {
        base.Hide();
        GameManager.Get().SaveOptions();
    }

    public void OnLeaveRoom()
    {
        GameManager.Get().Play_Close();
        Hide();
        Room.Get()?.LeaveRoom(returnToLobby: true, forced: false);
    }

    public void OnExitGame()
    {
        GameManager.Get().SaveOptions();
        Popup_ExitGame.Ask();
    }

    public void OnKeySettings() => GoOn(static game => game.SpawnPopup_Normal<Popup_KeySettings>());

    /// <summary>Asks whom of the room it is about.</summary>
    public void OnReportPlayer() =>
        GoOn(static game =>
        {
            var others = Room.Get()?.troom.players.FindAll(static player => player.id != MyPlayer.Get()?.id) ?? [];
            if (others.Count == 0)
                game.SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Popup_ReportPlayer_None"));
            else
                game.ShowPopup<Popup_Select>()
                    .Initialize(
                        LocalizerUtility.L("Popup_ReportPlayer"),
                        "",
                        others.ConvertAll(static player => player.@public!.name),
                        choice =>
                        {
                            if (choice >= 0)
                                game.ShowPopup<Popup_ReportPlayer>().Initialize(others[choice]);
                        }
                    );
        });

    /// <summary>Begins a mail that says who writes. The id that a guest signs in with stays a secret.</summary>
    public void OnEmail()
    {
        var game = GameManager.Get();
        game.Play_Sub();
        var account = Panel_Menu_Info.IsGuest ? "" : $"\nSNS ID : {game.GetSNSID()}";
        Device.WriteMail(
            LocalizerUtility.L("SupportEmail"),
            LocalizerUtility.L("EmailSubject"),
            $"{LocalizerUtility.L("EmailBody")}PlayerID : {MyPlayer.Get()?.id}{account}\nv{CurrentBundleVersion.version}\nServer : {game.loginEdgeResult?.serverName}\n\n{LocalizerUtility.L("CS_Noti")}"
        );
    }

    private void Choose(int tab)
    {
        foreach (var (i, toggle) in toggleTabs.Index())
            toggle.SetWithoutNotify(i == tab);
        GetUITab(tab)?.Refresh();
        ShowTab(tab);
    }

    /// <summary>To another screen, instead of this one.</summary>
    private void GoOn(Action<GameManager> open)
    {
        GameManager.Get().Play_Sub();
        Hide();
        open(GameManager.Get());
    }
}
