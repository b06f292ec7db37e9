/*
 * Compares the first three entries of the friend list with the faces on display at each refresh.
 * Faces are cloned from the prefab when first needed, then kept in a list and switched on or off,
 * so place and list index belong together. Both friend list events run the same refresh.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>The faces of friends who are there right now.</summary>
[Rectangle]
public sealed class Lobby_Friends : EventBehaviour
{
    private const int Places = 3;

    /// <summary>Stays hidden; the faces are copies of it.</summary>
    public PlayerFace prefabFace = null!;

    private readonly List<PlayerFace> _faces = [];

    public override void Refresh()
    {
        var friends = FriendManager.Get().friends;
        for (var i = 0; i < Places; i++)
        {
            // Past the end of the list, without public data or offline, the place has no friend.
            // Someone online in fourth position is not looked at.
            var friend = i < friends.Count && friends[i].@public?.online == true ? friends[i] : null;
            if (friend != null && i == _faces.Count)
                AddFace();
            if (i < _faces.Count)
                _faces[i].GameObject.SetActive(friend != null);
            if (friend != null)
                _faces[i].Show(friend);
        }
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.FRIEND_LIST_CHANGED or GameEventType.FRIEND_LIST_CHANGED_NO_REFRESH)
            Refresh();
    }

    private void AddFace()
    {
        var face = prefabFace.Clone(prefabFace.Transform.Parent, active: true);
        // Set before the face joins the list, so the count is still its own index: the first face
        // goes to 0, the second to 1.
        face.Transform.SiblingIndex = _faces.Count;
        _faces.Add(face);
    }
}
