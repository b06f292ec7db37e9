namespace Hubbub.LocalServer.Post;

/// <summary>A letter, perhaps with a present.</summary>
/// <param name="Sender">Empty for the game itself.</param>
/// <param name="Text">
/// As it was written. Letters of the server also have their <paramref name="Words"/>, for players who read them in another language.
/// </param>
/// <param name="Item">A row of the item table; 0 without a present.</param>
/// <param name="At">When it came, in seconds since 1970.</param>
/// <param name="Until">When it goes, whether it was opened or not.</param>
/// <param name="GoesAt">The same, as the time that the server will have seen by then.</param>
internal sealed record Letter(
    long ID,
    string Sender,
    string Text,
    int Item,
    int Count,
    uint At,
    uint Until,
    Text? Words = null,
    double? GoesAt = null
)
{
    public string In(string language) => Words?.In(language) ?? Text;
}

/// <summary>One player's letters.</summary>
internal sealed class Mailbox
{
    public const int MaxLetters = 100;

    public List<Letter> Letters { get; init; } = [];
    public long LastID { get; set; }

    /// <summary>How many days the player has come without a gap, up to a week, and which was the last. 0 before the first.</summary>
    public int DaysInRow { get; set; }

    /// <summary>The same, up to four weeks.</summary>
    public int DaysInFourWeeks { get; set; }

    public int LastDay { get; set; }

    /// <summary>The present for four whole weeks has yet to come.</summary>
    public bool HasFourWeeks { get; set; }

    /// <summary>How many players came because of this one, and whether this one has said who was the reason.</summary>
    public int Brought { get; set; }

    public bool HasThanked { get; set; }

    /// <summary>Up to which level the player has been told what levels bring.</summary>
    public int ToldLevel { get; set; }

    /// <summary>When a neighbour will write to a newcomer.</summary>
    public DateTime? NeighbourAt { get; set; }
}

/// <summary>The days on which a player came without a gap, up to a week and up to four.</summary>
internal sealed record Attendance(int LastDay, int DaysInRow, int DaysInFourWeeks);
