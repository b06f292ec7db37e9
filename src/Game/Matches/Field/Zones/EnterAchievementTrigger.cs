/*
 * Requests an increase for a set of achievements whenever the local player's unit enters the
 * trigger.
 */
using Hubbub.Engine.Physics;

namespace Hubbub.Game.Matches;

/// <summary>Coming here is worth something, each time.</summary>
public sealed class EnterAchievementTrigger : Component, ITriggerListener
{
    public int achievementID;
    public List<int> achievementID_2 = [];

    public void OnTriggerEnter(Collider other)
    {
        if (other.GetComponentInParent<MovableUnit>() is not { isLocalPlayer: true } || MyPlayer.Get() is not { } player)
            return;
        // The single id goes first, even with an empty list; an id in both is sent twice.
        foreach (var id in achievementID_2.Prepend(achievementID))
            player.SendIncreaseAchievement(id, 1, 0);
    }
}
