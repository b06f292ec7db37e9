namespace Hubbub.Game.Data;

/// <summary>
/// The values of an element. A child that is missing or empty gives the fallback, an attribute only when it is missing. A text that is
/// not what it should be throws a <see cref="FormatException"/> or an <see cref="OverflowException"/>, except for enumerations.
/// </summary>
public static partial class SmartXmlNodeExtensions
{
    public static int GetChildInt(this TXMLElement e, string key, int fallback = 0, bool ignoreFormatException = false) =>
        Parse(e.FilledText(key), DataNumbers.Int, fallback, ignoreFormatException);

    public static long GetChildLong(this TXMLElement e, string key, long fallback = 0) =>
        Parse(e.FilledText(key), DataNumbers.Long, fallback);

    public static float GetChildFloat(this TXMLElement e, string key, float fallback = 0, bool ignoreFormatException = false) =>
        Parse(e.FilledText(key), DataNumbers.Float, fallback, ignoreFormatException);

    public static bool GetChildBoolean(this TXMLElement e, string key, bool fallback = false) =>
        Parse(e.FilledText(key), bool.Parse, fallback);

    /// <summary>Red, green, blue and alpha from 0 to 255; white without a fallback.</summary>
    public static Color GetChildColor(this TXMLElement e, string key, Color? fallback = null) =>
        e.FilledText(key) is { } text ? Utility.ColorFrom(string.Join(',', DataNumbers.Parts(text, 4))) : fallback ?? Color.White;

    public static Vector2 GetChildVector2(this TXMLElement e, string key, float x = 0, float y = 0) =>
        e.FilledText(key) is { } text ? new Vector2(DataNumbers.Floats(text, 2)) : new Vector2(x, y);

    public static Vector3 GetChildVector3(this TXMLElement e, string key, float x = 0, float y = 0, float z = 0) =>
        e.GetChildVector3(key, null) ?? new Vector3(x, y, z);

    public static Vector3? GetChildVector3(this TXMLElement e, string key, Vector3? fallback) =>
        e.FilledText(key) is { } text ? new Vector3(DataNumbers.Floats(text, 3)) : fallback;

    public static Vector4 GetChildVector4(this TXMLElement e, string key, float x = 0, float y = 0, float z = 0, float w = 0) =>
        e.FilledText(key) is { } text ? new Vector4(DataNumbers.Floats(text, 4)) : new Vector4(x, y, z, w);

    /// <summary>The member of that name or number; the fallback for any other text.</summary>
    public static object GetChildEnum(this TXMLElement e, string key, Type type, object fallback)
    {
        if (Enum.TryParse(type, e.GetChildText(key), ignoreCase: true, out var member))
            return member;
        e.GetChild(key)?.IsUnderstood = false;
        return fallback;
    }

    public static T GetChildEnum<T>(this TXMLElement e, string key, T fallback)
        where T : struct, Enum => (T)e.GetChildEnum(key, typeof(T), fallback);

    /// <summary>The asset at the path that the child gives.</summary>
    public static LazyLoad<T> GetChildAsset<T>(this TXMLElement e, string key)
        where T : class => e.FilledText(key) is { } path ? new LazyLoad<T>(path) : LazyLoad<T>.None;

    /// <summary>The child's text, split at every comma.</summary>
    public static string[] GetChildList(this TXMLElement e, string key) => e.GetChildText(key)?.Split(',') ?? [];

    /// <summary>What is made of each child of that name, in the order of the file.</summary>
    public static T[] ReadChildren<T>(this TXMLElement e, string key, Func<TXMLElement, T> read) => [.. e.GetChildren(key).Select(read)];

    public static T GetAttributeEnum<T>(this TXMLElement e, string key, T fallback)
        where T : struct, Enum
    {
        if (Enum.TryParse<T>(e.GetAttributeText(key), ignoreCase: true, out var member))
            return member;
        e.FindAttribute(key)?.IsUnderstood = false;
        return fallback;
    }

    public static int GetAttributeInt(this TXMLElement e, string key, int fallback = 0, bool ignoreFormatException = false) =>
        Parse(e.GetAttributeText(key), DataNumbers.Int, fallback, ignoreFormatException);

    public static long GetAttributeLong(this TXMLElement e, string key, long fallback = 0) =>
        Parse(e.GetAttributeText(key), DataNumbers.Long, fallback);

    public static float GetAttributeFloat(this TXMLElement e, string key, float fallback = 0, bool ignoreFormatException = false) =>
        Parse(e.GetAttributeText(key), DataNumbers.Float, fallback, ignoreFormatException);

    public static double GetAttributeDouble(this TXMLElement e, string key, double fallback = 0) =>
        Parse(e.GetAttributeText(key), DataNumbers.Double, fallback);

    public static bool GetAttributeBoolean(this TXMLElement e, string key, bool fallback = false) =>
        Parse(e.GetAttributeText(key), bool.Parse, fallback);

    private static string? FilledText(this TXMLElement e, string key) => NoneIfEmpty(e.GetChildText(key));

    private static string? NoneIfEmpty(string? text) => text == "" ? null : text;

    private static T Parse<T>(string? text, Func<string, T> parse, T fallback, bool ignoreFormatException = false)
    {
        try
        {
            return text == null ? fallback : parse(text);
        }
        catch (FormatException) when (ignoreFormatException)
        {
            return fallback;
        }
    }
}
