/*
 * Keeps friendships, room invitations and the way into a friend's room. A friendship is not stored
 * as such: it exists while each of two players has the other in Asked, so Ask serves for asking
 * and accepting, and Part clears both sides. Invite leaves one invitation on the guest, which
 * HandInvitationOver delivers once the guest is out of a match, and TellInviter passes a refusal
 * back. Following takes two requests, Locate on the world server and then Follow on the edge
 * server, and both rely on the checks in Find.
 */
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>Whom players know, and how they come together.</summary>
internal static class Friends
{
    /// <summary>
    /// Players and bots share this limit.
    /// </summary>
    private const int MaxFound = 30;
    private const float SecondsToRead = 6;

    private static readonly Refusal Myself = new(StatusCode.BAD_REQUEST, "Server_Friends_Myself");
    private static readonly Refusal Shy = new(StatusCode.NOT_ALLOWED_FOLLOWS, "Server_Friends_Shy");
    private static readonly Refusal NotFriends = new(StatusCode.NOT_ALLOWED_FOLLOWS, "Server_Friends_NotFriends");
    private static readonly Refusal NotPlaying = new(StatusCode.NOT_EXIST_ROOM, "Server_Friends_NotPlaying");
    private static readonly Refusal InPlayerGame = new(StatusCode.NOT_EXIST_ROOM, "Server_Friends_InPlayerGame");
    private static readonly Refusal Here = new(StatusCode.NOT_ALLOWED_FOLLOWS, "Server_Friends_Here");
    private static readonly Refusal Private = new(StatusCode.NOT_ALLOWED_FOLLOWS, "Server_Friends_Private");
    private static readonly Refusal Alone = new(StatusCode.ROOM_FULL, "Server_Friends_Alone");
    private static readonly Refusal Building = new(StatusCode.NOT_ALLOWED_FOLLOWS, "Server_Friends_Building");
    public static readonly Refusal Away = new(StatusCode.SUCCESS_INVITED_OFFLINE, "Server_Friends_Away");
    private static readonly Refusal NoRoom = new(StatusCode.NOT_EXIST_ROOM, "Server_Friends_NoRoom");
    private static readonly Refusal LowLevel = new(StatusCode.LOW_LEVEL, "Server_Friends_LowLevel");
    private static readonly Refusal Locked = new(StatusCode.FOLLOW_FIREND_ROOM_IS_SECRET, "Server_Friends_Locked");

    private static readonly Text CannotCome = new("Server_Friends_CannotCome"),
        IsPlaying = new("Server_Friends_IsPlaying");

    public static void AddTo(Router router)
    {
        router.On<GetFriends>(ServerKind.World, List);
        router.On<SearchPlayer>(ServerKind.World, Search);
        router.On<AddFriend, AddFriend.Result>(ServerKind.World, Ask);
        router.On<RemoveFriend, RemoveFriend.Result>(ServerKind.World, Part);
        router.On<ClearUnreadFriend>(ServerKind.World, MarkAsRead);
        router.On<InviteFriend, InviteFriend.Result>(ServerKind.World, Invite);
        router.On<GotInviteReply>(ServerKind.World, TellInviter);
        // The same request is registered for both kinds of server, and the connection it comes
        // through decides which step runs.
        router.On<FollowFriend>(ServerKind.World, Locate);
        router.On<FollowFriend>(ServerKind.Edge, Follow);
    }

    private static void List(Session session, GetFriends request)
    {
        var (me, social, players) = (session.Player.ID, session.Server.SocialStore, session.Server.Players);
        var circle = social.CircleOf(me);
        var result = new GetFriends.Result { allowFollowing = session.Player.Public.allowFollows };
        foreach (var player in players.Everybody)
        {
            // Asked by both sides means friends, by me alone a following, by the other alone a
            // follower. Players with neither are left out.
            var (asked, wasAsked) = (circle.Asked.Contains(player.ID), social.CircleOf(player.ID).Asked.Contains(me));
            if (asked && wasAsked)
                result.friends.Add(player.Card);
            else if (asked)
                result.followings.Add(player.Card);
            else if (wasAsked)
                result.followers.Add(player.Card);
        }
        // Clearing comes before copying, so a request that clears gets an empty unread list back.
        if (request.clearUnread)
            circle.Unread.Clear();
        result.unread.AddRange(circle.Unread);
        // Members whose player is not found yield null, which OfType drops.
        if (social.ClanOf(me) is { } clan)
            result.clanMembers.AddRange(clan.Members.Select(member => players.Find(member.ID)?.Card).OfType<TPlayer>());
        session.Reply(result);
    }

