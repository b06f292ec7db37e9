using network;

namespace Hubbub.Monkey;

/// <summary>
/// What a player did on a screen to see what it shows, so that the same can be seen on a fresh one. What changed something on the server is
/// left out.
/// </summary>
internal sealed class Trail
{
    private const string Seen = "ClearUnread";

    /// <summary>Messages that only ask or tell where the player looks.</summary>
    private static readonly string[] Harmless =
    [
        "Get",
        "Search",
        "List",
        "Track",
        Seen,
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
    private int _deedsUntilChange;

    /// <summary>Something was changed since the screen was last on top.</summary>
    public bool IsChanging { get; private set; }

    /// <summary>Something on the server is otherwise than when the screen was opened.</summary>
    public bool LeftTraces { get; private set; }

    /// <summary>What was new is marked as seen, and would be again on a fresh screen, with what has come since.</summary>
    public bool HasSeenNews { get; private set; }

    /// <summary>What was chosen may have been used up since, or taken away.</summary>
    public bool MayLackChoices { get; private set; }

    /// <summary>All but what changed something itself.</summary>
    public IReadOnlyList<Deed> Deeds => _deeds;

    public IEnumerable<Deed> DeedsThatOnlyShow => _deeds.Where(static deed => !deed.LedToChange);

    public IEnumerable<Deed> DeedsSinceChange => _deeds.Skip(_deedsUntilChange);

    public void Add(Deed deed) => _latest.Add(deed);

    public void Note(Packet sent)
    {
        HasSeenNews |= sent.type.ToString().StartsWith(Seen, StringComparison.Ordinal);
        if (IsHarmless(sent))
            return;
        IsChanging = LeftTraces = MayLackChoices = true;
        if (_latest is [.., var deed])
            deed.IsChange = true;
    }

    /// <param name="sent">Or the reply to it.</param>
    public static bool IsHarmless(Packet sent)
    {
        var type = sent.type.ToString().Replace("Result", "", StringComparison.Ordinal);
        return Array.Exists(Harmless, start => type.StartsWith(start, StringComparison.Ordinal))
            && !Array.Exists(Harmful, end => type.EndsWith(end, StringComparison.Ordinal));
    }

    public void NoteLoss() => MayLackChoices = true;

    /// <summary>The screen is on top again.</summary>
    public void ComeBack()
    {
        _latest.ForEach(deed => deed.LedToChange = IsChanging);
        _deeds.AddRange(_latest.Where(static deed => !deed.IsChange));
        if (IsChanging)
            _deedsUntilChange = _deeds.Count;
        _latest.Clear();
        IsChanging = false;
    }

    /// <param name="skips">Goes on when something that was there is not there any more.</param>
    /// <returns>False when something could not be done.</returns>
    public bool Repeat(IEnumerable<Deed> deeds, Action settle, bool skips)
    {
        IsChanging = false;
        foreach (var deed in deeds)
        {
            if (!deed.Do() && !skips)
                return false;
            settle();
        }
        return true;
    }
}
