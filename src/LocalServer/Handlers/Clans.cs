/*
 * Answers the clan requests of a world session: handlers check first, change afterwards, and
 * return a refusal or null, while those with more to say reply themselves. Who belongs where is
 * kept in the clans of the server's SocialStore. The clan fields on a player are copies, so
 * ShowMembership has to run after a change of member, role, name or donations. Belong moves
 * players in and out, and Retire builds on it where a clan may lose its master or its last member.
 * Lead guards the requests that need a role and hands the clan to the handler.
 */
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>Finding, founding and leading clans. What a member may do depends on the role.</summary>
internal static class Clans
{
    /// <summary>
    /// Counted per player in the CLAN_DONATE counter, so one member can give at most 10 * 500 =
    /// 5000 gold before the counter starts anew.
    /// </summary>
    private const int DonationsADay = 10;
    /// <summary>
    /// Every gift is this large, whatever amount the client names. GiveGold charges it and Donate
    /// books it, so both must use the same number.
    /// </summary>
    private const int GoldGift = 500;
    private const int ContributionForGift = 10;
    /// <summary>
    /// Handed out as CLAN_POINT items, which the clan shop takes as payment; the contribution is
    /// only a number in the membership.
    /// </summary>
    private const int PointsForGift = 20;

    public static readonly Refusal NoClan = new(StatusCode.NOT_JOINED_CLAN, "Server_Clans_NoClan");

    private static readonly Refusal HasClan = new(StatusCode.ALREADY_JOINED_CLAN, "Server_Clans_HasClan");
    private static readonly Refusal GuestHasClan = new(StatusCode.ALREADY_JOINED_CLAN, "Server_Clans_GuestHasClan");
    private static readonly Refusal Gone = new(StatusCode.NOT_EXIST_CLAN, "Server_Clans_Gone");
    private static readonly Refusal NoRequest = new(StatusCode.NOT_FOUND_USER, "Server_Clans_NoRequest");
    private static readonly Refusal IsPrivate = new(StatusCode.CLAN_PRIVATE, "Server_Clans_IsPrivate");
    private static readonly Refusal IsFull = new(StatusCode.TOO_MANY_PLAERS_IN_CLAN, "Server_Clans_IsFull");
    private static readonly Refusal NotYourTurn = new(StatusCode.CANNOT_DO_NOW, "Server_Clans_NotYourTurn");
    private static readonly Refusal HasRole = new(StatusCode.CANNOT_DO_NOW, "Server_Clans_HasRole");
    private static readonly Refusal HasMembers = new(StatusCode.CANNOT_DESTROY_CLAN_WITH_MEMBERS, "Server_Clans_HasMembers");
    private static readonly Refusal MasterStays = new(StatusCode.NOT_EXIST_CLAN_SUB_MASTER, "Server_Clans_MasterStays");
    private static readonly Refusal EnoughForToday = new(StatusCode.CANNOT_DO_NOW, "Server_Clans_EnoughForToday");
    private static readonly Refusal NoBlueSouls = new(StatusCode.FAILED, "Server_Clans_NoBlueSouls");
    private static readonly Text Applied = new("Server_Clans_Applied");
    private static readonly Text Invited = new("Server_Clans_Invited");
    private static readonly Text Withdrawn = new("Server_Clans_Withdrawn");
    private static readonly Text Declined = new("Server_Clans_Declined");
    private static readonly Text Removed = new("Server_Clans_Removed");
    private static readonly Text Asks = new("Server_Clans_Asks");
    private static readonly Text HasJoined = new("Server_Clans_HasJoined");
    private static readonly Text HasLeft = new("Server_Clans_HasLeft");
    private static readonly Text Leads = new("Server_Clans_Leads");
    private static readonly Text HasNotice = new("Server_Clans_HasNotice");

