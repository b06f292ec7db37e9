using Hubbub.Engine.Assets;
using Hubbub.Engine.Audio;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Core;

// An asset is found in the bundles by its file name alone, whichever folder it was packed in.
public sealed partial class AssetBundleManager
{
    private static readonly Type[] Preloadable = [typeof(Template), typeof(Sprite), typeof(SoundClip)];

    /// <summary>The asset from the first loaded bundle that has it, or null.</summary>
    /// <param name="type">A template, a sprite, a sound clip, a text or bytes.</param>
    public object? GetAsset(string name, Type type) => Find(name, type) is { } file ? Utility.ReadAsset(file.Path, type) : null;

    /// <summary>Makes a template, picture or sound ready in the next frame, before somebody needs it. Null when no bundle has it.</summary>
    public Wait? AsyncLoadAsset(string name) =>
        Array.Find(Preloadable, type => Find(name, type) != null) is { } found ? Run(LoadAssetSteps(name, found)) : null;

    /// <summary>Whether a loaded bundle has a file of that name.</summary>
    public bool Holds(string fileName) => Find(fileName, typeof(byte[])) != null;

    private IEnumerator<Wait?> LoadAssetSteps(string name, Type type)
    {
        yield return null;
        GetAsset(name, type);
    }

    private ContentFile? Find(string name, Type type)
    {
        if (_assetBundles.Count == 0)
            return null;
        var fileNames = FileNames(name, type);
        foreach (var bundle in _assetBundles.Values)
        foreach (var fileName in fileNames)
            if (bundle.assetBundle?.FindByName(fileName) is { } path)
                return new ContentFile(path, bundle.assetBundle);
        return null;
    }

    /// <summary>A template is an XML file whatever ending its name has; the others may leave theirs out.</summary>
    private static string[] FileNames(string name, Type type)
    {
        if (type == typeof(Template))
            return [name + ".xml", Path.ChangeExtension(name, ".xml")];
        if (type == typeof(Sprite))
            return [name, name + ".png"];
        return type == typeof(SoundClip) ? [name, name + ".ogg", name + ".wav"] : [name];
    }
}
