namespace Hubbub.Game.Matches;

/// <summary>
/// Tells copies of one thing apart: each takes another number, by chance, and still the same one on every client of the room. That works
/// because all clients make them in the same order and have the same seed from the server.
/// </summary>
public sealed class SharedNumbers
{
    private readonly Dictionary<int, HashSet<int>> _takenByGroup = [];

    /// <summary>A new map has copies of its own.</summary>
    public static void Clear()
    {
        RandomMaterialDoorObjectHitMark.UsedFieldVarID.Reset();
        RandomDoorObjectLoadingHitMark.UsedID.Reset();
        RandomTouchObjectLoadingHitMark.UsedID.Reset();
    }

    /// <summary>A number from 1 to <paramref name="range"/>; none when all are taken, and outside a running match.</summary>
    /// <param name="groupID">Copies of other groups do not count.</param>
    public int? Take(int groupID, int range)
    {
        if (range < 0 || Room.Get()?.isPlaying != true)
            return null;
        var numbers = Enumerable.Range(1, range).ToList();
        Utility.Shuffle(numbers, new Random(Scene_Game.Get()?.terrainSeed ?? 0));
        if (!_takenByGroup.TryGetValue(groupID, out var taken))
            _takenByGroup[groupID] = taken = [];
        foreach (var number in numbers)
            if (taken.Add(number))
                return number;
        return null;
    }

    /// <summary>All numbers are free again.</summary>
    public void Reset() => _takenByGroup.Clear();
}
