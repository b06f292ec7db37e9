/*
 * Carries chat lines between players and keeps track of who is present in which chat. A join goes
 * through Find, which opens the chat that the request names or turns it down, and then enters the
 * player. Lines go through Say, which stores them and sends them to whomever ReadersOf yields; the
 * same method decides who may list, write to or close a chat. An edge chat is read by those
 * present, so it has to be joined before writing, while direct and clan chats go by friendship and
 * membership.
 */
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>Writing to friends, to the clan and to everybody on the server.</summary>
internal static class Chats
{
    private const int LongestLine = 200,
        OffersFriendship = -3,
        SecondsOfShout = 60;

    private static readonly Refusal Strangers = new(StatusCode.NOT_ALLOWED_FOLLOWS, "Server_Chats_Strangers");
    private static readonly Refusal WasAsked = new(StatusCode.NOT_ALLOWED_FOLLOWS, "Server_Chats_WasAsked");
    private static readonly Refusal HasAsked = new(StatusCode.NOT_ALLOWED_FOLLOWS, "Server_Chats_HasAsked");
    private static readonly Refusal NoChat = new(StatusCode.NOT_FOUND_CHAT, "Server_Chats_NoChat");

    public static void AddTo(Router router)
    {
        router.On<ListChat>(ServerKind.World, List);
        router.On<JoinChat>(ServerKind.World, Join);
        router.On<LeaveChat>(ServerKind.World, Leave);
        // Handlers registered with a result type return their refusal, or null when all went well;
        // the others send their own replies.
        router.On<WriteChat, WriteChat.Result>(ServerKind.World, Write);
        router.On<CloseChat>(ServerKind.World, Close);
        router.On<BuyMegaphone, BuyMegaphone.Result>(ServerKind.World, Shout);
    }

    /// <summary>A player writes a line, and all who may read it get it.</summary>
    public static void Say(Server server, Chat chat, Player writer, Text text) => Say(server, chat, writer.ID, writer.Name, text);

    /// <summary>The members of a clan read what has happened in it. Clients show a line without a writer as one of the server.</summary>
    public static void Announce(Server server, Clan clan, Text text) =>
        Say(server, server.SocialStore.Open(TChat.Type.Clan, clan.ID), 0, "", text);

    private static void Say(Server server, Chat chat, long writerID, string writer, Text text)
    {
        // The line is stored first, then turned into a message for each reader separately.
        var line = chat.Add(writerID, writer, text, server.Now);
        foreach (var reader in ReadersOf(server, chat))
            reader.World?.Send(new WriteChat { chatID = chat.ID, message = line.ToMessage(reader) });
        // A shout bought at second 1000 lasts until 1060: an edge line at 1059 sends it again to
        // all players, one at 1060 does not.
        if (chat.Type == TChat.Type.Edge && server.Shout is { } shout && server.Now < shout.Until)
            Tell(server, shout.Line); // lobbies show the last line only, and this one was paid for
    }

    private static void Tell(Server server, SayMegaphone line)
    {
        foreach (var player in server.Players.All)
            player.World?.Send(line);
    }

    private static void List(Session session, ListChat request)
    {
        var result = new ListChat.Result();
        foreach (var chat in session.Server.SocialStore.Chats)
            if (chat.IsListedFor(session.Player.ID) && MayRead(session.Server, chat, session.Player))
                result.chats.Add(ToRecord(session.Server, chat, session.Player));
        session.Reply(result);
    }

    private static void Join(Session session, JoinChat request)
    {
        var (me, server) = (session.Player, session.Server);
        var chat = Find(server, me, request);
        if (chat == null)
        {
            // Only a request for a friend gets a reason about friendship; other failed joins are
            // told that there is no such chat.
            var refusal = request.targetID != 0 ? WhyNoFriends(server.SocialStore, me.ID, request.targetID) : NoChat;
            var targetStatus = refusal == Strangers || refusal == WasAsked ? OffersFriendship : 0;
            session.Reply(new JoinChat.Result { targetID = request.targetID, targetStatus = targetStatus }, refusal);
            return;
        }
        // A player keeps his place in the edge chat beside a small one, but joining a small chat
        // takes him out of the other small ones. That has to happen before Enter, or he would be
        // taken out of the new chat as well.
        if (chat.Type == TChat.Type.Edge)
            server.SocialBots.HearNewcomer(chat);
        else
            LeaveSmall(server, me);
        chat.Enter(me.ID);
        var result = new JoinChat.Result { chat = ToRecord(server, chat, me), targetID = request.targetID };
        result.messages.AddRange(chat.Lines.Select(line => line.ToMessage(me)));
        session.Reply(result);
        // The news goes out only if there was something to remove, so joining again does not
        // repeat it.
        if (server.SocialStore.CircleOf(me.ID).Unread.Remove(request.targetID))
            session.Send(FriendNews.ListHasChanged); // who talks with a friend knows of him
    }

    /// <summary>
    /// The player's own circle is looked at first, so HasAsked wins when each stands in the other's
    /// Asked.
    /// </summary>
    private static Refusal WhyNoFriends(SocialStore social, long me, long other)
    {
        if (social.CircleOf(me).Asked.Contains(other))
            return HasAsked;
        return social.CircleOf(other).Asked.Contains(me) ? WasAsked : Strangers;
    }

