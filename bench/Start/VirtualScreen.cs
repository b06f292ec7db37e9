using System.Diagnostics;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Maths;

namespace Hubbub.Bench;

/// <summary>An X server without a monitor. Its pixels lie in a file, so one can see when any program has shown something.</summary>
internal sealed class VirtualScreen : IDisposable
{
    private readonly Process _server;
    private readonly FileStream _pixels;
    private readonly Size _size;

    public VirtualScreen(string folder)
        : this(folder, new Size(1280, 720)) { }

    public VirtualScreen(string folder, Size size)
    {
        _size = size;
        string[] words = ["-displayfd", "1", "-screen", "0", $"{size.Width}x{size.Height}x24", "-fbdir", folder, "-noreset"];
        _server = Process.Start(new ProcessStartInfo("Xvfb", words) { RedirectStandardOutput = true })!;
        Name = ":" + _server.StandardOutput.ReadLine();
        _pixels = File.Open(Path.Combine(folder, "Xvfb_screen0"), FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
    }

    public string Name { get; }

    /// <summary>
    /// A pixel where the start screen has its square, and no interface, is neither black nor that of the cover before it.
    /// </summary>
    public bool ShowsSomething
    {
        get
        {
            Span<byte> pixel = stackalloc byte[3];
            RandomAccess.Read(_pixels.SafeFileHandle, pixel, _pixels.Length - (_size.Height - 600) * _size.Width * 4 + 900 * 4);
            var cover = WindowDisplay.CoverColor;
            return pixel.ContainsAnyExcept((byte)0) && !pixel.SequenceEqual([cover.Blue, cover.Green, cover.Red]);
        }
    }

    public void Dispose()
    {
        _pixels.Dispose();
        StartTopic.End(_server);
        _server.Dispose();
    }
}
