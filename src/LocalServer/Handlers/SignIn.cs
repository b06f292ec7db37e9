/*
 * Answers the first packets of a connection to the world, edge or game server, and the requests
 * around names and accounts that follow. A world login finds or creates the player, joins the
 * session to it and sends back the player's record, which lists the edge server to connect to.
 * LoginEdge then joins a further session to that same player, and is refused when the account
 * can't be found. The handlers registered with On work on session.Player, while those registered
 * with OnAnyone do without it.
 */
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>From the first packet of each connection to a player with a name.</summary>
internal static class SignIn
{
    /// <summary>
    /// The server's id goes out twice, in the list of the login answer and as serverID of the edge
    /// login, so both places must use this constant. LongestName counts UTF-16 units, as
    /// string.Length does, and bounds typed and suggested names alike.
    /// </summary>
    public const int EdgeServer = 1,
        LongestName = 12;

    private static readonly Text EdgeServerName = new("Server_SignIn_Channel");

    // Words for names
    private static readonly Text Characters = new("Server_Names_Characters");
    private static readonly Text Beings = new("Server_Names_Beings");

    public static void AddTo(Router router)
    {
        router.OnAnyone<Ping>(ServerKind.World, Pinged);
        router.OnAnyone<Ping>(ServerKind.Edge, Pinged);
        router.OnAnyone<Login>(ServerKind.World, EnterWorld);
        router.OnAnyone<Ping>(ServerKind.Game, Pinged);
        router.OnAnyone<LoginEdge>(ServerKind.Edge, EnterEdge);
        router.OnAnyone<LoginEdge>(ServerKind.Game, EnterEdge);
        router.On<RecommendName>(ServerKind.World, (session, _) => session.Reply(new RecommendName.Result { name = FreeName(session) }));
        router.On<Signup>(ServerKind.World, ChooseName);
        router.On<RemoveRegistration>(ServerKind.World, DeleteAccount);
        router.On<UpdatePushToken>(ServerKind.World, (session, _) => session.Server.Log($"{session.Player.Name} takes push messages."));
        router.On<TrackScene>(ServerKind.World, EnterScene);
    }

    /// <summary>
    /// The clan's invitation is tried only when there was none from a friend to hand over;
    /// otherwise it waits for a later TrackScene.
    /// </summary>
    private static void EnterScene(Session session, TrackScene scene)
    {
        session.Server.Log($"{session.Player.Name} is in {scene.name}.");
        if (!Friends.HandInvitationOver(session.Server, session.Player)) // a second question would take the place of the first
            Clans.HandInvitationOver(session.Server, session.Player);
    }

    /// <summary>The client returns each ping as it was.</summary>
    private static void Pinged(Session session, Ping ping) =>
        session.Latency = (uint)Math.Clamp((session.Server.Now - ping.time) * 1000, 0, 60_000);

    private static void EnterWorld(Session session, Login login)
    {
        var server = session.Server;
        // Refuses before any account is looked up or created, so a login during an obstacle leaves
        // no trace among the players.
        if (server.Saves.Obstacle is { } obstacle)
        {
            session.SendCompressed(
                new LoginResult
                {
                    status = StatusCode.FAILED,
                    message = SaveAlerts.Describe(obstacle, login.language, server.Options.DataFolder),
                }
            );
            return;
        }
        // Kept apart from player because a null here is the only sign, further down, that the
        // account was created by this very login.
        var known = server.Players.Find(login.snsID);
        var player = known ?? server.Players.Create(login.snsID);
        // These steps come before the record is sent, so whatever they change in it reaches the
        // client with the answer.
        Clans.ShowMembership(server, player);
        server.BeginDay(player);
        CraftShop.Come(player, server.Now);
        player.Join(session);
        player.Language = login.language;
        server.Log($"{(player.Name == "" ? "A new player" : player.Name)} has signed in.");

        // This is the player's own record and not a copy. It outlives the sign-in, so the server
        // list is cleared before the one entry is added; without that it would grow with each
        // login.
        var answer = player.Record;
        answer.hasNewFriends = server.SocialStore.CircleOf(player.ID).Unread.Count > 0;
        answer.hasNewMessages = server.SocialStore.Chats.Exists(chat => chat.HasNews(player.ID));
        answer.edgeServers.Clear();
        answer.edgeServers.Add(
            new TEdgeServer
            {
                id = EdgeServer,
                name = EdgeServerName.In(player.Language),
                host = $":{(session.Game == null ? server.Options.EdgePort : server.Options.GamePort)}",
            }
        );
        // The clone has to come before the bag is replaced, or the player's own record would lose
        // its private bag.
        if (session.Game != null)
        {
            answer = networkSerializer.Clone(answer);
            answer.player!.privateBag = new TPlayerPrivateBag(); // what lies in it at home is of no use there
        }
        // The record goes first; the balance, the notice of mail and the alert follow as messages
        // of their own.
        session.SendCompressed(answer);
        SoulExchange.TellBalance(player);
        if (server.Post.Open(player, server.Now).Letters.Count > 0)
            session.Send(new GotNewMails());
        // A player who was found has lost nothing, so only a login that had to create its account
        // is told.
        if (known == null && login.snsID != "" && server.Players.HasLostAccounts)
            server.SaveAlerts.TellAccountLost(player);
    }

