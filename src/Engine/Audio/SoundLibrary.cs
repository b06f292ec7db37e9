using Hubbub.Engine.Assets;
using Hubbub.Engine.Audio.Synthesis;
using Hubbub.Engine.Templates;

namespace Hubbub.Engine.Audio;

/// <summary>
/// Finds sounds and clips by name: what code added, and the recipes and recordings under Sounds in the content. Samples are made on
/// workers.
/// </summary>
public sealed class SoundLibrary
{
    private const string Folder = "Sounds",
        Instruments = Folder + "/Instruments/",
        Music = Folder + "/Music/",
        Recipe = ".xml",
        Recording = ".ogg";

    private readonly ContentLibrary _content;
    private readonly TemplateLibrary _templates;
    private readonly Dispatcher _dispatcher;
    private readonly bool _needsSamples;
    private readonly Dictionary<string, SoundEntry> _added = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, SoundEntry?> _sounds = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, SoundClip?> _clips = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>A piece of music takes 20 MB, so it is kept only while it plays and until the next clean-up.</summary>
    private readonly Dictionary<string, WeakReference<SoundClip>> _music = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, Instrument?> _instruments = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, string> _files = new(StringComparer.OrdinalIgnoreCase);
    private readonly Queue<string> _unprepared = [];

    internal SoundLibrary(Host host, bool needsSamples)
    {
        (_content, _templates, _dispatcher, _needsSamples) = (host.Content, host.Templates, host.Dispatcher, needsSamples);
        _templates.CheckAs<Sound>(Folder + "/", Check);
        _templates.CheckAs<Instrument>(Instruments);
        ListFiles();
        _content.Changed += ListFiles;
    }

    /// <summary>Every sound the content has, in alphabetical order of its files.</summary>
    public IReadOnlyCollection<string> Names => _files.Keys;

    /// <summary>
    /// Hears of a name that code has not added, before the content is searched for it. It may <see cref="Add"/> the sound.
    /// </summary>
    public Action<string>? FirstUse { get; set; }

    public bool Knows(string name) => _added.ContainsKey(name) || _files.ContainsKey(name);

    /// <summary>True for a sound that plays until it is stopped.</summary>
    public bool Loops(string name) => Knows(name) && Find(name) is { Sound.Loop: true };

    /// <summary>Adds a sound, or puts it in the place of the one with that name.</summary>
    public void Add(string name, Sound sound) => _added[name] = new SoundEntry(name, sound);

    public void AddClip(string name, SoundClip clip) => _clips[name] = clip;

    /// <summary>Adds an Ogg Vorbis or WAV file from anywhere on the disk as a clip; its samples follow from a worker.</summary>
    /// <exception cref="InvalidDataException">The file is neither.</exception>
    public void AddRecording(string name, string file) => _clips[name] = Open(file, () => File.OpenRead(file));

    /// <summary>Lets go of a sound that code added, with its clip.</summary>
    public void Remove(string name)
    {
        _added.Remove(name);
        _clips.Remove(name);
    }

    /// <summary>The recording at that content path, or else the clip of the file with that name under Sounds.</summary>
    public SoundClip? LoadClip(string path)
    {
        if (IsRecipe(path) || !_content.Exists(path))
            return Path.GetFileNameWithoutExtension(path) is var name && _files.ContainsKey(name) ? FindClip(name) : null;
        return ReadClip(path, path);
    }

    internal SoundEntry? Find(string name)
    {
        if (!_added.ContainsKey(name))
            FirstUse?.Invoke(name);
        return _added.TryGetValue(name, out var added) ? added : FindFile(name);
    }

    private SoundEntry? FindFile(string name)
    {
        if (_sounds.TryGetValue(name, out var entry))
            return entry;
        if (_files.TryGetValue(name, out var path))
            entry = new SoundEntry(name, IsRecipe(path) ? ReadSound(path) : new Sound());
        else
            Log.Warning($"There is no sound '{name}'.");
        return _sounds[name] = entry;
    }

