using Hubbub.Engine.Input;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Tells a key that is held down from one that writes a word: it went down in an empty line, and no other follows.</summary>
/// <param name="keys">Any of these.</param>
internal sealed class HeldKey(Key[] keys)
{
    private const double SecondsOfTyping = 0.4;

    private Key _key;
    private double _since;
    private bool _wasEmpty,
        _beganLine;

    /// <summary>To be asked in each frame.</summary>
    public bool Writes(InputField field)
    {
        var (input, now, isEmpty) = (Host.Current.Input, Time.UnscaledNow, !field.IsEditing || field is { Text: "", Composition: "" });
        if (isEmpty || _key == Key.Unknown || !input.IsDown(_key))
            (_key, _since, _beganLine) = (Array.Find(keys, input.IsDown), now, isEmpty || _wasEmpty);
        _beganLine &= !input.Typing.Any(typed => typed.Kind == InputKind.KeyDown && typed.Key != input.Keys[_key]);
        _wasEmpty = isEmpty;
        return !isEmpty && _beganLine && now - _since > SecondsOfTyping;
    }
}
