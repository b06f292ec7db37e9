namespace Hubbub.Game.Units;

/// <summary>One use of a skill, as far as it is decided already. What is left open follows from who uses it, and where he looks.</summary>
public readonly record struct SkillCast(int SkillID)
{
    public Vector3? Position { get; init; }
    public Vector3? Direction { get; init; }

    /// <summary>What it is aimed at.</summary>
    public Vector3? Target { get; init; }

    /// <summary>In percent: how much larger a thrown stone is. In seconds: how much longer a healer's field stays.</summary>
    public int Bonus { get; init; }

    /// <summary>The item that is thrown, instead of the skill's own stone.</summary>
    public int StoneID { get; init; }

    /// <summary>In percent: how much harder it is thrown.</summary>
    public int ExtraForce { get; init; }

    /// <summary>Used although it is still cooling.</summary>
    public bool IsForced { get; init; }

    /// <summary>It came in the place of another skill, and nothing else comes in its own.</summary>
    public bool IsReplacement { get; init; }

    /// <summary>What another player did.</summary>
    public static SkillCast From(UnitShotSkill message)
    {
        var target = new Vector3(message.targetX, message.targetY, message.targetZ);
        return new SkillCast(message.dataSkillID)
        {
            Position = new Vector3(message.posX, message.posY, message.posZ),
            Direction = new Vector3(message.dirX, message.dirY, message.dirZ),
            Target = target == default ? null : target,
            Bonus = message.param1,
            StoneID = message.param2,
        };
    }

    public bool IsFinite => float.IsFinite(((Position ?? default) + (Direction ?? default) + (Target ?? default)).LengthSquared());
}
