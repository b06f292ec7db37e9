namespace Hubbub.Engine.UI;

/// <summary>A sign in the ink, the accent and the ground of the panel it stands on.</summary>
public sealed class Icon : Graphic
{
    private string _shape = "";
    private Color? _accent,
        _ground;

    /// <summary>Its name in the icon file.</summary>
    public string Shape
    {
        get => _shape;
        set => Set(ref _shape, value ?? "");
    }

    public Color? Accent
    {
        get => _accent;
        set => Set(ref _accent, value);
    }

    /// <summary>The colour that its holes let through.</summary>
    public Color? Ground
    {
        get => _ground;
        set => Set(ref _ground, value);
    }

    public override Color ShownColor => Color ?? InheritedInk.InkAt(Rectangle);
    protected internal override bool IsTouchable => false;

    protected internal override Vector2? Measure(float width) => new Vector2(InheritedInk.IconSizeAt(Rectangle));

    protected internal override void Paint(Painter painter)
    {
        if (Shape == "")
            return;
        if (Host.Current.Interface.Icons.Find(Shape) is not { } parts)
        {
            Log.Error($"There is no icon '{Shape}' for {GameObject}.");
            Shape = "";
            return;
        }
        var fade = new Color(1, 1, 1, Alpha);
        painter.Draw(
            parts,
            painter.Box,
            ShownColor * fade,
            (Accent ?? InheritedInk.AccentAt(Rectangle)) * fade,
            (Ground ?? InheritedInk.GroundAt(Rectangle)) * fade
        );
    }
}
