namespace Hubbub.Engine.Input;

/// <summary>Which key does the work of which. Two always change places, so none has two tasks and none is lost.</summary>
public sealed class KeyChoice
{
    private readonly Key[] _pressed = Enum.GetValues<Key>();

    /// <summary>What the player presses for it.</summary>
    public Key this[Key usual] => _pressed[(int)usual];

    /// <summary>All others have a task in menus, too.</summary>
    public static bool IsFree(Key key) => key is (>= Key.A and <= Key.Z) or Key.Space or Key.LeftShift or >= Key.Minus;

    /// <returns>The one that it changed places with.</returns>
    public Key Choose(Key usual, Key pressed)
    {
        var other = (Key)Array.IndexOf(_pressed, pressed);
        (_pressed[(int)usual], _pressed[(int)other]) = (pressed, this[usual]);
        return other;
    }

    public void Reset() => Enum.GetValues<Key>().CopyTo(_pressed, 0);

    /// <summary>Only what is not as usual, such as "F=G G=F".</summary>
    public string Write() =>
        string.Join(' ', Enum.GetValues<Key>().Where(usual => this[usual] != usual).Select(usual => $"{usual}={this[usual]}"));

    /// <summary>Leaves out what <see cref="Write"/> would not have written.</summary>
    public void Read(string text)
    {
        Reset();
        foreach (var pair in text.Split(' '))
            if (pair.Split('=') is [var first, var second] && TryRead(first, out var usual) && TryRead(second, out var pressed))
                Choose(usual, pressed);
    }

    private static bool TryRead(string name, out Key key) => Enum.TryParse(name, out key) && Enum.IsDefined(key) && IsFree(key);
}
