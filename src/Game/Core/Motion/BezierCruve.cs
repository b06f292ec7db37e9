using Hubbub.Engine.Animation;

namespace Hubbub.Game.Core;

/// <summary>Flies its object to a counter, each time in another curve; the object is gone when it has arrived.</summary>
public sealed class BezierCruve : Component
{
    /// <summary>How far beyond both ends a curve may swing, as a share of the way.</summary>
    private const float Swing = 0.15f;

    /// <param name="pass">2 bends the way once, 3 twice.</param>
    /// <param name="speed">The seconds that the flight takes.</param>
    /// <param name="target">Plays its animation "Move" on the arrival.</param>
    public void StartBezier(
        Transform start,
        Transform end,
        int pass = 2,
        float speed = 0.7f,
        GameObject? target = null,
        Action? callback = null
    ) => Run(Fly(start, end, pass, speed, target, callback));

    private IEnumerator<Wait?> Fly(Transform start, Transform end, int pass, float seconds, GameObject? target, Action? callback)
    {
        var (from, to) = (start.Position, end.Position);
        var (first, second) = (Between(from, to, 0), Between(from, to, Swing));
        for (var (time, share) = (0f, 0f); share < 1; time += Time.Delta)
        {
            // The counter may move. What is gone stays where it was.
            if (start.IsAlive)
                from = start.Position;
            if (end.IsAlive)
                to = end.Position;
            share = seconds > 0 ? Math.Min(1, time / seconds) : 1;
            var place =
                pass == 2
                    ? Vector3.Lerp(Vector3.Lerp(from, first, share), Vector3.Lerp(first, to, share), share)
                    : Cubic(from, first, second, to, share);
            Transform.Position = place with { Z = Transform.Position.Z };
            if (share < 1)
                yield return null;
        }
        target.OrNull()?.GetComponent<Animator>()?.Play("Move");
        callback?.Invoke();
        GameObject.Destroy();
    }

    private static Vector3 Between(Vector3 from, Vector3 to, float beyond)
    {
        var swing = beyond * Vector3.Distance(from, to);
        return new Vector3(
            float.Lerp(Math.Min(from.X, to.X) - swing, Math.Max(from.X, to.X) + swing, Random.Shared.NextSingle()),
            float.Lerp(from.Y, to.Y, Random.Shared.NextSingle()),
            0
        );
    }

    private static Vector3 Cubic(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t)
    {
        var rest = 1 - t;
        return rest * rest * rest * a + 3 * rest * rest * t * b + 3 * rest * t * t * c + t * t * t * d;
    }
}