    private static void Search(Session session, SearchPlayer request)
    {
        var (result, keyword, players) = (new SearchPlayer.Result(), request.keyword.Trim(), session.Server.Players);
        // An empty keyword gives an empty result and not the whole list. Bots are appended after
        // the players, so they only fill what is left of MaxFound.
        if (keyword != "")
            result.players.AddRange(
                players
                    .Everybody.Where(player => player != session.Player && Text.Mentions(player.Name, keyword))
                    .Select(static player => player.Card)
                    .Concat(RankedBots(players.Bots).Where(bot => Text.Mentions(bot.@public!.name, keyword)))
                    .Take(MaxFound)
            );
        session.Reply(result);
    }

    /// <summary>Players read their names on the ranking boards. They make friends only where there are social bots.</summary>
    private static IEnumerable<TPlayer> RankedBots(List<Player> socialBots) => socialBots.Count > 0 ? BotRoster.Besides(socialBots) : [];

    private static Refusal? Ask(Session session, AddFriend request)
    {
        var (me, server) = (session.Player, session.Server);
        // ID 0 means that the name was typed. An ID that belongs to no player may still be one of
        // the bots, which Settle then turns into a player.
        var other =
            request.playerID == 0
                ? server.Players.FindByName(request.name)
                : server.Players.Find(request.playerID) ?? server.SocialBots.Settle(request.playerID);
        if (other == null)
            return Refusal.Nobody;
        if (other == me)
            return Myself;
        // Who allows no followers can still be answered: if the other has asked already, this
        // request completes the friendship.
        if (!other.Public.allowFollows && !server.SocialStore.CircleOf(other.ID).Asked.Contains(me.ID))
            return Shy;
        // Add is false when the question was asked before. That counts as success, but the other
        // is not notified again.
        if (!server.SocialStore.CircleOf(me.ID).Asked.Add(other.ID))
            return null;
        server.SocialStore.CircleOf(me.ID).Unread.Remove(other.ID); // who answers has read the question
        server.SocialStore.CircleOf(other.ID).Unread.Add(me.ID);
        other.World?.Send(new DataChanged { friend = true });
        server.SocialBots.HearAsking(other, me);
        return null;
    }

    /// <summary>Ends a friendship, refuses it or takes the asking back: then neither has ever asked.</summary>
    private static Refusal? Part(Session session, RemoveFriend request)
    {
        var (me, social) = (session.Player.ID, session.Server.SocialStore);
        // From here on both circles are changed together. Were one side left, the other player
        // would still appear as a follower or a following.
        if (session.Server.Players.Find(request.playerID) is not { } other)
            return Refusal.Nobody;
        var (mine, his) = (social.CircleOf(me), social.CircleOf(other.ID));
        mine.Asked.Remove(other.ID);
        mine.Unread.Remove(other.ID);
        his.Asked.Remove(me);
        his.Unread.Remove(me);
        other.World?.Send(FriendNews.ListHasChanged);
        return null;
    }

    private static void MarkAsRead(Session session, ClearUnreadFriend request)
    {
        var unread = session.Server.SocialStore.CircleOf(session.Player.ID).Unread;
        if (request.allClear)
            unread.Clear();
        else
            unread.Remove(request.targetID);
        session.Reply(new ClearUnreadFriend.Result());
    }

    private static Refusal? Invite(Session session, InviteFriend request)
    {
        var (me, server) = (session.Player, session.Server);
        if (server.Players.Find(request.playerID) is not { } guest)
            return Refusal.Nobody;
        // Members of one's clan can be invited without being friends, whereas following demands
        // friendship.
        if (!server.SocialStore.AreFriends(me.ID, guest.ID) && server.SocialStore.ClanOf(me.ID)?.Find(guest.ID) == null)
            return NotFriends;
        if (server.Hall.FindOf(me) is not { } room)
            return NoRoom;
        // This ends before an invitation is stored, so nothing waits for a guest who is offline.
        if (!guest.Public.online)
            return Away;
        // A guest may still be listed in the room while the edge connection is in another one;
        // such a guest can be called back. Without an edge connection the listing alone counts.
        if (room.Record.players.Exists(player => player.id == guest.ID) && (guest.Edge == null || guest.Edge.Room == room))
            return Here;
        if (!room.HasPlace)
            return Joining.Full;
        if (guest.Public.level < room.Record.levelLimit)
            return LowLevel;
        // There is one place for an invitation, so a newer one replaces one that still waits. It
        // must be set before HandInvitationOver, which reads it from the guest.
        guest.RoomInvitation = new GotInvite
        {
            senderID = me.ID,
            senderName = me.Name,
            serverID = SignIn.EdgeServer,
            roomID = room.Record.id,
            roomSecret = room.Record.secret,
            roomMode = room.Record.mode,
        };
        // When the guest is in a match, the invitation stays stored for a later call. Meanwhile
        // the guest gets a short notice and the inviter learns why no answer comes.
        if (!HandInvitationOver(server, guest) && server.Hall.IsInMatch(guest))
        {
            if (guest.World is { Game: not null } world) // rooms tell it themselves
                world.Send(
                    new ShowBriefing { text = Room.Invites.With(Text.WithoutMarks(me.Name)).In(guest.Language), duration = SecondsToRead }
                );
            session.Send(new Alert { text = string.Format(IsPlaying.In(me.Language), guest.Name) });
        }
        server.SocialBots.HearInvitation(guest, room);
        return null;
    }

