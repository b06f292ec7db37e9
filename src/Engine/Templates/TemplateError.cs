namespace Hubbub.Engine.Templates;

/// <summary>A mistake in a content file. The rest of the file still counts.</summary>
public readonly record struct TemplateError(string File, int Line, string Text)
{
    public override string ToString() => $"{File}({Line}): {Text}";
}

/// <summary>The mistakes found so far, each once, however often its line was used.</summary>
public sealed class ErrorList
{
    private readonly HashSet<TemplateError> _known = [];
    private readonly List<TemplateError> _errors = [];

    public IReadOnlyList<TemplateError> Errors => _errors;

    public void Add(string file, int line, string text) => Add(new TemplateError(file, line, text));

    public void Add(TemplateError error)
    {
        if (_known.Add(error)) _errors.Add(error);
    }
}
