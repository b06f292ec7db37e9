namespace Hubbub.Engine.Rendering;

/// <summary>
/// Throws small pictures or plain squares into the air. In the interface, on an object with a rectangle, the same particles are
/// painted with the canvas, and lengths are pixels of it. Pairs of numbers are a range from which each particle takes its own value.
/// </summary>
public sealed partial class ParticleSystem : Visual
{
    private readonly List<Particle> _particles = [];
    private float _time,
        _owed;
    private bool _hasBurst;

    public ParticleSystem() => CastsShadow = false;

    // When
    public bool PlaysAtStart { get; set; } = true;
    public float StartDelay { get; set; }

    /// <summary>Seconds of one round of emission.</summary>
    public float Duration { get; set; } = 1;

    public bool Loops { get; set; }

    /// <summary>Goes on while the game is paused.</summary>
    public bool IgnoresPause { get; set; }

    // How many
    public float PerSecond { get; set; } = 10;

    /// <summary>Thrown at once when a round begins.</summary>
    public int Burst { get; set; }

    // Where from and where to
    public EmissionShape Shape { get; set; } = EmissionShape.Cone;

    /// <summary>Of the ball, or half the width of the box.</summary>
    public float Radius { get; set; }

    /// <summary>How far a cone opens to each side of the object's up axis, in degrees.</summary>
    public float Angle { get; set; } = 25;

    public Vector2 Speed { get; set; } = new(1, 2);

    /// <summary>Pulls down, in units a second squared.</summary>
    public float Gravity { get; set; }

    /// <summary>How much of its speed a particle loses in a second.</summary>
    public float Drag { get; set; }

    /// <summary>Particles move along with the object instead of staying where they were thrown.</summary>
    public bool Follows { get; set; }

    // What they look like
    public Vector2 Lifetime { get; set; } = new(1);
    public Vector2 Size { get; set; } = new(0.2f);

    /// <summary>The share of the size that is left at the end.</summary>
    public float EndSize { get; set; } = 1;

    /// <summary>Each particle takes one of them.</summary>
    public Color[] Colors { get; set; } = [Color.White];

    /// <summary>The colour at the end of its life is multiplied by this.</summary>
    public Color EndColor { get; set; } = Color.White;

    /// <summary>Degrees.</summary>
    public Vector2 Rotation { get; set; }

    /// <summary>Degrees a second.</summary>
    public Vector2 Spin { get; set; }

    public Sprite? Sprite { get; set; }

    /// <summary>Adds its light to what is behind it.</summary>
    public bool Glows { get; set; }

    /// <summary>Off lets those in the air finish.</summary>
    [RuntimeState]
    public bool IsEmitting { get; set; }

    /// <summary>Emits, waits for its delay, or still has particles in the air.</summary>
    public bool IsPlaying => IsEmitting || _particles.Count > 0;

    /// <summary>Those in the air, for who paints them; in the object's space when they follow it, otherwise in the world's.</summary>
    public IReadOnlyList<Particle> Particles => _particles;

    /// <summary>Begins a round, or goes on after <see cref="Stop"/>.</summary>
    public void Play()
    {
        if (IsEmitting)
            return;
        IsEmitting = true;
        (_time, _owed, _hasBurst) = (-StartDelay, 0, false);
    }

    /// <summary>Throws no more; those in the air finish.</summary>
    public void Stop() => IsEmitting = false;

    public void Clear()
    {
        _particles.Clear();
        Touch();
    }

    public void Restart()
    {
        Stop();
        Clear();
        Play();
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        if (PlaysAtStart)
            Restart();
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        Stop();
        Clear();
    }

    protected internal override void OnLateUpdate()
    {
        if (!IsPlaying)
            return;
        var seconds = IgnoresPause ? Time.UnscaledDelta : Time.Delta;
        if (seconds <= 0)
            return;
        Move(seconds);
        if (IsEmitting)
            Emit(seconds);
        Touch();
    }
}

/// <summary>Where particles start and which way they fly.</summary>
public enum EmissionShape
{
    Cone,
    Ball,
    Box,
}
