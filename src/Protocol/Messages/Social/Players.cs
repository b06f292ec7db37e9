namespace network;

[Message]
public sealed partial class TPlayer
{
    [Field(1)] public partial long id { get; set; }
    [Field(2)] public partial TPlayerPublic? @public { get; set; }
    [Field(3)] public partial TPlayerPrivate? @private { get; set; }
    [Field(4)] public partial TPlayerGame? game { get; set; }
    [Field(5)] public partial TPlayerGameBag? gameBag { get; set; }
    [Field(6)] public partial TPlayerGameInit? gameInit { get; set; }
    [Field(7)] public partial TPlayerCoolTimes? coolTimes { get; set; }
    [Field(8)] public partial TPlayerClan? clan { get; set; }
    [Field(9)] public partial TUnitClothes? clothes { get; set; }
    [Field(10)] public partial TPlayerPrivateBag? privateBag { get; set; }
    [Field(11)] public partial TPlayerDetails? details { get; set; }
}

[Message]
public sealed partial class TPlayerPublic
{
    [Field(1)] public partial string name { get; set; }
    [Field(2)] public partial uint nameColor { get; set; }
    [Field(3)] public partial int level { get; set; }
    [Field(4)] public partial bool dead { get; set; }
    [Field(5)] public partial long clanID { get; set; }
    [Field(6)] public partial string clanName { get; set; }
    [Field(8)] public partial long lastConnectedAt { get; set; }
    [Field(9)] public partial string imageURL { get; set; }
    [Field(10)] public partial TItem? avatar { get; set; }
    [Field(11)] public partial TItem? zombieAvatar { get; set; }
    [Field(12)] public partial TItem? stoneAvatar { get; set; }
    [Field(13)] public partial TItem? nameColorAvatar { get; set; }
    [Field(14)] public partial bool online { get; set; }
    [Field(15)] public partial TItem? nametag { get; set; }
    [Field(16)] public partial TItem? title { get; set; }
    [Field(17)] public partial TItem? storyWeapon { get; set; }
    [Field(18)] public partial TItem? storySkill { get; set; }
    [Field(19)] public partial int famePoint { get; set; }
    [Field(20)] public partial bool allowFollows { get; set; }
}

[Message]
public sealed partial class TPlayerPrivate
{
    [Field(1)] public partial long gameMoney { get; set; }
    [Field(3)] public partial int exp { get; set; }
    [Field(4)] public partial int maxEXP { get; set; }
    [Field(5)] public partial int traitMoney { get; set; }
    [Field(6)] public partial bool isGuest { get; set; }
    [Field(7)] public partial string walletAddress { get; set; }
}

[Message]
public sealed partial class TPlayerGame
{
    [Field(1)] public partial int team { get; set; }
    [Field(2)] public partial int kills { get; set; }
    [Field(3)] public partial int deads { get; set; }
    [Field(5)] public partial int assists { get; set; }
    [Field(6)] public partial int getParts { get; set; }
    [Field(7)] public partial int ping { get; set; }
    [Field(8)] public partial int endGameState { get; set; }
    [Field(9)] public partial List<int> equipSkills { get; }
    [Field(10)] public partial bool isMVP { get; set; }
    [Field(11)] public partial bool observing { get; set; }
    [Field(20)] public partial int gotEXP { get; set; }
    [Field(21)] public partial int gotGameMoney { get; set; }
    [Field(22)] public partial List<TAchievement> achievements { get; }
    [Field(23)] public partial List<int> traits { get; }
    [Field(24)] public partial List<TItem> rewards { get; }
    [Field(25)] public partial int storyWeaponDataID { get; set; }
    [Field(26, Default = 1)] public partial int storyWeaponLevel { get; set; }
    [Field(27)] public partial int modeState1 { get; set; }
    [Field(28)] public partial int modeState2 { get; set; }
    [Field(29)] public partial List<int> rewardIDs { get; }
    [Field(30)] public partial float premiumRewardRate { get; set; }
    [Field(31)] public partial int clearTime { get; set; }
}

[Message]
public sealed partial class TPlayerGameBag
{
    [Field(1)] public partial List<TItem> items { get; }
}

[Message]
public sealed partial class TPlayerGameInit
{
    [Field(1)] public partial List<TOnlinePlayerVariable> variables { get; }
    [Field(2)] public partial List<TSkill> skills { get; }
    [Field(3)] public partial List<TQuickSlot> quickSlots { get; }
    [Field(4)] public partial List<TCollection> collection { get; }
}

[Message]
public sealed partial class TPlayerCoolTimes
{
    [Field(1)] public partial List<TPlayerCoolTime> skills { get; }
    [Field(2)] public partial List<TPlayerCoolTime> items { get; }
}

[Message]
public sealed partial class TPlayerCoolTime
{
    [Field(1)] public partial int dataID { get; set; }
    [Field(2)] public partial uint untilAt { get; set; }
}

[Message]
public sealed partial class TPlayerClan
{
    [Field(1)] public partial int role { get; set; }
    [Field(2)] public partial uint joinedAt { get; set; }
    [Field(3)] public partial int score { get; set; }
    [Field(4)] public partial int donate { get; set; }
    [Field(5)] public partial int contribution { get; set; }
}

[Message]
public sealed partial class TPlayerDetails
{
    [Field(1)] public partial string introduction { get; set; }
    [Field(2)] public partial int exp { get; set; }
    [Field(3)] public partial int rank { get; set; }
    [Field(4)] public partial int weekRank { get; set; }
    [Field(5)] public partial int weekFamePoint { get; set; }
    [Field(6)] public partial int famePoint { get; set; }
    [Field(7)] public partial int weekRoomEscaped { get; set; }
    [Field(8)] public partial int todayVisitor { get; set; }
    [Field(9)] public partial int totalVisitor { get; set; }
}

[Message]
public sealed partial class TPlayerPrivateBag
{
    [Field(1)] public partial List<TItem> items { get; }
}
