using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

// Writing a line, and keeping the field above an on-screen keyboard.
public sealed partial class Popup_GlobalChats
{
    private const double SecondsBetweenLines = 1.5;
    private const float SlideSeconds = 0.2f,
        KeyboardPollSeconds = 0.1f;

    /// <summary>On the canvas. A lower keyboard does not move the chat.</summary>
    private const int LowestKeyboard = 100;

    private double _lastSendAt = double.NegativeInfinity;

    /// <summary>In screen pixels; 0 without an on-screen keyboard.</summary>
    private int keyboardHeight;

    private bool _isWatchingKeyboard;
    private Tween _slide;

    private bool IsTooEarly => Time.UnscaledNow - _lastSendAt < SecondsBetweenLines;

    /// <summary>
    /// Sends the line when the edit was ended by submitting it. It shows in the list once the server sends it back. The caret stays in the
    /// field, or what is written after one Return too many would be lost.
    /// </summary>
    public void OnEndEdit(string text, EditEnd reason = EditEnd.Submitted)
    {
        if (reason != EditEnd.Submitted)
            return;
        text = BadWordFilter.FilterString(text.Trim());
        if (text == "" || _selected == null)
            return;
        if (IsTooEarly)
        {
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L($"{StatusCode.TOO_MANY_REQUESTS}"));
            return;
        }
        _lastSendAt = Time.UnscaledNow;
        inputChat.Text = "";
        if (_selected == ChatManager.Get().fakeRoomChat)
            ChatManager.Get().SendFakeRoomMessage(text);
        else
            ChatManager.Get().SendMessage(_selected.id, text);
        tableMessages.ScrollsToBottom();
    }

    /// <summary>Return, or the send button. Without a caret and anything to send, the player wants to write.</summary>
    public void OnSend()
    {
        if (inputChat.Text == "" && !inputChat.IsEditing)
            inputChat.Focus();
        else
            OnEndEdit(inputChat.Text);
    }

    public void OnClickToMegaphone()
    {
        Play_Sub();
        var popup = ShowPopup<Popup_BuyMegaphone>();
        popup.Initialize(LocalizerUtility.L("Popup_BuyMegaphone"), inputChat.Text);
        popup.SetDesc(LocalizerUtility.L("Popup_BuyMegaphone_Desc"));
        popup.sent = () => inputChat.OrNull()?.Text = ""; // nobody wants to say it twice
    }

    public void OnKeyboardHeightChanged(int height) => keyboardHeight = height;

    /// <summary>Moves the chat back to its place.</summary>
    public void RefreshLayout(float duration)
    {
        SlideChatTo(0, duration);
        _slide.OnComplete(() =>
        {
            tableMessages.ReloadData();
            tableMessages.ScrollsToBottom();
        });
    }

    private void FocusIfOnTop()
    {
        if (ReferenceEquals(DialogKeys.Get().Top, this))
            inputChat.Focus();
    }

    private void WatchKeyboard()
    {
        keyboardHeight = 0;
        if (!_isWatchingKeyboard)
            Run(FollowKeyboard());
    }

    private IEnumerator<Wait?> FollowKeyboard()
    {
        _isWatchingKeyboard = true;
        try
        {
            var seen = keyboardHeight;
            while (true)
            {
                yield return Wait.Seconds(KeyboardPollSeconds);
                if (seen != keyboardHeight)
                    MakeRoomForKeyboard();
                seen = keyboardHeight;
            }
        }
        finally
        {
            _isWatchingKeyboard = false;
        }
    }

    private void MakeRoomForKeyboard()
    {
        var screen = GameObject.Rectangle!;
        var screenPixels = screen.ToScreen(screen.Rect.Max).Y - screen.ToScreen(screen.Rect.Min).Y;
        var height = (int)(screen.Height * keyboardHeight / screenPixels);
        var roomBelow = (screen.Height - panelChat.Rectangle!.Height) / 2;
        if (height > LowestKeyboard)
            SlideChatTo(Math.Max(0, height - roomBelow), SlideSeconds);
        else
            RefreshLayout(SlideSeconds);
    }

    private void SlideChatTo(float y, float seconds)
    {
        _slide.Kill();
        _slide = panelChat.Rectangle!.TweenAnchoredPosition(new Vector2(0, y), seconds);
    }
}
