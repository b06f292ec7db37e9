using Hubbub.Engine.Input;
using SDL;
using static SDL.SDL3;

namespace Hubbub.Engine.Hosting.Displays;

/// <summary>Turns what the window system reports about one window into input events.</summary>
internal sealed unsafe class WindowInput(WindowDisplay window, InputMethod? inputMethod)
{
    /// <summary>Nanoseconds; no finger presses again this soon after it let go.</summary>
    private const ulong EchoTime = 35_000_000;

    /// <summary>Nanoseconds; a key that is held down comes again sooner than this.</summary>
    private const ulong RepeatTime = 1_000_000_000;

    private readonly SDL_Event[] _next = new SDL_Event[1];
    private readonly List<SDL_Event> _foreign = [];
    private readonly List<SDL_FingerID?> _fingers = [null]; // place 0 belongs to the mouse
    private SDL_MouseButtonEvent _lastRelease;
    private SDL_KeyboardEvent _lastPress;
    private ulong _collectedAt;

    /// <summary>What an input method has in the making, and what a field has taken from there already.</summary>
    private string _composed = "",
        _taken = "";

    public void Collect(InputState input)
    {
        SDL_PumpEvents();
        inputMethod?.Listen();
        while (SDL_PeepEvents(_next, SDL_EventAction.SDL_GETEVENT, SDL_EventType.SDL_EVENT_FIRST, SDL_EventType.SDL_EVENT_LAST) > 0)
            Take(ref _next[0], input);

        // All windows of the process share one queue: what is another's goes back.
        for (var i = 0; i < _foreign.Count; i++)
        {
            var other = _foreign[i];
            SDL_PushEvent(&other);
        }
        _foreign.Clear();
        inputMethod?.Rest();
        inputMethod?.FindKept(input.Kept);
        _collectedAt = SDL_GetTicksNS();
    }

    /// <summary>Some input methods still hand over what they were composing when that is ended, others drop it.</summary>
    public void LeaveOutComposed() => (_taken, _composed) = (_composed, "");

    private void Take(ref SDL_Event happened, InputState input)
    {
        fixed (SDL_Event* pointer = &happened)
        {
            var target = SDL_GetWindowFromEvent(pointer);
            if (target != null && target != window.Handle)
            {
                _foreign.Add(happened);
                return;
            }
        }

        switch (happened.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
            case SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                window.IsCloseRequested = true;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_EXPOSED:
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                window.LosePicture();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MOVED:
            case SDL_EventType.SDL_EVENT_WINDOW_RESIZED:
            case SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED:
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
                window.NotePlace();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                inputMethod?.Focus(true);
                input.Post(new InputEvent(InputKind.FocusGained));
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                inputMethod?.Focus(false);
                input.Post(new InputEvent(InputKind.FocusLost));
                break;

            case SDL_EventType.SDL_EVENT_KEYMAP_CHANGED:
                window.ForgetLetters();
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
                if (WasLetGo(happened.key))
                    input.Post(InputEvent.KeyUp(KeyMap.ToKey(happened.key.scancode)));
                _lastPress = happened.key;
                inputMethod?.Learn(happened.key.raw, KeyMap.ToKey(happened.key.scancode));
                if (TogglesFullscreen(happened.key))
                    window.IsFullscreen = !window.IsFullscreen;
                else
                    input.Post(InputEvent.KeyDown(KeyMap.ToKey(happened.key.scancode), KeyMap.ToModifiers(happened.key.mod)));
                break;
            case SDL_EventType.SDL_EVENT_KEY_UP:
                input.Post(InputEvent.KeyUp(KeyMap.ToKey(happened.key.scancode)));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                var text = happened.text.GetText() ?? "";
                if (text != _taken)
                    input.Post(InputEvent.Typed(text));
                _taken = _composed = "";
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                _composed = happened.edit.GetText() ?? "";
                if (_composed != "")
                    _taken = "";
                var start = PlaceOf(happened.edit.start);
                var clause = (start, PlaceOf(happened.edit.start + Math.Max(0, happened.edit.length))); // -1 tells that there is none
                input.Post(new InputEvent(InputKind.Composition) { Text = _composed, Clause = clause });
                break;

            case SDL_EventType.SDL_EVENT_MOUSE_MOTION when input.IsPointerCaught:
                input.Post(InputEvent.MouseShift(new Vector2(happened.motion.xrel, -happened.motion.yrel)));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                input.Post(InputEvent.MouseMove(ToPixels(happened.motion.x, happened.motion.y)));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when ToButton(happened.button.Button) is { } button:
                if (!IsEcho(happened.button))
                    input.Post(InputEvent.MouseDown(ToPixels(happened.button.x, happened.button.y), button));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when ToButton(happened.button.Button) is { } button:
                _lastRelease = happened.button;
                input.Post(InputEvent.MouseUp(ToPixels(happened.button.x, happened.button.y), button));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                input.Post(new InputEvent(InputKind.Wheel) { Position = new Vector2(happened.wheel.x, happened.wheel.y) });
                break;

            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                input.Post(InputEvent.TouchDown(PlaceOf(happened.tfinger.fingerID), ToPixels(happened.tfinger)));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                input.Post(InputEvent.TouchMove(PlaceOf(happened.tfinger.fingerID), ToPixels(happened.tfinger)));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP:
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                var finger = PlaceOf(happened.tfinger.fingerID);
                input.Post(InputEvent.TouchUp(finger, ToPixels(happened.tfinger)));
                _fingers[finger] = null;
                break;
        }
    }

