using Hubbub.Engine.Input;
using Hubbub.Engine.Tweens;

namespace Hubbub.Engine.UI;

/// <summary>A key to press. Its children lie on the face and sink with it.</summary>
public class Button : Row, IPressable, IClickable, IHoverable, IFocusable
{
    private const float PressSeconds = 0.06f,
        ReleaseSeconds = 0.14f,
        ReleaseOvershoot = 1.6f;

    /// <summary>What is left of the lip when the key is down.</summary>
    private const float PressedLip = 2;

    private const float PaleFrame = 0.35f;

    private Glide _press = new(0);
    private bool _interactable = true,
        _isHovered,
        _isFocused,
        _isWaiting;
    private Color? _offColor,
        _offInk,
        _offLipColor;

    public Button() => Align = Align.Center;

    /// <summary>False switches it off: it looks dull and does nothing.</summary>
    public bool Interactable
    {
        get => _interactable;
        set => SetForChildren(ref _interactable, value);
    }

    /// <summary>Its colours while it is switched off.</summary>
    public Color? OffColor
    {
        get => _offColor;
        set => Set(ref _offColor, value);
    }

    public Color? OffInk
    {
        get => _offInk;
        set => SetForChildren(ref _offInk, value);
    }

    public Color? OffLipColor
    {
        get => _offLipColor;
        set => Set(ref _offLipColor, value);
    }

    /// <summary>The sound of a click by its name; empty for none.</summary>
    public string Sound { get; set; } = "";

    /// <summary>The main answer of its dialog, which Return gives, too.</summary>
    public bool IsDefault { get; set; }

    /// <summary>True when it costs something, so that each Return has to be meant; false when who goes on pressing Return may press it, too.</summary>
    public bool? IsPriced { get; set; }

    /// <summary>What the player does when all is chosen: the arrows lead there rather than to "Cancel".</summary>
    internal bool IsAnswer => IsDefault || IsPriced == true;

    /// <summary>It leads out of its screen, so Tab does not begin with it.</summary>
    public bool IsWayOut { get; set; }

    /// <summary>False for one that does nothing but sound: the keyboard passes by it.</summary>
    public bool TakesFocus { get; set; } = true;

    public Signal Clicked { get; } = new();

    public bool IsPressed { get; private set; }

    /// <summary>True when neither it nor a group around it is switched off.</summary>
    public bool CanPress => Interactable && IsActiveAndEnabled && CanvasGroup.AllowsPress(Rectangle);

    /// <summary>The keyboard is on it, but Return does not press it yet: its frame is pale.</summary>
    internal bool IsWaiting
    {
        set => Set(ref _isWaiting, value);
    }

    /// <summary>Something has come over it since the keyboard got here.</summary>
    private bool IsCovered => CanPress && !Host.Current.Interface.Focus.IsReachable(this);

    /// <summary>Does what a click does, unless it is switched off.</summary>
    public void Press()
    {
        if (!CanPress)
            return;
        if (Sound != "")
            Host.Current.Audio.Play(Sound);
        OnPressed();
        Clicked.Invoke();
    }

    /// <summary>What the press changes, before anybody hears of it.</summary>
    protected virtual void OnPressed() { }

    private protected override bool WrapsLabel => false;

    internal override Color? ShownInk => Interactable ? base.ShownInk : OffInk ?? base.ShownInk;
    internal override Color? ShownAccent => Interactable ? base.ShownAccent : OffInk ?? base.ShownAccent;

    // One that cannot be seen is there to catch clicks; when it is off, it is not there.
    protected internal override bool IsTouchable => base.IsTouchable || Interactable;

    protected override float Sink => _press.Value * Math.Max(0, Lip - PressedLip);

    protected override Plate ShownPlate
    {
        get
        {
            var plate = base.ShownPlate;
            if (!Interactable && OffColor is { } off)
                (plate.Color, plate.LipColor, plate.Shine) = (off, OffLipColor ?? plate.LipColor, 0);
            var light = 1 - _press.Value * 0.06f + (_isHovered && _press.Value == 0 && Interactable ? 0.05f : 0);
            if (light != 1)
            {
                plate.Color = Shade(plate.Color, light);
                plate.ColorBelow = Shade(plate.ColorBelow, light);
            }
            if (_isFocused) // what is chosen has a frame in the accent
                (plate.Halo, plate.HaloGap, plate.HaloColor) = (5, 4, InheritedInk.InkAt(Rectangle).WithAlpha(_isWaiting ? PaleFrame : 1));
            return plate;
        }
    }

    void IPressable.OnPointerDown(PointerEvent pointer)
    {
        if (!CanPress)
        {
            pointer.Click = null; // it may be on again by the time the finger is lifted
            return;
        }
        IsPressed = true;
        Move(1, PressSeconds, Ease.Linear);
    }

    void IPressable.OnPointerUp(PointerEvent pointer) => Release();

    void IClickable.OnPointerClick(PointerEvent pointer) => Press();

    void IHoverable.OnPointerEnter(PointerEvent pointer) => Set(ref _isHovered, pointer.Finger == InputState.MouseFinger);

    void IHoverable.OnPointerExit(PointerEvent pointer) => Set(ref _isHovered, false);

    bool IFocusable.CanFocus => CanPress && TakesFocus;

    void IFocusable.OnFocus(bool byKey) => Set(ref _isFocused, byKey);

    void IFocusable.OnBlur() => Set(ref _isFocused, false);

    bool IFocusable.OnInput(in InputEvent input) => OnKey(input);

    protected virtual bool OnKey(in InputEvent input)
    {
        if (input is not { Kind: InputKind.KeyDown, Key: Key.Return or Key.Space } || IsCovered)
            return false;
        if (!CanPress)
            return true;
        Move(1, 0, Ease.Linear);
        Release();
        Press();
        return true;
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        (IsPressed, _isHovered, _press) = (false, false, new Glide(0));
    }

    private protected override bool Advance(float seconds)
    {
        var isMoving = base.Advance(seconds);
        if (!_press.Advance(seconds))
            return isMoving;
        Arrange();
        Repaint();
        return true;
    }

    private void Release()
    {
        IsPressed = false;
        Move(0, ReleaseSeconds, Ease.BackOut);
    }

    private void Move(float to, float seconds, Ease ease)
    {
        if (_press.Target == to && _press.Value == to)
            return;
        _press.To(to, seconds, ease, ReleaseOvershoot);
        Host.Current.Interface.Start(this);
    }

    private static Color? Shade(Color? color, float light) =>
        color is { } lit ? new Color(Math.Min(1, lit.R * light), Math.Min(1, lit.G * light), Math.Min(1, lit.B * light), lit.A) : null;
}
