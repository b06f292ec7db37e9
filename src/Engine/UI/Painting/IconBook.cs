/*
 * Turns a text file of drawing instructions into Skia paths, grouped by icon name and kept in
 * memory. The first use of Find or Names loads the file through Load, which logs what Read
 * reports. The constructor also registers the same reader as a check on the folder's .txt files,
 * so a check and a load judge a line alike. The book owns the paths, and Dispose frees them.
 */
using System.Globalization;
using Hubbub.Engine.Assets;
using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>The icons of the house, read from one text file: solid shapes in three tones on a grid of 32.</summary>
internal sealed class IconBook : IDisposable
{
    public const float Grid = 32;
    private const string Folder = "Icons/",
        Path = Folder + "Icons.txt";

    private readonly ContentLibrary _content;
    private Dictionary<string, List<Part>>? _icons;

    public IconBook(ContentLibrary content)
    {
        _content = content;
        content.Checks.Add(Folder, ".txt", (path, errors) => Read(path, errors));
    }

    /// <summary>The parts from bottom to top; null when nobody drew such an icon.</summary>
    public IReadOnlyList<Part>? Find(string name) => (_icons ??= Load()).GetValueOrDefault(name);

    public IEnumerable<string> Names => (_icons ??= Load()).Keys;

    private Dictionary<string, List<Part>> Load()
    {
        var errors = new ContentErrors();
        var icons = Read(Path, errors);
        foreach (var error in errors.All)
            Log.Error(error.ToString());
        return icons;
    }

    /// <summary>
    /// An unindented line opens an icon, and the indented lines after it become its parts in the
    /// order of the file. Names ignore case, and a name that comes twice keeps only its last list.
    /// A line that fails is reported and left out, while the icon keeps its other parts.
    /// </summary>
    private Dictionary<string, List<Part>> Read(string path, ContentErrors errors)
    {
        var icons = new Dictionary<string, List<Part>>(StringComparer.OrdinalIgnoreCase);
        var parts = new List<Part>();
        var number = 0;
        foreach (var line in (_content.ReadText(path) ?? "").Split('\n'))
        {
            // Comments and blank lines count too, so that an error names the line an editor shows.
            number++;
            if (line.StartsWith('#') || string.IsNullOrWhiteSpace(line))
                continue;
            if (!char.IsWhiteSpace(line[0]))
                icons[line.Trim()] = parts = [];
            else
                try
                {
                    parts.Add(Read(line.Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)));
                }
                catch (Exception exception) when (exception is FormatException or IndexOutOfRangeException)
                {
                    errors.Add(path, number, $"'{line.Trim()}' is no part of an icon; the file's first lines say how one is written");
                }
        }
        return icons;
    }

    /// <summary>
    /// Word 0 is the tone and word 1 the shape, which decides what the rest means. A missing word
    /// throws IndexOutOfRangeException and a malformed number FormatException; the caller turns
    /// both into an error for that line.
    /// </summary>
    private static Part Read(string[] words)
    {
        using var outline = new SKPathBuilder();
        SKPath path;
        var stroke = 0f;
        switch (words[1])
        {
            case "box":
                outline.AddRoundRect(SKRect.Create(Number(2), Number(3), Number(4), Number(5)), Number(6), Number(6));
                path = outline.Detach();
                // The angle is word 8, and word 7 may be any word: "main box 4 14 24 4 2 turn 45"
                // turns the bar by 45 degrees about the grid's middle at 16, 16.
                if (words.Length > 8)
                    path.Transform(SKMatrix.CreateRotationDegrees(Number(8), Grid / 2, Grid / 2));
                break;
            case "disc":
                outline.AddCircle(Number(2), Number(3), Number(4));
                path = outline.Detach();
                break;
            case "ring":
                outline.AddCircle(Number(2), Number(3), Number(4));
                path = outline.Detach();
                stroke = Number(5);
                break;
            case "line":
                stroke = Number(2);
                path = Parse(3);
                break;
            case "shape":
                path = Parse(2);
                break;
            default:
                throw new FormatException();
        }
        return words[0] switch
        {
            "main" => new Part(path, stroke, Tone.Main, default),
            "accent" => new Part(path, stroke, Tone.Accent, default),
            "cut" => new Part(path, stroke, Tone.Cut, default),
            var own => new Part(path, stroke, Tone.Own, Color.Parse(own)),
        };

        // Invariant, so that 1.5 reads the same on a machine whose language writes a decimal
        // comma.
        float Number(int place) => float.Parse(words[place], CultureInfo.InvariantCulture);
        SKPath Parse(int from) => SKPath.ParseSvgPathData(string.Join(' ', words[from..])) ?? throw new FormatException();
    }

    public void Dispose()
    {
        foreach (var parts in _icons?.Values ?? Enumerable.Empty<List<Part>>())
        foreach (var part in parts)
            part.Path.Dispose();
        _icons = null;
    }

    public enum Tone
    {
        Main,
        Accent,
        Cut,
        Own,
    }

    /// <param name="Stroke">The width of a line; 0 for a filled shape.</param>
    public sealed record Part(SKPath Path, float Stroke, Tone Tone, Color Color);
}
