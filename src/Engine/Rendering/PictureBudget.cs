namespace Hubbub.Engine.Rendering;

/// <summary>
/// Finds the best pictures that a machine can draw thirty times a second: step 0, and from there down as far as it must. It knows
/// nothing but times. One slow picture changes nothing, and better pictures are only tried where nobody sees the change.
/// </summary>
/// <param name="costs">What a picture takes with each step, compared with the best.</param>
public sealed class PictureBudget(double[] costs, int step = 0)
{
    /// <summary>
    /// In milliseconds: when a step is too much for the machine, and what a better one may take at most by all that is known.
    /// </summary>
    private const double SlowPicture = 31,
        FittingPicture = 28;

    /// <summary>Half of them decide.</summary>
    private const int WatchedPictures = 20;

    /// <summary>Ten seconds' worth.</summary>
    private const int QuickOnesBeforeATry = 600;

    private readonly double[] _times = new double[WatchedPictures];
    private int _count,
        _quickOnes,
        _patience = 1;
    private bool _isTrying;

    public int Step { get; private set; } = Math.Clamp(step, 0, costs.Length - 1);

    /// <summary>What half of the last pictures took at most.</summary>
    public double Median { get; private set; }

    /// <summary>Takes the time of one picture; true when the next ones have to be plainer.</summary>
    /// <param name="isWhole">Only a part of it was drawn: that says when a machine is slow, but not when it is quick.</param>
    public bool Add(double milliseconds, bool isWhole = true)
    {
        _times[_count++ % WatchedPictures] = milliseconds;
        if (_count < WatchedPictures)
            return false;
        Span<double> sorted = stackalloc double[WatchedPictures];
        _times.CopyTo(sorted);
        sorted.Sort();
        Median = sorted[WatchedPictures / 2];
        if (isWhole && Step > 0)
            _quickOnes = WouldFit(Step - 1) ? _quickOnes + 1 : 0;
        if (Median <= SlowPicture || Step == costs.Length - 1)
            return false;

        if (_isTrying)
            _patience *= 2;
        GoTo(Step + 1);
        _isTrying = false;
        return true;
    }

    /// <summary>For a moment in which nobody sees the picture change; true when the next ones are to be better.</summary>
    public bool TryBetter()
    {
        if (Step == 0 || _quickOnes < QuickOnesBeforeATry * _patience)
            return false;
        var best = Step - 1;
        while (best > 0 && WouldFit(best - 1))
            best--;
        GoTo(best);
        return _isTrying = true;
    }

    private bool WouldFit(int step) => Median * costs[step] / costs[Step] < FittingPicture;

    private void GoTo(int step) => (Step, _count, _quickOnes) = (step, 0, 0);
}
