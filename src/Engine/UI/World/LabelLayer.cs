using Hubbub.Engine.Rendering;
using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>Something painted that covers the screen. What was painted before is still on the canvas.</summary>
public interface IPainted
{
    /// <summary>Something changed since the last <see cref="Paint"/>.</summary>
    bool NeedsPaint { get; }

    /// <summary>Everything that is painted lies in there.</summary>
    CoveredArea Covered { get; }

    void Paint(SKCanvas canvas, Size size);

    /// <summary>What was painted before is lost.</summary>
    void RepaintAll();
}

/// <summary>All labels of the world, in a layer between it and the interface: moving them paints nothing else again.</summary>
internal sealed class LabelLayer(InterfaceSystem owner, Painter painter) : IPainted
{
    private readonly List<WorldLabel> _labels = [];
    private readonly List<SKRect> _fenced = [];

    public bool NeedsPaint { get; private set; }
    public CoveredArea Covered { get; } = new();

    /// <summary>What labels keep out from under.</summary>
    public List<LabelFence> Fences { get; } = [];

    public void RepaintAll() => NeedsPaint = true;

    public void Add(WorldLabel label)
    {
        _labels.Add(label);
        NeedsPaint = true;
    }

    public void Remove(WorldLabel label)
    {
        _labels.Remove(label);
        NeedsPaint = true;
    }

    /// <param name="hasChanged">Something in the interface did; perhaps a label.</param>
    public void Update(bool hasChanged)
    {
        if (_labels.Count == 0)
            return;
        var camera = Camera.Main;
        for (var i = 0; i < _labels.Count; i++)
        {
            var label = _labels[i];
            if (hasChanged && owner.HasNews(label.GameObject.Rectangle!))
            {
                label.Expire();
                NeedsPaint = true;
            }
            NeedsPaint |= label.Follow(IsShownBy(camera, label) ? camera : null);
        }
    }

    public void Paint(SKCanvas canvas, Size size)
    {
        NeedsPaint = false;
        canvas.Clear();
        Covered.Clear(size);
        SortByDistance();
        _fenced.Clear();
        foreach (var fence in Fences)
            _fenced.Add(fence.AreaOn(size.Height));
        var scale = owner.Scale;
        foreach (var label in _labels)
            if (label.Size > 0)
                Covered.Add(label.Paint(canvas, painter, scale, size, _fenced));
    }

    private static bool IsShownBy(Camera? camera, WorldLabel label) =>
        camera?.Labels == ShownLabels.All || camera?.Labels == ShownLabels.Speech && label.IsSpeech;

    /// <summary>The nearest comes last. From one frame to the next hardly anything changes places.</summary>
    private void SortByDistance()
    {
        for (var i = 1; i < _labels.Count; i++)
        {
            var label = _labels[i];
            var place = i;
            for (; place > 0 && _labels[place - 1].Covers(label); place--)
                _labels[place] = _labels[place - 1];
            _labels[place] = label;
        }
    }
}
