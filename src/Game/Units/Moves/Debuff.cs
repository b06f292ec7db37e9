namespace Hubbub.Game.Units;

/// <summary>A blow that still has its effect: for a time, something about the unit is less than it was.</summary>
public sealed class Debuff
{
    /// <summary>Seconds; below zero when it is over.</summary>
    public float Left { get; private set; } = -1;

    public float Ratio { get; private set; } = 0.6f;

    /// <summary>What to multiply with.</summary>
    public float Factor => Left >= 0 ? Ratio : 1;

    /// <summary>Of several blows the strongest counts, for as long as the longest.</summary>
    public void Add(float seconds, float ratio)
    {
        ratio = Math.Max(0, ratio);
        Ratio = Left > 0 ? Math.Min(ratio, Ratio) : ratio;
        Left = Math.Max(Math.Max(0, seconds), Left);
    }

    public void Run(float seconds)
    {
        if (Left >= 0)
            Left -= seconds;
    }

    public void Clear() => Left = -1;
}
