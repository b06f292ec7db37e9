using System.Globalization;
using Hubbub.Engine.Assets;

namespace Hubbub.Game.Voxel;

/// <summary>
/// The picture of an atlas, painted from text: most blocks are one flat colour, and the rest are small drawings.
/// <code>
/// tiles 8 4                  columns and rows
/// ink w #FFFDF6              a letter for drawings; a dot is clear
/// 0 0 #8CCB5A  grass         column and row from the lower left, as the tile table counts, then a colour
/// 1 0          window        without one, a drawing follows: eight rows of eight letters
/// wwwwwwww
/// </code>
/// </summary>
public sealed class AtlasPicture
{
    /// <summary>Where the pictures are.</summary>
    public const string Folder = "Blocks/";

    /// <summary>The sides of a tile in pixels.</summary>
    public const int Tile = 8;

    private AtlasPicture(int columns, int rows)
    {
        (Columns, Rows) = (columns, rows);
        Pixels = new Color[columns * rows * Tile * Tile];
    }

    public int Columns { get; }
    public int Rows { get; }
    public int Width => Columns * Tile;
    public int Height => Rows * Tile;

    /// <summary>Row by row from below.</summary>
    public Color[] Pixels { get; }

    /// <exception cref="FormatException">A line says nothing; the message names it.</exception>
    public static AtlasPicture Read(string text)
    {
        var lines = text.Split('\n');
        var inks = new Dictionary<char, Color> { ['.'] = Color.Clear };
        AtlasPicture? picture = null;
        for (var i = 0; i < lines.Length; i++)
        {
            var words = lines[i].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            if (words is [] or ["#", ..])
                continue;
            try
            {
                if (words is ["tiles", var columns, var rows])
                    picture = new AtlasPicture(Number(columns), Number(rows));
                else if (words is ["ink", [var letter], var color])
                    inks[letter] = Color.Parse(color);
                else if (picture == null)
                    throw new FormatException("The first line must say how many tiles there are.");
                else if (words is [var x, var y, ['#', ..] flat, ..])
                    picture.Paint(Number(x), Number(y), (_, _) => Color.Parse(flat));
                else
                {
                    var drawing = lines.AsSpan(i + 1, Tile).ToArray();
                    picture.Paint(Number(words[0]), Number(words[1]), (px, py) => inks[drawing[Tile - 1 - py].Trim()[px]]);
                    i += Tile;
                }
            }
            catch (Exception error) when (error is FormatException or ArgumentException or IndexOutOfRangeException or KeyNotFoundException)
            {
                throw new FormatException($"Line {i + 1}: {error.Message}", error);
            }
        }
        return picture ?? throw new FormatException("The atlas is empty.");
    }

    /// <summary>For the check of all content.</summary>
    internal static void Check(string path, ContentErrors errors)
    {
        try
        {
            Read(Host.Current.Content.ReadText(path)!);
        }
        catch (FormatException exception)
        {
            errors.Add(path, 1, exception.Message);
        }
    }

    private void Paint(int column, int row, Func<int, int, Color> color)
    {
        if ((uint)column >= (uint)Columns || (uint)row >= (uint)Rows)
            throw new FormatException($"There is no tile {column} {row}.");
        for (var y = 0; y < Tile; y++)
        for (var x = 0; x < Tile; x++)
            Pixels[(row * Tile + y) * Width + column * Tile + x] = color(x, y);
    }

    private static int Number(string word) => int.Parse(word, NumberStyles.None, CultureInfo.InvariantCulture);
}
