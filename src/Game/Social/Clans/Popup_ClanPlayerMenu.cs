using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>What one can do with another member, beside the finger that touched him. The server decides what a role may do in the end.</summary>
public sealed class Popup_ClanPlayerMenu : UIPopup_Base
{
    public RectTransform menu = null!;
    public Text txtName = null!;
    public Button btAddFriend = null!,
        btChat = null!,
        btChangeRole = null!,
        btSetMaster = null!,
        btKick = null!;

    private TPlayer _target = new();

    public static Popup_ClanPlayerMenu? Open(TPlayer target)
    {
        AllHide();
        var opened = GameManager.Get().SpawnPopup_Normal<Popup_ClanPlayerMenu>();
        opened?.Initialize(target);
        return opened;
    }

    public static void AllHide() => GameManager.Get().HideAllPopups<Popup_ClanPlayerMenu>();

    public void Initialize(TPlayer target)
    {
        _target = target;
        Refresh();
    }

    public override void Refresh()
    {
        var (friends, id, role) = (FriendManager.Get(), _target.id, MyPlayer.Get()?.clanRole);
        txtName.Text = _target.@public?.name ?? "";
        btChat.SetActive(friends.IsFriend(id));
        btAddFriend.SetActive(!friends.IsFriend(id) && !friends.IsFollowing(id) && !friends.IsFollower(id));
        btChangeRole.SetActive(role == ClanRole.MASTER);
        btSetMaster.SetActive(role == ClanRole.MASTER);
        btKick.SetActive(role >= ClanRole.SUB_MASTER);
        menu.HangAtPointer();
    }

    public void OnInfo() => Do(() => Popup_PlayerInfo.Open(_target.id));

    public void OnAddFriend() => Do(() => FriendManager.Get().AddFriendAndTell(_target.id, null));

    public void OnChat() => Do(() => Popup_GlobalChats.OpenChatWith(_target.id));

    public void OnChangeRole() =>
        Change<SetClanRole.Result>("Popup_Clan_SetSubmaster", new SetClanRole { playerID = _target.id, role = ClanRole.SUB_MASTER });

    public void OnSetMaster() => Change<GiveClan.Result>("Popup_Clan_SetMaster", new GiveClan { playerID = _target.id });

    public void OnKick() => Change<KickClanPlayer.Result>("Popup_Clan_KickPlayer", new KickClanPlayer { playerID = _target.id });

    private void Change<T>(string question, Message request)
        where T : Message, IReply, new() =>
        Do(() =>
            Prompts.Confirm(LocalizerUtility.L(question, _target.@public?.name), () =>
                WorldClient.Get().Ask<T>(request, _ => GameManager.Get().DispatchEvent(GameEventType.MY_CLAN_UPDATED), withLoading: true)
            )
        );

    private void Do(Action action)
    {
        GameManager.Get().PlayClick();
        AllHide();
        action();
    }
}
