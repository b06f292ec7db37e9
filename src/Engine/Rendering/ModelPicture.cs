using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using SkiaSharp;

namespace Hubbub.Engine.Rendering;

/// <summary>A picture that has its size from the start, and its pixels only once somebody is about to show them.</summary>
internal sealed class ModelPicture(Template model, int side, Action<RenderTexture> draw) : Texture
{
    private readonly HashSet<Graphic> _waiting = [];
    private readonly RenderTexture _photo = new(side, side) { Shrinks = true };
    private bool _isOrdered;
    private bool _isBegun;
    private bool _isDrawn;

    public override int Width => side;
    public override int Height => side;
    public override SKImage? Image => _isDrawn ? _photo.Image : null;
    internal override uint Id => _isDrawn ? _photo.Id : 0;

    public override void Complete()
    {
        if (_isBegun)
            return;
        _isBegun = true;
        draw(_photo);
        _isDrawn = true;
        foreach (var graphic in _waiting)
            graphic.OrNull()?.Repaint();
        _waiting.Clear();
    }

    internal override bool Request(Graphic? waiting = null)
    {
        if (_isBegun)
            return _isDrawn;
        if (waiting != null)
            _waiting.Add(waiting);
        if (!_isOrdered)
        {
            _isOrdered = true;
            var chores = Host.Current.Chores; // for a large model each of these is enough for one frame
            chores.Add(model.WorkOut);
            chores.Add(_photo.MakeRoom);
            chores.Add(Complete);
        }
        return false;
    }
}
