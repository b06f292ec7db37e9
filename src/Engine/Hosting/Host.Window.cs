using System.Diagnostics;

namespace Hubbub.Engine.Hosting;

// What the window does to the game, and the loop behind it.
public sealed partial class Host
{
    private bool _hasFocus = true,
        _isMinimised;

    /// <summary>Steps in real time, as often as the screen shows pictures, until the game quits.</summary>
    public void Run()
    {
        var last = Stopwatch.GetTimestamp();
        while (!IsQuitting)
        {
            var now = Stopwatch.GetTimestamp();
            Step((float)Stopwatch.GetElapsedTime(last, now).TotalSeconds);
            last = now;

            // Showing a picture waits for the screen; a frame with nothing new has to wait by itself.
            var left = 1000 / Display.RefreshRate - Stopwatch.GetElapsedTime(now).TotalMilliseconds;
            if (left > 1)
                Thread.Sleep((int)left);
        }
    }

    private void FollowWindow()
    {
        if (Display.IsCloseRequested)
            Quit();
        if (Input.HasFocus != _hasFocus)
        {
            _hasFocus = Input.HasFocus;
            Objects.Broadcast(component => component.OnApplicationFocus(_hasFocus));
        }
        if (Display.Size.IsEmpty != _isMinimised)
        {
            _isMinimised = !_isMinimised;
            Objects.Broadcast(component => component.OnApplicationPause(_isMinimised));
        }
    }
}
