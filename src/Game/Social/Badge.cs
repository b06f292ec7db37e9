using Hubbub.Engine.Templates;

namespace Hubbub.Game.Social;

/// <summary>A dot that is there while messages or friends wait, whichever of them it is told to stand for.</summary>
[Rectangle]
public sealed class Badge : EventBehaviour
{
    public bool newMessages,
        newFriends;

    public static bool HasNew(bool messages, bool friends) =>
        messages && ChatManager.Get().badgeNewMessages || friends && FriendManager.Get().badgeNewFriends;

    public override void Refresh() => GameObject.SetActive(HasNew(newMessages, newFriends));

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_BADGES_UPDATED)
            Refresh();
    }
}
