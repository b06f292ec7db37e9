using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>A new player chooses a name. The server decides which ones are possible, and how long they may be.</summary>
public sealed class Popup_CreateAccount : UIPopup
{
    public InputField inputName = null!;
    public Text txtGuest = null!;

    /// <summary>Who comes back to an emptied server would give the old account up without knowing it.</summary>
    public Text txtMissing = null!;

    private readonly Deadline _signupLimit = new();

    /// <summary>Names that the server suggested need no look at the banned words.</summary>
    private bool _checkBadWord = true;

    /// <summary>Asks the server for a free name.</summary>
    public void OnRandom()
    {
        GameManager.Get().PlayFX("click");
        WorldClient.Get().Ask<RecommendName.Result>(new RecommendName(), TakeSuggestion, withLoading: true);
        Report("Random");
    }

    public override void OnOK()
    {
        GameManager.Get().PlayFX("click");
        var name = inputName.Text.Trim();
        inputName.Error = name == "" ? LocalizerUtility.L("Popup_CreateAccount_Empty") : "";
        if (name == "")
            inputName.Focus(); // a click on the button has taken the caret away
        if (name == "" || _checkBadWord && !Prompts.IsClean(name))
            return;
        GameManager.Get().ShowLoading();
        WorldClient.Get().SendPacket(new Signup { name = name, language = PlatformManager.GetLanguage() });
        _signupLimit.Start(HandleSilence);
        Report("Signup");
    }

    public void OnNo()
    {
        GameManager.Get().PlayFX("click");
        Hide(null);
    }

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        if (e is { type: GameEventType.SOCKET_GOT_PACKET, args: [Packet { type: Packet.Type.SignupResult } packet, ..] })
            HandleResult(packet.Get<Signup.Result>());
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Report("Awake");
        var isMissing = GameManager.Get().loginResult is { snsID: { Length: > 0 } id } && id != GameManager.Get().GetSNSID();
        txtMissing.SetActive(isMissing);
        txtGuest.SetActive(!isMissing && Preferences.GetInt(Constants.Key.LOGIN_TYPE) == (int)LoginType.GUEST);
        inputName.Changed.Add(_ =>
        {
            _checkBadWord = true;
            inputName.Error = "";
        });
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (ReferenceEquals(DialogKeys.Get().Top, this)) // an alert may have come with the login's answer
            inputName.Focus();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        _signupLimit.Stop();
    }

    private static void Report(string action) => PlatformManager.Get().LogEvent(nameof(Popup_CreateAccount), action, "", 0);

    private static void HandleSilence()
    {
        GameManager.Get().HideLoading();
        if (WorldClient.Get().connected) // otherwise the scene has told the player already
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("AlertLoginFailed"));
    }

    private void TakeSuggestion(RecommendName.Result suggestion)
    {
        if (!IsAlive)
            return;
        inputName.Text = suggestion.name;
        _checkBadWord = false; // after the change, which asks for a check
    }

    private void HandleResult(Signup.Result? result)
    {
        if (result == null)
            return;
        _signupLimit.Stop();
        GameManager.Get().HideLoading();
        if (!StatusCode.IsSuccess(result.status))
        {
            inputName.Error = result.message == "" ? LocalizerUtility.L("Popup_CreateAccount_Refused") : result.message;
            inputName.Focus(); // one letter more may be all that it takes
            return;
        }
        Hide(null);
        GameManager.Get().HandleCommonStatus(result.status, result.message, showAsCenterLabel: true);
        if (result.player is { } player && MyPlayer.Get() is { } me)
            me.tplayer = player;
        GameManager.Get().DispatchEvent(GameEventType.SIGNUP_SUCCESS);
        Report("SignupSuccess");
    }
}
