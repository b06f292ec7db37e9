using network;

namespace Hubbub.LocalServer.Rooms;

/// <summary>Where players meet for a match. Everybody in it hears who comes and goes.</summary>
internal sealed class Room(TRoom record)
{
    /// <summary>Seconds that a place stays free for somebody whose connection was lost.</summary>
    private const double SecondsToComeBack = 60;

    /// <summary>Before that, players read what a match is about.</summary>
    private const double SecondsToSettle = 5;

    /// <summary>Somebody wants the reader to come along.</summary>
    public static readonly Text Invites = new("Server_Friends_Invites");

    private static readonly Text HostsRoom = new("Server_Room_Hosts");
    private static readonly Text NumberedTown = new("Server_Room_Town");
    private static readonly Text HasCome = new("Server_Room_HasCome");
    private static readonly Text HasLeft = new("Server_Room_HasLeft");
    private static readonly Text IsLost = new("Server_Room_IsLost");
    private static readonly Text IsBack = new("Server_Room_IsBack");
    private static readonly Text MakerHasLeft = new("Server_Room_MakerHasLeft");

    private readonly List<Visit> _visits = [];
    private double? _pausedAt;
    private double _paused;

    public TRoom Record => record;

    /// <summary>What goes on in it; nothing until a real player comes.</summary>
    public Match? Match { get; set; }

    /// <summary>What players have built here; none on maps that came with the game.</summary>
    public Plot? Plot { get; set; }

    /// <summary>The catalogue entry of that map.</summary>
    public TCustomMap? CustomMap { get; set; }

    /// <summary>
    /// A clan's home belongs to all its members, and an open town to everybody. A master would be offered to start a round, and to rename or
    /// lock it.
    /// </summary>
    private bool HasMaster => record.mode != RoomMode.CLAN_HOME && Town == null;

    public bool IsFull => record.players.Count >= record.maxPlayers;

    /// <summary>Where somebody plays already, the bots give way to others.</summary>
    public bool HasPlace => Match?.HasNoNextMatch != true && (!IsFull || HasVisitors && SpareBot != null);

    /// <summary>The room is empty, or holds only bots that were added for players. An open town never ends.</summary>
    public bool IsOver => Town == null && (record.players.Count == 0 || Match != null && !HasVisitors);

    /// <summary>Somebody with a client is here, not only the bots.</summary>
    public bool HasVisitors => _visits.Count > 0;

    /// <summary>The bot that gives way to somebody else: the one that came first, but the host last of all.</summary>
    private TPlayer? SpareBot =>
        record
            .players.Where(static player => BotRoster.IsBot(player.id))
            .MinBy(player => (player.id == record.masterPlayerID, Match?.LeavesLast(player.id) == true));

    public bool Has(Player player) => _visits.Exists(visit => visit.Player == player);

    /// <summary>Who opened it without giving it a name. It is called after that player, in each reader's language.</summary>
    public string? Host { get; set; }

    /// <summary>Where those go on together who have won an episode here.</summary>
    public Room? Sequel { get; set; }

    /// <summary>The number of a town that is always open; others have none.</summary>
    public int? Town { get; set; }

    public TRoomStub ToStub(Player? reader = null)
    {
        var map = MapFor(reader);
        return new TRoomStub
        {
            id = record.id,
            name = NameIn(reader?.Language ?? ""),
            hasSecret = record.secret != "",
            players = IsFull && HasPlace ? record.maxPlayers - 1 : record.players.Count, // a bot would give way
            maxPlayers = record.maxPlayers,
            mode = record.mode,
            mapID = record.mapID,
            state = record.state,
            levelLimit = record.levelLimit,
            customMapID = record.customMapID,
            customMapName = map?.name ?? "",
            customMapMode = record.customMapMode,
            customMapDesc = map?.desc ?? "",
            customMapImageUrl = map?.imageURL ?? "",
            customMapLikeCount = map?.likeCount ?? 0,
            customMapPlayCount = map?.playCount ?? 0,
        };
    }

    /// <summary>As that player may know it: with names in the reader's language, and without what the others carry.</summary>
    public TRoom RecordFor(Player reader)
    {
        var copy = networkSerializer.Clone(record);
        (copy.name, copy.customMapName) = (NameIn(reader.Language), MapFor(reader)?.name ?? "");
        if (IsTooLate(reader))
            (copy.state, copy.stateTimer) = (RoomState.IDLE, Match!.SecondsToNext);
        foreach (var player in copy.players)
            if (player.id != reader.ID)
                player.gameBag = null;
        return copy;
    }

