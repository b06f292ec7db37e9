namespace Hubbub.Engine.Objects;

/// <summary>What a routine yields to go on later; <c>yield return null</c> waits for the next frame.</summary>
public abstract class Wait
{
    /// <summary>Asked once a frame from the frame after the yield on.</summary>
    public abstract bool IsOver { get; }

    /// <summary>Called when a routine begins to wait on it.</summary>
    protected internal virtual void Begin() { }

    /// <summary>Game time: stands still while the game is paused.</summary>
    public static Wait Seconds(float seconds) => new TimeWait(seconds, real: false);

    public static Wait RealSeconds(float seconds) => new TimeWait(seconds, real: true);

    public static Wait Until(Func<bool> condition) => new ConditionWait(condition);

    /// <summary>After drawing, before anything destroyed in this frame is gone.</summary>
    public static Wait EndOfFrame { get; } = new EndOfFrameWait();

    /// <summary>Runs other steps to their end, as part of the same routine.</summary>
    public static Wait For(IEnumerator<Wait?> steps) => new NestedWait(steps);

    private sealed class TimeWait(float seconds, bool real) : Wait
    {
        private double _due;
        public override bool IsOver => Now >= _due;

        protected internal override void Begin() => _due = Now + seconds;

        private double Now => real ? Time.UnscaledNow : Time.Now;
    }

    private sealed class ConditionWait(Func<bool> condition) : Wait
    {
        public override bool IsOver => condition();
    }

    internal sealed class EndOfFrameWait : Wait
    {
        public override bool IsOver => true;
    }

    internal sealed class NestedWait(IEnumerator<Wait?> steps) : Wait
    {
        public IEnumerator<Wait?> Steps => steps;
        public override bool IsOver => true;
    }
}
