using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>Deletes the player's account. Nobody does that by accident: he writes his name, and is asked once more.</summary>
public sealed class Popup_Withdrawal : UIPopup_Base
{
    public Text txtDesc = null!;
    public InputField inputName = null!;

    private Action<int>? _callback;

    /// <param name="callback">Gets 0 when the popup closes.</param>
    public void Initialize(string text, Action<int>? callback)
    {
        GameManager.Get().Play_Open();
        txtDesc.Text = text;
        _callback = callback;
        Refresh();
        inputName.Focus();
    }

    public override void Refresh() => inputName.Text = "";

    public override void OnClickToCancel()
    {
        base.OnClickToCancel();
        _callback?.Invoke(0);
    }

    public override void OnClickToOK()
    {
        if (MyPlayer.Get() is not { } player)
            return;
        GameManager.Get().PlayClick_Default();
        if (inputName.Text.Trim() != player.@public.name)
        {
            Tell("Popup_DeleteAccount_3");
            Refresh();
            return;
        }
        OnClickToCancel();
        if (player.clanRole == ClanRole.MASTER)
            Tell("Popup_DeleteAccount_6");
        else
            GameManager
                .Get()
                .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("Popup_DeleteAccount_4"), answer =>
                {
                    if (answer == 1)
                        Delete(player);
                });
    }

    private static void Delete(MyPlayer player)
    {
        var request = new RemoveRegistration { playerID = player.id, nickname = player.@public.name };
        WorldClient
            .Get()
            .Ask<RemoveRegistration.Result>(
                request,
                judge: Judge.None,
                onReply: static result =>
                {
                    if (result is { status: StatusCode.SUCCESS })
                        GameManager.Get().scene.OrNull()?.ForgetAccount(LocalizerUtility.L("Popup_DeleteAccount_5"));
                    else
                        Tell("Popup_DeleteAccount_Failed");
                },
                withLoading: true
            );
    }

    private static void Tell(string key) => GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L(key));
}
