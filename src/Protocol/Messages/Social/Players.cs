namespace network;

/// <summary>A player, in parts. A message carries those that matter to it; the holder keeps the others from before.</summary>
[Message]
public sealed partial class TPlayer
{
    [Field(1)]
    public partial long id { get; set; }

    [Field(2)]
    public partial TPlayerPublic? @public { get; set; } // what everybody may see

    [Field(3)]
    public partial TPlayerPrivate? @private { get; set; } // the account's own state

    [Field(4)]
    public partial TPlayerGame? game { get; set; } // state and result in the current room

    [Field(5)]
    public partial TPlayerGameBag? gameBag { get; set; } // what the player carries in the room

    [Field(6)]
    public partial TPlayerGameInit? gameInit { get; set; } // start data of a user-made game

    [Field(7)]
    public partial TPlayerCoolTimes? coolTimes { get; set; }

    [Field(8)]
    public partial TPlayerClan? clan { get; set; }

    [Field(9)]
    public partial TUnitClothes? clothes { get; set; }

    [Field(10)]
    public partial TPlayerPrivateBag? privateBag { get; set; } // everything the player owns

    [Field(11)]
    public partial TPlayerDetails? details { get; set; } // the profile page
}

[Message]
public sealed partial class TPlayerPublic
{
    [Field(1)]
    public partial string name { get; set; }

    [Field(2)]
    public partial uint nameColor { get; set; } // 0xAARRGGBB, or 1 to 15 for a pattern of colours

    [Field(3)]
    public partial int level { get; set; }

    [Field(4)]
    public partial bool dead { get; set; }

    [Field(5)]
    public partial long clanID { get; set; } // 0 outside a clan

    [Field(6)]
    public partial string clanName { get; set; }

    [Field(8)]
    public partial long lastConnectedAt { get; set; }

    [Field(9)]
    public partial string imageURL { get; set; }

    [Field(10)]
    public partial TItem? avatar { get; set; } // what the player has put on, none for an empty slot

    [Field(11)]
    public partial TItem? zombieAvatar { get; set; }

    [Field(12)]
    public partial TItem? stoneAvatar { get; set; } // looks of the stones thrown

    [Field(13)]
    public partial TItem? nameColorAvatar { get; set; }

    [Field(14)]
    public partial bool online { get; set; }

    [Field(15)]
    public partial TItem? nametag { get; set; }

    [Field(16)]
    public partial TItem? title { get; set; }

    [Field(17)]
    public partial TItem? storyWeapon { get; set; }

    [Field(18)]
    public partial TItem? storySkill { get; set; }

    [Field(19)]
    public partial int famePoint { get; set; }

    [Field(20)]
    public partial bool allowFollows { get; set; } // accepts friend requests and followers
}

[Message]
public sealed partial class TPlayerPrivate
{
    [Field(1)]
    public partial long gameMoney { get; set; } // gold

    [Field(3)]
    public partial int exp { get; set; } // within the level, of maxEXP

    [Field(4)]
    public partial int maxEXP { get; set; }

    [Field(5)]
    public partial int traitMoney { get; set; } // trait points

    [Field(6)]
    public partial bool isGuest { get; set; }

    [Field(7)]
    public partial string walletAddress { get; set; } // empty while none is linked
}

/// <summary>State of a player in a room, and the result when the match ends.</summary>
[Message]
public sealed partial class TPlayerGame
{
    [Field(1)]
    public partial int team { get; set; } // 1 humans, 2 zombies

    [Field(2)]
    public partial int kills { get; set; }

    [Field(3)]
    public partial int deads { get; set; }

    [Field(5)]
    public partial int assists { get; set; }

    [Field(6)]
    public partial int getParts { get; set; }

    [Field(7)]
    public partial int ping { get; set; }

    [Field(8)]
    public partial int endGameState { get; set; } // 1 victory, 2 defeat, 4 escape

    [Field(9)]
    public partial List<int> equipSkills { get; } // the skill buttons, in order

    [Field(10)]
    public partial bool isMVP { get; set; }

    [Field(11)]
    public partial bool observing { get; set; } // watches instead of playing

    [Field(20)]
    public partial int gotEXP { get; set; } // the gains of the match

    [Field(21)]
    public partial int gotGameMoney { get; set; }

    [Field(22)]
    public partial List<TAchievement> achievements { get; }

    [Field(23)]
    public partial List<int> traits { get; } // item rows of the active traits

    [Field(24)]
    public partial List<TItem> rewards { get; }

    [Field(25)]
    public partial int storyWeaponDataID { get; set; }

    [Field(26, Default = 1)]
    public partial int storyWeaponLevel { get; set; }

    [Field(27)]
    public partial int modeState1 { get; set; } // which icon the player list shows in escape modes

    [Field(28)]
    public partial int modeState2 { get; set; }

    [Field(29)]
    public partial List<int> rewardIDs { get; } // rewards of the map that the player won

    [Field(30)]
    public partial float premiumRewardRate { get; set; } // multiplies premium rewards

    [Field(31)]
    public partial int clearTime { get; set; } // in seconds
}

/// <summary>The items a player can use during a match.</summary>
[Message]
public sealed partial class TPlayerGameBag
{
    [Field(1)]
    public partial List<TItem> items { get; }
}

/// <summary>What the scripts of a user-made game start from.</summary>
[Message]
public sealed partial class TPlayerGameInit
{
    [Field(1)]
    public partial List<TOnlinePlayerVariable> variables { get; }

    [Field(2)]
    public partial List<TSkill> skills { get; }

    [Field(3)]
    public partial List<TQuickSlot> quickSlots { get; }

    [Field(4)]
    public partial List<TCollection> collection { get; }
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class TPlayerCoolTimes
{
    [Field(1)]
    public partial List<TPlayerCoolTime> skills { get; }

    [Field(2)]
    public partial List<TPlayerCoolTime> items { get; }
}

[Message]
public sealed partial class TPlayerCoolTime
{
    [Field(1)]
    public partial int dataID { get; set; } // row of the skill or item

    [Field(2)]
    public partial uint untilAt { get; set; }
}

/// <summary>Membership in a clan.</summary>
[Message]
public sealed partial class TPlayerClan
{
    [Field(1)]
    public partial int role { get; set; } // 0 member, 900 sub-master, 1000 master

    [Field(2)]
    public partial uint joinedAt { get; set; }

    [Field(3)]
    public partial int score { get; set; }

    [Field(4)]
    public partial int donate { get; set; }

    [Field(5)]
    public partial int contribution { get; set; }
}

/// <summary>The profile page.</summary>
[Message]
public sealed partial class TPlayerDetails
{
    [Field(1)]
    public partial string introduction { get; set; }

    [Field(2)]
    public partial int exp { get; set; } // over all levels

    [Field(3)]
    public partial int rank { get; set; }

    [Field(4)]
    public partial int weekRank { get; set; }

    [Field(5)]
    public partial int weekFamePoint { get; set; }

    [Field(6)]
    public partial int famePoint { get; set; }

    [Field(7)]
    public partial int weekRoomEscaped { get; set; }

    [Field(8)]
    public partial int todayVisitor { get; set; }

    [Field(9)]
    public partial int totalVisitor { get; set; }
}

/// <summary>Everything a player owns. An entry that is used up stays, with a count of 0.</summary>
[Message]
public sealed partial class TPlayerPrivateBag
{
    [Field(1)]
    public partial List<TItem> items { get; }
}
