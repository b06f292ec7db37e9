using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.PlayerGames;

/// <summary>A slider of three plates, each with room for a picture: the track, the part that is filled, and the handle.</summary>
public sealed class PictureSlider : SliderBase
{
    public Panel background = null!,
        fill = null!,
        handle = null!;

    /// <summary>The room above the track, and below it.</summary>
    [RuntimeState]
    public Vector2 Insets
    {
        get;
        set
        {
            field = value;
            PlacePlates();
        }
    }

    protected override Edges Bleed => Frame(new Plate()).Bleed;

    protected override void OnEnable()
    {
        base.OnEnable();
        PlacePlates();
    }

    protected override void OnShownShareChanged()
    {
        base.OnShownShareChanged();
        PlacePlates();
    }

    protected override void Paint(Engine.UI.Painter painter) => painter.Draw(Frame(new Plate()), painter.Box, Alpha);

    private void PlacePlates()
    {
        if (background == null)
            return; // the template is still being read
        background.GameObject.Rectangle!.Stretch(bottom: Insets.Y, top: Insets.X);
        var filled = fill.GameObject.Rectangle!;
        filled.Stretch(bottom: Insets.Y, top: Insets.X);
        filled.AnchorMax = new Vector2(ShownShare, 1);
        var knob = handle.GameObject.Rectangle!;
        (knob.AnchorMin, knob.AnchorMax) = (new Vector2(ShownShare, 0), new Vector2(ShownShare, 1));
    }
}
