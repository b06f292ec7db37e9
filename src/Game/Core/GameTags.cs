namespace Hubbub.Game.Core;

/// <summary>The tags of a map's objects that fights care about.</summary>
public static class GameTags
{
    /// <summary>PvE shots end at it, or bounce off it.</summary>
    public const string Wall = "Wall";

    /// <summary>It shields from explosions.</summary>
    public const string Scene = "Scene";
}
