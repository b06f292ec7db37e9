namespace Hubbub.Engine.Templates;

// Files that describe something without being objects themselves: a sound, an animation.
public sealed partial class TemplateLibrary
{
    /// <summary>
    /// Reads a file whose root element is one piece of data, written like the properties of a component; null when there is no such file.
    /// What has a mistake keeps its default.
    /// </summary>
    public T? Read<T>(string name) where T : class, new()
    {
        var errors = new ErrorList();
        var data = Source(name + Extension, errors) is { } file ? new TemplateCompiler(this, errors).CompileData(typeof(T), file) : null;
        Report(errors);
        return (T?)data;
    }

    private void Report(ErrorList errors)
    {
        foreach (var error in errors.Errors)
            if (_reported.Add(error))
                Log.Error(error.ToString());
    }
}
