using System.Reflection;
using System.Runtime.InteropServices;
using Hubbub.Engine.Assets;
using Hubbub.Engine.Audio;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using SkiaSharp;

namespace Hubbub.Engine.Hosting;

/// <summary>
/// Starts a program that is built on the engine: in a window, as a picture without one, or as a check of its content. It ends with 0
/// when all went well, with 1 when something is wrong with the machine or the content, and with 2 when the command line is.
/// </summary>
public sealed partial class Launcher
{
    private const float FrameTime = 1 / 60f;

    private static readonly CommandOption[] Options =
    [
        new("--scene", "NAME", "begins with this scene"),
        new("--size", "WIDTHxHEIGHT", "the window's or the picture's size for once, such as 1280x720") { IsForPlayers = true },
        new("--picture", "FILE", "draws without a window into a PNG file and ends"),
        new("--after", "SECONDS", "of game time until the picture is taken, 1 unless given"),
        new("--data", "FOLDER", "keeps settings, sign-in and log there, for a second player on this machine") { IsForPlayers = true },
        new("--check", null, "loads all content, lists every mistake and ends"),
        new("--version", null, "shows which version this is") { IsForPlayers = true },
        new("--help", null, "shows this") { IsForPlayers = true, ShortName = "-h" },
    ];

    public required string Title { get; init; }
    public required string StartScene { get; init; }
    public string Version { get; init; } = "";

    /// <summary>The window's icon, as a PNG file.</summary>
    public byte[]? Icon { get; init; }

    /// <summary>Assemblies whose components templates may name.</summary>
    public IReadOnlyList<Assembly> ComponentAssemblies { get; init; } = [];

    /// <summary>What the program understands besides.</summary>
    public IReadOnlyList<CommandOption> OwnOptions { get; init; } = [];

    /// <summary>Makes a new host ready for its first scene.</summary>
    public Action<Host, CommandLine> Prepare { get; init; } = (_, _) => { };

    /// <summary>The part of <see cref="Prepare"/> that reads content. A worker does it once for nothing while the window opens.</summary>
    public Action<Host>? ReadContent { get; init; }

    /// <summary>
    /// For a program that leads its host somewhere by itself: makes it, in place of <see cref="Prepare"/> and the first scene.
    /// </summary>
    public Func<HostOptions, CommandLine, Host>? Start { get; init; }

    /// <summary>With it, a saved file shows in the running window; it gets each object that was made anew, and empty, for that.</summary>
    public Action<GameObject>? Remade { get; init; }

    /// <summary>F12 then shows what is under the pointer, and what a frame does.</summary>
    public bool IsForDevelopers { get; init; }

    public int Run(string[] words)
    {
        // Only somebody at a command prompt gives options, and there the answers belong.
        if (words.Length > 0)
            CommandPrompt.Join();
        try
        {
            CommandOption[] options = [.. OwnOptions, .. Options];
            var line = new CommandLine(options, words);
            if (line.Has("--help"))
                Console.WriteLine($"{Title}\n{CommandLine.Help(options)}");
            else if (line.Has("--version"))
                Console.WriteLine($"{Title} {Version}");
            else if (line.Has("--check"))
                return Check(line);
            else if (line["--picture"] is { } file)
                TakePicture(line, file);
            else
                Play(line);
            return 0;
        }
        catch (CommandLineException exception)
        {
            Console.Error.WriteLine(exception.Message);
            EndLog();
            return 2;
        }
        catch (Exception exception) when (exception is DisplayUnavailableException or IOException or UnauthorizedAccessException)
        {
            ReportFailure(exception.Message);
            return 1;
        }
        catch (Exception exception) when (OperatingSystem.IsLinux() && exception.GetBaseException() is DllNotFoundException missing)
        {
            ReportFailure(
                $"A library is missing, most likely fontconfig{SystemPackages.Hint("libfontconfig1")}. ({missing.Message.Trim()})"
            );
            return 1;
        }
        catch (Exception exception)
        {
            ReportFailure($"{Title} had to stop.", exception);
            return 1;
        }
    }