    /// <summary>
    /// Handlers registered with a result type return a refusal or null and send no reply of their
    /// own; those registered with the request alone must call Reply or Send themselves.
    /// </summary>
    public static void AddTo(Router router)
    {
        router.On<GetClan>(ServerKind.World, Show);
        router.On<GetClanInfo>(ServerKind.World, ShowOther);
        router.On<SearchClans>(ServerKind.World, Search);
        router.On<CreateClan, CreateClan.Result>(ServerKind.World, Found);
        router.On<JoinClan>(ServerKind.World, AnswerApplication);
        router.On<InviteClan>(ServerKind.World, AnswerInvitation);
        router.On<GotClanInviteReply>(ServerKind.World, AcceptInvitation);
        router.On<AllowJoinRequest, AllowJoinRequest.Result>(ServerKind.World, Decide);
        router.On<LeaveClan, LeaveClan.Result>(ServerKind.World, Leave);
        router.On<DestroyClan, DestroyClan.Result>(ServerKind.World, Close);
        router.On<KickClanPlayer, KickClanPlayer.Result>(ServerKind.World, Kick);
        router.On<GiveClan, GiveClan.Result>(ServerKind.World, HandOver);
        router.On<SetClanRole, SetClanRole.Result>(ServerKind.World, SetRole);
        // A number outside the known join types is moved to the nearest one instead of being
        // refused. There is no text to measure here, so Change gets an empty one.
        router.On<SetClanJoinType, SetClanJoinType.Result>(ServerKind.World, (session, request) =>
            Change(session, ClanRole.MASTER, "", clan =>
                clan.JoinType = Math.Clamp(request.joinType, ClanJoinType.Immediate, ClanJoinType.Private)
            )
        );
        // Change measures the text as it came, before trimming, so spaces at its ends count
        // towards the limit.
        router.On<ChangeClanDesc, ChangeClanDesc.Result>(ServerKind.World, (session, request) =>
            Change(session, ClanRole.SUB_MASTER, request.text, clan => clan.Desc = request.text.Trim())
        );
        // The announcement is part of the change, so members hear of a notice only once role and
        // length have passed.
        router.On<ChangeClanNotice, ChangeClanNotice.Result>(ServerKind.World, (session, request) =>
            Change(session, ClanRole.SUB_MASTER, request.text, clan =>
            {
                clan.Notice = request.text.Trim();
                Chats.Announce(session.Server, clan, HasNotice.With(session.Player.Name));
            })
        );
        router.On<ChangeClanName, ChangeClanName.Result>(ServerKind.World, Rename);
        router.On<ClanDonate>(ServerKind.World, Donate);
    }

    /// <summary>Lets a player in, or one who was asked out go; the player's record says which clan it is.</summary>
    public static void Belong(Server server, Player player, Clan? clan, int role = ClanRole.NORMAL)
    {
        // A player who moves to another clan leaves the old one first. With the same clan this
        // step is skipped, and with null it is the only one that changes a member list.
        if (server.SocialStore.ClanOf(player.ID) is { } old && old != clan)
        {
            old.Members.RemoveAll(member => member.ID == player.ID);
            // The last one to go leaves nobody to tell. The empty clan stays in the store here;
            // Retire is what removes it.
            if (old.Members.Count > 0)
                Chats.Announce(server, old, HasLeft.With(player.Name));
            SendOut(old, player);
        }
        // A member is not entered twice, and the role given here does not change that of somebody
        // who is in already.
        if (clan != null && clan.Find(player.ID) == null)
        {
            // Whoever has a clan waits for no other, so the applications everywhere are dropped.
            // Of the invitations only the one to this clan is used up.
            foreach (var other in server.SocialStore.Clans)
                other.Requests.Remove(player.ID);
            clan.Invited.Remove(player.ID);
            clan.Enter(player.ID, role, server.Now);
            // The newcomer is counted already, so a founder, who is alone with a count of 1, is
            // not announced.
            if (clan.Members.Count > 1)
                Chats.Announce(server, clan, HasJoined.With(player.Name));
        }
        // Comes last because it reads the membership back from the store.
        ShowMembership(server, player);
    }