    /// <summary>Where so many letters of the composition end; some count as two in a string.</summary>
    private int PlaceOf(int letters) => _composed.EnumerateRunes().Take(letters).Sum(static rune => rune.Utf16SequenceLength);

    /// <summary>
    /// X11 window managers that focus on a click grab the press and replay it, while the device has reported it directly, too. A click
    /// that is over before the replay, like a tap on a touchpad, therefore arrives twice.
    /// </summary>
    private bool IsEcho(in SDL_MouseButtonEvent press) =>
        press.button == _lastRelease.button && press.timestamp - _lastRelease.timestamp < EchoTime;

    /// <summary>
    /// An input method that ends while a key is down keeps the key's release, so the next press looks like a repetition. But only the key
    /// pressed last repeats, and without long pauses. A pause in which nobody collected does not count.
    /// </summary>
    private bool WasLetGo(in SDL_KeyboardEvent press) =>
        press.repeat && (press.scancode != _lastPress.scancode || _collectedAt > _lastPress.timestamp + RepeatTime);

    /// <summary>Alt with Return presses the button that Alt with an arrow has reached.</summary>
    private static bool TogglesFullscreen(in SDL_KeyboardEvent key) => !key.repeat && key.scancode == SDL_Scancode.SDL_SCANCODE_F11;

    /// <summary>The system's finger ids are any numbers; ours are the lowest that are free.</summary>
    private int PlaceOf(SDL_FingerID id)
    {
        var place = _fingers.IndexOf(id);
        if (place > 0)
            return place;
        place = _fingers.IndexOf(null, 1);
        if (place < 0)
        {
            place = _fingers.Count;
            _fingers.Add(id);
        }
        _fingers[place] = id;
        return place;
    }

    private Vector2 ToPixels(float x, float y)
    {
        var density = window.PixelDensity;
        return new Vector2(x * density, window.Size.Height - y * density);
    }

    private Vector2 ToPixels(in SDL_TouchFingerEvent finger)
    {
        var size = window.Size;
        return new Vector2(finger.x * size.Width, (1 - finger.y) * size.Height);
    }

    private static MouseButton? ToButton(SDLButton button) =>
        button switch
        {
            SDLButton.SDL_BUTTON_LEFT => MouseButton.Left,
            SDLButton.SDL_BUTTON_RIGHT => MouseButton.Right,
            SDLButton.SDL_BUTTON_MIDDLE => MouseButton.Middle,
            _ => null,
        };
}
