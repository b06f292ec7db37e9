using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// The line across the middle of a player's screen. There is time to read what matters, and what is no longer true when its turn comes is not
/// said at all.
/// </summary>
internal sealed class Caption(Fighter reader)
{
    private const uint White = 0xFFFFFFFF;

    private const double SecondsToRead = 3;

    /// <summary>A line that has waited longer than this is shown only if it is news.</summary>
    private const double SecondsToBeOver = 1.5;

    /// <summary>Lines that wait: all news, but only the latest of the others.</summary>
    private readonly List<Line> _next = [];
    private Line? _shown;
    private double _isReadUntil,
        _shownAt;

    public void Write(Priority priority, string text, double now)
    {
        if (
            priority == Priority.Answer
            && _shown is { Priority: > Priority.Answer, Text: not "" }
            && now < _shownAt + SecondsToRead
            && IsTrue(_shown)
        )
            return;
        _next.RemoveAll(static line => line.Priority < Priority.News);
        var line = new Line(priority, text, now, reader.Unit.teamTag, reader.Unit.dead);
        if (!IsRead(now) || priority > _shown!.Priority || priority == Priority.Hint && _shown.Priority == Priority.Hint)
        {
            if (IsRead(now) && _shown!.Priority == Priority.News)
                _next.Insert(0, _shown); // nobody has read it yet
            Show(line, now);
        }
        else if (text != "")
            _next.Add(line);
    }

    public void Step(double now)
    {
        if (_next.Count == 0 || IsRead(now))
            return;
        _next.RemoveAll(line => !IsTrue(line) || line.Priority < Priority.News && now > line.At + SecondsToBeOver);
        if (_next.Count == 0)
            return;
        var line = _next[0];
        _next.RemoveAt(0);
        Show(line, now);
    }

    private void Show(Line line, double now)
    {
        (_shown, _shownAt, _isReadUntil) = (line, now, line.Priority <= Priority.Remark ? now : now + SecondsToRead);
        reader.Edge?.Send(new SendCenterLabel { text = line.Text, color = White });
    }

    private bool IsRead(double now) => now < _isReadUntil && IsTrue(_shown!);

    /// <summary>
    /// A line is out of date once its reader has changed sides. Unless it is news, it also is when the reader has fallen or got up.
    /// </summary>
    private bool IsTrue(Line line) =>
        reader.Unit.teamTag == line.Side && (line.Priority >= Priority.News || reader.Unit.dead == line.IsDown);

    /// <param name="Side">The team of the reader when the line was written, who lay there if IsDown.</param>
    private sealed record Line(Priority Priority, string Text, double At, uint Side, bool IsDown);
}

/// <summary>What a line across the screen does to the others: each kind goes before those above it.</summary>
internal enum Priority
{
    /// <summary>Says what came of the player's own blow. It is dropped while there is another line that nobody had time to read.</summary>
    Answer,

    /// <summary>Says what happens. The next line takes its place.</summary>
    Remark,

    /// <summary>Helps at the moment, until the next hint does.</summary>
    Hint,

    /// <summary>Changes what the player has to do.</summary>
    News,

    /// <summary>News with a sound, shown at once: it decides how the match goes on for the player.</summary>
    Turn,
}
