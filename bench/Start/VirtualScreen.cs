using System.Diagnostics;

namespace Hubbub.Bench;

/// <summary>An X server without a monitor. Its pixels lie in a file, so one can see when any program has shown something.</summary>
internal sealed class VirtualScreen : IDisposable
{
    private const int Width = 1280,
        Height = 720;

    private readonly Process _server;
    private readonly FileStream _pixels;

    public VirtualScreen(string folder)
    {
        string[] words = ["-displayfd", "1", "-screen", "0", $"{Width}x{Height}x24", "-fbdir", folder, "-noreset"];
        _server = Process.Start(new ProcessStartInfo("Xvfb", words) { RedirectStandardOutput = true })!;
        Name = ":" + _server.StandardOutput.ReadLine();
        _pixels = File.Open(Path.Combine(folder, "Xvfb_screen0"), FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
    }

    public string Name { get; }

    /// <summary>A pixel where the start screen has its square, and no interface, is not black.</summary>
    public bool ShowsSomething
    {
        get
        {
            Span<byte> pixel = stackalloc byte[3];
            RandomAccess.Read(_pixels.SafeFileHandle, pixel, _pixels.Length - (Height - 600) * Width * 4 + 900 * 4);
            return pixel.ContainsAnyExcept((byte)0);
        }
    }

    public void Dispose()
    {
        _pixels.Dispose();
        StartTopic.End(_server);
        _server.Dispose();
    }
}
