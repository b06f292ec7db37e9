using network;

namespace Hubbub.Monkey;

/// <summary>
/// What a player did on a screen to see what it shows, so that the same can be seen on a fresh one. What changed something on the server is
/// left out, with all that led to it since the screen was on top.
/// </summary>
internal sealed class Trail
{
    /// <summary>Messages that only ask or tell where the player looks.</summary>
    private static readonly string[] Harmless =
    [
        "Get",
        "Search",
        "List",
        "Track",
        "ClearUnread",
        "Recommend",
        "JoinChat",
        "JoinLastRoom",
        "LeaveChat",
        "Login",
        "Ping",
        "Unit",
        "Object",
        "Sync",
    ];

    private static readonly string[] Harmful = ["Reward", "Item"];

    private readonly List<Deed> _deeds = [];
    private readonly List<Deed> _latest = [];
    private Deed[] _ledToChange = [];
    private int _deedsBeforeChange,
        _restored;

    /// <summary>Something was changed since the screen was last on top.</summary>
    public bool IsChanging { get; private set; }

    /// <summary>Something on the server is otherwise than when the screen was opened.</summary>
    public bool LeftTraces { get; private set; }

    public void Add(Deed deed) => _latest.Add(deed);

    public void Note(Packet sent)
    {
        IsChanging |= !IsHarmless(sent);
        LeftTraces |= IsChanging;
    }

    /// <param name="sent">Or the reply to it.</param>
    public static bool IsHarmless(Packet sent)
    {
        var type = sent.type.ToString().Replace("Result", "", StringComparison.Ordinal);
        return Array.Exists(Harmless, start => type.StartsWith(start, StringComparison.Ordinal))
            && !Array.Exists(Harmful, end => type.EndsWith(end, StringComparison.Ordinal));
    }

    /// <summary>The screen is on top again.</summary>
    public void ComeBack()
    {
        if (IsChanging)
            (_deedsBeforeChange, _ledToChange) = (_deeds.Count, [.. _latest]);
        else
            _deeds.AddRange(_latest);
        _latest.Clear();
        IsChanging = false;
    }

    /// <summary>What was chosen before the last change may have been used up by it.</summary>
    public void ForgetBeforeChange()
    {
        _deeds.RemoveRange(0, _deedsBeforeChange);
        _deedsBeforeChange = 0;
    }

    /// <summary>A choice on the way to the last change still stands after it. Each call takes one more deed of that way back in.</summary>
    /// <returns>False when there is none left.</returns>
    public bool Restore()
    {
        if (_restored == _ledToChange.Length)
            return false;
        _deeds.Insert(_restored, _ledToChange[_restored]);
        _restored++;
        return true;
    }

    public void Forget() => _deeds.Clear();

    /// <returns>False when something that was there is not there any more, or does more than to show something.</returns>
    public bool Repeat(Action settle)
    {
        IsChanging = false;
        foreach (var deed in _deeds)
        {
            if (!deed.Do())
                return false;
            settle();
        }
        return !IsChanging;
    }
}
