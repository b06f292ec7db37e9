using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>A new player chooses a name. The server decides which ones are possible.</summary>
public sealed class Popup_CreateAccount : UIPopup
{
    public InputField inputName = null!;

    /// <summary>Names that the server suggested need no look at the banned words.</summary>
    private bool _checkBadWord = true;

    /// <summary>Asks the server for a free name.</summary>
    public void OnRandom()
    {
        GameManager.Get().PlayFX("click");
        WorldClient
            .Get()
            .SendPacket(
                new RecommendName(),
                reply =>
                {
                    if (!IsAlive || reply?.Get<RecommendName.Result>() is not { name: not "" and var name })
                        return;
                    inputName.Text = name;
                    _checkBadWord = false; // after the change, which asks for a check
                },
                withLoading: true
            );
    }

    public override void OnOK()
    {
        GameManager.Get().PlayFX("click");
        var name = inputName.Text.Trim();
        if (name == "")
            return;
        if (_checkBadWord && BadWordFilter.ContainsBadWord(name))
        {
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("AlertContainsBadWord"));
            return;
        }
        var signup = new Signup { name = name, language = Localizer.Get().GetLanguage() };
        WorldClient.Get().SendPacket(signup, HandleAnswer, withLoading: true);
    }

    /// <summary>Back to the choice of how to sign in; the account waits for its name.</summary>
    public void OnNo()
    {
        GameManager.Get().PlayFX("click");
        Hide(null);
        GameManager.Get().scene.OrNull()?.SignOut();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        inputName.Changed.Add(_ => _checkBadWord = true);
    }

    protected override void OnStart()
    {
        base.OnStart();
        inputName.Focus();
    }

    private void HandleAnswer(Packet? reply)
    {
        if (!IsAlive)
            return;
        if (reply?.Get<Signup.Result>() is not { } result)
        {
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("AlertLoginFailed"));
            return;
        }
        if (!GameManager.Get().HandleCommonStatus(result.status, result.message, showAsCenterLabel: true))
        {
            inputName.Text = "";
            return;
        }
        Hide(null);
        if (result.player is { } player && MyPlayer.Get() is { } me)
            me.tplayer = player;
        GameManager.Get().DispatchEvent(GameEventType.SIGNUP_SUCCESS);
    }
}
