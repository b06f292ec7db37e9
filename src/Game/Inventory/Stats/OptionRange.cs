namespace Hubbub.Game.Inventory;

/// <summary>The lowest and the highest value that an option of one stat can get.</summary>
public readonly record struct OptionRange(ZimoStatType Stat, float Low, float High)
{
    /// <summary>One range for each stat, in the order in which the stats first appear.</summary>
    public static IEnumerable<OptionRange> Of(IEnumerable<ResourceItem.AddStat> entries) =>
        entries
            .GroupBy(static entry => entry.stat, static entry => entry.value)
            .Select(static values => new OptionRange(values.Key, values.Min(), values.Max()));

    /// <summary>"+1% ~ +3%", or "+#5%" for a fixed value.</summary>
    public string ValueText =>
        Utility.SFormat(
            Low == High ? "+#{0:0.##}" : "+{0:0.##} ~ +{1:0.##}",
            $"{Low}{StatTexts.Suffix(Stat)}",
            $"{High}{StatTexts.Suffix(Stat)}"
        );
}
