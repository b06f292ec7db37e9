/*
 * Handles profiles, names, praise and guestbooks on the world server. Guestbook entries live in
 * the social store under their owner's ID, newest first, and Sign, Write, Tear and Read all work
 * on those lists. A badge item in the owner's bag says whether something unread is there: Sign
 * raises it and Read lowers it through Mark. Handlers that return a Refusal give null when the
 * change was made, and they check everything before they change anything.
 */
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>What players tell of themselves, and what others write into their guestbooks.</summary>
internal static class Profiles
{
    /// <summary>
    /// MaxEntries applies to each guestbook. LongestText holds for introductions and guestbook
    /// texts alike, and 255 characters still pass.
    /// </summary>
    private const int LongestText = 255,
        MaxEntries = 50;

    private static readonly Refusal NoEntry = new(StatusCode.BAD_REQUEST, "Server_Profiles_NoEntry");

    public static void AddTo(Router router)
    {
        router.On<GetPlayerInfo>(ServerKind.World, Show);
        router.On<GetPremiumServiceInfo>(ServerKind.World, ShowPremium);
        router.On<ChangeIntroduction, ChangeIntroduction.Result>(ServerKind.World, Introduce);
        router.On<BuyChangeName, BuyChangeName.Result>(ServerKind.World, Rename);
        router.On<GetGuestbook>(ServerKind.World, Read);
        router.On<RatePlayerFame>(ServerKind.World, Clap);
        router.On<PostGuestbook, PostGuestbook.Result>(ServerKind.World, Write);
        router.On<DeleteGuestbook, DeleteGuestbook.Result>(ServerKind.World, Tear);
    }

    /// <summary>Somebody wrote into a guestbook, whose owner finds a mark on it.</summary>
    public static void Sign(Server server, Player owner, Player writer, string text)
    {
        // New entries go in at the front, so the one dropped for space is the oldest: the 51st
        // entry pushes out the one at index 50.
        var book = server.SocialStore.CircleOf(owner.ID).Guestbook;
        book.Insert(
            0,
            new Circle.Entry
            {
                ID = server.SocialStore.NextID(),
                Writer = writer.ID,
                Text = text,
                At = server.Now,
            }
        );
        if (book.Count > MaxEntries)
            book.RemoveAt(MaxEntries);
        // Owners who write into their own book get no mark.
        if (writer != owner)
            Mark(owner, isNew: true);
    }

    private static void Show(Session session, GetPlayerInfo request)
    {
        var server = session.Server;
        // The fault is only reported; the request is answered all the same.
        if (!request.visit)
            server.Fault("A profile was asked for without a visit: only the profile window may ask.");
        // Accounts are tried first, then the bots. If neither knows the ID, the reply goes out
        // with a null player and the standing of a newcomer.
        var account = server.Players.Find(request.playerID);
        var player = account?.Card ?? BotRoster.Find(request.playerID);
        if (player != null)
        {
            var (level, introduction) = (player.@public!.level, player.details?.introduction ?? "");
            // The experience shown is a total over all levels. At level 3 the range gives 0 and 1,
            // so the first two entries of EXPs are added to what has been gained since; at level 1
            // the sum is empty. Bots have no account and add 0.
            player.details = new TPlayerDetails // a new one: a look changes nothing in the record
            {
                introduction = BotRoster.IsBot(player.id) ? BotLines.Translate(introduction, session.Player) : introduction,
                exp =
                    Enumerable.Range(0, level - 1).Sum(static passed => (int)Tuning.Get("EXPs", passed))
                    + (account?.Data.@private?.exp ?? 0),
            };
        }
        var (place, rate, score) = account != null ? PremiumService.Standing(account) : PremiumService.Newcomer;
        session.Reply(
            new GetPlayerInfo.Result
            {
                player = player,
                premiumLevel = place,
                premiumRate = rate,
                premiumScore = score,
            }
        );
    }

    private static void ShowPremium(Session session, GetPremiumServiceInfo request)
    {
        var (level, rate, score) = PremiumService.Standing(session.Player);
        session.Reply(
            new GetPremiumServiceInfo.Result
            {
                premiumLevel = level,
                premiumRate = rate,
                premiumScore = score,
                todayBonusReward = PremiumService.Got(session.Player, session.Server.UtcNow),
            }
        );
    }

    /// <summary>Gives another player a point of praise.</summary>
    private static void Clap(Session session, RatePlayerFame request)
    {
        // The praise can also be taken back, but never below 0: a downward vote at 0 leaves 0.
        // Votes for oneself or for an unknown ID change nothing and still get the normal reply.
        if (session.Server.Players.Find(request.playerID) is { } player && player != session.Player)
            player.Public.famePoint = Math.Max(0, player.Public.famePoint + (request.up ? 1 : -1));
        session.Reply(new RatePlayerFame.Result());
    }

    private static Refusal? Introduce(Session session, ChangeIntroduction request)
    {
        // The length is measured before trimming, so blanks at the ends count here, unlike in a
        // name or a guestbook text. A player without details gets them now.
        if (request.text.Length > LongestText)
            return Refusal.TextTooLong;
        (session.Player.Data.details ??= new TPlayerDetails()).introduction = request.text.Trim();
        return null;
    }