    /// <summary>The clan's house is for its members.</summary>
    private static void SendOut(Clan clan, Player player)
    {
        // Home is null until somebody opens the room, and comparing with true treats that like a
        // room without this guest.
        if (clan.Home?.Record.players.Exists(guest => guest.id == player.ID) == true)
            clan.Home.SendOut(player, Removed);
    }

    /// <summary>A player waits to be let in, and the members read of it.</summary>
    public static void Apply(Server server, Clan clan, Player player)
    {
        // Asking again neither adds a second entry nor announces the player twice.
        if (clan.Requests.Contains(player.ID))
            return;
        clan.Requests.Add(player.ID);
        Chats.Announce(server, clan, Asks.With(player.Name));
    }

    /// <summary>A member leaves. The highest member succeeds a master; an empty clan is dissolved.</summary>
    public static void Retire(Server server, Player player)
    {
        if (server.SocialStore.ClanOf(player.ID) is not { } clan)
            return;
        // The clan was looked up before this call, since ClanOf no longer finds it for the player
        // afterwards.
        Belong(server, player, null);
        // Counted after the removal: a master who was alone takes the count from 1 to 0 and the
        // clan goes, otherwise an heir is crowned if AppointHeir names one.
        if (clan.Members.Count == 0)
        {
            server.SocialStore.Clans.Remove(clan);
            server.Deadlines.Close(clan);
        }
        else if (clan.AppointHeir() is { } heir)
            Crown(server, clan, heir);
    }

    /// <summary>
    /// The room of the player's clan. It opens for the first who comes, and members who live here look in; zombies only when somebody asks
    /// them, as clients mark them as foes.
    /// </summary>
    public static Room? FindHome(Session session)
    {
        var server = session.Server;
        if (server.SocialStore.ClanOf(session.Player.ID) is not { } clan)
            return null;
        // The hall may have closed the remembered room, so it counts only while the hall still
        // lists it; otherwise a new room takes its place.
        if (clan.Home != null && server.Hall.Rooms.Contains(clan.Home))
            return clan.Home;
        clan.Home = server.Hall.Open(Mode.Find(RoomMode.CLAN_HOME)!, clan.Name);
        // Reached only when a room has just been opened, so members are not asked again at each
        // visit. The pattern skips members without a player record and avatars numbered from
        // ZOMBIE_AVATAR_1 upwards; a player with no avatar at all is asked.
        foreach (var member in clan.Members)
            if (server.Players.Find(member.ID) is { Public.avatar: not { dataID: >= ItemIDs.ZOMBIE_AVATAR_1 } } player)
                server.SocialBots.HearInvitation(player, clan.Home);
        return clan.Home;
    }

    /// <summary>
    /// Copies the membership from the store to the player's records, so the store must be changed
    /// before the call. A player without a clan gets ID 0, an empty name and an empty membership
    /// record.
    /// </summary>
    public static void ShowMembership(Server server, Player player)
    {
        var clan = server.SocialStore.ClanOf(player.ID);
        // Kept before the fields are overwritten, so that the hall hears only of a new clan or
        // clan name, not of a changed role or a donation.
        var former = (player.Public.clanID, player.Public.clanName);
        (player.Public.clanID, player.Public.clanName) = (clan?.ID ?? 0, clan?.Name ?? "");
        player.Data.clan = clan?.Find(player.ID)?.ToRecord() ?? new TPlayerClan();
        player.Changed();
        if (former != (player.Public.clanID, player.Public.clanName))
            server.Hall.HandleRenamed(player);
    }

    /// <summary>A member whose save is damaged stays in the clan, as it may be put back, but has no record to show it in.</summary>
    private static void ShowMembership(Server server, Clan.Membership member)
    {
        if (server.Players.Find(member.ID) is { } player)
            ShowMembership(server, player);
    }

