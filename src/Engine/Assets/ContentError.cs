namespace Hubbub.Engine.Assets;

/// <summary>A mistake in a content file. The rest of the file still counts.</summary>
public readonly record struct ContentError(string File, int Line, string Text)
{
    public override string ToString() => $"{File}({Line}): {Text}";
}

/// <summary>The mistakes found so far, each once, however often its line was used.</summary>
public sealed class ContentErrors
{
    private readonly HashSet<ContentError> _known = [];
    private readonly List<ContentError> _all = [];

    public IReadOnlyList<ContentError> All => _all;

    public void Add(string file, int line, string text) => Add(new ContentError(file, line, text));

    public void Add(ContentError error)
    {
        if (_known.Add(error))
            _all.Add(error);
    }
}
