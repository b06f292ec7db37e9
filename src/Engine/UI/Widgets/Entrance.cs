using Hubbub.Engine.Tweens;

namespace Hubbub.Engine.UI;

public enum EntranceKind
{
    /// <summary>Grows a little: panels and dialogs.</summary>
    Grow,

    /// <summary>Falls into place: toasts.</summary>
    Drop,

    /// <summary>Comes up from below: sheets.</summary>
    Rise,

    Fade,
}

/// <summary>Brings a part of the interface in whenever it is shown. It runs in real time, also in a paused match.</summary>
[Rectangle]
public sealed class Entrance : Component, IMoving
{
    private const float SmallestScale = 0.94f,
        DropHeight = 40;

    private Glide _shown = new(1);
    private float _offset;
    private CanvasGroup? _group;

    public EntranceKind Kind { get; set; }

    protected internal override void OnEnable()
    {
        _group = GameObject.GetOrAddComponent<CanvasGroup>();
        _shown = new Glide(0);
        _shown.To(1, Kind is EntranceKind.Grow or EntranceKind.Fade ? 0.18f : 0.22f, Ease.BackOut, overshoot: 1.2f);
        Host.Current.Interface.Start(this);
        Apply();
    }

    protected internal override void OnDisable()
    {
        _shown = new Glide(1);
        Apply();
    }

    bool IMoving.Advance(float seconds)
    {
        if (!_shown.Advance(seconds))
            return false;
        Apply();
        return true;
    }

    private void Apply()
    {
        var shown = _shown.Value;
        _group!.Alpha = shown;
        if (Host.Current.Interface.LessMotion || GameObject.Rectangle is not { } rectangle)
            return;

        if (Kind == EntranceKind.Grow)
        {
            rectangle.LocalScale = new Vector3(float.Lerp(SmallestScale, 1, shown));
            _group.IsGrowing = shown != 1;
        }
        var height = Kind switch
        {
            EntranceKind.Drop => DropHeight,
            EntranceKind.Rise => -rectangle.Height,
            _ => 0,
        };
        var offset = height * (1 - shown);
        rectangle.AnchoredPosition += new Vector2(0, offset - _offset); // does not disturb other movements of it
        _offset = offset;
    }
}

/// <summary>Swells a little, again and again: the one button that says what to do next.</summary>
[Rectangle]
public sealed class Breath : Component, IMoving
{
    private const float Depth = 0.02f,
        Seconds = 2.4f;

    private float _time;

    protected internal override void OnEnable() => Host.Current.Interface.Start(this);

    bool IMoving.Advance(float seconds)
    {
        if (!IsActiveAndEnabled || Host.Current.Interface.LessMotion)
            return false;
        _time = (_time + seconds) % Seconds;
        Transform.LocalScale = new Vector3(1 + Depth / 2 * (1 - MathF.Cos(_time / Seconds * MathF.Tau)));
        return true;
    }
}
