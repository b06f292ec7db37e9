using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Engine.Rendering;

/// <summary>
/// Makes the objects of a template once for nothing, in spare time, and paints one graphic after the other where nobody sees it. When the
/// player opens it, its code has run before, and its letters, shadows, outlines and shaders are there.
/// </summary>
internal sealed class Rehearsal(Host host)
{
    private readonly Queue<Template> _waiting = [];
    private readonly Queue<Graphic> _graphics = [];
    private GameObject[] _roots = [];
    private bool _isRunning;

    public void Add(Template template)
    {
        _waiting.Enqueue(template);
        if (!_isRunning)
            GoOn();
    }

    /// <summary>Paints a window that was built ahead of time and is not shown yet.</summary>
    public void Add(GameObject window) =>
        host.Chores.AddForSpareTime(() =>
        {
            if (!window.IsAlive)
                return;
            Collect(window, withPictures: true);
            if (!_isRunning)
                GoOn();
        });

    /// <summary>One template at a time, so that few objects are alive.</summary>
    private void GoOn()
    {
        _isRunning = _graphics.Count + _roots.Length + _waiting.Count > 0;
        if (_isRunning)
            host.Chores.AddForSpareTime(DoOne);
    }

    private void DoOne()
    {
        GoOn(); // whatever happens to this one
        if (_graphics.TryDequeue(out var graphic))
        {
            if (graphic.IsAlive)
                host.Renderer.Rehearse(graphic);
        }
        else if (_roots.Length > 0)
            End();
        else if (_waiting.TryDequeue(out var template))
            Begin(template);
    }

    /// <summary>Nothing wakes: no hook runs.</summary>
    private void Begin(Template template)
    {
        _roots = template.CreateAsleep();
        foreach (var root in _roots)
        {
            root.Scene.RemoveRoot(root); // nobody finds it
            Collect(root, withPictures: false); // they take much memory, and wait until somebody really looks
        }
    }

    private void Collect(GameObject at, bool withPictures)
    {
        if (at.Rectangle is { } rectangle)
        {
            if (at.Transform.Parent is not RectTransform)
                Settle(rectangle);
            if (rectangle.Graphic is { Enabled: true, IsBlank: false } && (withPictures || rectangle.Graphic is not PictureGraphic))
                _graphics.Enqueue(rectangle.Graphic);
        }
        foreach (var child in at.Transform.Children)
            if (child.GameObject.ActiveSelf)
                Collect(child.GameObject, withPictures);
    }

    /// <summary>What will fill the screen has nothing to fill yet.</summary>
    private void Settle(RectTransform rectangle)
    {
        if (rectangle.AnchorMin != rectangle.AnchorMax && host.Interface.Canvases is [var screen, ..])
            rectangle.Size = screen.GameObject.Rectangle!.Size;
        rectangle.LayoutNow();
    }

    private void End()
    {
        foreach (var root in _roots)
            root.DestroyNow();
        _roots = [];
    }
}
