namespace Hubbub.Engine.Audio.Synthesis;

public enum Wave
{
    Sine,
    Triangle,
    Square,
    Noise,
    Pluck,
}

public enum Filter
{
    None,
    Low,
    Band,
    High,
}

/// <summary>How a sound is made: tones that sound by themselves, and parts in which instruments play notes.</summary>
[TemplateData]
public class Recipe
{
    public List<Tone> Tones { get; set; } = [];
    public List<Part> Parts { get; set; } = [];

    /// <summary>The sections of a longer piece in their order, a letter each: "ABAC". Each is as long as the longest part in it.</summary>
    public string Form { get; set; } = "";

    /// <summary>Beats a minute; a step of a part is half a beat.</summary>
    public float Tempo { get; set; } = 120;

    /// <summary>How much later every second step comes, as a share of a step.</summary>
    public float Swing { get; set; }

    /// <summary>How much of a small wooden room is heard with it.</summary>
    public float Room { get; set; }
}

/// <summary>Tones that follow the pitch of each note they are given.</summary>
[TemplateData]
public sealed class Instrument
{
    public List<Tone> Tones { get; set; } = [];
}

/// <summary>One oscillator with its envelope and filter.</summary>
[TemplateData]
public sealed class Tone
{
    public Wave Wave { get; set; }

    /// <summary>Fixed; in an instrument, leave it out to follow the note.</summary>
    public Pitch? Pitch { get; set; }

    /// <summary>Times the note's pitch.</summary>
    public float Ratio { get; set; } = 1;

    /// <summary>The pitch glides to this many times itself.</summary>
    public float Glide { get; set; } = 1;

    /// <summary>Seconds for the glide; 0 for the whole tone.</summary>
    public float GlideTime { get; set; }

    /// <summary>In semitones up and down, five and a half times a second.</summary>
    public float Vibrato { get; set; }

    public float Volume { get; set; } = 1;

    /// <summary>Seconds after the beginning of the sound or note.</summary>
    public float At { get; set; }

    public float Attack { get; set; } = 0.002f;

    /// <summary>Seconds at full volume.</summary>
    public float Hold { get; set; }

    /// <summary>Also holds as long as the note does.</summary>
    public bool Sustained { get; set; }

    /// <summary>Seconds until nothing is left.</summary>
    public float Decay { get; set; } = 0.2f;

    public Filter Filter { get; set; }

    /// <summary>In hertz.</summary>
    public float Cutoff { get; set; } = 1000;

    /// <summary>The cutoff glides to this many times itself over the whole tone.</summary>
    public float CutoffGlide { get; set; } = 1;

    /// <summary>0.7 is neutral; more makes the cutoff sing.</summary>
    public float Sharpness { get; set; } = 0.7f;
}

/// <summary>
/// What one instrument plays. A part that is shorter than the longest one starts over until that ends, and with each section.
/// </summary>
[TemplateData]
public sealed class Part
{
    /// <summary>The name of a file under Sounds/Instruments.</summary>
    public string Instrument { get; set; } = "";

    public Score Notes { get; set; } = Score.Parse("");

    /// <summary>The letters of the sections it plays in; none for all of them.</summary>
    public string In { get; set; } = "";

    public float Volume { get; set; } = 1;

    /// <summary>-1 is left, 1 is right.</summary>
    public float Pan { get; set; }

    /// <summary>In semitones.</summary>
    public float Transpose { get; set; }
}