    private static Refusal? Rename(Session session, BuyChangeName request)
    {
        var (player, name) = (session.Player, request.name.Trim());
        if (name == "")
            return Refusal.NoName;
        if (name.Length > SignIn.LongestName)
            return Refusal.NameTooLong;
        // Players may change the case of their own name, as from "Anna" to "ANNA", without the
        // check for a free name. The very same spelling is refused.
        var isOwn = name.Equals(player.Name, StringComparison.OrdinalIgnoreCase);
        if (isOwn ? name == player.Name : !session.Server.Players.IsNameFree(name)) // nobody pays for no change
            return Refusal.NameTaken;
        // Payment is the last check, so no refusal above costs anything. The name is set only once
        // it is paid, and the hall is told afterwards, when the player already bears it.
        if (!player.Pay(CurrencyType.RED_SOUL, Item.Find(ItemIDs.CHANGE_NAME)!.CashPrice))
            return Refusal.NoSouls;
        player.Public.name = name;
        player.Changed();
        session.Server.Hall.HandleRenamed(player);
        return null;
    }

    /// <summary>The owner has seen what is new in it.</summary>
    private static void Read(Session session, GetGuestbook request)
    {
        var (server, result) = (session.Server, new GetGuestbook.Result());
        // An entry whose writer has no account here is shown with a blank player rather than left
        // out.
        foreach (var entry in server.SocialStore.CircleOf(request.playerID).Guestbook)
            result.guestbooks.Add(
                new TGuestbook
                {
                    id = entry.ID,
                    text = BotLines.Translate(entry.Text, entry.Writer, session.Player),
                    createdAt = (uint)entry.At,
                    player = server.Players.Find(entry.Writer)?.Card ?? new TPlayer { @public = new() },
                    reply =
                        entry.Reply == null
                            ? null
                            : new TGuestbook { text = BotLines.Translate(entry.Reply, request.playerID, session.Player) },
                }
            );
        session.Reply(result);
        // Only the owner's own look clears the mark; visitors leave it as it is.
        if (request.playerID == session.Player.ID)
            Mark(session.Player, isNew: false);
    }

    /// <summary>A new entry, another text for an own one, or the owner's reply.</summary>
    private static Refusal? Write(Session session, PostGuestbook request)
    {
        var (me, server, note) = (session.Player, session.Server, request.guestbook);
        // The length counts after trimming. A missing note, a text over 255 characters and an
        // empty text that is not a reply share this refusal; an empty reply passes, since it
        // erases the earlier one.
        if (note?.text.Trim() is not { Length: <= LongestText } text || text == "" && note.parentID == 0)
            return Refusal.TextTooLong;
        // A parent ID makes the note a reply and takes precedence over the note's own ID. The
        // entry is looked for only in the sender's guestbook, so nobody can reply in another's.
        if (note.parentID != 0)
        {
            if (
                note.player?.id != me.ID
                || server.SocialStore.CircleOf(me.ID).Guestbook.Find(entry => entry.ID == note.parentID) is not { } answered
            )
                return NoEntry;
            answered.Reply = text == "" ? null : text; // an emptied one is taken back
        }
        else if (note.id != 0)
        {
            // Only the writer may change an entry, and the note must name that writer as its
            // player. The entry keeps its place and time, and no new mark is set.
            if (Find(server, note.id) is not var (_, own) || own.Writer != me.ID || note.player?.id != own.Writer)
                return NoEntry;
            own.Text = text;
        }
        else if (FindOwner(server, note.player?.id ?? 0) is { } owner)
        {
            // The entry is in the book before the bots hear of it.
            Sign(server, owner, me, text);
            server.SocialBots.HearSigning(owner, me);
        }
        else
            return Refusal.Nobody;
        return null;
    }

    private static Refusal? Tear(Session session, DeleteGuestbook request)
    {
        var (me, server) = (session.Player.ID, session.Server);
        // Either the owner of the book or the writer of the entry may remove it; for others the
        // answer is the same as for an entry that does not exist.
        if (Find(server, request.guestbookID) is not var (owner, entry) || me != owner && me != entry.Writer)
            return NoEntry;
        server.SocialStore.CircleOf(owner).Guestbook.Remove(entry);
        return null;
    }

    /// <summary>Bots that one met in a room have a guestbook, too.</summary>
    private static Player? FindOwner(Server server, long id) => server.Players.Find(id) ?? server.SocialBots.Settle(id);

    /// <summary>
    /// Goes through all guestbooks, since an entry's ID does not tell whose book it is in. The
    /// owner is returned as well because Tear needs it to reach the right list.
    /// </summary>
    private static (long Owner, Circle.Entry Entry)? Find(Server server, long id)
    {
        foreach (var (owner, circle) in server.SocialStore.Circles)
            if (circle.Guestbook.Find(entry => entry.ID == id) is { } entry)
                return (owner, entry);
        return null;
    }

    private static void Mark(Player owner, bool isNew)
    {
        var badge = owner.Bag.Find(static item => item.dataID == ItemIDs.BADGE_GUESTBOOK);
        // Clearing a mark that was never set must not put a badge into the bag; the item is
        // created with the first new entry and reused from then on.
        if (badge == null && !isNew)
            return;
        badge ??= owner.Give(ItemIDs.BADGE_GUESTBOOK, 1);
        // 1 means unread and 0 means seen. The badge stays in the bag, and Changed is called after
        // the value is set.
        badge.param1 = isNew ? 1 : 0;
        owner.Changed(badge);
    }
}
