namespace Hubbub.Game.Core;

/// <summary>Splits many texts into one list, which the caller empties. Every operation says how many pieces it has added.</summary>
public sealed class StringSplitter(int bufferSize)
{
    public List<string> Results { get; } = new(bufferSize);

    /// <param name="options">Anything but none leaves out empty pieces.</param>
    public int Split(string value, char separator, StringSplitOptions options = StringSplitOptions.None) =>
        Add(value, value.AsSpan().Split(separator), options);

    /// <inheritdoc cref="Split(string, char, StringSplitOptions)"/>
    public int Split(string value, string separator, StringSplitOptions options = StringSplitOptions.None) =>
        Add(value, value.AsSpan().Split(separator), options);

    /// <summary>Each of the characters separates; without any, not even white space does.</summary>
    /// <inheritdoc cref="Split(string, char, StringSplitOptions)"/>
    public int Split(string value, char[] separators, StringSplitOptions options = StringSplitOptions.None) =>
        separators.Length == 0 ? Split(value, "", options) : Add(value, value.AsSpan().SplitAny(separators), options);

    /// <summary>Splits into lines, whichever system wrote them.</summary>
    /// <inheritdoc cref="Split(string, char, StringSplitOptions)"/>
    public int SplitNewLine(string value, StringSplitOptions options = StringSplitOptions.None) =>
        Split(value.Replace("\r\n", "\n"), ['\r', '\n'], options);

    private int Add(string value, MemoryExtensions.SpanSplitEnumerator<char> pieces, StringSplitOptions options)
    {
        var before = Results.Count;
        foreach (var piece in pieces)
            if (value[piece] is var text && (text != "" || options == StringSplitOptions.None))
                Results.Add(text);
        return Results.Count - before;
    }
}
