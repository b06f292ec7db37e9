namespace Hubbub.Engine.Rendering;

/// <summary>How much work goes into a picture of the world.</summary>
/// <param name="Name">For the log.</param>
/// <param name="Cost">How long it takes a processor, compared with the best. A full town was measured.</param>
/// <param name="HasSoftShadows">Their edges take four looks into the shadow map instead of one, and the map is finer.</param>
/// <param name="Samples">Shades of a pixel on the edge of a surface. With one, edges are smoothed afterwards.</param>
/// <param name="Scale">Its share of the window's resolution; the interface always has all of it.</param>
internal readonly record struct PictureQuality(string Name, double Cost, bool HasSoftShadows, int Samples, float Scale = 1)
{
    /// <summary>Each takes less time than the one before, and looks a little plainer.</summary>
    public static readonly PictureQuality[] Steps =
    [
        new("the best pictures", Cost: 1, HasSoftShadows: true, Samples: 4),
        new("harder edges of shadows", Cost: 0.66, HasSoftShadows: false, Samples: 4),
        new("edges smoothed afterwards", Cost: 0.46, HasSoftShadows: false, Samples: 1),
        new("three quarters of the resolution", Cost: 0.36, HasSoftShadows: false, Samples: 1, Scale: 0.75f),
        new("three fifths of the resolution", Cost: 0.3, HasSoftShadows: false, Samples: 1, Scale: 0.6f),
    ];

    /// <summary>Where a machine without a graphics card begins. The others begin with the best.</summary>
    public const int FirstWithoutCard = 2;

    public static PictureQuality Best => Steps[0];

    public Size In(Size window) =>
        Scale == 1 ? window : new Size((int)MathF.Ceiling(window.Width * Scale), (int)MathF.Ceiling(window.Height * Scale));
}
