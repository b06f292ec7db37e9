using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>Asks whether the player really wants to go, and where he can take the game along.</summary>
public sealed class Popup_ExitGame : UIPopup
{
    public Text txtDesc = null!;

    private Action<int>? _callback;

    /// <param name="callback">Gets 1 for yes and 0 for no.</param>
    public void Initialize(string text, Action<int>? callback) => (txtDesc.Text, _callback) = (text, callback);

    public override void OnOK() => Answer(1);

    public override void OnCancel() => Answer(0);

    public void OnNo() => Answer(0);

    public void OnOpenLink() => Device.Browse(LocalizerUtility.L("ExitGame_LinkURL_Android"));

    private void Answer(int answer)
    {
        GameManager.Get().PlayFX("click");
        Hide(null);
        _callback?.Invoke(answer);
    }
}
