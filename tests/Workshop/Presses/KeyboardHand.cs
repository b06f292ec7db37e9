using Hubbub.Engine.Input;
using Hubbub.Engine.UI;

namespace Hubbub.Workshop;

/// <summary>A player's hand on the keyboard, which knows what buttons it has pressed.</summary>
internal sealed class KeyboardHand(Preview preview)
{
    private const float Frame = 0.05f;

    /// <summary>How long a finger stays on a key, in frames, and when the system begins to repeat the key.</summary>
    private const int LongPress = 12,
        FirstRepeat = 7;

    private readonly HashSet<Button> _heard = [];
    private readonly List<Button> _pressed = [];

    /// <summary>The buttons pressed since the last key or word; one that was pressed twice is there twice.</summary>
    public IReadOnlyList<Button> Pressed => _pressed;

    private Focus Focus => preview.Host.Interface.Focus;

    /// <summary>Goes on to the next thing. In a match Alt does that, and Tab is a key like any other.</summary>
    public IFocusable? Tab()
    {
        preview.Host.Input.Post(InputEvent.KeyDown(Key.Tab, Focus.FollowsTab ? KeyModifiers.None : KeyModifiers.Alt));
        preview.Test.Step();
        preview.Host.Input.Post(InputEvent.KeyUp(Key.Tab));
        preview.Wait(0.2f);
        return Focus.Current;
    }

    /// <summary>Presses a key as long as a slow finger does.</summary>
    public void Hold(Key key)
    {
        Listen();
        for (var frame = 0; frame < LongPress; frame++)
        {
            if (frame is 0 or >= FirstRepeat)
                preview.Host.Input.Post(InputEvent.KeyDown(key));
            preview.Test.StepFrame(Frame);
        }
        preview.Host.Input.Post(InputEvent.KeyUp(key));
        preview.Test.Step();
    }

    public void Type(params (char Letter, Key Key)[] word)
    {
        Listen();
        foreach (var (letter, key) in word)
        {
            preview.Host.Input.Post(InputEvent.Typed($"{letter}"));
            preview.Test.Press(key);
        }
    }

    private void Listen()
    {
        _pressed.Clear();
        foreach (var button in preview.Host.Objects.FindAll<Button>())
            if (_heard.Add(button))
                button.Clicked.Add(() => _pressed.Add(button));
    }
}