    /// <summary>The members hear who leads them from now on.</summary>
    public static void Crown(Server server, Clan clan, Clan.Membership master)
    {
        // No role is set here: the caller must have made this member the master already, or the
        // old role is shown.
        ShowMembership(server, master);
        // A master without a player record keeps the role, but there is no name to announce.
        if (server.Players.Find(master.ID) is not { } player)
            return;
        if (server.Players.Bots.Contains(player))
            server.SocialBots.FillShop(clan);
        Chats.Announce(server, clan, Leads.With(player.Name));
    }

    /// <summary>
    /// Replies with the reader's own clan, or null without one. The clan's history follows as a
    /// message of its own, after the reply and to members only.
    /// </summary>
    private static void Show(Session session, GetClan request)
    {
        var (me, server, result) = (session.Player, session.Server, new GetClan.Result());
        var clan = server.SocialStore.ClanOf(me.ID);
        result.clan = clan == null ? null : ToRecord(server, clan, me);
        // The list has two meanings. Without a clan it holds the clans the player has applied to,
        // each as a TPlayer that carries the clan's ID; a member gets the cards of the applicants,
        // without those whose player record is missing.
        result.joinRequests.AddRange(
            clan == null
                ? server.SocialStore.Clans.Where(each => each.Requests.Contains(me.ID)).Select(static each => new TPlayer { id = each.ID })
                : clan.Requests.Select(id => server.Players.Find(id)?.Card).OfType<TPlayer>()
        );
        // Rented goods stay in the clan's shop after their time is over, so they are filtered by
        // it here. The shop has one entry per item, which lets the item's ID serve as the entry's
        // id too.
        if (clan != null)
            result.clanItems.AddRange(
                clan.Shop.Where(item => item.Value > server.Now)
                    .Select(static item => new TItem
                    {
                        id = item.Key,
                        dataID = item.Key,
                        count = 1,
                        untilAt = (uint)item.Value,
                    })
            );
        session.Reply(result);
        if (clan != null)
            session.Send(clan.ToHistory());
    }

    /// <summary>
    /// An unknown ID leaves the answer empty and sends it with a refusal. The request flag is also
    /// set for a reader who is in any clan, this one included.
    /// </summary>
    private static void ShowOther(Session session, GetClanInfo request)
    {
        var clan = session.Server.SocialStore.Clans.Find(clan => clan.ID == request.clanID);
        var answer = new GetClanInfo.Result();
        if (clan != null)
            (answer.clan, answer.hasJoinRequest) = (
                ToRecord(session.Server, clan, session.Player),
                clan.Requests.Contains(session.Player.ID) || session.Server.SocialStore.ClanOf(session.Player.ID) != null // nor could a member join
            );
        session.Reply(answer, clan == null ? Gone : null);
    }

    private static void Search(Session session, SearchClans request)
    {
        var (server, result, keyword) = (session.Server, new SearchClans.Result(), request.keyword.Trim());
        var found = ByRank(server).Where(clan => Text.Mentions(clan.Name, keyword));
        // Language matters only for browsing without a keyword, and clans with no language pass
        // for every reader: asking for "de" shows those marked "de" and those marked "".
        if (request.language != "" && keyword == "") // a friend's clan is found by its name, whatever is spoken there
            found = found.Where(clan => clan.Language == "" || clan.Language == request.language);
        foreach (var clan in found)
        {
            // The rank is the place among all clans of the store, not in this list, so the first
            // clan found may well be ranked 7.
            var stub = clan.ToStub(RankOf(server, clan), MembersOf(server, clan), session.Player);
            stub.imageURL = server.PictureOf("clans", clan.ID);
            result.clans.Add(stub);
        }
        session.Reply(result);
    }

