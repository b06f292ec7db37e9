using Hubbub.Engine.Rendering;

namespace Hubbub.Engine.Audio;

/// <summary>One play of a sound as the host's thread sees it: where it is, how loud it should be now, and its fades.</summary>
internal sealed class SoundInstance
{
    /// <summary>As far to one side as the world puts a sound: the other ear still hears it.</summary>
    private const float WidestPan = 0.7f;

    private readonly Voice _voice = new();
    private SoundVariant _variant = null!;
    private Transform? _place;
    private Vector3 _position;
    private float _variedVolume,
        _variedPitch,
        _level,
        _levelStep;

    /// <summary>Changes when the play is over, so that handles to it notice.</summary>
    public int Life { get; private set; }

    public SoundEntry Entry { get; private set; } = null!;
    public float Volume { get; set; }
    public float Pitch { get; set; }
    public float Near { get; set; }
    public float Far { get; set; }

    /// <summary>False while it is too far away to be heard.</summary>
    public bool IsInReach { get; private set; }

    /// <summary>It was told to stop and may still fade.</summary>
    public bool IsLeaving { get; private set; }

    public void SetUp(SoundEntry entry, SoundVariant variant, SoundClip clip, Transform? place, float delay, Random random)
    {
        Near = entry.Sound.Near;
        Far = entry.Sound.Far;
        (Entry, _variant, _place) = (entry, variant, place);
        (_level, _levelStep, IsLeaving, IsInReach) = (1, 0, false, true);
        _position = place?.Position ?? default;
        _variedVolume = variant.Volume + Vary(variant.RandomVolume);
        _variedPitch = MathF.Pow(2, (variant.Pitch + Vary(variant.RandomPitch)) / 12);
        delay += entry.Sound.Delay + variant.Delay + variant.RandomDelay * random.NextSingle();
        _voice.SetUp(clip, delay, variant.Start, variant.End, entry.Sound.Loop);
        FadeIn(variant.FadeIn);

        float Vary(float range) => (random.NextSingle() * 2 - 1) * range;
    }

    public void HandTo(Mixer mixer) => mixer.Add(_voice);

    public void FadeIn(float seconds)
    {
        if (seconds > 0)
            (_level, _levelStep) = (0, 1 / seconds);
    }

    public void Stop(float? fade)
    {
        IsLeaving = true;
        var seconds = fade ?? _variant.FadeOut;
        if (seconds > 0)
            _levelStep = -1 / seconds;
        else
            _voice.Stop();
    }

    /// <summary>Steers the voice for this frame; false when it is over.</summary>
    public bool Update(AudioSystem audio, float seconds)
    {
        if (_voice.IsOver)
        {
            Life++;
            _place = null;
            return false;
        }
        // A fade-in begins with the sound, not with its delay.
        if (_voice.HasBegun || IsLeaving)
            _level = Math.Clamp(_level + _levelStep * seconds, 0, 1);
        if (IsLeaving && _level == 0)
            _voice.Stop();

        var volume = _level * Volume * _variedVolume * Entry.Sound.Volume * audio.GetVolume(Entry.Sound.Category);
        var pan = _variant.Pan;
        if (_place != null)
            Locate(_place, audio.Listener.OrNull(), ref volume, ref pan);
        if (audio.IsSilent)
            volume = 0;
        _voice.Steer(volume * Math.Min(1, 1 - pan), volume * Math.Min(1, 1 + pan), Pitch * _variedPitch);
        return true;
    }

    private void Locate(Transform place, Transform? listener, ref float volume, ref float pan)
    {
        // A one-shot rings out where its source last was; a loop has nobody left to end it.
        if (place.IsAlive)
            _position = place.Position;
        else if (Entry.Sound.Loop && !IsLeaving)
            Stop(null);
        if (listener == null || place is RectTransform)
            return;

        var way = _position - listener.Position;
        var distance = way.Length();
        var left = Math.Clamp((Far - distance) / Math.Max(Far - Near, 1e-3f), 0, 1);
        IsInReach = left > 0 || Entry.Sound.Spatial < 1;
        volume *= float.Lerp(1, Entry.Sound.FadesEvenly ? left : left * left, Entry.Sound.Spatial);
        var width = WidestPan * Entry.Sound.Spatial * MathF.Cos(float.DegreesToRadians(Entry.Sound.Spread) / 2);
        // What is seen on the right is heard from the right. What is very near, such as one's own hands, stays in the middle.
        var right = (Camera.Main?.Transform ?? listener).Right;
        pan = Math.Clamp(pan + Vector3.Dot(way, right) / Math.Max(distance, 1) * width, -1, 1);
    }
}
