using Hubbub.Engine.Animation;

namespace Hubbub.Game.PlayerGames;

/// <summary>The hand that the player sees out of the unit's eyes.</summary>
public sealed class WorldMyPlayerHand : Component
{
    /// <summary>It reaches for something.</summary>
    public void OnAction() => GetComponent<Animator>()!.SetTrigger("action");
}
