namespace Hubbub.Shared;

/// <summary>Units that the code knows by name.</summary>
public static class UnitIDs
{
    public const int PART_BOX = 3010;
    public const int PAPER_BOX = 3013;
    public const int STONE_PILE = 3014;

    /// <summary>Hangs over a hider who hums.</summary>
    public const int NOTE = 3019;

    public const int DRIVER = 4004;
    public const int TEMPLE = 5001;
}

/// <summary>Kinds of unit.</summary>
public static class UnitType
{
    public const int UNKNOWN = -1;
    public const int PLAYER = 0;
    public const int EVENT = 1;
    public const int ENEMY = 2;
    public const int PET = 3;
    public const int FURNITURE = 4;
    public const int BOMB = 5;
    public const int WARD = 6;
}

/// <summary>Whether a map object can be used.</summary>
public static class ObjectState
{
    public const int NOT_READY = -1;
    public const int READY = 0;
}

public static class CollisionTag
{
    public const int PLAYER = 1;
}
