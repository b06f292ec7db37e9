using Hubbub.Engine.Assets;

namespace Hubbub.Engine.Audio;

/// <summary>Finds sounds and clips by name: what code added, and what stands under Sounds in the content. Samples are made on workers.</summary>
public sealed class SoundLibrary(ContentLibrary content, Dispatcher dispatcher, bool needsSamples)
{
    private const string Folder = "Sounds", Recording = ".ogg";

    private readonly Dictionary<string, SoundEntry?> _sounds = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, SoundClip?> _clips = new(StringComparer.OrdinalIgnoreCase);
    private Dictionary<string, string>? _files;

    private Dictionary<string, string> Files => _files ??= ListFiles();

    public bool Knows(string name) => Find(name) != null;

    /// <summary>Adds a sound, or puts it in the place of the one with that name.</summary>
    public void Add(string name, Sound sound) => _sounds[name] = new SoundEntry(name, sound);

    public void AddClip(string name, SoundClip clip) => _clips[name] = clip;

    internal SoundEntry? Find(string name)
    {
        if (_sounds.TryGetValue(name, out var entry)) return entry;
        if (Files.ContainsKey(name)) entry = new SoundEntry(name, new Sound());
        else Log.Warning($"There is no sound '{name}'.");
        return _sounds[name] = entry;
    }

    internal SoundClip? FindClip(string name)
    {
        if (_clips.TryGetValue(name, out var clip)) return clip;
        if (Files.TryGetValue(name, out var path)) clip = Load(path);
        else Log.Warning($"There is no sound file '{name}'.");
        return _clips[name] = clip;
    }

    private SoundClip? Load(string path)
    {
        try
        {
            var file = content.FullPath(path)!;
            var clip = OggFile.ReadHead(File.OpenRead(file));
            MakeSamples(path, () => OggFile.ReadSamples(File.OpenRead(file), clip));
            return clip;
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or ArgumentException)
        {
            Log.Error($"{path} cannot be played: {exception.Message}");
            return null;
        }
    }

    private void MakeSamples(string path, Action make)
    {
        if (needsSamples) dispatcher.RunOnWorker(() => { make(); return path; }, static _ => { }, exception => Log.Error($"{path} cannot be played.", exception));
    }

    private Dictionary<string, string> ListFiles()
    {
        var files = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (var path in content.List(Folder, Recording)) files.TryAdd(Path.GetFileNameWithoutExtension(path), path);
        return files;
    }
}
