using Hubbub.Engine.Tweens;

namespace Hubbub.Engine.Animation;

/// <summary>A movement of an object and what is below it, as keys in text.</summary>
[TemplateData(IsShared = true)]
public sealed class AnimationClip
{
    public string Name { get; set; } = "";
    public float Seconds
    {
        get;
        set => field = Math.Max(value, 0.001f);
    } = 1;

    public bool Loop { get; set; }
    public List<Track> Tracks { get; set; } = [];
    public List<Cue> Cues { get; set; } = [];
}

/// <summary>What one object or bone does. Turns, moves and scales count from how it stood at the beginning.</summary>
[TemplateData]
public sealed class Track
{
    /// <summary>The name of an object below the animated one; left out, it is that one itself.</summary>
    public string Target { get; set; } = "";

    /// <summary>Degrees about the three axes.</summary>
    public VectorKeys? Turn { get; set; }

    public VectorKeys? Move { get; set; }
    public VectorKeys? Scale { get; set; }

    /// <summary>The way from each key to the next; none draws one smooth line through all.</summary>
    public Ease? Ease { get; set; }

    /// <summary>Any other property, as "Image.color"; "active" switches the object on and off.</summary>
    public string Member { get; set; } = "";

    /// <summary>The member's keys, written as in any other template. Numbers and colours glide, anything else jumps.</summary>
    public string Values { get; set; } = "";
}

/// <summary>A moment at which something happens.</summary>
[TemplateData]
public sealed class Cue
{
    /// <summary>Seconds into the clip.</summary>
    public float At { get; set; }

    /// <summary>An operation of a component on the animated object or above it, such as "Step" or "PlaySound('door')".</summary>
    public string Call { get; set; } = "";
}
