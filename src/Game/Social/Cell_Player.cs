using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>A player in a list: the face, which leads to the profile, the name, and whether the player is there.</summary>
public class Cell_Player : UICell
{
    public PlayerFace face = null!;
    public Text txtName = null!,
        txtMessage = null!;
    public GameObject objOnline = null!,
        objOffline = null!;

    /// <summary>Asks the player to be a friend, where the list offers it.</summary>
    public Button? btAsk;

    private GameObject? _loading;

    protected TPlayer Player { get; private set; } = new();

    /// <param name="loading">Visible while one of the row's requests is on its way.</param>
    /// <param name="fallback">For a player whose avatar is not known.</param>
    public void Show(TPlayer player, GameObject? loading, Sprite fallback)
    {
        (Player, _loading) = (player, loading);
        txtName.Text = player.@public?.name ?? "";
        face.Show(player, fallback: fallback);
        objOnline.SetActive(player.@public?.online == true);
    }

    public void OnProfile() => Popup_PlayerInfo.OpenAlone(Player.id);

    /// <summary>Asks the player to be a friend, or says yes to the same question.</summary>
    public void OnAsk()
    {
        Play_Sub();
        FriendManager.Get().AddFriendAndTell(Player.id, _loading);
    }

    /// <summary>Ends the friendship, or what was asked for.</summary>
    public void OnRemove()
    {
        Play_Sub();
        FriendManager.Get().RemoveFriend(Player, null, _loading);
    }

    public void OnFollow() => FriendManager.Get().FollowFriend(Player);

    public virtual void OnInvite() => FriendManager.Get().InviteFriend(Player, null, _loading);
}
