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

    /// <summary>It asks for a room's password, which nobody needs when that has closed.</summary>
    [RuntimeState]
    public bool isForRoom;

    private InputCallback? _callback;
    private bool _isSending;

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

    /// <summary>Sends what was typed. The dialog stays until the server has taken it, so that nobody has to type it twice.</summary>
    /// <returns>False, which a callback hands on.</returns>
    public bool Send<T>(Message request, Action<T>? onSuccess = null, Action<T>? onRefusal = null, Action? onEnd = null)
        where T : Message, new()
    {
        if (_isSending)
            return false;
        _isSending = true;
        WorldClient.Get().Ask<T>(request, Close, withLoading: true, onRefusal: onRefusal, onEnd: End);
        return false;

        void Close(T result)
        {
            this.OrNull()?.Hide(null);
            onSuccess?.Invoke(result);
        }

        void End()
        {
            _isSending = false;
            onEnd?.Invoke();
        }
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

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        if (e.type == GameEventType.MY_ROOM_JOINED)
            Hide(null); // its password was right, or the player is elsewhere now
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        txtDesc.GameObject.SetActive(false);
        input.Changed.Add(_ => RefreshOK());
    }

    private void RefreshOK() => btOK.Interactable = allowsEmpty || input.Text.Trim() != "";
}
