using Hubbub.Engine.Templates;

namespace Hubbub.Engine.UI;

/// <summary>Shows the <see cref="Panel.Hint"/> of what the mouse or a finger rests on, or the keyboard has reached.</summary>
public sealed class Hints(Host host)
{
    private const float RestSeconds = 0.3f;

    /// <summary>Between the bubble and its panel or the screen's edge, in pixels of the canvas.</summary>
    private const float Gap = 12;

    private static readonly Vector2[] Ways = [Vector2.UnitY, -Vector2.UnitY, Vector2.UnitX, -Vector2.UnitX];

    private static readonly Vector2[] Corners = [Vector2.Zero, Vector2.One, -Vector2.One, new(1, -1), new(-1, 1)];

    private GameObject? _pointed,
        _reached;
    private Panel? _owner;
    private float _rested;
    private Canvas? _canvas;

    /// <summary>
    /// The template of the bubble: a canvas whose first panel gets the words as its label. Without one there are no hints.
    /// </summary>
    public string? Layout { get; set; }

    /// <summary>Whichever of the two moved last counts.</summary>
    internal void Follow(GameObject? pointed, GameObject? reached)
    {
        if (pointed != _pointed)
            Watch(OwnerOf(pointed));
        if (reached != _reached)
            Watch(OwnerOf(reached ?? pointed));
        (_pointed, _reached) = (pointed, reached);
        if (!_owner.IsAlive() || !_owner.IsActiveAndEnabled)
            Watch(null);
        else if (_canvas == null && Layout != null && (_rested += host.Clock.UnscaledDelta) >= RestSeconds)
            Show(Layout, _owner);
    }

    private static Panel? OwnerOf(GameObject? target)
    {
        for (var at = target.IsAlive() ? target.Rectangle : null; at != null; at = at.Parent as RectTransform)
            if (at.Graphic is Panel { ShownHint: not "" } panel)
                return panel;
        return null;
    }

    private void Watch(Panel? owner)
    {
        if (owner == _owner)
            return;
        if (_canvas.IsAlive())
            _canvas.GameObject.Destroy();
        _canvas = null;
        _owner = owner;
        _rested = 0;
    }

    /// <summary>
    /// Above its panel, or else below or beside it, where it covers no other button. If it covers one everywhere, it stands where the screen has
    /// room.
    /// </summary>
    private void Show(string layout, Panel owner)
    {
        _canvas = Template.Create<Canvas>(layout);
        var bubble = _canvas.GetComponentInChildren<Panel>()!;
        bubble.Label = owner.ShownHint;
        var screen = _canvas.GameObject.Rectangle!;
        var place = bubble.GameObject.Rectangle!;
        place.LayoutNow();

        var pointed = owner.GameObject.Rectangle!;
        screen.TryFromScreen(pointed.ToScreen(pointed.Rect.Min), out var low);
        screen.TryFromScreen(pointed.ToScreen(pointed.Rect.Max), out var high);
        var half = place.Size / 2 + new Vector2(Gap);
        var reach = Vector2.Max(Vector2.Zero, screen.Size / 2 - half);
        var spots = Ways.Where(way => Vector2.Dot(SpotAt(way), way) <= Vector2.Dot(reach, Vector2.Abs(way)))
            .Select(way => Vector2.Clamp(SpotAt(way), -reach, reach))
            .DefaultIfEmpty()
            .ToList();
        place.AnchoredPosition = spots.Exists(IsFree) ? spots.Find(IsFree) : spots[0];

        Vector2 SpotAt(Vector2 way) => (low + high) / 2 + way * ((high - low) / 2 + half);

        bool IsFree(Vector2 spot) => Corners.All(corner => !IsOnButton(screen, spot + corner * place.Size / 2));
    }

    private bool IsOnButton(RectTransform screen, Vector2 point) =>
        HitTest.FindHandler<Button>(HitTest.Find(host.Interface.Canvases, screen.ToScreen(point))) != null;
}