    /// <summary>The match was decided when the player came. Its result says nothing about this one, who waits for the next.</summary>
    public bool IsTooLate(Player player) =>
        Match is { IsDecided: true } && _visits.Exists(visit => visit.Player == player && visit.IsTooLate);

    public void Enter(Player player)
    {
        MakePlace();
        // What everybody may know of a player. The bag and the money stay at home.
        Enter(
            new TPlayer
            {
                id = player.ID,
                @public = player.AtEdge.@public,
                clothes = player.AtEdge.clothes,
                game = new TPlayerGame(),
                gameBag = Pockets.New(),
            }
        );
        TellNews(HasCome, player);
        _visits.Add(new Visit(player) { IsTooLate = Match is { IsDecided: true, Rules.Settings.StartsByItself: false } });
        if (player.RoomInvitation?.roomID == record.id)
            player.RoomInvitation = null;
    }

    /// <summary>In a full room a bot goes, if there is one.</summary>
    public void MakePlace()
    {
        if (IsFull && SpareBot is { } bot)
            Leave(bot.id);
    }

    public void Enter(TPlayer guest)
    {
        guest.@public?.imageURL = Portrait.AddressOf(guest.@public.avatar);
        Tell(new PlayerJoined { player = guest });
        record.players.Add(guest);
        if (record.masterPlayerID == 0 && HasMaster)
            record.masterPlayerID = guest.id;
        if (BotRoster.IsBot(guest.id))
            Match?.Add(guest, owner: null);
    }

    public void Leave(long playerID)
    {
        if (_visits.Find(visit => visit.Player.ID == playerID) is { } gone)
        {
            _visits.Remove(gone);
            TellNews(HasLeft, gone.Player);
        }
        if (record.players.RemoveAll(player => player.id == playerID) == 0)
            return;
        Tell(new PlayerLeft { playerID = playerID });
        Match?.Remove(playerID);
        if (record.masterPlayerID == playerID)
        {
            if (Match?.IsWorkshop == true)
                SendBuildersOut();
            record.masterPlayerID = _visits.FirstOrDefault()?.Player.ID ?? record.players.FirstOrDefault()?.id ?? 0;
        }
        TellChange(); // the teams are listed by the players' places, and those have moved
    }

    /// <summary>For a player who has to go without having asked for it.</summary>
    public void SendOut(Player player, Text reason)
    {
        Leave(player.ID);
        player.Edge?.Send(new PlayerLeft { playerID = player.ID });
        player.Edge?.Send(new Alert { text = reason.In(player.Language) }); // the lobby shows what comes while it opens
    }

    /// <summary>The maker of the map has left, and would not know what the guests do to it.</summary>
    private void SendBuildersOut()
    {
        foreach (var guest in _visits.ToArray())
            SendOut(guest.Player, MakerHasLeft);
    }

    /// <summary>Stops the match, or lets it run again. Only somebody who plays alone may do that to the world.</summary>
    /// <returns>For how many seconds the match has been paused so far; null is a refusal.</returns>
    public double? SetPause(bool isPaused, double now)
    {
        if (isPaused && _visits.Count != 1)
            return null;
        if (isPaused)
            _pausedAt ??= now;
        else if (_pausedAt is { } since)
        {
            (_paused, _pausedAt) = (_paused + now - since, null);
            Match?.Things.Buffs.GoOn(_paused);
        }
        return _paused;
    }

    /// <summary>The match goes on, and would stop if its player were lost.</summary>
    public bool WouldWait => RoomMode.isPVEMode(record.mode) && record.state == RoomState.PLAYING && _pausedAt == null;

    /// <summary>
    /// A player's connection is back. What stood still for this player does so until the client says that it goes on; outside a running
    /// match it would not say so.
    /// </summary>
    public void HandleReturned(double now)
    {
        if (record.state != RoomState.PLAYING)
            SetPause(false, now);
    }

    /// <summary>Nobody plays without a real player, or during that player's break. The match does not count that time.</summary>
    public void Step(double now)
    {
        if (HasVisitors && _pausedAt == null)
            Match?.Step(now - _paused);
        if (Match is { IsDecided: false })
            foreach (var visit in _visits)
                visit.IsTooLate = false;
        if (record.state == RoomState.PLAYING)
            ChargeVisitors();
    }

    /// <summary>Once for each visit. Who follows a friend learns only here what is played, and may leave before it begins.</summary>
    private void ChargeVisitors()
    {
        foreach (var visit in _visits)
            if (!visit.HasPaid)
            {
                visit.HasPaid = true;
                EntryFee.Charge(visit.Player, record.mode);
            }
    }

    public void TellChange()
    {
        foreach (var visit in _visits)
            TellChange(visit.Player);
    }

