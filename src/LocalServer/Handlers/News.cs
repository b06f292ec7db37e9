/*
 * Shows a player the notice board and mailbox, and hands out what letters carry. Show builds one
 * reply from the fixed board, the event counters and the letters; Take picks letters from the same
 * box, removes them and grants their items. Both go through Post.Open with the current server time
 * before they look at any letter.
 */
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>Notices and mail.</summary>
internal static class News
{
    /// <summary>
    /// Sent in place of a letter's ID to take every letter that carries an item.
    /// </summary>
    private const long AllLetters = -1;

    private static readonly Refusal Gone = new(StatusCode.NOT_FOUND_USER, "Server_News_Gone"),
        Empty = new(StatusCode.NOT_FOUND_USER, "Server_News_Empty");

    /// <summary>
    /// Sent to the client in the order written here; nothing sorts them by day.
    /// </summary>
    private static readonly Notice[] Board =
    [
        new(new DateTime(2026, 12, 21), new("Server_News_Notice1_Title"), new("Server_News_Notice1_Text")),
        new(new DateTime(2026, 12, 14), new("Server_News_Notice2_Title"), new("Server_News_Notice2_Text")),
        new(new DateTime(2026, 12, 1), new("Server_News_Notice3_Title"), new("Server_News_Notice3_Text")),
    ];

    public static void AddTo(Router router)
    {
        router.On<GetNotices>(ServerKind.World, Show);
        router.On<ReadMail>(ServerKind.World, Take);
    }

    private static void Show(Session session, GetNotices request)
    {
        var (player, server, result) = (session.Player, session.Server, new GetNotices.Result());
        foreach (var notice in Board)
            result.notices.Add(
                new TNotice
                {
                    name = notice.Title.In(player.Language),
                    text = notice.Words.In(player.Language),
                    createdAt = (uint)(notice.Day - DateTime.UnixEpoch).TotalSeconds,
                }
            );
        // The box supplies the letters and also the attendance and thanks counters, which are
        // filled in only when the request has inEvent set.
        var box = server.Post.Open(player, server.Now);
        if (request.inEvent)
        {
            result.eventAttendance = new ShowEventAttendance { dayContinued = box.DaysInRow };
            result.eventAttendance28 = new ShowEventAttendance { dayContinued = box.DaysInFourWeeks };
            result.eventRecommend = new TEventRecommend { done = box.HasThanked, count = box.Brought };
        }
        result.mails.AddRange(
            box.Letters.Select(letter => new TMail
            {
                id = letter.ID,
                senderName = letter.Sender,
                text = letter.In(player.Language),
                createdAt = letter.At,
                untilAt = letter.Until,
                item = letter.Item == 0 ? null : new TItem { dataID = letter.Item, count = letter.Count },
            })
        );
        session.Reply(result);
    }

    /// <summary>All presents together leave the letters that are only to be read.</summary>
    private static void Take(Session session, ReadMail request)
    {
        var (player, server, result) = (session.Player, session.Server, new ReadMail.Result());
        // The array is a copy of the matches, needed because the loop below removes letters from
        // the box while it goes through them.
        var letters = server
            .Post.Open(player, server.Now)
            .Letters.Where(letter => request.mailID == AllLetters ? letter.Item != 0 : letter.ID == request.mailID)
            .ToArray();
        // Finding nothing has two meanings: no presents are left when all were asked for, or the
        // one letter named by its ID is not there.
        var refusal =
            letters.Length > 0 ? null
            : request.mailID == AllLetters ? Empty
            : Gone;
        // A letter without an item can get here only by its own ID; it is removed and adds nothing
        // to the result.
        foreach (var letter in letters)
        {
            server.Post.Remove(player, letter);
            if (letter.Item != 0)
                result.addItems.AddRange(player.Grant(letter.Item, letter.Count));
        }
        session.Reply(result, refusal);
    }

    private sealed record Notice(DateTime Day, Text Title, Text Words);
}
