using Hubbub.Engine.Assets;
using Hubbub.Engine.Audio;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Core;

// Everything that the game loads by a content path.
public static partial class Utility
{
    /// <summary>
    /// A template, a picture, a sound clip, a text or the bytes of a file: from the bundles by its file name, or else from the content
    /// that came with the game by its path. Null with a warning when neither has it.
    /// </summary>
    public static T? LoadResource<T>(string? path)
        where T : class
    {
        if (string.IsNullOrEmpty(path))
            return null;
        var found = Find<T>(path);
        if (found == null)
            Log.Warning($"Utility::LoadResource() Failed to load {path}");
        return found;
    }

    /// <summary>The one for the player's language ("Job_Korean.png" for "Job.png") if there is one.</summary>
    public static T? LoadLocalizedResource<T>(string path)
        where T : class
    {
        var ending = Path.GetExtension(path);
        return Find<T>($"{path[..^ending.Length]}_{Localizer.Get().GetLanguage()}{ending}") ?? LoadResource<T>(path);
    }

    /// <summary>The asset at exactly that path of the content.</summary>
    internal static object? ReadAsset(string path, Type type)
    {
        var host = Host.Current;
        return type switch
        {
            _ when type == typeof(Template) => host.Templates.Find(path) ?? host.Templates.Find(Path.ChangeExtension(path, null)),
            _ when type == typeof(Sprite) => host.Sprites.Find(path),
            _ when type == typeof(SoundClip) => host.Audio.Library.LoadClip(path),
            _ when type == typeof(string) => host.Content.ReadText(path)?.Replace("\uFEFF", "", StringComparison.Ordinal),
            _ when type == typeof(byte[]) => host.Content.ReadBytes(path),
            _ => throw new ArgumentException($"A {type.Name} is not loaded by path."),
        };
    }

    private static T? Find<T>(string path)
        where T : class
    {
        // Our own templates share file names across folders, so one that a bundle has at its very path is not looked for by name.
        var isPackedInPlace = typeof(T) == typeof(Template) && Host.Current.Content.Find(path + ".xml") is { Source: ContentArchive };
        var downloaded = isPackedInPlace ? null : AssetBundleManager.Existing?.GetAsset(Path.GetFileName(path), typeof(T));
        return (T?)(downloaded ?? ReadAsset(path, typeof(T)));
    }
}
