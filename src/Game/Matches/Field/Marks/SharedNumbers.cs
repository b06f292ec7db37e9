namespace Hubbub.Game.Matches;

/// <summary>
/// Tells copies of one thing apart: each takes another number, by chance, and still the same one on every client of the room. That works
/// because all clients make them in the same order and have the same seed from the server.
/// </summary>
internal static class SharedNumbers
{
    private static readonly HostLocal<Dictionary<(Type, int), HashSet<int>>> Taken = new(() => []);

    /// <summary>A number from 1 to <paramref name="range"/>; none when all are taken, and outside a running match.</summary>
    /// <param name="groupID">Copies of other groups do not count.</param>
    public static int? Take(Component copy, int groupID, int range)
    {
        if (range < 0 || Room.Get()?.isPlaying != true)
            return null;
        var numbers = Enumerable.Range(1, range).ToList();
        Utility.Shuffle(numbers, new Random(Scene_Game.Get()?.terrainSeed ?? 0));
        var group = (copy.GetType(), groupID);
        if (!Taken.Value.TryGetValue(group, out var taken))
            Taken.Value[group] = taken = [];
        foreach (var number in numbers)
            if (taken.Add(number))
                return number;
        return null;
    }

    /// <summary>A new map has copies of its own.</summary>
    public static void Clear() => Taken.Value.Clear();
}
