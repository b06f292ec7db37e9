using System.Xml.Linq;

namespace Hubbub.Game.Data;

// The table behind the number, for tools that show and change it.
public sealed partial class ConditionValue<T>
{
    /// <summary>Nobody asks below this grade for a thing that has it.</summary>
    private const int LastFloor = 3;

    /// <summary>By grade, and by level within it.</summary>
    public IReadOnlyList<Entry> entries => _entries;

    public float total => _entries.Sum(static entry => float.CreateSaturating(entry.Value));

    public bool Has() => _entries.Count > 0;

    public int Count() => _entries.Count;

    public bool ContainsKey(int level, int grade) => Find(level, grade) >= 0;

    /// <summary>As <see cref="Get"/>, but a thing below all grades of the table has the default.</summary>
    public T GetByGrade(int level, int grade) => Has() && grade < Math.Min(LastFloor, _entries[0].Grade) ? _default : Get(level, grade);

    public void Set(T value, int level, int grade)
    {
        var place = Find(level, grade);
        if (place >= 0)
            _entries[place] = new Entry(grade, level, value);
        else
            _entries.Insert(~place, new Entry(grade, level, value));
    }

    /// <summary>Writes the entries in a form that reads back; nothing when all say what the default says.</summary>
    public void SaveXml(XElement parent, string name)
    {
        if (_entries.All(entry => entry.Value == _default))
            return;
        foreach (var entry in _entries)
            parent.Add(
                new XElement(
                    name + "List",
                    new XAttribute("Level", entry.Level),
                    entry.Grade > 0 ? new XAttribute("Grade", entry.Grade) : null,
                    entry.Value
                )
            );
    }

    /// <summary>Where it is, or the complement of where it belongs.</summary>
    private int Find(int level, int grade)
    {
        var place = _entries.FindIndex(entry => entry.CompareTo(grade, level) >= 0);
        if (place < 0)
            return ~_entries.Count;
        return _entries[place].CompareTo(grade, level) == 0 ? place : ~place;
    }
}