    private static Refusal? Found(Session session, CreateClan request)
    {
        var (me, server, name) = (session.Player, session.Server, request.name.Trim());
        if (server.SocialStore.ClanOf(me.ID) != null)
            return HasClan;
        // There is no clan of one's own to compare with yet, so null makes the name check ignore
        // case against every clan.
        if (CheckName(server, name, null) is { } refusal)
            return refusal;
        // The founder's language becomes the clan's, and Search filters by it.
        var clan = new Clan
        {
            ID = server.SocialStore.NextID(),
            Name = name,
            JoinType = Math.Clamp(request.joinType, ClanJoinType.Immediate, ClanJoinType.Private),
            Language = me.Language,
        };
        // Has to come before Belong, which shows the membership by looking the clan up in the
        // store.
        server.SocialStore.Clans.Add(clan);
        Belong(server, me, clan, ClanRole.MASTER);
        server.SocialBots.HearFoundation(clan);
        return null;
    }

    /// <summary>Applying does not make a member, so the answer says what happened.</summary>
    private static void AnswerApplication(Session session, JoinClan request)
    {
        var refusal = Join(session, request);
        var answer = new JoinClan.Result();
        // Success without a clan means that the player now waits or has withdrawn, and only then
        // is a message needed. Who was let in at once finds the clan in the records.
        if (refusal == null && session.Server.SocialStore.ClanOf(session.Player.ID) == null)
            answer.message = (request.cancel ? Withdrawn : Applied).In(session.Player.Language);
        session.Reply(answer, refusal);
    }

    private static Refusal? Join(Session session, JoinClan request)
    {
        var (me, server) = (session.Player, session.Server);
        if (server.SocialStore.Clans.Find(clan => clan.ID == request.id) is not { } clan)
            return Gone;
        // Withdrawing comes before the other checks, so it works for a clan that has become full
        // or private, and also when there was no application.
        if (request.cancel)
        {
            clan.Requests.Remove(me.ID);
            return null;
        }
        if (server.SocialStore.ClanOf(me.ID) != null)
            return HasClan;
        // An invitation opens a private clan and spares the wait for approval, but it does not
        // make room in a full one.
        var isInvited = clan.Invited.Contains(me.ID);
        if (clan.JoinType == ClanJoinType.Private && !isInvited)
            return IsPrivate;
        // Holds for applications as well: nobody can queue for a full clan.
        if (clan.IsFull)
            return IsFull;
        if (clan.JoinType == ClanJoinType.Immediate || isInvited)
            Belong(server, me, clan);
        else
            Apply(server, clan, me);
        // Called whether the player got in or only applied.
        server.SocialBots.HearJoining(clan, me);
        return null;
    }

    /// <summary>The client only closes its friend list after an invitation, so the answer says that it went out.</summary>
    private static void AnswerInvitation(Session session, InviteClan request)
    {
        var refusal = Invite(session, request);
        var answer = new InviteClan.Result();
        if (refusal == null)
            answer.message = Invited.In(session.Player.Language);
        session.Reply(answer, refusal);
    }

    private static Refusal? Invite(Session session, InviteClan request)
    {
        var (me, server) = (session.Player, session.Server);
        if (Lead(session, ClanRole.SUB_MASTER, out var clan) is { } refusal)
            return refusal;
        if (server.Players.FindByName(request.name) is not { } guest)
            return Refusal.Nobody;
        if (server.SocialStore.ClanOf(guest.ID) != null)
            return GuestHasClan;
        if (clan.IsFull)
            return IsFull;
        // Invitations go out over the guest's world connection and are not sent by post, so the
        // guest has to be online.
        if (!guest.Public.online)
            return Friends.Away;
        // A player has one place for a waiting invitation, so a later one replaces one not yet
        // handed over. The earlier clan still lists the guest as invited.
        guest.ClanInvitation = new GotClanInvite
        {
            senderID = me.ID,
            senderName = me.Name,
            clanID = clan.ID,
            clanName = clan.Name,
        };
        // Sends it at once, or leaves it with the guest if a match is on; the call has to be
        // repeated after that match.
        HandInvitationOver(server, guest);
        // This entry, not the message, is what Join and AcceptInvitation look at. It stays until
        // the guest joins or replies.
        clan.Invited.Add(guest.ID);
        server.SocialBots.HearClanInvitation(guest, clan);
        return null;
    }

