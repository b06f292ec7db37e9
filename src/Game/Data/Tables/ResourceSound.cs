using Hubbub.Engine.Audio;

namespace Hubbub.Game.Data;

/// <summary>A sound by name, which picks one of its clips each time. Times are in seconds.</summary>
public sealed class ResourceSound : ResourceBase
{
    public ResourceSound(TXMLElement e)
        : base(e.GetAttributeInt("ID"), e)
    {
        category = e.GetChildText("Category", "");
        name = e.GetChildText("Name", "");
        volume = e.GetChildFloat("Volume", 1);
        delay = e.GetChildFloat("Delay");
        minTimeBetweenPlayCalls = e.GetChildFloat("MinTimeBetweenPlayCalls", 0.1f);
        overrideAudioSourceSettings = e.GetChildBoolean("Override");
        spatialBlend = e.GetChildFloat("SpatialBlend");
        dopplerLevel = e.GetChildFloat("DopplerLevel", 1);
        spread = e.GetChildFloat("Spread");
        rolloff = e.GetChildInt("Rolloff");
        minDistance = e.GetChildFloat("MinDistance", 500);
        maxDistance = e.GetChildFloat("MaxDistance", 960);
        maxInstanceCount = e.GetChildInt("MaxInstanceCount");
        reverbZoneMix = e.GetChildFloat("ReverbZoneMix", 1);
        destroyOnSceneLoad = e.GetChildBoolean("DestroyOnSceneLoad", true);
        loop = e.GetChildInt("Loop");
        audioPickSubItemMode = e.GetChildInt("AudioPickSubItemMode", 2);
        subItems = e.ReadChildren("SubItem", item => new SubItem(item));
    }

    public string category { get; }
    public float volume { get; }
    public float delay { get; }
    public float minTimeBetweenPlayCalls { get; }

    /// <summary>0 for any number at once.</summary>
    public int maxInstanceCount { get; }

    public bool destroyOnSceneLoad { get; }

    /// <summary>0 plays it once.</summary>
    public int loop { get; }

    /// <summary>1 picks by chance, 3 in turn, any other by chance but never the same twice.</summary>
    public int audioPickSubItemMode { get; }

    public IReadOnlyList<SubItem> subItems { get; }

    /// <summary>How it sounds in the world, which follows, counts only when this is set.</summary>
    public bool overrideAudioSourceSettings { get; }

    public float spatialBlend { get; }
    public float spread { get; }

    /// <summary>1 fades evenly with the distance, any other quickly at first.</summary>
    public int rolloff { get; }

    public float minDistance { get; }
    public float maxDistance { get; }

    // The mixer has neither of these effects
    public float dopplerLevel { get; }
    public float reverbZoneMix { get; }

    /// <summary>None when a clip is missing. A row that names no clip at all makes its sound silent.</summary>
    internal Sound? ToSound()
    {
        var variants = subItems.Select(item => item.ToVariant()).ToList();
        if (variants.Exists(variant => variant.Samples == null))
            return null;
        if (variants.Count == 0)
            variants.Add(new SoundVariant(new SoundClip([0])));
        var sound = new Sound
        {
            Category = category,
            Volume = volume,
            Delay = delay,
            MinInterval = minTimeBetweenPlayCalls,
            MaxInstances = maxInstanceCount,
            Loop = loop != 0,
            EndsWithScene = destroyOnSceneLoad,
            Order = audioPickSubItemMode switch
            {
                1 => VariantOrder.Random,
                3 => VariantOrder.InTurn,
                _ => VariantOrder.NeverTwice,
            },
            Variants = variants,
        };
        if (overrideAudioSourceSettings)
        {
            sound.Near = minDistance;
            sound.Far = maxDistance;
            sound.Spatial = Math.Clamp(spatialBlend, 0, 1);
            sound.Spread = spread;
            sound.FadesEvenly = rolloff == 1;
        }
        return sound;
    }

    /// <summary>One of the clips that the sound picks from.</summary>
    public sealed class SubItem(TXMLElement e)
    {
        [RefersTo(TableNames.Clips)]
        public string audioClip { get; } = e.GetChildText("AudioClip", "");
        public float volume { get; } = e.GetChildFloat("Volume", 1);
        public float delay { get; } = e.GetChildFloat("Delay");
        public float probability { get; } = e.GetChildFloat("Probability", 1);
        public float pan2D { get; } = e.GetChildFloat("Pan2D");
        public float pitchShift { get; } = e.GetChildFloat("PitchShift");
        public float randomVolume { get; } = e.GetChildFloat("RandomVolume");
        public float randomPitch { get; } = e.GetChildFloat("RandomPitch");
        public float randomDelay { get; } = e.GetChildFloat("RandomDelay");
        public float fadeIn { get; } = e.GetChildFloat("FadeIn");
        public float fadeOut { get; } = e.GetChildFloat("FadeOut");
        public float clipStartTime { get; } = e.GetChildFloat("ClipStartTime");
        public float clipStopTime { get; } = e.GetChildFloat("ClipStopTime");

        internal SoundVariant ToVariant() =>
            new(Utility.LoadResource<SoundClip>(audioClip))
            {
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
