/*
 * Drives a real window from outside through command-line tools. Post turns an input event into one
 * xdotool call and waits for it to end, so events arrive in the order of the calls. Look has
 * import write the window to its output as a PNG and decodes that. Positions come in as the engine
 * has them, counted from the bottom, and are turned over for the screen. Touch events are refused,
 * and a failed xdotool action or a picture that cannot be decoded raises an IOException.
 */
using System.Diagnostics;
using System.Globalization;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Input;
using SkiaSharp;

namespace Hubbub.SlowPlay;

/// <summary>
/// A window on an X11 screen, with that screen's own keyboard and mouse: xdotool moves them and ImageMagick's import looks.
/// </summary>
internal sealed class Desk(WindowDisplay window)
{
    /// <summary>Milliseconds; a window takes a second press sooner than this for an echo of the first.</summary>
    private const int BetweenPresses = 40;

    /// <summary>Where it stands is up to the window manager, so points and pictures are those of the window.</summary>
    private readonly Lazy<string> _id = new(static () =>
        Read("xdotool", "search", "--onlyvisible", "--pid", $"{Environment.ProcessId}").Split('\n')[0]
    );

    public void Post(InputEvent done)
    {
        switch (done.Kind)
        {
            case InputKind.KeyDown:
                Run("keydown", NameOf(done.Key));
                break;
            case InputKind.KeyUp:
                Run("keyup", NameOf(done.Key));
                break;
            case InputKind.Text:
                Run("type", "--", done.Text!);
                break;
            case InputKind.MouseMove:
                // The engine's y counts from the bottom: 620 in a window 720 high is 100 from the
                // top.
                Run("mousemove", "--window", _id.Value, Number(done.Position.X), Number(window.Size.Height - done.Position.Y));
                break;
            case InputKind.MouseShift:
                // The two dashes end the options, so a negative distance is not taken for one.
                Run("mousemove_relative", "--", Number(done.Position.X), Number(-done.Position.Y));
                break;
            case InputKind.MouseDown:
                Thread.Sleep(BetweenPresses);
                Run("mousedown", NumberOf(done.Button));
                break;
            case InputKind.MouseUp:
                Run("mouseup", NumberOf(done.Button));
                break;
            case InputKind.Wheel:
                // To X a wheel notch is a click, of button 4 for up and 5 for down, so -3 becomes
                // three clicks of button 5.
                Run("click", "--repeat", Number(Math.Abs(done.Position.Y)), done.Position.Y > 0 ? "4" : "5");
                break;
            default:
                throw new CommandLineException("Fingers work only without --window.");
        }
    }

    public SKImage Look()
    {
        using var import = Start("import", "-window", _id.Value, "png:-");
        // The whole output is read before the wait; the other way round, import could block on a
        // full pipe and never end.
        using var png = SKData.Create(import.StandardOutput.BaseStream);
        import.WaitForExit();
        return SKImage.FromEncodedData(png) ?? throw new IOException("The window has no picture.");
    }

    private static string Read(string program, params string[] words)
    {
        using var tool = Start(program, words);
        return tool.StandardOutput.ReadToEnd().Trim();
    }

    private static void Run(params string[] words)
    {
        using var tool = Start("xdotool", words);
        tool.WaitForExit();
        if (tool.ExitCode != 0)
            throw new IOException($"xdotool {string.Join(' ', words)} failed.");
    }

    private static Process Start(string program, params string[] words) =>
        Process.Start(new ProcessStartInfo(program, words) { RedirectStandardOutput = true })!;

    private static string Number(float pixels) => MathF.Round(pixels).ToString(CultureInfo.InvariantCulture);

    private static string NumberOf(MouseButton button) => button == MouseButton.Right ? "3" : "1";

    /// <summary>
    /// Gives the name that X has for a key. Letters are made small and digits lose their prefix, so
    /// Digit1 becomes 1. A key without a line here goes by its enum name, which must then be X's
    /// name too.
    /// </summary>
    private static string NameOf(Key key) =>
        key switch
        {
            >= Key.A and <= Key.Z => key.ToString().ToLowerInvariant(),
            >= Key.Digit0 and <= Key.Digit9 => key.ToString()["Digit".Length..],
            Key.Backspace => "BackSpace",
            Key.Space => "space",
            Key.PageUp => "Prior",
            Key.PageDown => "Next",
            Key.LeftShift => "Shift_L",
            Key.RightShift => "Shift_R",
            Key.LeftControl => "Control_L",
            Key.RightControl => "Control_R",
            Key.LeftAlt => "Alt_L",
            Key.RightAlt => "Alt_R",
            Key.Minus => "minus",
            Key.Equals => "equal",
            Key.Comma => "comma",
            Key.Period => "period",
            Key.Slash => "slash",
            _ => key.ToString(),
        };
}
