using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>Asks for a line of text.</summary>
public sealed class Popup_Input : UIPopup
{
    public Text txtTitle = null!;
    public Text txtDesc = null!;
    public InputField input = null!;
    public Button btOK = null!;

    /// <summary>OK takes an emptied field, too: the text is to go.</summary>
    [RuntimeState]
    public bool allowsEmpty;

    private InputCallback? _callback;

    /// <returns>True closes the dialog.</returns>
    public delegate bool InputCallback(string value);

    public string title
    {
        set => txtTitle.Text = value;
    }
    public string okText
    {
        set => btOK.Label = value;
    }
    public string placeholder
    {
        set => input.Placeholder = value;
    }

    public void Initialize(string title, string text, InputCallback? callback, int maxLength, bool setFocus)
    {
        _callback = callback;
        this.title = title == "" ? LocalizerUtility.L("Popup_Input") : title;
        input.Limit = maxLength;
        input.Text = text;
        RefreshOK();
        if (setFocus)
            input.Focus();
    }

    public void SetDesc(string desc)
    {
        txtDesc.GameObject.SetActive(true);
        txtDesc.Text = desc;
    }

    public override void OnOK()
    {
        PlayClick();
        var value = input.Text.Trim();
        if (value == "" && !allowsEmpty || !Prompts.IsClean(value))
            return;
        if (_callback == null || _callback(value))
            Hide(null);
    }

    public void OnNo()
    {
        PlayClick();
        Hide(null);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        txtDesc.GameObject.SetActive(false);
        input.Changed.Add(_ => RefreshOK());
    }

    private void RefreshOK() => btOK.Interactable = allowsEmpty || input.Text.Trim() != "";
}
