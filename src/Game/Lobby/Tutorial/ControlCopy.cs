using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>The copy of a control that lies under a dimming. It stays right over its original, which may still be moving in.</summary>
[Rectangle]
public sealed class ControlCopy : Component
{
    private RectTransform? _source;

    /// <param name="takesClicks">False makes it a picture only.</param>
    public static GameObject Make(RectTransform source, RectTransform parent, bool takesClicks)
    {
        var copy = source.GameObject.Clone(parent, source.GameObject.ActiveSelf);
        copy.Rectangle!.FollowsContent = Axes.None;
        if (!takesClicks)
        {
            var group = copy.GetComponent<CanvasGroup>() ?? copy.AddComponent<CanvasGroup>();
            group.Interactable = group.BlocksPointer = false;
        }
        var follower = copy.AddComponent<ControlCopy>();
        follower._source = source;
        follower.OnLateUpdate();
        return copy;
    }

    /// <summary>Of the rectangle itself, without children that stick out of it.</summary>
    public static (Vector2 Min, Vector2 Max) CornersOf(RectTransform area, Transform space) =>
        (ToSpace(area, area.Rect.Min, space), ToSpace(area, area.Rect.Max, space));

    /// <summary>Lays a rectangle between two corners, given in its parent's space.</summary>
    public static void Place(RectTransform area, Vector2 low, Vector2 high)
    {
        area.AnchorMin = area.AnchorMax = Vector2.Zero;
        area.SizeDelta = high - low;
        area.AnchoredPosition = low - ((RectTransform)area.Parent!).Rect.Min + (high - low) * area.Pivot;
    }

    protected override void OnLateUpdate()
    {
        if (!_source.IsAlive())
            return;
        _source.LayoutNow(); // it may be in a list that was filled anew in this frame
        var bounds = CornersOf(_source, Transform.Parent!);
        Place(GameObject.Rectangle!, bounds.Min, bounds.Max);
    }

    private static Vector2 ToSpace(RectTransform area, Vector2 point, Transform space)
    {
        var place = space.InverseTransformPoint(area.TransformPoint(new Vector3(point, 0)));
        return new Vector2(place.X, place.Y);
    }
}
