using Hubbub.Engine.Templates;

namespace Hubbub.Game.Social;

/// <summary>
/// The player's clan, or the search for one. The window owns the clan that its pages show, and they ask it for a reload after a change.
/// While it is open it hears itself what the server says.
/// </summary>
public sealed class Popup_Clan : UIPopup_Base
{
    private const int Joined = 0,
        NotJoined = 1;
    private const string CommunityAddress = "Scene_Clan_ClanCafe_URL";

    public Lobby_Currency currency = null!;
    public GameObject objCommunity = null!;

    private long _lastClanID;

    /// <summary>The <see cref="Membership"/> when the clan was loaded.</summary>
    private (string?, int?) _lastMembership;

    /// <summary>When the newest known donation was made; none until the clan has told its history.</summary>
    private uint? _lastDonation;

    /// <summary>None for a player without one.</summary>
    [RuntimeState]
    public TClan? tclan { get; private set; }

    /// <summary>What the clan has in its shop.</summary>
    [RuntimeState]
    public IReadOnlyList<TItem> clanItems { get; private set; } = [];

    /// <summary>Players who applied to the clan. Without a clan: the clans that the player applied to, by their ids.</summary>
    [RuntimeState]
    public IReadOnlyList<TPlayer> joinRequests { get; private set; } = [];

    private Scene_Clan_Joined JoinedPanel => (Scene_Clan_Joined)tabs[Joined]!;
    private Scene_Clan_NotJoined NotJoinedPanel => (Scene_Clan_NotJoined)tabs[NotJoined]!;

    /// <summary>What the player's own record tells of the clan: its name and the player's role.</summary>
    private static (string?, int?) Membership => (MyPlayer.Get()?.@public.clanName, MyPlayer.Get()?.tplayer.clan?.role);

    public override void Initialize()
    {
        base.Initialize();
        contents!.SetActive(false);
        _lastDonation = null;
        WorldClient.Get().AddListener(this);
        objCommunity.SetActive(Links.Has(CommunityAddress));
        RequestUpdate();
        currency.Initialize();
    }

    public void RequestUpdate(Action? onUpdated = null) =>
        WorldClient
            .Get()
            .Ask<GetClan.Result>(
                new GetClan(),
                result =>
                {
                    Take(result);
                    onUpdated?.Invoke();
                },
                withLoading: true,
                judge: Judge.None,
                onReply: result =>
                {
                    if (result == null && GameManager.Get().IsOpen(this))
                        Hide();
                }
            );

    /// <summary>Loads the clan anew while the player goes on.</summary>
    public void Follow() => WorldClient.Get().Ask<GetClan.Result>(new GetClan(), Take, judge: Judge.None);

    public override void Release()
    {
        base.Release();
        WorldClient.Get().RemoveListener(this);
    }

    public override void HandleEvent(GameEvent e)
    {
        if (!GameManager.Get().IsOpen(this))
            return;
        switch (e.type)
        {
            case GameEventType.MY_CLAN_UPDATED:
            case GameEventType.MY_PLAYER_UPDATED when MyPlayer.Get()?.@public.clanID != _lastClanID || Membership != _lastMembership:
                RequestUpdate();
                break;
            case GameEventType.MY_PLAYER_UPDATED or GameEventType.CURRENCY_UPDATED:
            case GameEventType.CHANGE_DAY: // gifts and purchases are counted by the day
                Refresh();
                break;
            case GameEventType.FRIEND_LIST_CHANGED when tclan != null: // a member may have come or gone
                foreach (var member in FriendManager.Get().clanMembers)
                    tclan.players.Find(listed => listed.id == member.id)?.@public = member.@public;
                Refresh();
                break;
            case GameEventType.SOCKET_GOT_PACKET
                when e.args[0] is Packet { type: Packet.Type.ClanDonateHistory } packet && packet.Get<ClanDonateHistory>() is { } history:
                if (history.playerNames.Count > 0)
                    tclan?.clanMoney = history.clanMoney;
                JoinedPanel.RefreshDonate(history);
                var newest = history.createdAt.DefaultIfEmpty().Max();
                if (newest > _lastDonation)
                    Follow();
                _lastDonation = newest;
                break;
            case GameEventType.SOCKET_GOT_PACKET when e.args[0] is Packet packet && IsNews(packet):
                Follow();
                break;
        }
    }

    public override void Refresh()
    {
        currency.Refresh();
        if (tclan != null)
        {
            tclan.players.Find(static member => member.id == MyPlayer.Get()?.id)?.@public = MyPlayer.Get()!.@public;
            JoinedPanel.Refresh();
        }
        else
            NotJoinedPanel.RefreshSelected();
    }

    protected override bool cancelsWithEscape => true;

    /// <summary>The edge server learns of a changed clan only at a login.</summary>
    public override void OnClickToCancel()
    {
        base.OnClickToCancel();
        GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE);
    }

    public void OnSearchClanInCommunity()
    {
        PlayClick_Default();
        Links.Open(CommunityAddress);
    }

    /// <summary>An applicant gets the answer as a letter.</summary>
    private bool IsNews(Packet packet) =>
        ClanRequests.IsNews(packet) || packet.type == Packet.Type.GotNewMails && tclan == null && joinRequests.Count > 0;

    private void Take(GetClan.Result result)
    {
        // A failed query must not make a member look clanless.
        if (!StatusCode.IsSuccess(result.status) && result.clan == null && MyPlayer.Get()?.@public.clanID > 0)
        {
            GameManager.Get().HandleCommonStatus(result);
            if (this.IsAlive() && !contents!.ActiveSelf)
                Hide();
            return;
        }
        result.clan?.players.Sort(new ClanMemberComparer());
        MyPlayer.Get()?.tclan = result.clan;
        if (!this.IsAlive())
            return;
        tclan = result.clan;
        clanItems = result.clanItems;
        joinRequests = result.joinRequests;
        (_lastClanID, _lastMembership) = (tclan?.id ?? 0, Membership);
        ShowTab(tclan == null ? NotJoined : Joined);
        contents!.SetActive(true);
        Refresh();
    }

    /// <summary>The highest role first, and within a role the highest score.</summary>
    public sealed class ClanMemberComparer : IComparer<TPlayer>
    {
        public int Compare(TPlayer? x, TPlayer? y) => Standing(y).CompareTo(Standing(x));

        private static (int Role, long Score) Standing(TPlayer? member) => (member?.clan?.role ?? 0, member?.clan?.score ?? 0);
    }
}
