using Hubbub.Engine.Animation;

namespace Hubbub.Game.Core;

/// <summary>
/// Flies its object to a counter, each time in another curve, also while the world stands still; the object is gone when it has arrived.
/// </summary>
public sealed class BezierCruve : Component
{
    /// <summary>Moves the bounds of the second control point sideways.</summary>
    private const float SwayOfCurve = 10;

    public Transform? StartPos,
        EndPos;

    public Vector3 ViaPos_1,
        ViaPos_2;

    /// <summary>The seconds that the flight takes.</summary>
    public float MoveTime;

    /// <summary>A quadratic curve, through the first control point alone.</summary>
    public bool TwoPass;

    /// <summary>Plays its animation "Move" on the arrival.</summary>
    public GameObject? Target;

    private Action? callback;
    private bool _isFlying;

    /// <param name="pass">2 bends the way once, 3 twice.</param>
    /// <param name="speed">The seconds that the flight takes.</param>
    public void StartBezier(
        Transform start,
        Transform end,
        int pass = 2,
        float speed = 0.7f,
        GameObject? target = null,
        Action? callback = null
    )
    {
        Target = target;
        SetPoint(start, end);
        SetRandomVia(start.Position, end.Position);
        MoveTime = speed;
        this.callback = callback;
        Move(twoPass: pass == 2);
    }

    public void SetPoint(Transform start, Transform end)
    {
        StartPos = start;
        EndPos = end;
    }

    public void MoveTwoPass() => Move(twoPass: true);

    public void MoveThreePass() => Move(twoPass: false);

    public void DestroyBezier()
    {
        _isFlying = false;
        var arrived = callback;
        callback = null;
        arrived?.Invoke();
        GameObject.Destroy();
    }

    private void Move(bool twoPass)
    {
        TwoPass = twoPass;
        _isFlying = true;
        Run(Fly());
    }

    /// <summary>Hidden on its way, it has arrived: it could not fly on when it is shown again, and would hang there.</summary>
    protected override void OnDisable()
    {
        if (_isFlying && IsAlive)
            DestroyBezier();
    }

    private void SetRandomVia(Vector3 from, Vector3 to)
    {
        ViaPos_1 = new Vector3(Between(from.X, to.X), Between(from.Y, to.Y), 0);
        ViaPos_2 = new Vector3(Between(from.X - SwayOfCurve, to.X + SwayOfCurve), Between(from.Y, to.Y), 0);

        static float Between(float a, float b) => float.Lerp(a, b, Host.Current.Random.NextSingle());
    }

    private IEnumerator<Wait?> Fly()
    {
        var from = Transform.Position;
        var to = from;
        for (var elapsed = Time.UnscaledDelta; ; elapsed += Time.UnscaledDelta)
        {
            // The ends may move. One that is gone stays where it was.
            from = StartPos.OrNull()?.Position ?? from;
            to = EndPos.OrNull()?.Position ?? to;
            var t = MoveTime > 0 ? Math.Min(1, elapsed / MoveTime) : 1;
            var place = TwoPass ? CalculateCubicBezier_Two_Point(from, to, t) : CalculateCubicBezier_Three_Point(from, to, t);
            Transform.Position = place with { Z = Transform.Position.Z };
            if (t >= 1)
                break;
            yield return null;
        }
        Target.OrNull()?.GetComponent<Animator>()?.Play("Move");
        DestroyBezier();
    }

    private Vector3 CalculateCubicBezier_Two_Point(Vector3 from, Vector3 to, float t) =>
        Vector3.Lerp(Vector3.Lerp(from, ViaPos_1, t), Vector3.Lerp(ViaPos_1, to, t), t);

    private Vector3 CalculateCubicBezier_Three_Point(Vector3 from, Vector3 to, float t)
    {
        var rest = 1 - t;
        return rest * rest * rest * from + 3 * rest * rest * t * ViaPos_1 + 3 * rest * t * t * ViaPos_2 + t * t * t * to;
    }
}
