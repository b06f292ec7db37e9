/*
 * Lets the player delete the account after typing its name. OnOK compares the name, closes the
 * popup and then asks once more; only a yes there reaches Delete, which sends the request. A clan
 * master gets an alert instead of that question. The field is emptied on opening, after a wrong
 * name and on closing.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>Deletes the player's account. Nobody does that by accident: the name has to be typed, and one more question follows.</summary>
public sealed class Popup_Withdrawal : UIPopup_Base
{
    public Text txtDesc = null!;
    public InputField inputName = null!;

    private Action<int>? callback;

    /// <param name="callback">Gets 0 when the popup closes.</param>
    public void Initialize(string text, Action<int>? callback)
    {
        GameManager.Get().Play_Open();
        txtDesc.Text = text;
        this.callback = callback;
        Refresh();
        inputName.Focus();
    }

    public override void Refresh() => inputName.Text = "";

    public override void OnClickToCancel()
    {
        Play_Back();
        Refresh();
        callback?.Invoke(0);
        Hide();
    }

    public void OnOK()
    {
        if (MyPlayer.Get() is not { } player)
            return;
        PlayClick();
        // Only the typed text is trimmed, and case counts: for the name "Mina", " Mina " passes
        // and "mina" does not.
        if (inputName.Text.Trim() != player.@public.name)
        {
            Tell("Popup_DeleteAccount_3");
            Refresh();
            return;
        }
        // This path closes through the cancel handler, so the callback gets 0 here too. That value
        // tells only of the closing, not that the player declined.
        OnClickToCancel();
        if (player.clanRole == ClanRole.MASTER)
            Tell("Popup_DeleteAccount_6");
        else
            Prompts.ConfirmForGood(LocalizerUtility.L("Popup_DeleteAccount_4"), () => Delete(player));
    }

    private void Delete(MyPlayer player)
    {
        var request = new RemoveRegistration { playerID = player.id, nickname = player.@public.name };
        WorldClient
            .Get()
            .Ask<RemoveRegistration.Result>(
                request,
                judge: Judge.None,
                onReply: result =>
                {
                    if (this.IsAlive())
                        OnClickToCancel();
                    // Success hands over to the scene, if there still is one. Any other status
                    // brings an alert, while a null result brings none from here.
                    if (result is { status: StatusCode.SUCCESS })
                        GameManager.Get().scene.OrNull()?.ForgetAccount(LocalizerUtility.L("Popup_DeleteAccount_5"));
                    else if (result != null)
                        Tell("Popup_SoulExchange_Alert_Failed");
                },
                withLoading: true
            );
    }

    private static void Tell(string key) => GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L(key));
}
