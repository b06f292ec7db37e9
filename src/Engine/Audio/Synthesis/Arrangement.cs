namespace Hubbub.Engine.Audio.Synthesis;

/// <summary>
/// A recipe worked out to single tones in time, so that its length is known before a sample exists. Rendering may run on a worker.
/// A looping one carries what rings on over its end to its beginning.
/// </summary>
public sealed class Arrangement
{
    /// <summary>Hands are not clocks: notes come up to this many seconds late, and a little louder or softer.</summary>
    private const float Looseness = 0.006f,
        Unevenness = 0.08f;

    private readonly List<Strike> _strikes = [];
    private readonly Recipe _recipe;
    private readonly bool _loops;

    /// <exception cref="FormatException">
    /// A part names an instrument that is not there, or one that has no pitch of its own for an x.
    /// </exception>
    public Arrangement(Recipe recipe, Func<string, Instrument?> instrument, bool loops = false)
    {
        (_recipe, _loops) = (recipe, loops);
        foreach (var tone in recipe.Tones)
            Add(tone, 0, 0, tone.Pitch ?? new Pitch(440), 1, 0);
        var steps = AddParts(instrument);

        Channels = recipe.Room > 0 || recipe.Parts.Exists(part => part.Pan != 0) ? 2 : 1;
        var end =
            loops && steps > 0 ? SecondsAt(steps)
            : _strikes.Count == 0 ? 0
            : loops ? _strikes.Min(strike => strike.Start + strike.Seconds - strike.Tone.Decay) // the decay is carried to the beginning
            : _strikes.Max(strike => strike.Start + strike.Seconds) + RoomTail;
        Length = (int)(end * Mixer.Rate);
    }

    /// <summary>In frames.</summary>
    public int Length { get; }

    public int Channels { get; }

    private float RoomTail => _recipe.Room > 0 ? Room.TailSeconds : 0;

    /// <summary>Makes the samples, as loud as every other arrangement.</summary>
    public float[] Render()
    {
        var samples = new float[Length * Channels];
        Render(samples);
        return samples;
    }

    /// <param name="samples">Silence.</param>
    public void Render(Span<float> samples)
    {
        // Tunes strike the same notes again and again.
        var buffer = Array.Empty<float>();
        foreach (var strikes in _strikes.GroupBy(static strike => (strike.Tone, strike.Pitch, strike.Held)))
        {
            var (tone, pitch, held) = strikes.Key;
            var length = Oscillator.Length(tone, held);
            if (buffer.Length < length)
                buffer = new float[length * 2];
            Oscillator.Render(tone, pitch, held, buffer.AsSpan(0, length));
            foreach (var strike in strikes)
                Mix(buffer.AsSpan(0, length), samples, strike);
        }
        if (_recipe.Room > 0)
            Room.Add(samples, _recipe.Room, _loops);
        Loudness.Level(samples, Channels);
    }

    /// <returns>The end of the last section, in steps.</returns>
    private float AddParts(Func<string, Instrument?> instrument)
    {
        if (_recipe.Parts.Find(part => part.In != "" && !part.In.Any(_recipe.Form.Contains)) is { } unheard)
            throw new FormatException($"no section of the form '{_recipe.Form}' is one of '{unheard.In}'");
        var start = 0f;
        var hand = new Random(1);
        foreach (var section in _recipe.Form == "" ? " " : _recipe.Form)
        {
            var parts = _recipe.Parts.FindAll(part => part.In == "" || part.In.Contains(section));
            var end = start + (parts.Count == 0 ? 0 : parts.Max(part => part.Notes.Length));
            foreach (var part in parts)
                AddPart(part, instrument, start, end, hand);
            start = end;
        }
        return start;
    }

    private void AddPart(Part part, Func<string, Instrument?> instrument, float start, float end, Random hand)
    {
        var played = instrument(part.Instrument) ?? throw new FormatException($"there is no instrument '{part.Instrument}'");
        var transpose = MathF.Pow(2, part.Transpose / 12);
        for (; start < end && part.Notes.Length > 0; start += part.Notes.Length)
            foreach (var note in part.Notes.Notes)
            {
                if (start + note.Start >= end)
                    break;
                var from = SecondsAt(start + note.Start);
                var held = SecondsAt(start + note.Start + note.Length) - from;
                var pitch = new Pitch(note.Pitch.Hertz * transpose);
                var volume = part.Volume * note.Volume * (1 + Unevenness * (hand.NextSingle() * 2 - 1));
                from += hand.NextSingle() * Looseness;
                foreach (var tone in played.Tones)
                    Add(tone, from, held, pitch, volume, part.Pan);
            }
    }

    private void Add(Tone tone, float start, float held, Pitch pitch, float volume, float pan)
    {
        if (tone.Wave != Wave.Noise && tone.Pitch == null && pitch.Hertz <= 0)
            throw new FormatException("an x needs an instrument with a pitch of its own");
        held = tone.Sustained ? MathF.Round(held, 3) : 0; // notes of one length share their samples
        _strikes.Add(new Strike(tone, tone.Pitch ?? new Pitch(pitch.Hertz * tone.Ratio), start + tone.At, held, volume * tone.Volume, pan));
    }

    /// <summary>Steps come in pairs; swing makes the first of them longer.</summary>
    private float SecondsAt(float step)
    {
        var pair = MathF.Floor(step / 2) * 2;
        var inside = step - pair;
        inside = inside < 1 ? inside * (1 + _recipe.Swing) : 1 + _recipe.Swing + (inside - 1) * (1 - _recipe.Swing);
        return (pair + inside) * 30 / _recipe.Tempo;
    }

    private void Mix(ReadOnlySpan<float> tone, Span<float> samples, in Strike strike)
    {
        var at = (int)(strike.Start * Mixer.Rate);
        var (left, right) = (strike.Volume * Math.Min(1, 1 - strike.Pan), strike.Volume * Math.Min(1, 1 + strike.Pan));
        for (var i = 0; i < tone.Length; i++, at++)
        {
            if (at >= Length)
            {
                if (!_loops)
                    break;
                at -= Length;
            }
            samples[at * Channels] += tone[i] * left;
            if (Channels == 2)
                samples[at * 2 + 1] += tone[i] * right;
        }
    }

    private readonly record struct Strike(Tone Tone, Pitch Pitch, float Start, float Held, float Volume, float Pan)
    {
        public float Seconds => Oscillator.Seconds(Tone, Held);
    }
}
