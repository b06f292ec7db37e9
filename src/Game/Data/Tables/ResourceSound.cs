using Hubbub.Engine.Audio;

namespace Hubbub.Game.Data;

/// <summary>A sound by name, made of recordings and recipes that lie under Sounds. Times are in seconds.</summary>
public sealed class ResourceSound : ResourceBase
{
    public string category { get; init; } = "FX";
    public float volume { get; init; } = 1;
    public float delay { get; init; }
    public float minTimeBetweenPlayCalls { get; init; } = 0.1f;

    /// <summary>0 for any number at once.</summary>
    public int maxInstanceCount { get; init; }

    public int loop { get; init; }

    /// <summary>The distances count only when this is set.</summary>
    [Element("Override")]
    public bool overrideAudioSourceSettings { get; init; }

    public float minDistance { get; init; } = 500;
    public float maxDistance { get; init; } = 960;

    [Element("SubItem")]
    public IReadOnlyList<SubItem> subItems { get; init; } = [];

    internal Sound ToSound()
    {
        var sound = new Sound
        {
            Category = category,
            Volume = volume,
            Delay = delay,
            MinInterval = minTimeBetweenPlayCalls,
            MaxInstances = maxInstanceCount,
            Loop = loop != 0,
            Variants = [.. subItems.Select(item => item.ToVariant())],
        };
        if (overrideAudioSourceSettings)
            (sound.Near, sound.Far) = (minDistance, maxDistance);
        return sound;
    }

    /// <summary>One of the clips that the sound picks from.</summary>
    public sealed record SubItem
    {
        public string audioClip { get; init; } = "";
        public float volume { get; init; } = 1;
        public float delay { get; init; }
        public float probability { get; init; } = 1;
        public float pan2D { get; init; }
        public float pitchShift { get; init; }
        public float randomVolume { get; init; }
        public float randomPitch { get; init; }
        public float randomDelay { get; init; }
        public float fadeIn { get; init; }
        public float fadeOut { get; init; }
        public float clipStartTime { get; init; }
        public float clipStopTime { get; init; }

        internal SoundVariant ToVariant() =>
            new()
            {
                Clip = audioClip,
                Volume = volume,
                Delay = delay,
                Probability = probability,
                Pan = pan2D,
                Pitch = pitchShift,
                RandomVolume = randomVolume,
                RandomPitch = randomPitch,
                RandomDelay = randomDelay,
                FadeIn = fadeIn,
                FadeOut = fadeOut,
                Start = clipStartTime,
                End = clipStopTime,
            };
    }
}
