using Hubbub.Engine.Input;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>What the player can do with another member, at the pointer. The server decides in the end what a role may do.</summary>
public sealed class Popup_ClanPlayerMenu : UIPopup_Base
{
    /// <summary>Private chats start from the friend list, so this menu keeps its chat button hidden.</summary>
    private const bool _btChatEnabled = false;

    /// <summary>Shows while a friend request is on its way.</summary>
    private static readonly HostLocal<GameObject?> _loading = new();

    public CanvasGroup canvasGroup = null!;
    public Text txtName = null!;
    public Button btChat = null!,
        btAddFriend = null!,
        btChangeRole = null!,
        btSetMaster = null!,
        btKick = null!;

    private TPlayer? _target;
    private Vector2? _mousePt,
        _canvasPt;
    private Action? onCancelCallback;

    /// <summary>The player's own, for which the buttons are right.</summary>
    private int _shownRole;

    private static int OwnRole => MyPlayer.Get()?.clanRole ?? ClanRole.NORMAL;

    /// <returns>None for the player's own row.</returns>
    public static Popup_ClanPlayerMenu? Show(TPlayer target, Vector2? mousePt, Vector2? canvasPt, GameObject? loading)
    {
        if (target.id == MyPlayer.Get()?.id)
            return null;
        _loading.Value = loading;
        AllHide();
        var menu = GameManager.Get().SpawnPopup_Normal<Popup_ClanPlayerMenu>();
        menu.Initialize(target, mousePt, canvasPt);
        return menu;
    }

    public static void AllHide() => GameManager.Get().HideAllPopups<Popup_ClanPlayerMenu>();

    public void Initialize(TPlayer? target, Vector2? mousePt, Vector2? canvasPt)
    {
        _target = target;
        _mousePt = mousePt;
        _canvasPt = canvasPt;
        if (target == null)
            AllHide();
        else
            Refresh();
    }

    public override void Refresh()
    {
        Relayout(_mousePt, _canvasPt);
        RefreshButtons();
    }

    private void RefreshButtons()
    {
        if (_target is not { id: var id })
            return;
        var friends = FriendManager.Get();
        _shownRole = OwnRole;
        txtName.Text = _target.@public?.name ?? "";
        btChat.SetActive(friends.IsFriend(id) && _btChatEnabled);
        btAddFriend.SetActive(!friends.IsFriend(id) && !friends.IsFollowing(id) && !friends.IsFollower(id));
        btChangeRole.SetActive(OwnRole == ClanRole.MASTER);
        btSetMaster.SetActive(OwnRole == ClanRole.MASTER);
        btKick.SetActive(OwnRole >= ClanRole.SUB_MASTER);
    }

    /// <summary>Hangs the menu below the screen point when both points are given, otherwise below the pointer.</summary>
    public void Relayout(Vector2? mousePt, Vector2? canvasPt)
    {
        if (IsActiveAndEnabled)
            Run(Place(canvasPt != null && mousePt is { } point ? point : Host.Current.Interface.Focus.PressPosition));
    }

    public void SetCancelCallback(Action? callback) => onCancelCallback = callback;

    public override void Hide()
    {
        base.Hide();
        onCancelCallback?.Invoke();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.SCREEN_ORIENTATION_CHANGED)
            Hide(); // the row that it hung at is elsewhere now
        else if (e.type is GameEventType.FRIEND_LIST_CHANGED or GameEventType.MY_PLAYER_UPDATED && GameManager.Get().IsOpen(this))
            RefreshButtons();
    }

    /// <summary>The role changes when the window behind has loaded the clan again.</summary>
    protected override void OnUpdate()
    {
        if (OwnRole != _shownRole)
            RefreshButtons();
    }

    public void OnInfo()
    {
        AllHide();
        Popup_PlayerInfo.Open(_target!.id);
    }

    public void OnAddFriend()
    {
        Close();
        FriendManager.Get().AddFriendAndTell(_target!.id, _loading.Value);
    }

    public void OnChat()
    {
        Close();
        ChatManager.Get().DispatchEvent(GameEventType.JOIN_CHAT, _target!.id);
    }

    public void OnChangeRole() =>
        Change<SetClanRole.Result>("Popup_Clan_SetSubmaster", new SetClanRole { playerID = _target!.id, role = ClanRole.SUB_MASTER });

    public void OnSetMaster() => Change<GiveClan.Result>("Popup_Clan_SetMaster", new GiveClan { playerID = _target!.id }, isForGood: true);

    public void OnKick() => Change<KickClanPlayer.Result>("Popup_Clan_KickPlayer", new KickClanPlayer { playerID = _target!.id });

    /// <summary>The menu's size is known only once its buttons have been laid out.</summary>
    private IEnumerator<Wait?> Place(Vector2 screenPoint)
    {
        canvasGroup.Alpha = 0;
        yield return null;
        canvasGroup.Alpha = 1;
        contents!.Rectangle!.HangAtPointer(screenPoint);
    }

    /// <param name="isForGood">The player alone could not undo it.</param>
    private void Change<T>(string question, Message request, bool isForGood = false)
        where T : Message, new()
    {
        Close();
        Action<string, Action> confirm = isForGood ? Prompts.ConfirmForGood : Prompts.Confirm;
        confirm(LocalizerUtility.L(question, _target!.@public?.name), () =>
            WorldClient.Get().Ask<T>(request, static _ => GameManager.Get().DispatchEvent(GameEventType.MY_CLAN_UPDATED), withLoading: true)
        );
    }

    private void Close()
    {
        AllHide();
        PlayClick();
    }
}
