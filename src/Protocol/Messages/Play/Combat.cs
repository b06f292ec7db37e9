namespace network;

/// <summary>A unit uses a skill, both ways.</summary>
[Message]
public sealed partial class UnitShotSkill
{
    [Field(1)]
    public partial long unitID { get; set; } // left out by the sender, whom the server knows

    [Field(2)]
    public partial int dataSkillID { get; set; }

    [Field(3)]
    public partial float posX { get; set; } // where the skill starts

    [Field(4)]
    public partial float posY { get; set; }

    [Field(9)]
    public partial float posZ { get; set; }

    [Field(5)]
    public partial float dirX { get; set; }

    [Field(6)]
    public partial float dirY { get; set; }

    [Field(10)]
    public partial float dirZ { get; set; }

    [Field(7)]
    public partial bool checkAttacked { get; set; }

    [Field(8)]
    public partial int randSeed { get; set; }

    [Field(11)]
    public partial int param1 { get; set; } // handed to the skill as they are

    [Field(12)]
    public partial int param2 { get; set; }

    [Field(13)]
    public partial float targetX { get; set; }

    [Field(14)]
    public partial float targetY { get; set; }

    [Field(15)]
    public partial float targetZ { get; set; }
}

/// <summary>A unit was hit: the client reports it, the server decides the damage and tells everybody.</summary>
[Message]
public sealed partial class UnitAttacked
{
    [Field(1)]
    public partial long attackerID { get; set; }

    [Field(2)]
    public partial long targetID { get; set; }

    [Field(3)]
    public partial int dataSkillID { get; set; } // 0 for a hit without a skill

    [Field(4)]
    public partial int damage { get; set; } // in PvE, 0 is a miss and -1 no hit at all

    [Field(5)]
    public partial bool critical { get; set; }

    [Field(6)]
    public partial int hp { get; set; }

    [Field(7)]
    public partial int index { get; set; }

    [Field(8)]
    public partial long damageLong { get; set; }

    [Field(9, Default = true)]
    public partial bool showHit { get; set; } // the attacker may see a hit marker

    [Field(10)]
    public partial int dataBuffID { get; set; } // the buff that did the damage
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class UnitKilled
{
    [Field(1)]
    public partial long attackerID { get; set; }

    [Field(2)]
    public partial long targetID { get; set; }

    [Field(3)]
    public partial int itemDataID { get; set; }
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class UnitKnockbacked
{
    [Field(1)]
    public partial long unitID { get; set; }

    [Field(2)]
    public partial float time { get; set; }

    [Field(3)]
    public partial float distanceX { get; set; }

    [Field(4)]
    public partial float distanceY { get; set; }

    [Field(5)]
    public partial float distance { get; set; }
}

/// <summary>Edge server to client: adds a velocity to the player's own movement for a while.</summary>
[Message]
public sealed partial class UnitKnockbacked3D
{
    [Field(1)]
    public partial long unitID { get; set; }

    [Field(2)]
    public partial float velX { get; set; }

    [Field(3)]
    public partial float velY { get; set; }

    [Field(4)]
    public partial float velZ { get; set; }

    [Field(5)]
    public partial float duration { get; set; }
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class UnitSturned
{
    [Field(1)]
    public partial long unitID { get; set; }

    [Field(2)]
    public partial float time { get; set; }
}

/// <summary>Edge server to client. Has no effect so far.</summary>
[Message]
public sealed partial class FPSShootItem
{
    [Field(1)]
    public partial long senderID { get; set; }

    [Field(2)]
    public partial long unitID { get; set; }

    [Field(3)]
    public partial TItem? item { get; set; }

    [Field(4)]
    public partial float posX { get; set; }

    [Field(5)]
    public partial float posY { get; set; }

    [Field(6)]
    public partial float posZ { get; set; }

    [Field(7)]
    public partial float dirX { get; set; }

    [Field(8)]
    public partial float dirY { get; set; }

    [Field(9)]
    public partial float dirZ { get; set; }

    [Field(10)]
    public partial float forceX { get; set; }

    [Field(11)]
    public partial float forceY { get; set; }

    [Field(12)]
    public partial float forceZ { get; set; }

    [Message]
    public sealed partial class Result : IOutcome
    {
        [Field(1)]
        public partial int status { get; set; }

        [Field(2)]
        public partial TUnit? unit { get; set; }
    }
}

/// <summary>Edge server to client: offers skills to choose from.</summary>
[Message]
public sealed partial class ShowSelectSkill
{
    [Field(1)]
    public partial List<int> dataIDs { get; }

    [Field(2)]
    public partial int hashID { get; set; } // names this offer in the answer
}

/// <summary>Client to edge server.</summary>
[Message]
public sealed partial class SelectSkill
{
    [Field(1)]
    public partial int hashID { get; set; }

    [Field(2)]
    public partial int dataID { get; set; }
}

/// <summary>Client to edge server: the condition of a buff came true.</summary>
[Message]
public sealed partial class BuffTriggered
{
    [Field(1)]
    public partial int dataID { get; set; }
}

/// <summary>Client to edge server: the buff chosen at a level-up.</summary>
[Message]
public sealed partial class SetAddBuff
{
    [Field(1)]
    public partial int buffID { get; set; }
}

/// <summary>Client to edge server: three other buffs to choose from.</summary>
[Message]
public sealed partial class SetBuffReroll
{
    [Message]
    public sealed partial class Result
    {
        [Field(1)]
        public partial int buff_1 { get; set; }

        [Field(2)]
        public partial int buff_2 { get; set; }

        [Field(3)]
        public partial int buff_3 { get; set; }
    }
}

/// <summary>Client to world server: a random upgrade.</summary>
[Message]
public sealed partial class SetPveTrait : IPaidRequest
{
    [Field(1)]
    public partial int trait { get; set; } // always 1

    [Message]
    public sealed partial class Result : IOutcome
    {
        [Field(1)]
        public partial int status { get; set; }

        [Field(2)]
        public partial int traitresult { get; set; } // the trait that was hit, from 80001 on
    }
}
