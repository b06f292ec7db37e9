namespace Hubbub.Engine.Tweens;

public static class ObjectTweens
{
    /// <summary>Stops every tween of this object, or of this one component, where it stands. No completion runs.</summary>
    public static void KillTweens(this EngineObject target) => Host.Current.Tweens.Kill(target);

    public static Tween TweenPosition(this Transform transform, Vector3 to, float seconds) =>
        Tween.Start(transform, static t => t.Position, static (t, value) => t.Position = value, to, seconds);

    public static Tween TweenLocalPosition(this Transform transform, Vector3 to, float seconds) =>
        Tween.Start(transform, static t => t.LocalPosition, static (t, value) => t.LocalPosition = value, to, seconds);

    /// <summary>Turns to these angles in the parent's space, the shortest way.</summary>
    public static Tween TweenLocalRotation(this Transform transform, Vector3 toDegrees, float seconds) =>
        Tween.Start(
            transform,
            static t => t.LocalRotation,
            static (t, value) => t.LocalRotation = value,
            Rotation.FromEuler(toDegrees),
            seconds
        );

    public static Tween TweenScale(this Transform transform, Vector3 to, float seconds) =>
        Tween.Start(transform, static t => t.LocalScale, static (t, value) => t.LocalScale = value, to, seconds);

    /// <summary>Scales all axes alike.</summary>
    public static Tween TweenScale(this Transform transform, float to, float seconds) =>
        Tween.Start(transform, static t => t.LocalScale.X, static (t, value) => t.LocalScale = new Vector3(value), to, seconds);

    /// <summary>Follows a route: through points, along a curve, or in hops.</summary>
    /// <param name="local">The route's points are in the parent's space.</param>
    public static Tween TweenAlong(this Transform transform, Route route, float seconds, bool local = false)
    {
        var tween = Host.Current.Tweens.Start<RouteTween>(transform, seconds);
        tween.Set(transform, route, local);
        return new Tween(tween);
    }

    public static Tween TweenAnchoredPosition(this RectTransform rectangle, Vector2 to, float seconds) =>
        Tween.Start(rectangle, static r => r.AnchoredPosition, static (r, value) => r.AnchoredPosition = value, to, seconds);
}
