/*
 * Sample components that put widgets into states which are awkward to reach by hand. Each takes
 * its widgets from public fields and fills them in OnStart; only the colour draw then waits for a
 * call to Draw. The picture sample also runs two local servers, which live from its construction
 * until OnDestroy.
 */
using System.Net;
using System.Net.Sockets;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Testing;
using SkiaSharp;

namespace Hubbub.Workshop;

/// <summary>Draws a colour by lot.</summary>
public sealed class ColorDrawSample : Component
{
    /// <summary>
    /// These names are also keys into the theme's colours, and their indices are what the spinner
    /// deals in.
    /// </summary>
    private static readonly string[] Colors = ["sun", "coral", "leaf", "epic", "unique", "cream"];

    public HorizontalSpinner spinner = null!;

    protected override void OnStart() =>
        spinner.Init(Colors.Length, (color, cell) => cell.GetComponentsInChildren<Panel>()[^1].Color = ColorOf(color));

    public void Draw()
    {
        // The result is fixed before the wheel turns, from 0 to 5; the toast only reports it.
        var color = Host.Current.Random.Next(Colors.Length);
        spinner.Spin(color, () => GameManager.Get().ShowToast(Colors[color]));
    }

    private static Color ColorOf(int color) => Engine.Hosting.Host.Current.Templates.Theme.Colors[Colors[color]];
}

/// <summary>Counts down from far away, from nearby, and from a moment that has passed.</summary>
public sealed class TimesSample : Component
{
    public TextTimeLeft[] times = [];

    protected override void OnStart()
    {
        // 4000.9 seconds is 1 h 6 min 40.9 s, and -1 is already over. A fourth entry in times
        // would run past this array.
        double[] seconds = [4000.9, 59.9, -1];
        for (var i = 0; i < times.Length; i++)
            times[i].targetTimeAt = WorldClient.Get().serverTime + seconds[i];
    }
}

/// <summary>Pictures by address: one that is there, one that never comes, one that is missing, and none at all.</summary>
public sealed class PicturesSample : Component
{
    public Image[] pictures = [];

    private readonly TestWebServer _server = new();
    /// <summary>
    /// Port 0 lets the system pick a free one. Nothing here accepts a connection, so a request to
    /// it gets no answer.
    /// </summary>
    private readonly TcpListener _silent = new(IPAddress.Loopback, 0);

    protected override void OnStart()
    {
        // Must come before the addresses are built, as the chosen port is known only once it
        // listens.
        _silent.Start();
        _server.Files["sunset.png"] = Paint();
        string[] addresses =
        [
            _server.Address + "sunset.png",
            $"http://localhost:{((IPEndPoint)_silent.LocalEndpoint).Port}/",
            _server.Address + "missing.png",
            "",
        ];
        for (var i = 0; i < pictures.Length; i++)
            pictures[i].LoadImage(addresses[i], square: true, loadingSprite: Icon("clock"), failSprite: Icon("person"));
    }

    protected override void OnDestroy()
    {
        _server.Dispose();
        _silent.Dispose();
    }

    private static Engine.Rendering.Sprite? Icon(string name) => Engine.Hosting.Host.Current.Sprites.Find("Icons/" + name);

    private static byte[] Paint()
    {
        using var surface = SKSurface.Create(new SKImageInfo(300, 200));
        using var paint = new SKPaint { IsAntialias = true, Color = SKColor.Parse("#FFC53A") };
        surface.Canvas.Clear(SKColor.Parse("#F4694C"));
        surface.Canvas.DrawCircle(150, 150, 70, paint);
        paint.Color = SKColor.Parse("#22A39F");
        // Drawn last, it covers the circle below y = 150, its centre, so a half disc from y = 80
        // remains.
        surface.Canvas.DrawRect(0, 150, 300, 50, paint);
        using var picture = surface.Snapshot();
        return picture.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }
}
