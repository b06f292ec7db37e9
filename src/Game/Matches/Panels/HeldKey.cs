using Hubbub.Engine.Input;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// Tells the letter of a key that is held down from a word. An input method keeps the key to itself; then the letters come quicker than any
/// finger writes them.
/// </summary>
/// <param name="keys">Any of these.</param>
internal sealed class HeldKey(Key[] keys)
{
    private const double SecondsOfTyping = 0.4,
        SecondsBetweenRepeats = 0.07;
    private const int LeastRepeats = 4;

    private double _heldSince,
        _grewAt;
    private int _length,
        _repeats;

    /// <summary>To be asked in each frame.</summary>
    public bool Writes(InputField field)
    {
        var (now, text) = (Time.UnscaledNow, field.IsEditing ? field.Text : "");
        if (text == "")
        {
            (_heldSince, _length, _repeats) = (now, 0, 0);
            return false;
        }
        if (!Array.Exists(keys, Host.Current.Input.IsDown))
            _heldSince = now;
        if (text.Length != _length)
        {
            var grown = text.Length - _length;
            _repeats = grown > 0 && now - _grewAt < SecondsBetweenRepeats * grown ? _repeats + grown : 0;
            (_length, _grewAt) = (text.Length, now);
        }
        return text.Trim(text[0]) == "" && (now - _heldSince > SecondsOfTyping || _repeats >= LeastRepeats);
    }
}
