/*
 * Writes entries to a real log file in a temporary folder and reads it back. The tests cover
 * concealed words, the limit on size, the check for a missing last entry and a path that cannot be
 * used.
 */
using Hubbub.Engine.Hosting;

namespace Hubbub.Engine.Tests.Hosting;

public sealed class LogFileTests : IDisposable
{
    private readonly TestContent _data = new();
    private readonly LogFile _log;

    /// <summary>
    /// The folder "new" does not exist yet, so the log has to make it when it writes.
    /// </summary>
    public LogFileTests() => _log = new LogFile(Path.Combine(_data.Folder, "new", "game.log"));

    public void Dispose() => _data.Dispose();

    [Fact]
    public void ItKeepsEverythingButSecrets()
    {
        // An empty word must conceal nothing, or the entries below would not stay readable.
        _log.Conceal("");
        _log.Conceal("GUEST_42");
        _log.Write(new LogEntry(LogLevel.Info, "GUEST_42 signs in", null));
        _log.Write(new LogEntry(LogLevel.Warning, "GUEST_42 was refused", null));
        _log.Write(new LogEntry(LogLevel.Error, "It broke.", new InvalidOperationException("No GUEST_42 here")));

        var text = File.ReadAllText(_log.Path);
        Assert.Contains("warning: *** was refused", text);
        Assert.Contains("No *** here", text);
        Assert.Contains(" *** signs in", text);
    }

    [Theory]
    [InlineData(3000, 1000)]
    [InlineData(3, 2 * LogFile.MaxBytes)]
    public void AFloodLeavesTwoSmallFilesAndTheNewestEntry(int entries, int letters)
    {
        for (var i = 1; i <= entries; i++)
            _log.Write(new LogEntry(LogLevel.Warning, $"#{i} {new string('가', letters)}", null));

        var files = new FileInfo(_log.Path).Directory!.GetFiles();
        Assert.InRange(files.Length, 1, 2);
        Assert.All(files, file => Assert.InRange(file.Length, 1, LogFile.MaxBytes));
        Assert.Contains($"#{entries} ", File.ReadLines(_log.Path).Last());
    }

    [Fact]
    public void AGameThatWasKilledLeavesNoEnd()
    {
        // Nothing has been written yet, and a missing log does not count as cut off.
        Assert.False(_log.IsCutOff("Ended."));
        _log.Write(new LogEntry(LogLevel.Info, "Ended.", null));
        Assert.False(_log.IsCutOff("Ended."));
        for (var i = 0; i < 5; i++)
            _log.Write(new LogEntry(LogLevel.Info, $"Scene {i}", null));
        Assert.True(_log.IsCutOff("Ended."));
    }

    [Fact]
    public void AFolderThatCannotBeMadeIsNoFault()
    {
        // A file of that name stops the folder from being made; Write must swallow the failure.
        _data.Write("new", "a file is in the way");
        Assert.Null(Xunit.Record.Exception(() => _log.Write(new LogEntry(LogLevel.Error, "It broke.", null))));
    }
}
