namespace Hubbub.Game.Core;

// Lists from tables and servers may be shorter than somebody expects.
public static partial class Utility
{
    public const int MaxRows = 200;

    /// <summary>The element at that place, or the fallback where there is none.</summary>
    public static T? GetSafe<T>(this IReadOnlyList<T>? data, int id, T? fallback = default) =>
        data != null && id >= 0 && id < data.Count ? data[id] : fallback;

    /// <summary>
    /// What becomes of a server's list where each entry gets a row of its own: as many as a player can look through. Longer ones would
    /// only hold the screen up.
    /// </summary>
    public static IEnumerable<T> TakeRows<T>(this IEnumerable<T> entries) => entries.Take(MaxRows);

    /// <summary>Changes the element at that place, if there is one.</summary>
    public static void SetSafe<T>(this IList<T> data, int id, T value)
    {
        if (id >= 0 && id < data.Count)
            data[id] = value;
    }

    /// <summary>Shuffles from the end, with one number for each step: the same generator gives the same order everywhere.</summary>
    public static void Shuffle<T>(IList<T> list, Random random)
    {
        for (var left = list.Count; left > 1; )
        {
            var chosen = random.Next(left--);
            (list[chosen], list[left]) = (list[left], list[chosen]);
        }
    }
}
