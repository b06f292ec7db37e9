using Hubbub.Engine.Templates;

namespace Hubbub.Game.Lobby;

/// <summary>The page of the flat lobby that holds the list of rooms.</summary>
[Rectangle]
public sealed class Tab_Rooms : Component
{
    public void OnMailbox() => GameManager.Get().PlayClick();
}
