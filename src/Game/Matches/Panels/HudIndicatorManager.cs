using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Shows the player where a hit came from.</summary>
[Rectangle]
public sealed class HudIndicatorManager : Component
{
    private const float StaySeconds = 0.5f,
        FadeSeconds = 0.8f;

    private const float AlphaOfTouch = 0.3f,
        ScaleOfTouch = 0.55f;

    /// <summary>For so many attackers at once.</summary>
    public CanvasGroup[] marks = [];

    private int _next;

    /// <param name="way">From the player to the attacker.</param>
    /// <param name="eye">What the player sees with: ahead of it is up on the screen.</param>
    /// <param name="weight">From 0 for a touch to 1 for a hard blow.</param>
    public void Show(Vector3 way, Transform eye, float weight = 1)
    {
        var mark = marks[_next++ % marks.Length];
        mark.SetActive(true);
        mark.KillTweens();
        mark.Transform.LocalRotation = Rotation.FromEuler(0, 0, eye.Euler.Y - float.RadiansToDegrees(MathF.Atan2(way.X, way.Z)));
        mark.Alpha = float.Lerp(AlphaOfTouch, 1, weight);
        mark.Transform.LocalScale = Vector3.One * float.Lerp(ScaleOfTouch, 1, weight);
        mark.TweenAlpha(0, FadeSeconds).Delay(StaySeconds).OnComplete(() => mark.SetActive(false));
    }
}
