using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>The notice board and the letterbox.</summary>
internal static class News
{
    private const long AllLetters = -1;

    private static readonly Refusal Gone = new(
        -8,
        new("This letter is not here any more.", "이 편지는 이제 없어요.", "この手紙はもうありません。")
    );

    private static readonly Notice[] Board =
    [
        new(
            new DateTime(2026, 12, 21),
            "Models/Town/Carousel",
            new("The carousel is back", "회전목마가 돌아왔어요", "メリーゴーランドが帰ってきました"),
            new(
                "It went round the world first. It says the world is nice, but a little large.",
                "세상을 한 바퀴 돌고 왔대요. 좋긴 한데 조금 크더래요.",
                "世界を一周してきたそうです。すてきだけど、少し大きすぎたとか。"
            )
        ),
        new(
            new DateTime(2026, 12, 14),
            "Models/Hats/Toaster",
            new("Trouble in the kitchen", "부엌이 시끄러워요", "キッチンがさわがしい"),
            new(
                "The toaster wants a day off and has locked the door. Bring friends. Bring butter.",
                "토스터가 쉬고 싶다며 문을 잠갔어요. 친구랑 버터를 데려오세요.",
                "トースターが休みをほしがり、とびらを閉めました。友だちとバターをつれてきて。"
            )
        ),
        new(
            new DateTime(2026, 12, 1),
            "",
            new("Lost: one knee", "무릎 하나를 찾습니다", "ひざをさがしています"),
            new(
                "Grey, a bit loose. Please leave it at the fountain. Grub is leaning on a lamp until then.",
                "회색이고 좀 헐거워요. 분수 옆에 놔 주세요. 그럽이 가로등에 기대서 기다려요.",
                "灰色で、少しゆるめ。噴水のそばに置いてください。グラブは街灯にもたれて待っています。"
            )
        ),
    ];

    public static void AddTo(Router router)
    {
        router.On<GetNotices>(Place.World, Show);
        router.On<ReadMail>(Place.World, Take);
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
                    imageURL = notice.Picture,
                    createdAt = (uint)(notice.Day - DateTime.UnixEpoch).TotalSeconds,
                }
            );
        var box = server.Post.Open(player, server.Now);
        result.eventAttendance = new ShowEventAttendance { dayContinued = box.DaysInRow };
        result.eventAttendance28 = new ShowEventAttendance { dayContinued = box.DaysInFourWeeks };
        result.eventRecommend = new TEventRecommend { done = box.HasThanked, count = box.Brought };
        result.mails.AddRange(
            box.Letters.Select(static letter => new TMail
            {
                id = letter.ID,
                senderName = letter.Sender,
                text = letter.Text,
                createdAt = letter.At,
                untilAt = letter.Until,
                item = letter.Item == 0 ? null : new TItem { dataID = letter.Item, count = letter.Count },
            })
        );
        session.Reply(result);
    }

    private static void Take(Session session, ReadMail request)
    {
        var (player, server, result) = (session.Player, session.Server, new ReadMail.Result());
        var letters = server
            .Post.Open(player, server.Now)
            .Letters.Where(letter => request.mailID == AllLetters || letter.ID == request.mailID)
            .ToArray();
        if (letters.Length == 0)
            (result.status, result.message) = (Gone.Status, Gone.Reason.In(player.Language));
        foreach (var letter in letters)
        {
            server.Post.Remove(player, letter);
            if (letter.Item != 0)
                result.addItems.AddRange(player.Grant(letter.Item, letter.Count));
        }
        session.Reply(result);
    }

    /// <param name="Picture">What the game has a picture of; empty for none.</param>
    private sealed record Notice(DateTime Day, string Picture, Text Title, Text Words);
}
