using System.Globalization;

namespace Hubbub.Engine.Audio.Synthesis;

/// <summary>
/// Notes in text, a step each: <c>c4 e4+g4 . x | g4:2 c5! c5,</c>. A plus makes a chord, a point a rest, x strikes an instrument that has
/// its own pitch. A colon gives the length in steps, ! is louder and a comma softer. Bar lines are for the eye, but bars must be of one
/// length.
/// </summary>
public sealed class Score
{
    private const float Loud = 1.35f,
        Soft = 0.6f;

    private readonly List<Note> _notes = [];

    private Score() { }

    /// <summary>In steps.</summary>
    public float Length { get; private set; }

    public IReadOnlyList<Note> Notes => _notes;

    /// <exception cref="FormatException">Says which note or bar is wrong.</exception>
    public static Score Parse(string text)
    {
        var score = new Score();
        float barStart = 0,
            barLength = 0;
        var bar = 1;
        foreach (var token in text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
        {
            if (token == "|")
                EndBar();
            else
                score.Add(token);
        }
        if (barLength > 0 && score.Length > barStart)
            EndBar();
        return score;

        void EndBar()
        {
            var length = score.Length - barStart;
            if (barLength == 0)
                barLength = length;
            else if (MathF.Abs(length - barLength) > 0.01f)
                throw new FormatException($"bar {bar} has {length} steps, the first one {barLength}");
            barStart = score.Length;
            bar++;
        }
    }

    private void Add(string token)
    {
        var (body, length) = (token, 1f);
        if (token.IndexOf(':') is > 0 and var colon)
        {
            body = token[..colon];
            if (!float.TryParse(token.AsSpan(colon + 1), NumberStyles.Float, CultureInfo.InvariantCulture, out length) || length <= 0)
                throw new FormatException($"'{token}' has no length after its colon");
        }
        var volume = body[^1] switch
        {
            '!' => Loud,
            ',' => Soft,
            _ => 1,
        };
        foreach (var name in (volume == 1 ? body : body[..^1]).Split('+'))
        {
            if (name == ".")
                continue;
            var pitch = default(Pitch);
            if (name != "x" && !Pitch.TryParse(name, out pitch))
                throw new FormatException($"'{token}' is no note; write c4, x or a point");
            _notes.Add(new Note(Length, length, pitch, volume));
        }
        Length += length;
    }

    /// <param name="Start">In steps, as <paramref name="Length"/>.</param>
    /// <param name="Pitch">None for a strike.</param>
    public readonly record struct Note(float Start, float Length, Pitch Pitch, float Volume);
}
