using System.Globalization;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

// The small values that scripts and the game hand to each other.

/// <summary>Channels from 0 to 255. Others are kept as they are, and only their lowest eight bits show.</summary>
public sealed class ScriptColor(int r, int g, int b, int a)
{
    public int r = r,
        g = g,
        b = b,
        a = a;

    [MoonSharpHidden]
    public static ScriptColor New(int r, int g, int b, int a = 255) => new(r, g, b, a);

    /// <summary>Reads a colour as pages have it: the number 0xAARRGGBB with a sign. White when it is none.</summary>
    [MoonSharpHidden]
    public static ScriptColor ToScriptColor(string text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var argb)
            ? From(Color.FromArgb((uint)argb))
            : new(255, 255, 255, 255);

    [MoonSharpHidden]
    public static ScriptColor From(Color color) => new(Channel(color.R), Channel(color.G), Channel(color.B), Channel(color.A));

    [MoonSharpHidden]
    public Color ToColor() => new((byte)r / 255f, (byte)g / 255f, (byte)b / 255f, (byte)a / 255f);

    private static int Channel(float value) => (int)MathF.Round(Math.Clamp(value, 0, 1) * 255);
}

/// <summary>A place, or a size.</summary>
public sealed class ScriptPoint(float x, float y)
{
    public float x = x,
        y = y;

    [MoonSharpHidden]
    public static ScriptPoint New(float x, float y) => new(x, y);

    [MoonSharpHidden]
    public static ScriptPoint From(Vector2 value) => new(value.X, value.Y);

    [MoonSharpHidden]
    public Vector2 ToVector() => new(x, y);
}

/// <summary>A place with y down, and a size.</summary>
public sealed class ScriptRect(float x, float y, float width, float height)
{
    public float x = x,
        y = y,
        width = width,
        height = height;

    [MoonSharpHidden]
    public static ScriptRect New(float x, float y, float width, float height) => new(x, y, width, height);
}

/// <summary>A mark that scripts can hand around.</summary>
public sealed class ScriptTop;

/// <summary>What a field would offer; no game has one.</summary>
public sealed class ScriptField;
