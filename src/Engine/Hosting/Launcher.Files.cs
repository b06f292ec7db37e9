using System.Runtime.InteropServices;
using Hubbub.Engine.Hosting.Displays;

namespace Hubbub.Engine.Hosting;

// What a played game keeps in its data folder beside the preferences: its log, and where its window stood.
public sealed partial class Launcher
{
    /// <summary>The last entry of each game.</summary>
    private const string LastEntry = "Ended.";

    /// <summary>The name that the system knows the program by.</summary>
    private string Id => Title.ToLowerInvariant().Replace(' ', '-');

    /// <summary>On a fresh machine the usual one may not be there yet.</summary>
    private string DataFolder(CommandLine line) =>
        line["--data"]
        ?? Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
            Title
        );

    /// <summary>Trouble with the usual folder does not keep anybody from playing; the game tells of it when a save fails.</summary>
    private static void CheckGivenFolder(CommandLine line)
    {
        if (line["--data"] is not { } folder)
            return;
        try
        {
            Directory.CreateDirectory(folder);
            File.Create(Path.Combine(folder, Path.GetRandomFileName()), 1, FileOptions.DeleteOnClose).Dispose();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or ArgumentException)
        {
            throw new CommandLineException($"The folder '{folder}' cannot be written. Give --data one that you may write to.");
        }
    }

    private void BeginLog(CommandLine line)
    {
        Log.File = new LogFile(Path.GetFullPath(Path.Combine(DataFolder(line), Id + ".log")));
        var wasCutOff = Log.File.IsCutOff(LastEntry);
        Log.Info($"{Title} {Version}, {RuntimeInformation.OSDescription}, {RuntimeInformation.OSArchitecture}, .NET {Environment.Version}");
        if (wasCutOff)
            Log.Warning("The last game did not end by itself, or still runs. If nothing above says why, the system stopped it.");
        LastWords.Keep(Log.File);
        TerminalWriter.Install();
        AppDomain.CurrentDomain.UnhandledException += (_, end) => ReportFailure($"{Title} had to stop.", end.ExceptionObject as Exception);
    }

    /// <summary>Otherwise the next game would think that this one was cut off.</summary>
    private static void EndLog() => Log.File?.Write(new LogEntry(LogLevel.Info, LastEntry, null));

    /// <summary>A window of a given size is an exception, and is not remembered.</summary>
    private WindowDisplay OpenWindow(CommandLine line, Size size)
    {
        WindowDisplay.Introduce(Title, Version, Id);
        var placeFile = line.Has("--size") ? null : Path.Combine(DataFolder(line), "window.json");
        return new WindowDisplay(Title, size, placeFile, Icon);
    }

    /// <summary>Says why the program ends, and to a player where the details are.</summary>
    private void ReportFailure(string text, Exception? exception = null)
    {
        Log.WriteOut(new LogEntry(LogLevel.Error, text, exception));
        if (Log.File is not { } log)
            return;
        EndLog();
        var hint = $"The details are in the log: {log.Path}";
        Console.Error.WriteLine(hint);
        WindowDisplay.ShowFailure(Title, $"{text.Replace(". ", ".\n")}\n\n{hint}");
    }
}
