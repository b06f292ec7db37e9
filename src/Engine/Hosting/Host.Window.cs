using System.Diagnostics;

namespace Hubbub.Engine.Hosting;

// What the window does to the game, and the loop behind it.
public sealed partial class Host
{
    private bool _isLeft;

    /// <summary>Frames a second at most; below 1 as many as the screen shows.</summary>
    public int TargetFrameRate { get; set; } = -1;

    /// <summary>Steps in real time, as often as the screen shows pictures, until the game quits.</summary>
    public void Run()
    {
        RunsInRealTime = true;
        var last = Stopwatch.GetTimestamp();
        while (!IsQuitting)
        {
            var now = Stopwatch.GetTimestamp();
            Step((float)Stopwatch.GetElapsedTime(last, now).TotalSeconds);
            last = now;

            // Showing a picture waits for the screen; a frame with nothing new has to wait by itself.
            var rate = TargetFrameRate > 0 ? Math.Min(TargetFrameRate, Display.RefreshRate) : Display.RefreshRate;
            var left = 1000.0 / rate - Stopwatch.GetElapsedTime(now).TotalMilliseconds;
            if (left > 1)
                Thread.Sleep((int)left);
        }
    }

    private void FollowWindow()
    {
        if (Display.IsCloseRequested)
            Quit();
        Audio.IsSilent = Display.Size.IsEmpty; // minimised
        if ((Audio.IsSilent || !Input.HasFocus) == _isLeft)
            return;
        _isLeft = !_isLeft;
        Objects.Broadcast(component => component.OnApplicationPause(_isLeft));
    }
}
