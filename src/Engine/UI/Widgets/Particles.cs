using System.Runtime.InteropServices;
using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>
/// Little blocks that fly out of the middle of a rectangle: confetti, sparks, smoke. It plays whenever it is shown, in real time, and may
/// leave its rectangle by <see cref="Reach"/>.
/// </summary>
public sealed class Particles : Graphic, IMoving
{
    private readonly List<Grain> _grains = [];
    private readonly Random _random = new();
    private float _owed;
    private double _time;

    /// <summary>How many come at once in the beginning.</summary>
    public int Burst { get; set; } = 24;

    /// <summary>How many come in a second after that.</summary>
    public float Rate { get; set; }

    /// <summary>How long they keep coming; 0 for ever, as long as there is a <see cref="Rate"/>.</summary>
    public float Seconds { get; set; }

    /// <summary>How long one lives, from and to.</summary>
    public Vector2 Life { get; set; } = new(0.6f, 1.1f);

    /// <summary>Its size, from and to.</summary>
    public Vector2 GrainSize { get; set; } = new(10, 22);

    /// <summary>Pixels a second, from and to.</summary>
    public Vector2 Speed { get; set; } = new(200, 620);

    /// <summary>The way they fly in degrees, counted from the right against the clock, and how far to both sides of it.</summary>
    public Vector2 Direction { get; set; } = new(90, 180);

    /// <summary>Pixels a second faster downwards with every second.</summary>
    public float Gravity { get; set; } = 900;

    /// <summary>How far beyond the rectangle they are seen. They shrink to nothing on the way there.</summary>
    public float Reach { get; set; } = 300;

    /// <summary>One of them for each grain; without any the graphic's own colour.</summary>
    public Color[] Colors { get; set; } = [];

    /// <summary>The last grain is gone.</summary>
    public Signal Ended { get; } = new();

    public bool IsPlaying { get; private set; }

    public void Play()
    {
        _grains.Clear();
        (_time, _owed, IsPlaying) = (0, Burst, true);
        Host.Current.Interface.Start(this);
    }

    /// <summary>Lets no more come; those in the air fly on.</summary>
    public void Stop() => _time = double.PositiveInfinity;

    protected internal override bool IsTouchable => false;
    protected internal override Edges Bleed => Reach;

    protected internal override void OnEnable()
    {
        base.OnEnable();
        Play();
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        IsPlaying = false;
        _grains.Clear();
    }

    protected internal override void Paint(Painter painter)
    {
        foreach (var grain in _grains)
        {
            var left = 1 - grain.Age / grain.Life;
            var size = Math.Min(grain.Size * Math.Min(1, left * 3), Reach - Outside(grain.Place));
            if (size <= 0)
                continue;
            painter.Canvas.Save();
            painter.Canvas.Translate(grain.Place.X, grain.Place.Y);
            painter.Canvas.RotateDegrees(grain.Spin * grain.Age);
            painter.Fill(SKRect.Create(-size / 2, -size / 2, size, size * 0.75f), size / 4, grain.Color.WithAlpha(grain.Color.A * Alpha));
            painter.Canvas.Restore();
        }
    }

    bool IMoving.Advance(float seconds)
    {
        if (!IsPlaying)
            return false;
        var comes = Rate > 0 && (Seconds <= 0 ? _time < double.PositiveInfinity : _time < Seconds);
        _time += seconds;
        if (comes)
            _owed += Rate * seconds;
        for (; _owed >= 1; _owed--)
            _grains.Add(Make());

        var grains = CollectionsMarshal.AsSpan(_grains);
        foreach (ref var grain in grains)
        {
            grain.Age += seconds;
            grain.Speed.Y += Gravity * seconds;
            grain.Place += grain.Speed * seconds;
        }
        _grains.RemoveAll(static grain => grain.Age >= grain.Life);
        Repaint();
        if (_grains.Count > 0 || comes)
            return true;
        IsPlaying = false;
        Ended.Invoke();
        return IsPlaying; // a listener may have begun anew
    }

    private Grain Make()
    {
        var angle = (Direction.X + Direction.Y * (_random.NextSingle() * 2 - 1)) * MathF.PI / 180;
        return new Grain
        {
            Place = Rectangle.Size / 2,
            Speed = new Vector2(MathF.Cos(angle), -MathF.Sin(angle)) * Between(Speed),
            Life = Math.Max(0.01f, Between(Life)),
            Size = Between(GrainSize),
            Spin = (_random.NextSingle() * 2 - 1) * 360,
            Color = Colors.Length > 0 ? Colors[_random.Next(Colors.Length)] : ShownColor,
        };
    }

    /// <summary>How far beyond the rectangle a place is. What was painted farther out than <see cref="Reach"/> would stay there.</summary>
    private float Outside(Vector2 place)
    {
        var beyond = Vector2.Max(-place, place - Rectangle.Size);
        return Math.Max(beyond.X, beyond.Y);
    }

    private float Between(Vector2 range) => float.Lerp(range.X, range.Y, _random.NextSingle());

    private struct Grain
    {
        public Vector2 Place,
            Speed;
        public float Age,
            Life,
            Size,
            Spin;
        public Color Color;
    }
}
