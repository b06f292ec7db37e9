using Hubbub.Engine.Assets;

namespace Hubbub.Engine.Templates;

// Files that describe something without being objects themselves: a sound, an animation.
public sealed partial class TemplateLibrary
{
    /// <summary>
    /// Reads a file whose root element is one piece of data, written like the properties of a component; null when there is no such file.
    /// What has a mistake keeps its default.
    /// </summary>
    public T? Read<T>(string name)
        where T : class, new()
    {
        var errors = new ContentErrors();
        var data = Read(name + Extension, errors, typeof(T));
        Report(errors);
        return (T?)data;
    }

    /// <summary>Lets the content check read the files of a folder, such as "Sounds/", as what they are.</summary>
    /// <param name="further">Looks at what was read: whatever it refers to may be missing.</param>
    public void CheckAs<T>(string folder, Action<T, string, ContentErrors>? further = null)
        where T : class, new() => _content.Checks.Add(folder, Extension, (path, errors) =>
        {
            var data = (T)Read(path, errors, typeof(T))!;
            further?.Invoke(data, path, errors);
        });

    /// <summary>Reads a file as the one of these types that its root element names.</summary>
    internal object? Read(string path, ContentErrors errors, params Type[] types)
    {
        if (Source(path, errors) is not { } file)
            return null;
        var type = Array.Find(types, type => type.Name == file.Root?.Name) ?? types[0];
        return new TemplateCompiler(this, errors).CompileData(type, file);
    }

    private void Report(ContentErrors errors)
    {
        foreach (var error in errors.All)
            if (_reported.Add(error))
                Log.Error(error.ToString());
    }
}