    /// <summary>Any known account counts: after a lost link a match logs in on both servers at once, and this one may be first.</summary>
    private static void EnterEdge(Session session, LoginEdge login)
    {
        // Finds but doesn't create, so an edge login can't bring an account into being. With no
        // player to ask, the refusal takes its language from the request.
        if (session.Server.Players.Find(login.snsID) is not { } player)
        {
            session.Send(new LoginEdge.Result { status = StatusCode.FAILED, message = Texts.SignInFirst.In(login.language) });
            return;
        }
        player.Join(session);
        // Worked out before the language is overwritten, since the room is told of the change only
        // after the answer has gone out.
        var isNewLanguage = login.language != "" && login.language != player.Language;
        if (isNewLanguage)
            player.Language = login.language; // no other message tells of a language that was changed in the options
        player.ShowToEdge();
        session.Server.SocialBots.Welcome(player);
        session.Send(new LoginEdge.Result { serverID = EdgeServer, serverName = EdgeServerName.In(player.Language) });
        if (isNewLanguage && session.Room is { } room && room.Has(player))
            room.TellChange(player); // with its name and the player's goal in that language
        // The game is reached through the player's world session; while that or its game is
        // missing, nobody is welcomed here.
        if (session.Kind == ServerKind.Game)
            player.World?.Game?.Welcome(player);
    }

    /// <summary>
    /// Trimming comes first, so blanks at the ends don't count towards the length and a name of
    /// blanks only is refused as empty. Once didSignup is set, a second attempt is refused.
    /// </summary>
    private static void ChooseName(Session session, Signup signup)
    {
        var player = session.Player;
        var name = signup.name.Trim();
        if (CheckName(session, name) is { } refusal)
        {
            session.Send(refusal.WriteTo(new Signup.Result(), player));
            return;
        }
        player.Public.name = name;
        player.Record.didSignup = true;
        session.Send(new Signup.Result { player = player.Data });
    }

    /// <summary>
    /// The order of the cases decides which refusal is given: a player who has a name hears that
    /// first, whatever was typed. A name of 12 characters passes and one of 13 doesn't; whether it
    /// is taken is asked last.
    /// </summary>
    private static Refusal? CheckName(Session session, string name) =>
        name switch
        {
            _ when session.Player.Record.didSignup => new Refusal(StatusCode.FAILED, Texts.HasName),
            "" => Refusal.NoName,
            { Length: > LongestName } => Refusal.NameTooLong,
            _ => session.Server.Players.IsNameFree(name) ? null : Refusal.NameTaken,
        };

    /// <summary>The player confirms it by typing the account's name.</summary>
    private static void DeleteAccount(Session session, RemoveRegistration request)
    {
        // Both must match exactly, including upper and lower case; unlike a chosen name, the typed
        // one isn't trimmed.
        var isMeant = request.playerID == session.Player.ID && request.nickname == session.Player.Name;
        if (isMeant)
        {
            // What other parts of the server keep for the player goes first and the account last,
            // so the earlier steps still work on an account that exists.
            Clans.Retire(session.Server, session.Player);
            session.Server.SocialStore.Forget(session.Player.ID);
            session.Server.Post.Close(session.Player);
            session.Server.DailyProgress.Close(session.Player);
            session.Server.Deadlines.Close(session.Player);
            session.Server.Players.Delete(session.Player);
        }
        session.Reply(new RemoveRegistration.Result { status = isMeant ? StatusCode.SUCCESS : StatusCode.FAILED });
    }

    /// <summary>
    /// Draws until a name fits and is free. The name isn't reserved, so ChooseName checks it again
    /// when the player takes it.
    /// </summary>
    private static string FreeName(Session session)
    {
        while (true)
        {
            var name = OneOf(Characters) + OneOf(Beings);
            // The upper bound of Next is exclusive, so the number is 10 to 99 and adds two
            // characters. Ten characters can thus become twelve; an eleventh would leave no room.
            // Names that could take a number get one about half of the time.
            if (name.Length <= LongestName - 2 && ServerRandom.Current.Next(2) == 0)
                name += ServerRandom.Current.Next(10, 100);
            if (name.Length <= LongestName && session.Server.Players.IsNameFree(name))
                return name;
        }

        // The text is one list with single blanks between the words; two blanks in a row would add
        // an empty word to the draw.
        string OneOf(Text words) => ServerRandom.Current.GetItems(words.In(session.Player.Language).Split(' '), 1)[0];
    }
}
