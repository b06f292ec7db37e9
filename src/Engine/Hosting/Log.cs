namespace Hubbub.Engine.Hosting;

public enum LogLevel
{
    Info,
    Warning,
    Error,
}

public readonly record struct LogEntry(LogLevel Level, string Text, Exception? Exception)
{
    public override string ToString() =>
        (Level == LogLevel.Info ? "" : Level.ToString().ToLowerInvariant() + ": ") + Text + (Exception == null ? "" : "\n" + Exception);
}

/// <summary>One host's log lines, on their way to the console or to a test that fails on errors.</summary>
public sealed class LogBook(Action<LogEntry>? sink)
{
    private const int MaxFaults = 1000;

    private readonly Action<LogEntry> _sink = sink ?? Log.WriteOut;
    private readonly HashSet<(string Text, Type Kind, string? Where)> _faults = [];

    public void Write(in LogEntry entry) => _sink(entry);

    /// <summary>False when that exception has come from that place before.</summary>
    internal bool IsNew(string text, Exception exception)
    {
        lock (_faults)
        {
            if (_faults.Count == MaxFaults)
                _faults.Clear();
            return _faults.Add((text, exception.GetType(), exception.StackTrace));
        }
    }
}

/// <summary>Writes to the running host's log; on a worker thread, which has no host, to the console.</summary>
public static class Log
{
    /// <summary>Gets all that goes to the console. Only a game that is played in a window has one.</summary>
    internal static LogFile? File { get; set; }

    /// <inheritdoc cref="LogFile.Conceal"/>
    public static void Conceal(string secret) => File?.Conceal(secret);

    public static void Info(string text) => Write(new LogEntry(LogLevel.Info, text, null));

    public static void Warning(string text) => Write(new LogEntry(LogLevel.Warning, text, null));

    public static void Error(string text, Exception? exception = null) => Write(new LogEntry(LogLevel.Error, text, exception));

    /// <summary>An error that might come in every frame: it is written the first time only.</summary>
    internal static void ErrorOnce(string text, Exception exception)
    {
        if (Host.CurrentOrNull?.Log?.IsNew(text, exception) != false)
            Error(text, exception);
    }

    internal static void WriteOut(LogEntry entry)
    {
        Console.Error.WriteLine(entry);
        File?.Write(entry);
    }

    private static void Write(in LogEntry entry)
    {
        if (Host.CurrentOrNull is { Log: { } book })
            book.Write(entry);
        else
            WriteOut(entry);
    }
}
