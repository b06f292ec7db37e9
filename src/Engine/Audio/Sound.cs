using Hubbub.Engine.Audio.Synthesis;

namespace Hubbub.Engine.Audio;

/// <summary>
/// How a named sound is played. It either brings its own recipe or picks one of its variants each time.
/// </summary>
[TemplateData]
public sealed class Sound : Recipe
{
    /// <summary>Players turn whole categories up and down.</summary>
    public string Category { get; set; } = "FX";

    public float Volume { get; set; } = 1;

    /// <summary>Seconds before it begins.</summary>
    public float Delay { get; set; }

    /// <summary>A call that comes sooner after the last one is ignored.</summary>
    public float MinInterval { get; set; } = 0.04f;

    /// <summary>How many may sound at once; the oldest makes room. 0 for any number.</summary>
    public int MaxInstances { get; set; }

    public bool Loop { get; set; }

    /// <summary>Up to this distance in the world it is as loud as can be.</summary>
    public float Near { get; set; } = 4;

    /// <summary>From this distance on it is not heard.</summary>
    public float Far { get; set; } = 36;

    /// <summary>How much its place in the world counts: at 0 it is the same everywhere.</summary>
    public float Spatial { get; set; } = 1;

    /// <summary>How wide its source is, in degrees: at 180 it comes from both sides alike.</summary>
    public float Spread { get; set; }

    /// <summary>Between near and far it fades evenly, instead of quickly at first.</summary>
    public bool FadesEvenly { get; set; }

    /// <summary>It stops when one scene is replaced by another.</summary>
    public bool EndsWithScene { get; set; }

    public VariantOrder Order { get; set; }

    /// <summary>None means one that is the sound itself.</summary>
    public List<SoundVariant> Variants { get; set; } = [];
}

/// <summary>How a sound picks among its variants.</summary>
public enum VariantOrder
{
    /// <summary>By chance, but never the same twice in a row.</summary>
    NeverTwice,
    Random,
    InTurn,
}

/// <summary>One clip of a sound, and how it varies from play to play.</summary>
[TemplateData]
public sealed class SoundVariant
{
    public SoundVariant() { }

    public SoundVariant(SoundClip? samples) => Samples = samples;

    /// <summary>A clip that code has loaded; it takes the place of the named one.</summary>
    public SoundClip? Samples { get; }

    /// <summary>The name of a file under Sounds; the sound's own when it is left out.</summary>
    public string Clip { get; set; } = "";

    public float Volume { get; set; } = 1;
    public float Delay { get; set; }

    /// <summary>How often it is picked, compared to the others.</summary>
    public float Probability { get; set; } = 1;

    /// <summary>-1 is left, 1 is right.</summary>
    public float Pan { get; set; }

    /// <summary>In semitones.</summary>
    public float Pitch { get; set; }

    /// <summary>Up to that much quieter or louder.</summary>
    public float RandomVolume { get; set; }

    /// <summary>Up to that many semitones lower or higher.</summary>
    public float RandomPitch { get; set; }

    /// <summary>Up to that many seconds later.</summary>
    public float RandomDelay { get; set; }

    public float FadeIn { get; set; }

    /// <summary>Used by every stop that does not ask for another fade.</summary>
    public float FadeOut { get; set; }

    /// <summary>The part of the clip that is played, in seconds; an end of 0 is the clip's own.</summary>
    public float Start { get; set; }

    public float End { get; set; }
}