    /// <summary>Clients drop what comes during a match, so that waits until the player is out of it.</summary>
    public static void HandInvitationOver(Server server, Player guest)
    {
        if (guest.ClanInvitation is not { } invitation || server.Hall.IsInMatch(guest))
            return;
        // Emptied before sending, so a repeated call does not send the same invitation again.
        guest.ClanInvitation = null;
        guest.World?.Send(invitation);
    }

    private static void AcceptInvitation(Session session, GotClanInviteReply reply)
    {
        var (me, server) = (session.Player, session.Server);
        var clan = server.SocialStore.Clans.Find(clan => clan.ID == reply.clanID);
        // Removing the entry uses up the invitation, whether the reply is yes or no. Somebody who
        // was not invited gets no answer. If the clan is gone the comparison is null == false,
        // which is not true, so a yes goes on to be refused below.
        if (clan?.Invited.Remove(me.ID) == false || !reply.result)
            return;
        // Checked anew, as the guest may have joined another clan and this one may have filled up
        // since the invitation.
        var refusal =
            clan == null ? Gone
            : server.SocialStore.ClanOf(me.ID) != null ? HasClan
            : clan.IsFull ? IsFull
            : null;
        if (refusal == null)
            Belong(server, me, clan);
        // The reply is an alert either way: the reason for the refusal, or the news of having
        // joined.
        session.Send(new Alert { text = refusal?.Reason.In(me.Language) ?? HasJoined.With(me.Name).In(me.Language) });
    }

    private static Refusal? Decide(Session session, AllowJoinRequest request)
    {
        var server = session.Server;
        if (Lead(session, ClanRole.SUB_MASTER, out var clan) is { } refusal)
            return refusal;
        // Checked before the application is taken off the list, so it can still be accepted once
        // there is room. Declining works in a full clan too.
        if (request.allow && clan.IsFull)
            return IsFull;
        // The removal runs first, so an applicant whose player record cannot be found is off the
        // list even though the answer is a refusal.
        if (!clan.Requests.Remove(request.playerID) || server.Players.Find(request.playerID) is not { } player)
            return NoRequest;
        if (request.allow)
            Belong(server, player, clan);
        else
            Write(server, clan, player, Declined);
        return null;
    }

    /// <summary>A letter from the clan, which bots need not read.</summary>
    private static void Write(Server server, Clan clan, Player player, Text words)
    {
        if (!server.Players.Bots.Contains(player))
            server.Post.Send(player, clan.Name, words.With(), item: 0, count: 0, server.Now);
    }

    private static Refusal? Leave(Session session, LeaveClan request)
    {
        var (me, server) = (session.Player, session.Server);
        if (server.SocialStore.ClanOf(me.ID) is not { } clan)
            return NoClan;
        // A master with members has to hand the clan over first. One who is alone may go, and
        // Retire then dissolves the clan.
        if (clan.Find(me.ID)!.Role == ClanRole.MASTER && clan.Members.Count > 1)
            return MasterStays;
        Retire(server, me);
        return null;
    }

    private static Refusal? Close(Session session, DestroyClan request)
    {
        if (Lead(session, ClanRole.MASTER, out var clan) is { } refusal)
            return refusal;
        // With the role checked and nobody else left, the caller is the only member, so leaving is
        // enough to dissolve the clan.
        if (clan.Members.Count > 1)
            return HasMembers;
        Retire(session.Server, session.Player);
        return null;
    }

    private static Refusal? Kick(Session session, KickClanPlayer request)
    {
        if (Lead(session, ClanRole.SUB_MASTER, out var clan) is { } refusal)
            return refusal;
        if (clan.Find(request.playerID) is not { } member || session.Server.Players.Find(member.ID) is not { } player)
            return Refusal.Nobody;
        // Only lower roles can be sent away: a sub master can remove neither the master nor
        // another sub master. Equal roles are refused, which also keeps callers from removing
        // themselves.
        if (member.Role >= clan.Find(session.Player.ID)!.Role)
            return NotYourTurn;
        // Retire is not needed: the caller stays, so the clan is not empty, and the one who goes
        // ranks lower, so no heir is called for.
        Belong(session.Server, player, null);
        Write(session.Server, clan, player, Removed);
        return null;
    }

