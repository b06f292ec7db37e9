using Hubbub.Engine.Rendering;
using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Core;

// Everything that the game loads by a content path.
public static partial class Utility
{
    /// <summary>A template, a picture, a text or the bytes of a file; null with a warning when the content lacks it.</summary>
    public static T? LoadResource<T>(string? path)
        where T : class
    {
        if (string.IsNullOrEmpty(path))
            return null;
        var found = Find<T>(path);
        if (found == null)
            Log.Warning($"The content has no {path}.");
        return found;
    }

    /// <summary>The one for the player's language ("Job_Korean.png" for "Job.png") if there is one.</summary>
    public static T? LoadLocalizedResource<T>(string path)
        where T : class
    {
        var ending = Path.GetExtension(path);
        return Find<T>($"{path[..^ending.Length]}_{Localizer.Get().GetLanguage()}{ending}") ?? LoadResource<T>(path);
    }

    private static T? Find<T>(string path)
        where T : class
    {
        var host = Host.Current;
        object? found = typeof(T) switch
        {
            var type when type == typeof(Template) => host.Templates.Find(path),
            var type when type == typeof(Sprite) => host.Sprites.Find(path),
            var type when type == typeof(string) => host.Content.ReadText(path),
            var type when type == typeof(byte[]) => host.Content.ReadBytes(path),
            _ => throw new ArgumentException($"A {typeof(T).Name} is not loaded by path."),
        };
        return (T?)found;
    }
}