    /// <summary>Shows the name that somebody in the room has now, with the clan and the title.</summary>
    public void Rename(Player player)
    {
        var card = record.players.Find(guest => guest.id == player.ID)!.@public!;
        Match?.Rename(player.ID, card.name, player.Name);
        (card.name, card.title) = (player.Name, player.Public.title);
        (card.clanID, card.clanName) = (player.Public.clanID, player.Public.clanName);
        TellChange();
    }

    /// <summary>Each player reads an own goal in the record.</summary>
    public void TellChange(Player reader)
    {
        record.teams.Clear();
        record.teams.AddRange(record.players.Select(static player => player.game?.team ?? 0));
        Match?.WriteGoal(reader);
        reader.Edge?.Send(new RoomUpdated { room = RecordFor(reader) });
    }

    /// <summary>Gives away the places of those who did not come back.</summary>
    public void ForgetLost(double now)
    {
        for (var i = _visits.Count - 1; i >= 0; i--)
        {
            var visit = _visits[i];
            if (visit.Player.Edge != null)
            {
                if (visit.LostAt != null)
                    TellNews(IsBack, visit.Player);
                visit.LostAt = null;
            }
            else if (visit.LostAt == null)
                HandleLost(visit, now);
            else if (now - visit.LostAt > SecondsToComeBack)
                Leave(visit.Player.ID);
        }
    }

    /// <summary>
    /// Who ran stands now, for all that others see: nobody is caught for it. A match that can stand still waits for a player who is alone in it.
    /// </summary>
    private void HandleLost(Visit visit, double now)
    {
        visit.LostAt = now;
        TellNews(IsLost, visit.Player);
        Match?.Find(visit.Player)?.Velocity = default;
        if (WouldWait)
            SetPause(true, now);
    }

    /// <summary>Of players only: bots come and go all the time.</summary>
    private void TellNews(Text news, Player player)
    {
        foreach (var visit in _visits)
            if (visit.Player != player)
                TellNews(visit.Player, news, player.Name);
    }

    /// <summary>
    /// Clients decline during a match without asking, so an invitation waits until the player is out of it. The player reads of it in the match,
    /// and once more beside the result.
    /// </summary>
    /// <param name="isOpen">Whether who sent it still waits.</param>
    public void TellOfInvitations(Predicate<GotInvite> isOpen)
    {
        if (record.state == RoomState.WILL_ENDED || Match is { IsPlaying: true, SecondsPlayed: < SecondsToSettle })
            return;
        foreach (var visit in _visits)
        {
            var isOver = record.state == RoomState.ENDED && !IsTooLate(visit.Player);
            if (visit.Player.RoomInvitation is not { } invitation || visit.Told == (invitation, isOver) || !isOpen(invitation))
                continue;
            visit.Told = (invitation, isOver);
            if (isOver && Match?.Find(visit.Player) is { } fighter)
                Match.Talk.AddToResultBriefing(fighter, Invites.With(Text.WithoutMarks(invitation.senderName)).In(visit.Player.Language));
            else
                TellNews(visit.Player, Invites, invitation.senderName);
        }
    }

    /// <summary>Writes it into the reader's chat. Builders and cooks have none on their screen and read it in the middle.</summary>
    public void TellNews(Player reader, Text news, string name)
    {
        name = Text.WithoutMarks(name);
        if (Match?.Find(reader) is { } fighter && (Match.IsWorkshop || RoomMode.isPVEMode(record.mode)))
            Match.Talk.ShowCaption(news.With(name), to: fighter);
        else
            reader.Edge?.Send(
                new Say
                {
                    type = SayType.ROOMSYSTEM,
                    text = news.With(name).In(reader.Language),
                    color = 0xFFFFFFFF,
                }
            );
    }

    private void Tell(Message message)
    {
        foreach (var visit in _visits)
            visit.Player.Edge?.Send(message);
    }

    private sealed class Visit(Player player)
    {
        public Player Player => player;
        public double? LostAt { get; set; }
        public bool HasPaid { get; set; }
        public bool IsTooLate { get; set; }

        /// <summary>The last invitation that the player has read of, and whether that was beside a result.</summary>
        public (GotInvite Invitation, bool IsOver)? Told { get; set; }
    }

    private TCustomMap? MapFor(Player? reader) =>
        CustomMap != null && reader != null ? CustomMapStore.ShownTo(reader, CustomMap) : CustomMap;

    private string NameIn(string language) =>
        Town is { } number ? NumberedTown.With(number).In(language)
        : RoomMode.isPVEMode(record.mode) ? new Text($"Map_{record.mode}_Name").In(language)
        : Host != null ? HostsRoom.With(Host).In(language)
        : record.name;
}
