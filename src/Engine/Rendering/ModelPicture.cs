using Hubbub.Engine.UI;
using SkiaSharp;

namespace Hubbub.Engine.Rendering;

/// <summary>A picture that has its size from the start, and its pixels only once somebody is about to show them.</summary>
internal sealed class ModelPicture(int side, Func<SKImage> draw) : Texture
{
    private readonly HashSet<Graphic> _waiting = [];
    private ImageTexture? _drawn;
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
        _drawn = new ImageTexture(draw());
        foreach (var graphic in _waiting)
            graphic.OrNull()?.Repaint();
        _waiting.Clear();
    }

    internal override void CompleteFor(Graphic graphic)
    {
        if (!_isBegun && _waiting.Add(graphic) && _waiting.Count == 1)
            Host.Current.Chores.Add(Complete);
    }
}