    private static Refusal? HandOver(Session session, GiveClan request)
    {
        if (Lead(session, ClanRole.MASTER, out var clan) is { } refusal)
            return refusal;
        if (clan.Find(request.playerID) is not { } member || member.ID == session.Player.ID)
            return Refusal.Nobody;
        // Both roles change together, so the clan keeps a single master. The old one's records are
        // renewed next, and Crown renews those of the new one before announcing it.
        clan.Find(session.Player.ID)!.Role = ClanRole.SUB_MASTER;
        member.Role = ClanRole.MASTER;
        ShowMembership(session.Server, session.Player);
        Crown(session.Server, clan, member);
        return null;
    }

    private static Refusal? SetRole(Session session, SetClanRole request)
    {
        if (Lead(session, ClanRole.MASTER, out var clan) is { } refusal)
            return refusal;
        // The pattern leaves the master out, so a clan cannot lose its master by this request.
        if (clan.Find(request.playerID) is not { Role: < ClanRole.MASTER } member)
            return Refusal.Nobody;
        // Any number other than SUB_MASTER counts as NORMAL, so nobody can be made master here.
        var role = request.role == ClanRole.SUB_MASTER ? ClanRole.SUB_MASTER : ClanRole.NORMAL;
        if (member.Role == role)
            return HasRole; // the client's menu offers it all the same
        member.Role = role;
        ShowMembership(session.Server, member);
        return null;
    }

    private static Refusal? Rename(Session session, ChangeClanName request)
    {
        var (server, name) = (session.Server, request.name.Trim());
        if (Lead(session, ClanRole.MASTER, out var clan) is { } refusal)
            return refusal;
        // Checked before paying, so a name that is refused costs nothing.
        if (CheckName(server, name, clan) is { } objection)
            return objection;
        // The last step that can refuse, because it takes the souls.
        if (!session.Player.Pay(CurrencyType.RED_SOUL, Tables.Item.Find(ItemIDs.CHANGE_CLAN_NAME)!.CashPrice))
            return Refusal.NoSouls;
        clan.Name = name;
        // A room that is already open carries the name in its own record.
        clan.Home?.Record.name = name;
        // Members hold a copy of the clan's name, and renewing it also lets the hall know.
        foreach (var member in clan.Members)
            ShowMembership(server, member);
        return null;
    }

    /// <summary>
    /// Gold goes to the clan's funds and earns its giver clan points. Nobody has blue souls here. The answer is the history.
    /// </summary>
    private static void Donate(Session session, ClanDonate request)
    {
        var (me, server) = (session.Player, session.Server);
        if (server.SocialStore.ClanOf(me.ID) is not { } clan)
        {
            session.Reply(new Alert { text = NoClan.Reason.In(me.Language) });
            return;
        }
        // Without a positive amount of gold the request is refused before anything is counted or
        // charged. Once GiveGold returns null the gold has been taken, and the rest only books it.
        if ((request.gameMoney > 0 ? GiveGold(me, server) : NoBlueSouls) is { } refusal)
        {
            session.Reply(new Alert { text = refusal.Reason.In(me.Language) });
            return;
        }
        clan.Add(new Clan.Gift(me.Name, GoldGift, 0, server.Now));
        clan.Money += GoldGift;
        var giver = clan.Find(me.ID)!;
        giver.Donated += GoldGift;
        giver.Contribution += ContributionForGift;
        me.Give(ItemIDs.CLAN_POINT, PointsForGift);
        ShowMembership(server, me);

        // Built after the gift is booked, so that it is included. The giver gets it as the reply
        // and is therefore left out of the loop.
        var history = clan.ToHistory();
        foreach (var member in clan.Members)
            if (server.Players.Find(member.ID) is { } player && player != me)
                player.World?.Send(history);
        session.Reply(history);
    }