    internal SoundClip? FindClip(SoundEntry sound, SoundVariant variant) =>
        variant.Samples ?? FindClip(variant.Clip == "" ? sound.Name : variant.Clip);

    private SoundClip? FindClip(string name)
    {
        if (_clips.TryGetValue(name, out var clip) || _music.TryGetValue(name, out var music) && music.TryGetTarget(out clip))
            return clip;
        if (!_files.TryGetValue(name, out var path))
            Log.Error($"There is no sound file '{name}'.");
        else
            clip = ReadClip(name, path);
        if (clip == null || !IsMusic(path!))
            return _clips[name] = clip;
        _music[name] = new WeakReference<SoundClip>(clip);
        return clip;
    }

    private SoundClip? ReadClip(string name, string path)
    {
        try
        {
            return IsRecipe(path) ? Arrange(path, FindFile(name)!.Sound) : Open(path, _content.Find(path)!.Value.Open);
        }
        catch (Exception exception) when (exception is FormatException or IOException or InvalidDataException or ArgumentException)
        {
            Log.Error($"{path} cannot be played: {exception.Message}");
            return null;
        }
    }

    /// <summary>Gets one more sound ready, so that its first play does not have to wait. Music is made when it is asked for.</summary>
    internal void PrepareNext()
    {
        if (!_unprepared.TryDequeue(out var name) || Find(name) is not { } entry)
            return;
        foreach (var variant in entry.Variants)
            FindClip(entry, variant);
    }

    private void Check(Sound sound, string path, ContentErrors errors)
    {
        foreach (var variant in sound.Variants)
            if (variant.Clip != "" && !_files.ContainsKey(variant.Clip))
                errors.Add(path, 1, $"there is no sound file '{variant.Clip}'");
        try
        {
            _ = new Arrangement(sound, FindInstrument);
        }
        catch (FormatException exception)
        {
            errors.Add(path, 1, exception.Message);
        }
    }

    /// <summary>Starts again with what the content has now. What plays goes on.</summary>
    private void ListFiles()
    {
        _files.Clear();
        _sounds.Clear();
        _instruments.Clear();
        _music.Clear();
        _unprepared.Clear();
        foreach (var path in _content.List(Folder))
        {
            if (path.StartsWith(Instruments, StringComparison.OrdinalIgnoreCase) || Path.GetExtension(path) is not (Recipe or Recording))
                continue;
            var name = Path.GetFileNameWithoutExtension(path);
            _files.TryAdd(name, path);
            _clips.Remove(name);
            if (_needsSamples && !IsMusic(path))
                _unprepared.Enqueue(name);
        }
    }

    private static bool IsMusic(string path) => path.StartsWith(Music, StringComparison.OrdinalIgnoreCase);

    private static bool IsRecipe(string path) => path.EndsWith(Recipe, StringComparison.OrdinalIgnoreCase);

    private Sound ReadSound(string path) => _templates.Read<Sound>(path[..^Recipe.Length])!;

    private SoundClip Arrange(string path, Sound sound)
    {
        var arrangement = new Arrangement(sound, FindInstrument, sound.Loop);
        var clip = new SoundClip(arrangement.Length, arrangement.Channels);
        MakeSamples(path, clip, arrangement.Render);
        return clip;
    }

    private SoundClip Open(string file, Func<Stream> open)
    {
        var clip = RecordedFile.ReadHead(open);
        MakeSamples(file, clip, samples => RecordedFile.ReadSamples(open, samples));
        return clip;
    }

    private Instrument? FindInstrument(string name) =>
        _instruments.TryGetValue(name, out var known) ? known : _instruments[name] = _templates.Read<Instrument>(Instruments + name);

    private void MakeSamples(string path, SoundClip clip, Action<Span<float>> make)
    {
        if (!_needsSamples)
            return;
        _dispatcher.RunOnWorker(
            () =>
            {
                clip.Fill(make);
                return clip;
            },
            static _ => { },
            exception => Log.Error($"{path} cannot be played.", exception)
        );
    }
}
