namespace Hubbub.Monkey;

/// <summary>One thing that a player does. It can be done again, as long as what it was done to is there.</summary>
/// <param name="Do">Says whether it could be done.</param>
internal sealed record Deed(string Name, Func<bool> Do)
{
    /// <summary>At the end of a name.</summary>
    public const string Twice = " twice";

    /// <summary>It has changed something on the server.</summary>
    public bool IsChange { get; set; }

    /// <summary>It was done between two moments with the screen on top, and something was changed there.</summary>
    public bool LedToChange { get; set; }

    /// <summary>If the first click has closed something, the second went to what lay behind.</summary>
    public bool IsTwice => Name.EndsWith(Twice, StringComparison.Ordinal);

    /// <summary>A click on something there, also if a smaller screen lies beside it.</summary>
    public bool IsOn(string screen) => Name.Contains($" {screen}/", StringComparison.Ordinal);
}
