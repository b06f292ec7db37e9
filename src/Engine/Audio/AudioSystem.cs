namespace Hubbub.Engine.Audio;

/// <summary>
/// Plays named sounds and music. Everything here belongs to the host's thread; the samples are added up by the <see cref="Mixer"/>.
/// </summary>
public sealed class AudioSystem : IDisposable
{
    /// <summary>More at once is only noise; the oldest makes room.</summary>
    private const int MaxSounds = 40;

    private readonly Clock _clock;
    private readonly IAudioDevice? _device;
    private readonly Mixer _mixer = new();
    private readonly Random _random = new();
    private readonly List<SoundInstance> _playing = [];
    private readonly Stack<SoundInstance> _spare = [];
    private readonly Dictionary<string, float> _volumes = new(StringComparer.OrdinalIgnoreCase);

    public AudioSystem(Host host)
    {
        _clock = host.Clock;
        _device = host.Options.AudioDevice;
        Library = new SoundLibrary(host, needsSamples: _device != null);
        Music = new MusicPlayer(this);
        host.Scenes.Replacing += EndSoundsOfScene;
        _device?.Start(_mixer.Fill);
    }

    public SoundLibrary Library { get; }
    public MusicPlayer Music { get; }

    /// <summary>Where the player hears from: his figure, usually. Without one, every sound is near.</summary>
    public Transform? Listener { get; set; }

    /// <summary>Everything goes on, but is not heard.</summary>
    internal bool IsSilent { get; set; }

    /// <summary>1 until it is set.</summary>
    public float GetVolume(string category) => _volumes.GetValueOrDefault(category, 1);

    public void SetVolume(string category, float volume) => _volumes[category] = Math.Clamp(volume, 0, 1);

    /// <param name="at">The sound moves with it and gets quieter with the distance; on a rectangle of the interface it does not.</param>
    /// <param name="pitch">2 is an octave higher and twice as fast.</param>
    /// <returns>Something that is not playing, when the name is unknown or the last play was only just now.</returns>
    public PlayingSound Play(string name, Transform? at = null, float volume = 1, float delay = 0, float pitch = 1) =>
        Library.Find(name) is { } entry && _clock.UnscaledNow - entry.LastPlayed >= entry.Sound.MinInterval
            ? Start(entry, at, volume, delay, pitch)
            : default;

    /// <summary>Music may begin anew at any time, or a piece that is stopped and asked for again would stay silent.</summary>
    internal PlayingSound PlayMusic(string name, float delay) => Library.Find(name) is { } entry ? Start(entry, delay: delay) : default;

    private PlayingSound Start(SoundEntry entry, Transform? at = null, float volume = 1, float delay = 0, float pitch = 1)
    {
        var variant = entry.Pick(_random);
        if (Library.FindClip(entry, variant) is not { } clip)
            return default;

        if (!_spare.TryPop(out var instance))
            instance = new SoundInstance();
        instance.SetUp(entry, variant, clip, at, delay, _random);
        (instance.Volume, instance.Pitch) = (volume, pitch);
        instance.Update(this, 0);
        if (instance.IsInReach) // a step that nobody hears must not silence the one behind the player
        {
            MakeRoom(entry);
            entry.LastPlayed = _clock.UnscaledNow;
        }
        instance.HandTo(_mixer);
        _playing.Add(instance);
        return new PlayingSound(instance);
    }

    /// <summary>Stops every play of that sound.</summary>
    /// <param name="fade">Seconds; the sound's own fade when none is given.</param>
    public void Stop(string name, float? fade = null)
    {
        foreach (var instance in _playing)
            if (!instance.IsLeaving && string.Equals(instance.Entry.Name, name, StringComparison.OrdinalIgnoreCase))
                instance.Stop(fade);
    }

    internal void Update()
    {
        for (var i = _playing.Count - 1; i >= 0; i--)
        {
            if (_playing[i].Update(this, _clock.UnscaledDelta))
                continue;
            _spare.Push(_playing[i]);
            _playing.RemoveAt(i);
        }
        Library.PrepareNext();
        if (_device?.Update() != true)
            _mixer.Skip(_clock.UnscaledDelta);
    }

    private void EndSoundsOfScene()
    {
        foreach (var instance in _playing)
            if (instance.Entry.Sound.EndsWithScene && !instance.IsLeaving)
                instance.Stop(null);
    }

    private void MakeRoom(SoundEntry entry)
    {
        var (all, same) = (0, 0);
        SoundInstance? oldest = null,
            oldestSame = null;
        foreach (var instance in _playing)
        {
            if (instance.IsLeaving || !instance.IsInReach || instance.Entry.Sound.Loop && instance.Entry != entry)
                continue;
            all++;
            oldest ??= instance;
            if (instance.Entry != entry)
                continue;
            same++;
            oldestSame ??= instance;
        }
        if (entry.Sound.MaxInstances > 0 && same >= entry.Sound.MaxInstances)
            oldestSame!.Stop(0);
        else if (all >= MaxSounds)
            oldest!.Stop(0);
    }

    public void Dispose() => _device?.Dispose();
}