    private static void Leave(Session session, LeaveChat request)
    {
        // The two flags are independent: one request may leave the small chats, the edge chat or
        // both.
        if (request.leaveChats)
            LeaveSmall(session.Server, session.Player);
        if (!request.leaveEdgeServerChat)
            return;
        foreach (var chat in session.Server.SocialStore.Chats)
            if (chat.Type == TChat.Type.Edge)
                chat.Present.Remove(session.Player.ID);
    }

    private static void Close(Session session, CloseChat request)
    {
        // With only the chat's id set, Find takes its last branch, so a chat that the player may
        // no longer read is not found.
        var chat = Find(session.Server, session.Player, new JoinChat { chatID = request.chatID });
        chat?.Close(session.Player.ID);
        session.Reply(new CloseChat.Result { status = chat == null ? StatusCode.NOT_FOUND_CHAT : 0 });
    }

    private static Refusal? Write(Session session, WriteChat request)
    {
        var (me, server, text) = (session.Player, session.Server, request.text.Trim());
        // Whoever may read a chat may write to it, and nobody else.
        if (server.SocialStore.Chats.Find(chat => chat.ID == request.chatID) is not { } chat || !MayRead(server, chat, me))
            return NoChat;
        if (text.Length > LongestLine)
            return Refusal.TextTooLong;
        // A line of nothing but blanks is dropped without a refusal.
        if (text == "")
            return null;
        Say(server, chat, me, text);
        server.SocialBots.HearLine(chat, me);
        return null;
    }

    /// <summary>A line that everybody sees, in its own colour.</summary>
    private static Refusal? Shout(Session session, BuyMegaphone request)
    {
        const int price = 500;
        var (me, text) = (session.Player, request.text.Trim());
        if (text.Length is 0 or > LongestLine)
            return Refusal.TextTooLong;
        // Paying is the last check, so no refusal can follow once the gold is gone.
        if (!me.Pay(CurrencyType.GOLD, price))
            return Refusal.NoGold;
        var line = new SayMegaphone { text = $"{me.Name}: {text}", color = request.color };
        // There is room for one shout: a new one replaces the one that is still running, and Say
        // repeats the new one from then on.
        session.Server.Shout = (line, session.Server.Now + SecondsOfShout);
        Tell(session.Server, line);
        session.Server.SocialBots.HearShout(SecondsOfShout);
        return null;
    }

    /// <summary>
    /// The first id that is not 0 decides, in the order edge server, clan, friend, chat. The first
    /// three may open a chat, so each checks the right to it here; the edge chat cannot ask
    /// MayRead, as the player is not present yet.
    /// </summary>
    private static Chat? Find(Server server, Player me, JoinChat request)
    {
        var social = server.SocialStore;
        if (request.edgeServerID != 0)
            return request.edgeServerID == SignIn.EdgeServer ? social.Open(TChat.Type.Edge, SignIn.EdgeServer) : null;
        if (request.clanID != 0)
            return social.ClanOf(me.ID)?.ID == request.clanID ? social.Open(TChat.Type.Clan, request.clanID) : null;
        if (request.targetID != 0)
            return social.AreFriends(me.ID, request.targetID) ? social.Open(TChat.Type.Direct, me.ID, request.targetID) : null;
        return social.Chats.Find(chat => chat.ID == request.chatID && MayRead(server, chat, me));
    }

    private static void LeaveSmall(Server server, Player me)
    {
        foreach (var chat in server.SocialStore.Chats)
            if (chat.Type != TChat.Type.Edge)
                chat.Present.Remove(me.ID);
    }

    private static bool MayRead(Server server, Chat chat, Player player) => ReadersOf(server, chat).Contains(player);

    /// <summary>
    /// When a friendship ends or a clan is gone, the chat has no readers, though its lines remain.
    /// Ids without a player are dropped. The sequence is lazy and runs over Present itself, so a
    /// loop over it must not change who is present.
    /// </summary>
    private static IEnumerable<Player> ReadersOf(Server server, Chat chat) =>
        (
            chat.Type switch
            {
                TChat.Type.Direct => server.SocialStore.AreFriends(chat.Owner, chat.Other) ? [chat.Owner, chat.Other] : [],
                TChat.Type.Clan => server.SocialStore.Clans.Find(clan => clan.ID == chat.Owner)?.Members.Select(static member => member.ID)
                    ?? [],
                _ => chat.Present,
            }
        )
            .Select(server.Players.Find)
            .OfType<Player>();

    private static TChat ToRecord(Server server, Chat chat, Player reader)
    {
        // A chat without lines gets no last message and the time 0.
        var last = chat.Lines.LastOrDefault();
        var record = new TChat
        {
            id = chat.ID,
            type = chat.Type,
            lastMessageID = chat.LastID,
            lastMessage = last?.ToMessage(reader).text,
            updatedAt = last?.At ?? 0,
            readID = chat.Read.GetValueOrDefault(reader.ID),
        };
        // Owner means something else for each type: one of the two friends, the clan or the edge
        // server. In a direct chat both friends get the same sender and target, whoever reads.
        switch (chat.Type)
        {
            case TChat.Type.Direct:
                (record.senderID, record.senderName) = (chat.Owner, server.Players.Find(chat.Owner)?.Name ?? "");
                (record.targetID, record.targetName) = (chat.Other, server.Players.Find(chat.Other)?.Name ?? "");
                break;
            case TChat.Type.Clan:
                record.clanID = chat.Owner;
                break;
            default:
                record.edgeServerID = chat.Owner;
                break;
        }
        return record;
    }
}
