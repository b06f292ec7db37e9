namespace Hubbub.Game.Shop;

/// <summary>What can come out of a capsule or a box, and how likely it is.</summary>
public static class GachaRates
{
    /// <summary>A line for each item, and one that sums up the times of rented ones where no group says how good they are.</summary>
    public static List<Line> Of(ResourceItem row)
    {
        var groups = row.addItemGroups.Count > 0 ? row.addItemGroups : [new ResourceItem.AddItemGroup { addItems = row.addItems }];
        var total = groups.Sum(static group => group.percent);
        var lines = new List<Line>();
        var listed = new HashSet<int>();
        foreach (var group in groups)
        {
            // The share of an entry is the share in its group times the group's share of all.
            // A group that is never drawn weighs infinitely, which makes each of its shares 0.
            var weight = group.addItems.Sum(static entry => entry.percent) * (total > 0 ? total / group.percent : 0);
            var items = new List<Line>();
            var times = new Dictionary<int, float>();
            var isNamed = false;
            foreach (var id in group.addItems.Select(static entry => entry.id).Where(listed.Add))
            {
                var item = ResourceItem.Get(id);
                var parts = group
                    .addItems.Where(entry => entry.id == id)
                    .Select(entry => Describe(row, item, entry, weight, times))
                    .Where(static part => part != "")
                    .ToArray();
                var from =
                    parts.Length == 0
                        ? ""
                        : row.addItemGroups.FirstOrDefault(other => other.addItems.Any(entry => entry.id == id))?.name ?? "";
                isNamed |= from != "";
                items.Add(new Line(item, NameOf(item), (from == "" ? "" : from + " - ") + string.Join(", ", parts), items.Count % 2 == 0));
            }
            if (!isNamed && times.Count > 0)
                lines.Add(
                    new Line(
                        null,
                        LocalizerUtility.L("Total"),
                        string.Join(", ", times.Select(time => $"{DaysText(time.Key)} ({Share(time.Value, weight)})")),
                        IsStriped: false
                    )
                );
            lines.AddRange(items);
        }
        return lines;
    }

    /// <summary>How many or for how long, and in a capsule also how likely. Timed entries are added to the sums of their times.</summary>
    private static string Describe(
        ResourceItem row,
        ResourceItem? item,
        ResourceItem.AddItem entry,
        float weight,
        Dictionary<int, float> times
    )
    {
        var isTimed = item?.countable != true && (entry.days >= 1 || entry.days < 0 && entry.id > 0);
        if (!isTimed && item?.countable != true && entry.count < 1)
            return "";
        var text = isTimed ? DaysText(entry.days) : LocalizerUtility.L("Count_F", entry.count);
        if (row.type == ResourceItem.Type.SET)
            return text;
        if (isTimed)
            times[entry.days] = times.GetValueOrDefault(entry.days) + entry.percent;
        return $"{text} ({Share(entry.percent, weight)})";
    }

    private static string DaysText(int days) => days > 0 ? LocalizerUtility.L("Day_F", days) : LocalizerUtility.L("Price_Infinite");

    private static string Share(float percent, float weight) => weight > 0 ? $"{percent / weight * 100:0.##}%" : "-";

    private static string NameOf(ResourceItem? item) =>
        item?.type == ResourceItem.Type.NAME_COLOR
            ? GlobalUtility.ColorfyName(MyPlayer.Get()?.@public.name ?? "", item.color)
            : item?.name ?? "";

    /// <param name="Item">None on a line about several.</param>
    /// <param name="Name">May be painted.</param>
    public sealed record Line(ResourceItem? Item, string Name, string Details, bool IsStriped);
}
