/*
 * Holds the texts of a user-made game that can be put in other words: a text with its language,
 * and the game's names for stats and money. LString is used beside a plain name or description, in
 * fields such as l_name that are null when there is none. TGameStrings hangs on
 * TGameProject.strings and holds words only, while the numbers they label are in records such as
 * TOnlinePlayerData. As scripts go by the property names, renaming one breaks them even if its
 * field number stays.
 */
namespace network;

/// <summary>A text in one language.</summary>
[Message]
public sealed partial class LString
{
    /// <summary>
    /// Says which language value is in. One LString holds one language, so a field of this type
    /// carries a single translation and not a table of them.
    /// </summary>
    [Field(1)]
    public partial string language { get; set; }

    [Field(2)]
    public partial string value { get; set; }
}

/// <summary>
/// The words in which a user-made game speaks of its stats and money. Scripts read them by these names. An empty one leaves the client's
/// own word.
/// </summary>
[Message]
public sealed partial class TGameStrings
{
    /// <summary>
    /// The word for the stat and not its value, which is the number in TOnlinePlayerData.level. The
    /// same holds for the other words that share a name with a stat.
    /// </summary>
    [Field(1)]
    public partial string level { get; set; }

    [Field(2)]
    public partial string hp { get; set; }

    [Field(3)]
    public partial string mp { get; set; }

    [Field(4)]
    public partial string exp { get; set; }

    /// <summary>
    /// A word of its own, not built from hp. A game that renames hp has to set this too, or the two
    /// will not match.
    /// </summary>
    [Field(5)]
    public partial string maxHP { get; set; }

    [Field(6)]
    public partial string maxMP { get; set; }

    [Field(7)]
    public partial string attack { get; set; }

    [Field(8)]
    public partial string defense { get; set; }

    [Field(9)]
    public partial string magicAttack { get; set; }

    [Field(10)]
    public partial string magicDefense { get; set; }

    [Field(11)]
    public partial string agility { get; set; }

    [Field(12)]
    public partial string lucky { get; set; }

    [Field(13)]
    public partial string hit { get; set; }

    [Field(14)]
    public partial string miss { get; set; }

    /// <summary>
    /// The name of the currency whose amount is in TOnlinePlayerData.gameMoney.
    /// </summary>
    [Field(15)]
    public partial string gameMoney { get; set; }

    [Field(16)]
    public partial string fatigue { get; set; }

    /// <summary>
    /// The field number is the word's own number plus 16 throughout the series: custom1 has 17,
    /// custom10 has 26 and custom32 has 48.
    /// </summary>
    [Field(17)]
    public partial string custom1 { get; set; } // words for the game's own use

    [Field(18)]
    public partial string custom2 { get; set; }

    [Field(19)]
    public partial string custom3 { get; set; }

    [Field(20)]
    public partial string custom4 { get; set; }

    [Field(21)]
    public partial string custom5 { get; set; }

    [Field(22)]
    public partial string custom6 { get; set; }

    [Field(23)]
    public partial string custom7 { get; set; }

    [Field(24)]
    public partial string custom8 { get; set; }

    [Field(25)]
    public partial string custom9 { get; set; }

    [Field(26)]
    public partial string custom10 { get; set; }

    [Field(27)]
    public partial string custom11 { get; set; }

    [Field(28)]
    public partial string custom12 { get; set; }

    [Field(29)]
    public partial string custom13 { get; set; }

    [Field(30)]
    public partial string custom14 { get; set; }

    [Field(31)]
    public partial string custom15 { get; set; }

    [Field(32)]
    public partial string custom16 { get; set; }

    [Field(33)]
    public partial string custom17 { get; set; }

    [Field(34)]
    public partial string custom18 { get; set; }

    [Field(35)]
    public partial string custom19 { get; set; }

    [Field(36)]
    public partial string custom20 { get; set; }

    [Field(37)]
    public partial string custom21 { get; set; }

    [Field(38)]
    public partial string custom22 { get; set; }

    [Field(39)]
    public partial string custom23 { get; set; }

    [Field(40)]
    public partial string custom24 { get; set; }

    [Field(41)]
    public partial string custom25 { get; set; }

    [Field(42)]
    public partial string custom26 { get; set; }

    [Field(43)]
    public partial string custom27 { get; set; }

    [Field(44)]
    public partial string custom28 { get; set; }

    [Field(45)]
    public partial string custom29 { get; set; }

    [Field(46)]
    public partial string custom30 { get; set; }

    [Field(47)]
    public partial string custom31 { get; set; }

    /// <summary>
    /// The last of the series. These are single properties and not a list, so there is no reading
    /// them by index, and one more word needs a property and a free number of its own.
    /// </summary>
    [Field(48)]
    public partial string custom32 { get; set; }
}
