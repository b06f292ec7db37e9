/*
 * Holds the goals of a user-made game as data. TGameCollection asks for up to four kinds of item
 * and can give up to two kinds in return, besides money and traits. TGameAchievement has no item
 * slots and carries texts, an icon and traits.
 */
namespace network;

/// <summary>Items to gather in a user-made game, and what that brings.</summary>
[Message]
public sealed partial class TGameCollection
{
    [Field(1)]
    public partial string name { get; set; }

    [Field(2)]
    public partial string iconID { get; set; }

    /// <summary>
    /// Each itemID pairs with the itemCount of the same number, and the rewards pair up likewise.
    /// With itemID2 at 7 and itemCount2 at 3, the collection asks for three of item 7. Because the
    /// ID is a place, reordering the project's items makes it point at another one.
    /// </summary>
    [Field(3)]
    public partial int itemID1 { get; set; } // items by their place in the project

    [Field(4)]
    public partial int itemID2 { get; set; }

    [Field(5)]
    public partial int itemID3 { get; set; }

    [Field(6)]
    public partial int itemID4 { get; set; }

    [Field(7)]
    public partial int itemCount1 { get; set; }

    [Field(8)]
    public partial int itemCount2 { get; set; }

    [Field(9)]
    public partial int itemCount3 { get; set; }

    [Field(10)]
    public partial int itemCount4 { get; set; }

    [Field(11)]
    public partial int rewardItemID1 { get; set; }

    [Field(12)]
    public partial int rewardItemID2 { get; set; }

    [Field(13)]
    public partial int rewardItemCount1 { get; set; }

    [Field(14)]
    public partial int rewardItemCount2 { get; set; }

    [Field(15)]
    public partial long rewardGameMoney { get; set; }

    [Field(16)]
    public partial List<TGameMapEventCommand> traits { get; }

    [Field(17)]
    public partial string memo { get; set; }

    [Field(18)]
    public partial string desc { get; set; }

    [Field(19)]
    public partial LString? l_name { get; set; }

    [Field(20)]
    public partial LString? l_desc { get; set; }
}

[Message]
public sealed partial class TGameAchievement
{
    [Field(1)]
    public partial string name { get; set; }

    [Field(2)]
    public partial string iconID { get; set; }

    [Field(3)]
    public partial string desc { get; set; }

    [Field(4)]
    public partial LString? l_name { get; set; }

    [Field(5)]
    public partial LString? l_desc { get; set; }

    [Field(20)]
    public partial List<TGameMapEventCommand> traits { get; }

    [Field(21)]
    public partial string memo { get; set; }
}
