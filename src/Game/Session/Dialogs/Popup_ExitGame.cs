using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>Asks whether the player really wants to quit, with a link to the store.</summary>
public sealed class Popup_ExitGame : UIPopup
{
    private const string LinkAddress = "ExitGame_LinkURL_Android";

    public Text txtDesc = null!;
    public Button btLink = null!;

    private Action<int>? _callback;

    /// <param name="callback">Gets 1 for yes and 0 for no.</param>
    public void Initialize(string text, Action<int>? callback)
    {
        txtDesc.Text = text;
        _callback = callback;
    }

    public override void OnOK() => Answer(1);

    public override void OnCancel() => Answer(0);

    public void OnNo() => Answer(0);

    public void OnOpenLink() => Links.Open(LinkAddress);

    protected override void OnCreate()
    {
        base.OnCreate();
        btLink.SetActive(Links.Has(LinkAddress));
    }

    private void Answer(int answer)
    {
        GameManager.Get().PlayFX("click");
        _callback?.Invoke(answer);
        Hide(null);
    }
}
