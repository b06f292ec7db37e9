using Hubbub.Engine.Input;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The line in which the player writes to the room, and the window on what was said. The match goes on around them.</summary>
[Rectangle]
public sealed class Panel_Chat : Component
{
    private const double SecondsBetweenRepeats = 2,
        SecondsUntilReopened = 0.5,
        SecondsToWriteOn = 4,
        SecondsToNotice = 2;
    private const float FullSizeFactor = 5;

    private static readonly Key[] WalkingKeys = [Key.W, Key.A, Key.S, Key.D];

    // They outlast the scene
    private static readonly HostLocal<string> _lastText = new(() => "");
    private static readonly HostLocal<double> _lastSubmitAt = new(() => double.NegativeInfinity);

    public InputField inputChat = null!;

    /// <summary>Stands in the place of the line while that is closed.</summary>
    public Button btOpen = null!;

    /// <summary>Shows the newest rows and cuts off the rest.</summary>
    public RectTransform maskBox = null!;

    public Vector2 maskInitSize;
    public RotationUI Arrow = null!;

    private readonly HeldKey _walking = new(WalkingKeys);
    private bool _waitsForNext;

    /// <summary>When the player has seen that the line closed by itself. The first Return before that was to close it.</summary>
    private double _noticedAt;

    public bool isFullSizeChat { get; private set; }

    /// <summary>Not the server's clock, which may be set back.</summary>
    private static double Now => Time.UnscaledNow;

    public void OnStartChat()
    {
        Scene_Game.Get()?.ClosePickers(); // they would cover the line
        inputChat.Placeholder = LocalizerUtility.L("Match_Say");
        _waitsForNext = false;
        btOpen.SetActive(false);
        inputChat.SetActive(true);
        inputChat.Focus();
    }

    /// <summary>The Return that has just sent or closed a line does not begin the next one.</summary>
    public void HandleReturn()
    {
        if (!GameObject.ActiveInHierarchy || inputChat.IsEditing || Now <= _lastSubmitAt.Value + SecondsUntilReopened)
            return;
        if (Now > _noticedAt)
            OnStartChat();
        _noticedAt = 0;
    }

    public void OnSubmitChat()
    {
        var text = inputChat.Text.Trim();
        inputChat.SetWithoutNotify("");
        SendChat(text);
    }

    /// <summary>An empty text closes the line. The same one twice in a row is sent once.</summary>
    public void SendChat(string? text)
    {
        if (string.IsNullOrEmpty(text))
        {
            _lastSubmitAt.Value = Now;
            Close();
            return;
        }
        inputChat.Placeholder = LocalizerUtility.L("Match_SayMore"); // keys still write, and do not walk
        _waitsForNext = true;
        if (text == _lastText.Value && Now - _lastSubmitAt.Value <= SecondsBetweenRepeats)
            return;
        (_lastText.Value, _lastSubmitAt.Value) = (text, Now);
        EdgeClient.Get().SendPacket(new Say { text = BadWordFilter.FilterString(text) });
    }

    public void OnEndEdit(EditEnd reason)
    {
        Close();
        if (reason == EditEnd.Canceled)
            inputChat.SetWithoutNotify(""); // or a key that was not meant for the line would begin the next one
    }

    public void Close()
    {
        _waitsForNext = false;
        inputChat.SetActive(false);
        btOpen.SetActive(true);
    }

    public void ChatMaskSize()
    {
        isFullSizeChat = !isFullSizeChat;
        SizeMask();
        Arrow.RotationTarget();
    }

    protected override void OnStart() => SizeMask();

    /// <summary>Who writes no more gets the keys back. On a touch screen the line holds up nothing.</summary>
    protected override void OnUpdate()
    {
        if (_walking.Writes(inputChat) && Now <= _lastSubmitAt.Value + SecondsToWriteOn)
            WalkOn();
        _waitsForNext &= inputChat is { Text: "", Composition: "" } && !Host.Current.Input.UsesTouch;
        if (!_waitsForNext || Now <= _lastSubmitAt.Value + SecondsToWriteOn)
            return;
        _noticedAt = Now + SecondsToNotice;
        Close();
    }

    /// <summary>The player has just sent a line and holds a key to walk: what it typed meanwhile was not meant as text.</summary>
    private void WalkOn()
    {
        Close(); // first, as the field takes over what an input method has in the making
        inputChat.SetWithoutNotify("");
        foreach (var key in WalkingKeys)
            Host.Current.Input.GiveBack(key);
    }

    private void SizeMask() => maskBox.SizeDelta = maskInitSize * new Vector2(1, isFullSizeChat ? FullSizeFactor : 1);
}
