namespace Hubbub.Game.Matches;

/// <summary>
/// Marks a place where something comes into the world. The server has its own list of them; this one is for the map's author.
/// </summary>
public class MapSpawner : Component
{
    public string type = "Player";

    /// <summary>How a map editor draws it.</summary>
    public Color gizmoColor = new(0, 1, 0);

    /// <summary>The place is on the ground below.</summary>
    public bool raycast = true;
}

public sealed class PlayerSpawner : MapSpawner;

public sealed class EnemySpawner : MapSpawner;

public sealed class ItemSpawner : MapSpawner;
