namespace Hubbub.Game.Session;

/// <summary>The names of the scenes that others lead to.</summary>
public static class Scenes
{
    public const string Login = "Scene_Login";
    public const string Lobby = "Scene_Lobby";
    public const string Rooms = "Scene_Rooms";
    public const string Game = "Scene_Game";
    public const string World = "Scene_World";
    public const string Creator = "Scene_Creator";

    /// <summary>What servers and reports call the running scene. They know both lobbies by one name.</summary>
    public static string ActiveName => Host.Current.Scenes.Active.Name is var name && name == Rooms ? Lobby : name;

    public static bool IsInLobby => Host.Current.Scenes.IsLoaded(Lobby) || Host.Current.Scenes.IsLoaded(Rooms);
}
