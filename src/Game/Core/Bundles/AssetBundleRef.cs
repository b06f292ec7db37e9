using Hubbub.Engine.Assets;
using Hubbub.Engine.Services;

namespace Hubbub.Game.Core;

/// <summary>A bundle of content: a zip file in the player's data folder, whose checked sum is kept in the preferences.</summary>
public sealed class AssetBundleRef(string name)
{
    private const string Suffix = ".zip";

    public string Name => name;
    public string fileName => name + Suffix;
    public string path => Path.Combine(Host.Current.Options.DataFolder ?? "", fileName);

    /// <summary>What the manifest says; none until one was read.</summary>
    public string? md5 { get; internal set; }

    /// <summary>In bytes; 0 when the manifest does not say.</summary>
    public long size { get; internal set; }

    /// <summary>It is downloaded at the start.</summary>
    public bool required { get; init; }

    /// <summary>It is downloaded and loaded at the start.</summary>
    public bool preload { get; init; }

    /// <summary>None unless it is loaded.</summary>
    public ContentArchive? assetBundle { get; private set; }

    internal bool IsUpToDate => GetLocalMD5() == md5;

    /// <summary>Somebody is bringing it on demand.</summary>
    internal bool IsBusy { get; set; }

    private string HashKey => $"AssetBundleHash_{name}";

    /// <summary>Empty when no checked copy is stored.</summary>
    public string GetLocalMD5() => Preferences.GetText(HashKey, "");

    /// <summary>The caller saves the preferences.</summary>
    public void SetLocalMD5(string md5) => Preferences.Set(HashKey, md5);

    public void Unload()
    {
        if (assetBundle == null)
            return;
        Host.Current.Content.Unmount(assetBundle);
        assetBundle.Dispose();
        assetBundle = null;
    }

    /// <summary>
    /// Puts its files into the content. One that cannot be read loses its sum, so that the next start downloads it again.
    /// </summary>
    internal bool Load()
    {
        try
        {
            assetBundle = new ContentArchive(path);
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Warning($"Failed to load {fileName}: {exception.Message}");
            SetLocalMD5("");
            return false;
        }
        Host.Current.Content.Mount(assetBundle);
        Debug.Log($"Loaded {fileName}");
        return true;
    }
}
