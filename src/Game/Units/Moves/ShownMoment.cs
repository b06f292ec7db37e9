namespace Hubbub.Game.Units;

/// <summary>
/// The moment at which other units are shown, a little ago. When the line was silent for a while, their delay changes all at once, and the
/// server's clock with the next ping. The units would leap back and soon ahead again, so this gets there little by little.
/// </summary>
internal struct ShownMoment
{
    /// <summary>
    /// How much faster or slower than time itself it may pass: nobody sees that. Far behind it hurries more, or it would fall behind further
    /// while the delay shrinks again.
    /// </summary>
    private const double Haste = 0.25;

    /// <summary>In seconds. What is farther off comes at once, as at the beginning and after a rest.</summary>
    private const double LongestWay = 1;

    private double _at;

    /// <param name="aim">Where it should be now.</param>
    /// <param name="seconds">Since the last frame.</param>
    public double MoveTo(double aim, float seconds)
    {
        var next = _at + seconds;
        var way = aim - next;
        return _at = Math.Abs(way) > LongestWay ? aim : next + Math.Clamp(way, -Haste * seconds, Math.Max(Haste, way * way) * seconds);
    }
}
