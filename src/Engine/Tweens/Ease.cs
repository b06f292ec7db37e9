namespace Hubbub.Engine.Tweens;

/// <summary>How a change spends its time: <c>In</c> begins slowly, <c>Out</c> ends slowly.</summary>
public enum Ease
{
    Linear,
    QuadIn,
    QuadOut,
    QuadInOut,
    CubicIn,
    CubicOut,
    CubicInOut,
    SineIn,
    SineOut,
    SineInOut,
    BackIn,
    BackOut,
    BackInOut,
    ElasticIn,
    ElasticOut,
    ElasticInOut,
    BounceIn,
    BounceOut,
    BounceInOut,
}

public static class Easing
{
    /// <summary>How far the back curves swing past their end: 10 %.</summary>
    public const float Overshoot = 1.70158f;

    /// <summary>The share of the way done after the share <paramref name="t"/> of the time. 0 and 1 map to themselves.</summary>
    public static float At(this Ease ease, float t, float overshoot = Overshoot)
    {
        if (t <= 0)
            return 0;
        if (t >= 1)
            return 1;
        if (ease == Ease.Linear)
            return t;

        // The values come in threes; the outward curve is the inward one run backwards from the end.
        var shape = (Ease)(((int)ease - 1) / 3 * 3 + 1);
        return (((int)ease - 1) % 3) switch
        {
            0 => In(shape, t, overshoot),
            1 => 1 - In(shape, 1 - t, overshoot),
            _ => t < 0.5f ? In(shape, t * 2, overshoot) / 2 : 1 - In(shape, 2 - t * 2, overshoot) / 2,
        };
    }

    private static float In(Ease shape, float t, float overshoot) =>
        shape switch
        {
            Ease.QuadIn => t * t,
            Ease.CubicIn => t * t * t,
            Ease.SineIn => 1 - MathF.Cos(t * MathF.PI / 2),
            Ease.BackIn => t * t * ((overshoot + 1) * t - overshoot),
            Ease.ElasticIn => -MathF.Pow(2, 10 * t - 10) * MathF.Sin((t * 10 - 10.75f) * MathF.Tau / 3),
            Ease.BounceIn => 1 - Bounce(1 - t),
            _ => t,
        };

    private static float Bounce(float t)
    {
        const float steepness = 7.5625f;
        var (centre, floor) = t switch
        {
            < 1 / 2.75f => (0f, 0f),
            < 2 / 2.75f => (1.5f / 2.75f, 0.75f),
            < 2.5f / 2.75f => (2.25f / 2.75f, 0.9375f),
            _ => (2.625f / 2.75f, 0.984375f),
        };
        return steepness * (t - centre) * (t - centre) + floor;
    }
}
