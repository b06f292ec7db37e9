using System.Diagnostics;

namespace Hubbub.Engine.Hosting;

/// <summary>The parts of a frame, in their order.</summary>
internal enum FrameStage
{
    Input,
    Physics,
    Updates,
    Motion,
    LateUpdates,
    Chores,
    Layout,
    Drawing,
    End,
}

/// <summary>How long each stage of the frames takes.</summary>
internal sealed class FrameTimes
{
    private static readonly int Stages = Enum.GetValues<FrameStage>().Length;

    private readonly long[] _sums = new long[Stages],
        _most = new long[Stages];
    private long _since = Stopwatch.GetTimestamp();
    private int _frames;

    public void Begin(long now)
    {
        _since = now;
        _frames++;
    }

    /// <summary>The stage is over that began with the end of the last one.</summary>
    public void End(FrameStage stage)
    {
        var now = Stopwatch.GetTimestamp();
        var ticks = now - _since;
        _since = now;
        _sums[(int)stage] += ticks;
        _most[(int)stage] = Math.Max(_most[(int)stage], ticks);
    }

    /// <summary>In milliseconds for each stage since the last call, on average and at most.</summary>
    public (FrameStage Stage, double Average, double Most)[] Take()
    {
        var frames = Math.Max(1, _frames);
        var times = Enum.GetValues<FrameStage>()
            .Select(stage => (stage, InMilliseconds(_sums[(int)stage]) / frames, InMilliseconds(_most[(int)stage])))
            .ToArray();
        Array.Clear(_sums);
        Array.Clear(_most);
        _frames = 0;
        return times;
    }

    private static double InMilliseconds(long ticks) => ticks * 1000.0 / Stopwatch.Frequency;
}
