/*
 * Describes a visual effect as data: a name, a picture and a list of timed steps. One class serves
 * as the step whatever its type, so the values for movement, colour, scale, sound and collision
 * share one flat record. A step can lead on to more: collisionAnimationID refers to another
 * animation to start at the hit, and playCommonEventID to a common event.
 */
namespace network;

/// <summary>An effect: a sheet of pictures and what happens when. Scripts play it.</summary>
[Message]
public sealed partial class TGameAnimation
{
    [Field(2)]
    public partial string name { get; set; }

    [Field(3)]
    public partial string imageID { get; set; }

    /// <summary>
    /// Has no setter, so steps are added to the list in place. Each step carries its own time; its
    /// index does not say when it happens.
    /// </summary>
    [Field(4)]
    public partial List<TGameAnimationCommand> commands { get; }

    [Field(5)]
    public partial bool persistentTeleport { get; set; }

    /// <summary>
    /// May be null, so a reader needs name to fall back on.
    /// </summary>
    [Field(6)]
    public partial LString? l_name { get; set; }
}

/// <summary>A step of an effect.</summary>
[Message]
public sealed partial class TGameAnimationCommand
{
    [Field(1)]
    public partial float time { get; set; } // when it happens

    [Field(2)]
    public partial int type { get; set; }

    [Field(3)]
    public partial float moveSpeedX { get; set; }

    [Field(4)]
    public partial float moveSpeedY { get; set; }

    [Field(5)]
    public partial float gravityX { get; set; }

    [Field(6)]
    public partial float gravityY { get; set; }

    [Field(7)]
    public partial uint startColor { get; set; }

    [Field(8)]
    public partial uint endColor { get; set; }

    [Field(9)]
    public partial float startDirOffsetX { get; set; } // along the facing

    [Field(10)]
    public partial float startDirOffsetY { get; set; }

    [Field(11)]
    public partial float randomOffsetX { get; set; } // at most

    [Field(12)]
    public partial float randomOffsetY { get; set; }

    [Field(13)]
    public partial float collisionRadius { get; set; }

    [Field(14)]
    public partial int collisionAnimationID { get; set; } // starts where it hits

    [Field(15)]
    public partial float startScaleX { get; set; }

    [Field(16)]
    public partial float startScaleY { get; set; }

    [Field(17)]
    public partial float endScaleX { get; set; }

    [Field(18)]
    public partial float endScaleY { get; set; }

    [Field(19)]
    public partial string actionName { get; set; }

    [Field(20)]
    public partial float lifetime { get; set; }

    [Field(21)]
    public partial uint targetFlashColor { get; set; }

    [Field(22)]
    public partial float targetFlashTime { get; set; }

    [Field(23)]
    public partial string soundID { get; set; }

    /// <summary>
    /// Kept apart from startDirOffsetX, which is measured along the facing.
    /// </summary>
    [Field(24)]
    public partial float startOffsetX { get; set; }

    [Field(25)]
    public partial float startOffsetY { get; set; }

    [Field(26)]
    public partial bool deleteOnCollision { get; set; }

    [Field(27)]
    public partial bool collisionWall { get; set; }

    [Field(28)]
    public partial bool rotationToDir { get; set; }

    /// <summary>
    /// Unset, this reads -1 and not 0, so a step that leaves it out starts no event. Test for -1,
    /// since 0 does not mean none.
    /// </summary>
    [Field(29, Default = -1)]
    public partial int playCommonEventID { get; set; } // -1 for none

    [Field(30, Default = 1)]
    public partial int maxCollisions { get; set; } // how often it may hit

    [Field(31)]
    public partial bool includeSelf { get; set; } // whom it may hit

    [Field(32)]
    public partial bool includeSameTeam { get; set; }

    /// <summary>
    /// Alone among the three target flags, this one starts out true: a step that sets none of them
    /// may hit enemies, but neither the unit itself nor its team.
    /// </summary>
    [Field(33, Default = true)]
    public partial bool includeEnemy { get; set; }

    [Field(34)]
    public partial float rotationByFront { get; set; }

    [Field(35)]
    public partial bool followUnit { get; set; }

    [Field(36)]
    public partial float collisionOffsetX { get; set; }

    [Field(37)]
    public partial float collisionOffsetY { get; set; }

    [Field(38)]
    public partial bool sortingBack { get; set; }
}
