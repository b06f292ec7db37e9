using System.Globalization;
using System.Runtime.CompilerServices;
using System.Xml.Linq;

namespace Hubbub.Game.Data;

/// <summary>
/// A value of a data row that depends on the level and grade of its thing. Its texts are converted when it is first asked, and a bad one
/// throws then. Rows write it in three ways:
/// <code>
/// &lt;Time Level="1" Increment="0.5"&gt;2&lt;/Time&gt;     2 at level 1, and half more with each level
/// &lt;TimeList Level="1" Grade="2"&gt;2,3,5&lt;/TimeList&gt; levels 1 to 3 of grade 2
/// &lt;TimeRepeat MaxGrade="5"/&gt;                   the first form counts for grades 0 to 5
/// </code>
/// </summary>
public sealed class ConditionValue<T> : IConditionValue
{
    private const int LevelStep = 1000,
        GradeStep = 1_000_000;

    /// <summary>The keys of higher grades do not fit into their number.</summary>
    private const int LastGrade = 2146;

    private readonly SortedList<int, T> _dict = [];
    private readonly T _default;
    private IReadOnlyList<TXMLElement> _nodes = [],
        _listNodes = [];
    private double _increment;
    private bool _inited;
    private int _minGrade = 3;

    /// <param name="default">The answer as long as there are no entries.</param>
    public ConditionValue(T @default) => _default = @default;

    public ConditionValue(TXMLElement e, string name, T @default)
        : this(@default)
    {
        _nodes = e.GetChildren(name);
        _listNodes = e.GetChildren(name + "List");
        repeatMaxGrade = e.GetChild(name + "Repeat")?.GetAttributeInt("MaxGrade", -1) ?? -1;
    }

    public int repeatMaxGrade { get; } = -1;

    /// <summary>By <see cref="GetKey"/>, in ascending order.</summary>
    public IReadOnlyDictionary<int, T> entries
    {
        get
        {
            Init();
            return _dict;
        }
    }

    public float total => entries.Values.Sum(static value => Convert.ToSingle(value, CultureInfo.InvariantCulture));

    public static implicit operator T(ConditionValue<T> value) => value.Get(1, 0);

    public static int GetKey(int level, int grade) => level * LevelStep + grade * GradeStep;

    public static int GetLevel(int key) => key % GradeStep / LevelStep;

    public static int GetGrade(int key) => key / GradeStep;

    public bool Has() => Count() > 0;

    public int Count() => entries.Count;

    public bool ContainsKey(int level, int grade) => entries.ContainsKey(GetKey(level, grade));

    public void Set(T value, int level, int grade) => _dict[GetKey(level, grade)] = value;

    /// <summary>
    /// The value at that level and grade. Without an entry it is counted from the last one if the row says by how much it grows, and
    /// else it is the entry below.
    /// </summary>
    public T Get(int level, int grade)
    {
        var key = GetKey(level, grade);
        if (entries.TryGetValue(key, out var exact))
            return exact;
        if (_dict.Count == 0)
            return _default;
        if (level < 1)
            return _dict.GetValueAtIndex(0);

        var index = _dict.Count - 1;
        if (_increment != 0)
            return Add(_dict.GetValueAtIndex(index), _increment * (level - GetLevel(_dict.GetKeyAtIndex(index))));
        while (index > 0 && _dict.GetKeyAtIndex(index) > key)
            index--;
        return _dict.GetValueAtIndex(index);
    }

    /// <summary>As <see cref="Get"/>, but a thing below all grades that the row names has the default.</summary>
    public T GetByGrade(int level, int grade) => !ContainsKey(level, grade) && grade < _minGrade ? _default : Get(level, grade);

    /// <summary>Writes the entries in a form that reads back; nothing when all say what the default says.</summary>
    public void SaveXml(XElement parent, string name)
    {
        if (entries.Values.All(value => EqualityComparer<T>.Default.Equals(value, _default)))
            return;
        foreach (var (key, value) in _dict)
        {
            var grade = key >= GradeStep ? new XAttribute("Grade", GetGrade(key)) : null;
            parent.Add(new XElement(name + "List", new XAttribute("Level", GetLevel(key)), grade, value));
        }
    }

    private void Init()
    {
        if (_inited)
            return;
        _inited = true; // after a bad text, what came before it still counts
        foreach (var node in _nodes)
            ReadValue(node);
        foreach (var node in _listNodes)
            ReadList(node);
        _nodes = _listNodes = [];
    }

    private void ReadValue(TXMLElement node)
    {
        var value = From(node.text.Trim());
        var level = node.GetAttributeInt("Level");
        _increment = node.GetAttributeDouble("Increment");
        if (repeatMaxGrade < 0)
            Store(value, level, node.GetAttributeInt("Grade"));
        for (var grade = 0; grade <= Math.Min(repeatMaxGrade, LastGrade); grade++)
            Store(value, level, grade);
    }

    private void ReadList(TXMLElement node)
    {
        var level = node.GetAttributeInt("Level");
        var grade = node.GetAttributeInt("Grade");
        foreach (var text in node.text.Split(','))
            Store(From(text), level++, grade);
    }

    private void Store(T value, int level, int grade)
    {
        _minGrade = Math.Min(_minGrade, grade);
        Set(value, level, grade);
    }

    private static T From(string text) =>
        typeof(T) == typeof(float) ? (T)(object)DataNumbers.Float(text)
        : typeof(T) == typeof(int) ? (T)(object)DataNumbers.Int(text)
        : (T)Convert.ChangeType(text, typeof(T), CultureInfo.InvariantCulture);

    /// <summary>Skills ask at every use, so the usual kinds go without boxing.</summary>
    private static T Add(T value, double amount) =>
        value switch
        {
            int whole => Unsafe.BitCast<int, T>((int)Math.Round(whole + amount)),
            float number => Unsafe.BitCast<float, T>((float)(number + amount)),
            _ => (T)
                Convert.ChangeType(Convert.ToDouble(value, CultureInfo.InvariantCulture) + amount, typeof(T), CultureInfo.InvariantCulture),
        };
}

/// <summary>A <see cref="ConditionValue{T}"/> without its type.</summary>
internal interface IConditionValue
{
    bool Has();
}
