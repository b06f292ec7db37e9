/*
 * Chooses which variant of a sound a play uses, in turn or by weighted chance.
 */
namespace Hubbub.Engine.Audio;

/// <summary>A sound under its name, with what has to be remembered between plays.</summary>
internal sealed class SoundEntry(string name, Sound sound)
{
    private readonly List<SoundVariant> _variants = sound.Variants.Count > 0 ? sound.Variants : [new SoundVariant()];
    /// <summary>
    /// Only InTurn and NeverTwice move it; otherwise it stays -1 and the draw skips no variant.
    /// </summary>
    private int _last = -1;

    public string Name => name;
    public Sound Sound => sound;
    public IReadOnlyList<SoundVariant> Variants => _variants;
    public double LastPlayed { get; set; } = double.NegativeInfinity;

    public SoundVariant Pick(Random random)
    {
        if (_variants.Count == 1)
            return _variants[0];
        if (sound.Order == VariantOrder.InTurn)
            return _variants[_last = (_last + 1) % _variants.Count];
        var sum = 0f;
        for (var i = 0; i < _variants.Count; i++)
            sum += i == _last ? 0 : _variants[i].Probability;

        // With weights 1, 3, 1 and index 0 played last, sum is 4; a ticket of 2 falls to -1 at
        // index 1.
        var ticket = random.NextSingle() * sum;
        var picked = _last == 0 ? 1 : 0;
        for (var i = 0; i < _variants.Count; i++)
        {
            if (i == _last)
                continue;
            // Set before the test, so the last candidate wins if the ticket never drops below
            // zero, as with all weights 0.
            picked = i;
            ticket -= _variants[i].Probability;
            if (ticket < 0)
                break;
        }
        if (sound.Order == VariantOrder.NeverTwice)
            _last = picked;
        return _variants[picked];
    }
}
