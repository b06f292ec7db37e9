using System.Diagnostics;
using Hubbub.Engine.Rendering.Graphics;

namespace Hubbub.Engine.Rendering;

/// <summary>
/// Draws as well as the machine can do it in time, and remembers for the next start how well that was. In virtual time all pictures are the
/// best.
/// </summary>
internal sealed class MachinePace
{
    private const string Remembered = "PictureStep";

    /// <summary>A screen that shows fewer pictures a second makes drawing wait, however quick it is.</summary>
    private const float SlowScreen = 40;

    private readonly Host _host;
    private readonly GraphicsDevice _device;
    private readonly PictureBudget _budget;
    private bool _hasBegun;

    public MachinePace(Host host, GraphicsDevice device)
    {
        (_host, _device) = (host, device);
        var known = host.Preferences.GetText(Remembered).Split(' ', 2);
        var isSame = known.Length == 2 && known[1] == device.Driver;
        if (!isSame || !int.TryParse(known[0], out var step))
            step = device.HasNoCard ? PictureQuality.FirstWithoutCard : 0;
        _budget = new PictureBudget(Array.ConvertAll(PictureQuality.Steps, static quality => quality.Cost), step);
        host.Scenes.Replacing += TryBetter;
    }

    public PictureQuality Quality => _host.RunsInRealTime ? PictureQuality.Steps[_budget.Step] : PictureQuality.Best;

    /// <summary>Shows a picture and learns from the time that it took.</summary>
    /// <param name="drawingStart">A timestamp of the stopwatch.</param>
    /// <param name="changed">The part of the world's picture that was drawn.</param>
    public void Present(long drawingStart, in Region changed)
    {
        if (!_host.RunsInRealTime)
        {
            _host.Display.Present();
            return;
        }
        if (!_hasBegun)
            Tell(LogLevel.Info, $"Pictures: {Quality.Name}");
        _hasBegun = true;
        var waits = _budget.Step > 0 || _host.Display.RefreshRate < SlowScreen;
        if (waits) // showing it may take until the screen is ready, which says nothing of the machine
            _device.Gl.Finish();
        var drawn = Stopwatch.GetElapsedTime(drawingStart);
        _host.Display.Present();
        if (_budget.Add((waits ? drawn : Stopwatch.GetElapsedTime(drawingStart)).TotalMilliseconds, changed == Region.Whole))
            Choose(LogLevel.Warning);
    }

    private void TryBetter()
    {
        if (_budget.TryBetter())
            Choose(LogLevel.Info);
    }

    private void Choose(LogLevel level)
    {
        _host.Preferences.Set(Remembered, $"{_budget.Step} {_device.Driver}");
        Tell(level, $"A picture took {_budget.Median:0} ms with {_device.Driver}. From now on: {Quality.Name}.");
    }

    private void Tell(LogLevel level, string text) => _host.Log.Write(new LogEntry(level, text, null));
}
