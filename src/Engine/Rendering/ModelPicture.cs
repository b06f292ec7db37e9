using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using SkiaSharp;

namespace Hubbub.Engine.Rendering;

/// <summary>A picture that has its size from the start, and its pixels only once somebody is about to show them.</summary>
internal sealed class ModelPicture(Template model, int side, Func<RenderTexture> draw) : Texture
{
    private readonly HashSet<Graphic> _waiting = [];
    private RenderTexture? _drawn;
    private bool _isOrdered;
    private bool _isBegun;

    public override int Width => side;
    public override int Height => side;
    public override SKImage? Image => _drawn?.Image;
    internal override uint Id => _drawn?.Id ?? 0;

    internal override void Complete()
    {
        if (_isBegun)
            return;
        _isBegun = true;
        _drawn = draw();
        foreach (var graphic in _waiting)
            graphic.OrNull()?.Repaint();
        _waiting.Clear();
    }

    internal override bool Request(Graphic? waiting = null)
    {
        if (_isBegun)
            return _drawn != null;
        if (waiting != null)
            _waiting.Add(waiting);
        if (!_isOrdered)
        {
            _isOrdered = true;
            Host.Current.Chores.Add(model.WorkOut); // for a large model either half is enough for one frame
            Host.Current.Chores.Add(Complete);
        }
        return false;
    }
}
