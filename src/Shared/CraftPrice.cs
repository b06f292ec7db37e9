namespace Hubbub.Shared;

/// <summary>What it costs, in red souls, to have at once what the workbench is still busy with.</summary>
public static class CraftPrice
{
    private const int SecondsPerPrice = 300;

    /// <summary>Only whole five minutes count, so the last ones are free.</summary>
    public static long Of(double secondsLeft, int cashPricePer5Min) => (long)cashPricePer5Min * (long)(secondsLeft / SecondsPerPrice);
}
