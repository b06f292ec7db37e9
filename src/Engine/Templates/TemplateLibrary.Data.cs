using Hubbub.Engine.Assets;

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
        var errors = new ContentErrors();
        var data = Read(typeof(T), name + Extension, errors);
        Report(errors);
        return (T?)data;
    }

    /// <summary>Lets the content check read the files of a folder, such as "Sounds/", as what they are.</summary>
    public void CheckAs<T>(string folder) where T : class, new() =>
        _content.Checks.Add(folder, Extension, (path, errors) => Read(typeof(T), path, errors));

    private object? Read(Type type, string path, ContentErrors errors) =>
        Source(path, errors) is { } file ? new TemplateCompiler(this, errors).CompileData(type, file) : null;

    private void Report(ContentErrors errors)
    {
        foreach (var error in errors.All)
            if (_reported.Add(error))
                Log.Error(error.ToString());
    }
}
