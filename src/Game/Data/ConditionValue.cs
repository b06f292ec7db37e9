namespace Hubbub.Game.Data;

/// <summary>
/// A number of a data row that depends on the level and grade of its thing. Rows write it in three ways:
/// <code>
/// &lt;Time Level="1" Increment="0.5"&gt;2&lt;/Time&gt;     2 at level 1, and half more with each level
/// &lt;TimeList Level="1" Grade="2"&gt;2,3,5&lt;/TimeList&gt; levels 1 to 3 of grade 2
/// &lt;TimeRepeat MaxGrade="5"/&gt;                   the first form counts for grades 0 to 5
/// </code>
/// </summary>
public sealed partial class ConditionValue<T> : IConditionValue
    where T : struct, INumber<T>
{
    /// <summary>No thing has so many grades; a file that says so is broken, not generous.</summary>
    private const int MostGrades = 100;

    private readonly T _default;
    private readonly double _increment;
    private readonly List<Entry> _entries = [];

    /// <param name="default">The answer as long as there are no entries.</param>
    public ConditionValue(T @default) => _default = @default;

    private ConditionValue(T @default, List<Entry> entries, double increment)
    {
        entries.Sort((a, b) => a.CompareTo(b.Grade, b.Level));
        (_default, _entries, _increment) = (@default, entries, increment);
    }

    public static implicit operator T(ConditionValue<T> value) => value.Get(1, 0);

    /// <summary>
    /// The number at that level and grade. Between entries it is the one below. Beyond them it goes on growing if the row says by how
    /// much, counted from the last entry.
    /// </summary>
    public T Get(int level, int grade)
    {
        if (_entries.Count == 0)
            return _default;
        var below = 0;
        for (var i = 0; i < _entries.Count; i++)
        {
            var order = _entries[i].CompareTo(grade, level);
            if (order == 0)
                return _entries[i].Value;
            if (order > 0)
                break;
            below = i;
        }
        if (level < 1)
            return _entries[0].Value;
        if (_increment == 0)
            return _entries[below].Value;

        var last = _entries[^1];
        var grown = double.CreateSaturating(last.Value) + _increment * (level - last.Level);
        return T.CreateSaturating(typeof(T) == typeof(int) ? Math.Round(grown) : grown);
    }

    object IConditionValue.Read(SmartXmlNode row, string name)
    {
        var entries = new List<Entry>();
        var increment = 0.0;
        var repeated = row.GetChild(name + "Repeat")?.GetAttribute("MaxGrade", -1) ?? -1;
        foreach (var node in row.GetChildren(name))
        {
            increment = node.GetAttribute("Increment", 0.0);
            var own = node.GetAttribute("Grade", 0);
            var (first, last) = repeated >= 0 ? (0, Math.Min(repeated, MostGrades)) : (own, own);
            for (var grade = first; grade <= last; grade++)
                Add(grade, node.GetAttribute("Level", 0), node.Text);
        }
        foreach (var node in row.GetChildren(name + "List"))
        {
            var (level, grade) = (node.GetAttribute("Level", 0), node.GetAttribute("Grade", 0));
            foreach (var text in node.Text.Split(','))
                Add(grade, level++, text);
        }
        return new ConditionValue<T>(_default, entries, increment);

        void Add(int grade, int level, string text)
        {
            entries.RemoveAll(entry => entry.CompareTo(grade, level) == 0); // the later one counts
            entries.Add(new Entry(grade, level, DataValue.Parse<T>(text)));
        }
    }

    object IConditionValue.Always(string text) => new ConditionValue<T>(DataValue.Parse<T>(text));

    // A class, because .NET has lists of those compiled already: with structs this file alone cost the start 20 ms.
    public sealed class Entry(int grade, int level, T value)
    {
        public int Grade => grade;
        public int Level => level;
        public T Value => value;

        internal int CompareTo(int otherGrade, int otherLevel) =>
            grade != otherGrade ? grade.CompareTo(otherGrade) : level.CompareTo(otherLevel);
    }
}

/// <summary>What the row reader knows of a <see cref="ConditionValue{T}"/> without its type.</summary>
internal interface IConditionValue
{
    /// <summary>A value with the same default and the entries that the row has under that name.</summary>
    object Read(SmartXmlNode row, string name);

    /// <summary>The same at every level.</summary>
    object Always(string text);
}