    private static Refusal? GiveGold(Player me, Server server)
    {
        var gifts = me.Counter(ItemIDs.CLAN_DONATE);
        // untilAt is the end of the day that the count belongs to. Once it has passed, the count
        // starts at 0 with a new end of day.
        if (gifts.untilAt < server.Now)
            (gifts.count, gifts.untilAt) = (0, Calendar.EndOf(Limit.Day, server.UtcNow));
        if (gifts.count >= DonationsADay)
            return EnoughForToday;
        // Paying comes after the limit and before counting, so a refused payment uses up no
        // donation. With 9 gifts counted the tenth passes and makes it 10, and the next is
        // refused.
        if (!me.Pay(CurrencyType.GOLD, GoldGift))
            return Refusal.NoGold;
        gifts.count++;
        me.Changed(gifts);
        return null;
    }

    /// <summary>
    /// The common frame of the simple edits: role first, then length, then the change itself. A
    /// text of exactly the permitted length passes.
    /// </summary>
    private static Refusal? Change(Session session, int role, string text, Action<Clan> change)
    {
        if (Lead(session, role, out var clan) is { } refusal)
            return refusal;
        if (text.Length > Limits.ClanText)
            return Refusal.TextTooLong;
        change(clan);
        return null;
    }

    /// <summary>The player's clan, if the player has that role or a higher one in it.</summary>
    private static Refusal? Lead(Session session, int role, out Clan clan)
    {
        // Null for a player without a clan, whatever the type says. NoClan is returned then, so
        // callers must look at the refusal before they touch the clan.
        clan = session.Server.SocialStore.ClanOf(session.Player.ID)!;
        // Roles are compared as numbers, where a higher one includes the rights of those below.
        return clan == null ? NoClan
            : clan.Find(session.Player.ID)!.Role < role ? NotYourTurn
            : null;
    }

    /// <summary>
    /// Null means that the name may be used; callers trim it first. Other clans block it regardless
    /// of case, while the clan's own name blocks only the exact same spelling: "Wolves" can become
    /// "wolves", but not "Wolves" again.
    /// </summary>
    private static Refusal? CheckName(Server server, string name, Clan? own) =>
        name == "" ? Refusal.NoName
        : name.Length > Limits.ClanName ? Refusal.NameTooLong
        : server.SocialStore.Clans.Exists(clan =>
            clan.Name.Equals(name, clan == own ? StringComparison.Ordinal : StringComparison.OrdinalIgnoreCase)
        )
            ? Refusal.NameTaken
        : null;

    private static TClan ToRecord(Server server, Clan clan, Player reader)
    {
        var record = clan.ToRecord(RankOf(server, clan), MembersOf(server, clan), reader);
        record.imageURL = server.PictureOf("clans", clan.ID);
        return record;
    }

    /// <summary>
    /// Sorted anew at each use, so ranks follow the experience at once. The sort is stable: clans
    /// with equal experience keep their order in the store and get different ranks.
    /// </summary>
    private static IEnumerable<Clan> ByRank(Server server) => server.SocialStore.Clans.OrderByDescending(static clan => clan.Experience);

    /// <summary>
    /// Counts the clans ahead and adds one, so the first has rank 1 and one with two ahead has rank
    /// 3.
    /// </summary>
    private static int RankOf(Server server, Clan clan) => ByRank(server).TakeWhile(other => other != clan).Count() + 1;

    /// <summary>
    /// Highest role first. Members without a player record are left out, so the list can be shorter
    /// than the clan's own.
    /// </summary>
    private static List<TPlayer> MembersOf(Server server, Clan clan) =>
        [
            .. clan
                .Members.OrderByDescending(static member => member.Role)
                .Select(member => server.Players.Find(member.ID)?.Card)
                .OfType<TPlayer>(),
        ];
}
