using Hubbub.Engine.Assets;

namespace Hubbub.Game.Data;

/// <summary>
/// A bundle of content. Its file here is named after the sum that the server gave for it, so a file that is there is the right one, and
/// an interrupted update leaves the old one as it was.
/// </summary>
internal sealed class AssetBundleRef(string name, string folder, bool required)
{
    private const string Suffix = ".zip";

    private ContentArchive? _archive;

    public string Name => name;

    /// <summary>What the server calls it.</summary>
    public string FileName => name + Suffix;

    /// <summary>The game cannot start without it.</summary>
    public bool IsRequired => required;

    /// <summary>None until the server told.</summary>
    public BundleManifest? Manifest { get; set; }

    /// <summary>Somebody is downloading it.</summary>
    public bool IsBusy { get; set; }

    public bool IsLoaded => _archive != null;
    public bool IsUpToDate => Manifest != null && File.Exists(Path);

    /// <summary>A checked download becomes this file.</summary>
    public string Path => System.IO.Path.Combine(folder, $"{name}.{Manifest!.Md5.ToLowerInvariant()}{Suffix}");

    /// <summary>Puts its files into the content. One that cannot be read is removed, so that the next start downloads it again.</summary>
    public bool Load()
    {
        if (IsLoaded)
            return true;
        try
        {
            _archive = new ContentArchive(Path);
            Host.Current.Content.Mount(_archive);
            Log.Info($"Loaded {FileName}");
            return true;
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Warning($"Failed to load {FileName}: {exception.Message}");
            Remove(Path);
            return false;
        }
    }

    public void Unload()
    {
        if (_archive == null)
            return;
        Host.Current.Content.Unmount(_archive);
        _archive.Dispose();
        _archive = null;
    }

    public void RemoveOldFiles()
    {
        foreach (var file in Directory.EnumerateFiles(folder, $"{name}.*{Suffix}"))
            if (file != Path)
                Remove(file);
    }

    private static void Remove(string file)
    {
        try
        {
            File.Delete(file);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{file} stays on the disk: {exception.Message}");
        }
    }
}
