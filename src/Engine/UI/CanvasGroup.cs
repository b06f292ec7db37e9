using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>Fades a part of the interface as one, and switches off its buttons or its touch.</summary>
[Rectangle]
public sealed class CanvasGroup : Component
{
    private float _alpha = 1;
    private bool _greyscale;

    public float Alpha
    {
        get => _alpha;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (_alpha == value)
                return;
            _alpha = value;
            Repaint();
        }
    }

    public bool Greyscale
    {
        get => _greyscale;
        set
        {
            if (_greyscale == value)
                return;
            _greyscale = value;
            Repaint();
        }
    }

    /// <summary>When false, nothing inside can be pressed. It still looks as it is, so that a closing panel does not turn grey.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>When false, touches go through to what lies behind.</summary>
    public bool BlocksPointer { get; set; } = true;

    /// <summary>The screen pixels that it covers with everything inside.</summary>
    internal SKRectI ShownArea { get; set; }

    /// <summary>It will not stay as small or as large as it is now.</summary>
    internal bool IsGrowing { get; set; }

    internal bool NeedsSheet => _alpha < 1 || _greyscale || IsGrowing;

    protected internal override void OnEnable() => Repaint();

    protected internal override void OnDisable() => Repaint();

    /// <summary>True when no group around the rectangle is switched off.</summary>
    public static bool AllowsPress(RectTransform at)
    {
        for (var above = at; above != null; above = above.Parent as RectTransform)
            if (above.Group is { IsActiveAndEnabled: true, Interactable: false })
                return false;
        return true;
    }

    private void Repaint() => GameObject?.Rectangle?.RepaintTree();
}
