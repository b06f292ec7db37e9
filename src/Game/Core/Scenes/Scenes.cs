namespace Hubbub.Game.Core;

/// <summary>The names of the scenes that others lead to.</summary>
public static class Scenes
{
    public const string Login = "Scene_Login";
    public const string Lobby = "Scene_Lobby";
    public const string Game = "Scene_Game";
    public const string World = "Scene_World";
}
