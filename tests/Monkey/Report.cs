/*
 * Keeps the counts of a whole run and prints each new fault with the seed and step that repeat it.
 * BeginRound has to come before the steps of a round, since it sets the seed and the point from
 * which they are counted. Did collects the latest deeds, which Fault prints as what led there.
 * Counts and known faults outlast a round; the deeds do not.
 */
namespace Hubbub.Monkey;

/// <summary>Counts what was done and prints each fault the first time, with what led to it.</summary>
internal sealed class Report(string options, bool isTraced)
{
    private const int Remembered = 6,
        ShownLines = 12,
        ShownColumns = 240;

    private readonly Queue<string> _latest = new();
    private readonly HashSet<string> _faults = [];
    private readonly HashSet<string> _screens = [];
    private int _seed,
        _firstStep,
        _rounds;

    public int Steps { get; private set; }
    public int Clicks { get; set; }
    public int Matches { get; set; }
    public int OddMessages { get; set; }

    /// <summary>Screens that were compared with fresh ones.</summary>
    public int Compared { get; set; }
    public bool HasFaults => _faults.Count > 0;

    public void BeginRound(int seed)
    {
        _seed = seed;
        _firstStep = Steps;
        _rounds++;
        _latest.Clear();
    }

    public void BeginStep() => Steps++;

    public void Saw(string screen) => _screens.Add(screen);

    public void Did(string what)
    {
        if (isTraced)
            Console.WriteLine($"{_seed}/{Steps - _firstStep}: {what}");
        _latest.Enqueue(what);
        if (_latest.Count > Remembered)
            _latest.Dequeue();
    }

    /// <summary>An open screen does not show what a fresh one does.</summary>
    public void Stale(string popup, IReadOnlyList<string> changes) =>
        Fault($"{popup} is stale at {changes[0].Split(':')[0].TrimStart('-', '+', ' ')}.\n{string.Join('\n', changes)}");

    public void Fault(string text)
    {
        var lines = Array.ConvertAll(text.Split('\n'), static line => line[..Math.Min(line.Length, ShownColumns)]);
        // The first line that names the game's own code in a stack trace identifies a fault, or
        // else the first line. Changing details, such as measured times, therefore belong on a
        // later line, or each value would count as a new fault.
        var place = Array.Find(lines, static line => line.Contains(" at Hubbub.", StringComparison.Ordinal)) ?? lines[0];
        if (!_faults.Add(place))
            return;
        // With 300 steps before this round, step 342 is printed as 42. A fault during the start
        // would give 0, with which no round would be played.
        Console.WriteLine($"FAULT, repeated by: {_seed} {Math.Max(1, Steps - _firstStep)}{options}");
        Console.WriteLine($"  after: {string.Join("; ", _latest)}");
        foreach (var line in lines.Take(isTraced ? lines.Length : ShownLines))
            Console.WriteLine($"  {line}");
    }

    public override string ToString() =>
        $"{Steps} steps in {_rounds} rounds: {Clicks} clicks, {_screens.Count} screens, {Matches} matches, "
        + $"{OddMessages} odd messages, {Compared} screens compared, {_faults.Count} faults";
}