    private void Play(CommandLine line)
    {
        CheckGivenFolder(line);
        HeadStart.Begin(DataFolder(line), ComponentAssemblies);
        if (ReadContent != null)
            _ = Task.Run(WorkAhead);
        BeginLog(line);
        using var host = Open(line, size => new HostOptions
        {
            Display = OpenWindow(line, size),
            AudioDevice = new SdlAudioDevice(),
            Desktop = new SdlDesktop(),
            DataFolder = DataFolder(line),
        });
        Log.Info($"Graphics: {host.Renderer.Device?.Driver}; system language: {Device.Language}");
        if (IsForDevelopers)
            DeveloperView.AddTo(host);
        using var live = Remade == null ? null : new LiveContent(host, Remade);
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
        using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, End);
        host.Run();
        Log.Info(LastEntry);

        // Ctrl+C in the terminal, or closing it, closes the game like its window does: what was not saved yet is saved.
        void End(PosixSignalContext signal)
        {
            signal.Cancel = true;
            host.Dispatcher.Post(host.Quit);
            if (OperatingSystem.IsWindows() && signal.Signal != PosixSignal.SIGINT)
                Thread.Sleep(Timeout.Infinite); // Windows ends the process as soon as this returns
        }
    }

    /// <summary>
    /// Most of what the first scene takes is .NET doing things for the first time. So the same is done beforehand on a host that nobody
    /// sees. A failure comes again on the game's own host, which reports it.
    /// </summary>
    private void WorkAhead()
    {
        using var host = new Host(Complete(new HostOptions { LogSink = static _ => { } }));
        using var _ = host.Enter();
        ReadContent!(host);
        host.Templates.WorkOutScene(StartScene);
    }

    private void TakePicture(CommandLine line, string file)
    {
        var seconds = line.Seconds("--after", 1);
        using var host = Open(line, size => new HostOptions { Display = new OffscreenDisplay(size) });
        for (var passed = 0f; passed < seconds; passed += FrameTime)
            host.Step(FrameTime);
        host.Step(0);
        using var picture = host.Renderer.CapturePicture();
        using var png = picture.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(file, png.ToArray());
    }

    private int Check(CommandLine line)
    {
        using var host = new Host(Complete(new HostOptions()));
        Prepare(host, line);
        var result = host.Content.Checks.Run();
        foreach (var error in result.Errors)
            Console.WriteLine(error);
        Console.WriteLine($"{result.FileCount} files, {result.Errors.Count} mistakes");
        return result.Errors.Count == 0 ? 0 : 1;
    }

    /// <summary>Makes a host that shows what the command line names. Wrong names are noticed before a window opens.</summary>
    private Host Open(CommandLine line, Func<Size, HostOptions> options)
    {
        var scene = line.Choice("--scene", ListScenes()) ?? line.Scene ?? StartScene;
        var complete = Complete(options(line.Size("--size", new Size(1280, 720))));
        if (Start != null)
            return Start(complete, line);

        var host = new Host(complete);
        Prepare(host, line);
        host.Scenes.Load(scene);
        return host;
    }

    /// <summary>Looks at the files when the first name is wanted, which it seldom is.</summary>
    private static IEnumerable<string> ListScenes()
    {
        foreach (var path in new ContentLibrary(ContentFolders).List("Scenes/", ".xml"))
            yield return Path.GetFileNameWithoutExtension(path);
    }

    private HostOptions Complete(HostOptions options) =>
        options with
        {
            ContentRoots = ContentFolders,
            ComponentAssemblies = ComponentAssemblies,
        };

    private static IReadOnlyList<string> ContentFolders =>
        ContentLibrary.FoldersAbove(AppContext.BaseDirectory) is { Count: > 0 } folders
            ? folders
            : throw new DirectoryNotFoundException(
                $"The folder 'content' is missing. It belongs beside the program, in {AppContext.BaseDirectory}"
            );
}
