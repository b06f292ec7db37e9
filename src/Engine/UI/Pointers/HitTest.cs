namespace Hubbub.Engine.UI;

/// <summary>Finds what lies under a point, the topmost first.</summary>
internal static class HitTest
{
    /// <summary>Small buttons can be touched as if they were this large, in pixels of the canvas.</summary>
    private const float SmallestTarget = 96;

    public static RectTransform? Find(IReadOnlyList<Canvas> layers, Vector2 pixel)
    {
        var exact = Find(layers, new Search(pixel, IsGenerous: false, null));
        if (exact != null && FindHandler<IClickable>(exact) != null)
            return exact;
        // A finger that missed a small button by little meant the button, not what lies below it.
        return Find(layers, new Search(pixel, IsGenerous: true, exact));
    }

    /// <summary>The nearest one on the object or around it.</summary>
    public static T? FindHandler<T>(RectTransform? at)
        where T : class => at == null ? null : HandlerOn<T>(at.GameObject) ?? FindAround<T>(at);

    /// <summary>The nearest one around the object. Open choices have nothing around them: they lie over the page that they belong to.</summary>
    public static T? FindAround<T>(RectTransform at)
        where T : class => at.Canvas is { IsLayer: true } ? null : FindHandler<T>(at.Parent as RectTransform);

    private static T? HandlerOn<T>(GameObject on)
        where T : class
    {
        var components = on.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is T handler && components[i].IsActiveAndEnabled)
                return handler;
        return null;
    }

    private static RectTransform? Find(IReadOnlyList<Canvas> layers, in Search search)
    {
        for (var i = layers.Count - 1; i >= 0; i--)
            if (layers[i].IsLayer && IsOpen(layers[i]) && Find(layers[i].GameObject.Rectangle!, layers[i], search) is { } found)
                return found;
        return null;
    }

    private static RectTransform? Find(RectTransform at, Canvas layer, in Search search)
    {
        if (at.Canvas is { IsActiveAndEnabled: true, IsLayer: true } other && other != layer)
            return null;
        if (at.Group is { IsActiveAndEnabled: true, BlocksPointer: false })
            return null;
        var graphic = at.Graphic is { IsActiveAndEnabled: true } active ? active : null;
        if (graphic is not { ClipsChildren: true } || at.ContainsScreenPoint(search.Pixel))
            for (var i = at.Children.Count - 1; i >= 0; i--)
                if (
                    at.Children[i] is RectTransform { GameObject: { ActiveSelf: true, IsAlive: true } } child
                    && Find(child, layer, search) is { } found
                )
                    return found;

        if (graphic == null || !(graphic.BlocksPointer ?? graphic.IsTouchable))
            return null;
        if (!search.IsGenerous)
            return at.TryFromScreen(search.Pixel, out var local) && graphic.IsTouchedAt(local) ? at : null;
        return at == search.Exact || HandlerOn<IClickable>(at.GameObject) != null && IsNearlyHit(at, search.Pixel) ? at : null;
    }

    private static bool IsNearlyHit(RectTransform at, Vector2 pixel)
    {
        if (!at.TryFromScreen(pixel, out var local))
            return false;
        var rect = at.Rect;
        var reach = Vector2.Max(Vector2.Zero, new Vector2(SmallestTarget) - rect.Size) / 2;
        return new Rect(rect.X - reach.X, rect.Y - reach.Y, rect.Width + reach.X * 2, rect.Height + reach.Y * 2).Contains(local);
    }

    /// <summary>A canvas of its own order still belongs to the groups that it stands in.</summary>
    private static bool IsOpen(Canvas layer)
    {
        for (var above = layer.Transform.Parent as RectTransform; above != null; above = above.Parent as RectTransform)
            if (above.Group is { IsActiveAndEnabled: true, BlocksPointer: false })
                return false;
        return true;
    }

    /// <param name="Exact">What lies right under the point: a generous search ends there, because it covers the rest.</param>
    private readonly record struct Search(Vector2 Pixel, bool IsGenerous, RectTransform? Exact);
}