    /// <returns>Whether the player was asked.</returns>
    public static bool HandInvitationOver(Server server, Player guest)
    {
        // Leaving here keeps the invitation, so the call can be repeated when the match is over or
        // the world connection is back.
        if (guest.RoomInvitation is not { } invitation || guest.World is not { } world || server.Hall.IsInMatch(guest))
            return false;
        // Taken off before the room is looked up: an invitation to a room that is gone is dropped
        // and not tried again.
        guest.RoomInvitation = null;
        if (server.Hall.FindFor(invitation) == null)
            return false;
        // Remembers whom the guest may answer; TellInviter ignores replies to anybody else.
        guest.Inviters.Add(invitation.senderID);
        world.Send(invitation);
        return true;
    }

    /// <summary>In a match a window would hold the player's keys.</summary>
    private static void TellInviter(Session session, GotInviteReply reply)
    {
        // Remove has to come first, as it uses up the entry whatever the answer is. A repeated
        // reply then finds nothing, and an accepted invitation ends here without news, because
        // only refusals are reported.
        if (
            !session.Player.Inviters.Remove(reply.targetID)
            || reply.answer
            || session.Server.Players.Find(reply.targetID) is not { World: { } world } host
        )
            return;
        if (session.Server.Hall.FindOf(host) is { Record: { mode: not RoomMode.TOWN, state: RoomState.PLAYING } } room)
            room.TellNews(host, CannotCome, session.Player.Name);
        else
            world.Send(new Alert { text = string.Format(CannotCome.In(host.Language), session.Player.Name) });
    }

    /// <summary>First step after a friend: on which server the friend plays.</summary>
    private static void Locate(Session session, FollowFriend request)
    {
        // The room is not needed yet, and a password is no obstacle at this step: Follow is the
        // one to report it.
        var refusal = Find(session, request, out _);
        var answer = new FollowFriend.Result();
        if (refusal == null)
            answer.serverID = SignIn.EdgeServer;
        session.Reply(answer, refusal);
    }

    /// <summary>Second step: into the friend's room.</summary>
    private static void Follow(Session session, FollowFriend request)
    {
        var refusal = Find(session, request, out var room);
        // Find returns null only along with a room, so room is set here and below.
        if (refusal == null && room!.Record.secret != "")
            refusal = Locked;
        var answer = new FollowFriend.Result();
        // A locked room is refused, yet its ID and name go along, since joining it with the
        // password takes a JoinRoom with that ID.
        if (refusal == Locked)
            (answer.roomID, answer.roomName) = (room!.Record.id, room.Record.name);
        // The answer to this request goes out before Join sends its own result. Join checks
        // places, level and entry fee again, so a follow that succeeded here can still end in a
        // refusal there.
        session.Reply(answer, refusal);
        if (refusal == null)
            Joining.Join(session, new JoinRoom { id = room!.Record.id });
    }

    private static Refusal? Find(Session session, FollowFriend request, out Rooms.Room? room)
    {
        var (me, server) = (session.Player, session.Server);
        // The room is set even when a refusal follows, so callers must look at the refusal first.
        room = server.Hall.Rooms.FirstOrDefault(each => each.Record.players.Exists(player => player.id == request.playerID));
        if (!server.SocialStore.AreFriends(me.ID, request.playerID))
            return NotFriends;
        if (server.Players.Find(request.playerID) is not { Public.allowFollows: true } friend)
            return Private;
        // Only after friendship and permission are settled may a social bot be sent out, so a
        // refused request does not cause it.
        room ??= server.SocialBots.GoOut(request.playerID, me);
        // The order matters: the first line rules out null for the rest. Building concerns locked
        // rooms that are not in play mode; a locked room in play mode passes here and becomes
        // Locked in Follow.
        return room == null ? (friend.World?.Game == null ? NotPlaying : InPlayerGame)
            : room.Has(me) && me.Edge?.Room == room ? Here // who was thrown out of it may go back
            : !room.Record.playMode && room.Record.secret != "" ? Building // the builder has never seen the password
            : room.Record.maxPlayers == 1 ? Alone
            : null;
    }
}
