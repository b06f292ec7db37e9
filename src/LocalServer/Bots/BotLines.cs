using network;

namespace Hubbub.LocalServer.Bots;

/// <summary>Who lives in the town, and what they say.</summary>
internal static class BotLines
{
    public static readonly Text Welcome =
            new(
                "Welcome to the square! The pigeons are friendly, the melons are not.",
                "광장에 온 걸 환영해요! 비둘기는 착해요. 수박은 아니고요.",
                "広場へようこそ！ハトはやさしいです。スイカはちがいます。"
            ),
        Thanks = new("Thank you! I will frame this.", "고마워요! 액자에 넣을게요.", "ありがとう！額に入れてかざります。"),
        TofuClub =
            new(
                "Soft outside, soft inside. Everybody is welcome.",
                "겉도 말랑, 속도 말랑. 누구나 환영해요.",
                "外もやわらか、中もやわらか。だれでも歓迎。"
            ),
        NightOwls =
            new(
                "We start when others yawn. Please knock.",
                "남들이 하품할 때 시작해요. 노크해 주세요.",
                "みんながあくびするころに始めます。ノックしてね。"
            );

    private static readonly Text[] Greetings =
    [
        new("Hello {0}! Nice hat. Even without one.", "안녕 {0}! 모자 예쁘다. 안 썼어도.", "{0}さん、こんにちは！すてきな帽子。なくても。"),
        new("{0} is here! Somebody put the kettle on.", "{0} 왔다! 누가 물 좀 올려.", "{0}さんが来た！お湯をわかして。"),
    ];

    private static readonly Text[] Answers =
    [
        new("Good question. Ask the pigeons.", "좋은 질문이야. 비둘기한테 물어봐.", "いい質問。ハトに聞いてみて。"),
        new("Yes. No. Is there cake?", "응. 아니. 케이크 있어?", "うん。いや。ケーキある？"),
        new("Only on Tuesdays.", "화요일에만.", "火曜日だけね。"),
    ];

    private static readonly Text[] Replies =
    [
        new("Ha! I was about to say that.", "하! 나도 그 말 하려고 했는데.", "あはは！今それを言おうとしてた。"),
        new("True. The pigeons agree.", "맞아. 비둘기들도 그렇대.", "たしかに。ハトもうなずいてる。"),
        new("Tell me more while we run from zombies!", "좀비한테서 도망치면서 더 얘기해 줘!", "ゾンビからにげながら聞かせて！"),
        new("I wrote that down. On my sandwich.", "적어 놨어. 샌드위치에.", "メモしたよ。サンドイッチに。"),
        new("Shall we play a round?", "한 판 할까?", "ひと勝負する？"),
    ];

    /// <summary>In each one's own language: it is a town where everybody talks at once.</summary>
    private static readonly (int Speaker, string Line)[] Remarks =
    [
        (0, "Fresh bread in five minutes!"),
        (0, "Who borrowed my rolling pin? It is not a weapon."),
        (0, "The dough is up. I am not."),
        (1, "멜론 조심해! 굴러온다!!"),
        (1, "방금 비둘기가 나한테 인사했어!"),
        (1, "같이 숨바꼭질할 사람? 나 벌써 숨었어!"),
        (2, "graaa. (good morning)"),
        (2, "Asking for a friend: brains?"),
        (2, "I only hug."),
        (3, "I did not read your postcard. Grandma says hello."),
        (3, "Anybody for the jump course? I deliver hats that fall off."),
        (4, "図書館では、おしずかに！！！"),
        (4, "この本、だれかがかじってる。グラブ？"),
    ];

    public static IReadOnlyList<Player> People =>
        [
            Person(-1, "Bao", 101, 12, "Rises before the dough."),
            Person(-2, "민아", 102, 19, "우와! 내 소개를 읽다니!"),
            Person(-3, "Grub", 2001, 7, "Vegetarian on Mondays."),
            Person(-4, "Otto", 103, 23, "Postman. Knows where you live, in a nice way."),
            Person(-5, "ジュノ", 104, 31, "しーっ。"),
        ];

    public static Player ToPerson(BefriendedBot neighbour) => Person(neighbour.ID, neighbour.Name, neighbour.Costume, neighbour.Level, "");

    public static string Greet(Player player) => string.Format(Pick(Greetings).In(player.Language), player.Name);

    public static string Answer(string line, Player writer) =>
        Pick(line.TrimEnd().EndsWith('?') || line.Contains('？') ? Answers : Replies).In(writer.Language);

    /// <summary>Something that nobody has said lately.</summary>
    public static (Player Speaker, string Line) Remark(IReadOnlyList<Player> people, IEnumerable<Chat.Line> said)
    {
        var recent = said.TakeLast(Remarks.Length / 2).Select(static line => line.Text).ToHashSet();
        var (speaker, text) = Pick(Array.FindAll(Remarks, remark => !recent.Contains(remark.Line)));
        return (people[speaker], text);
    }

    private static Player Person(long id, string name, int costume, int level, string introduction) =>
        new(
            new LoginResult
            {
                player = new TPlayer
                {
                    id = id,
                    clan = new TPlayerClan(),
                    clothes = new TUnitClothes(),
                    @private = new TPlayerPrivate(),
                    privateBag = new TPlayerPrivateBag(),
                    details = new TPlayerDetails { introduction = introduction },
                    @public = new TPlayerPublic
                    {
                        name = name,
                        level = level,
                        online = true,
                        allowFollows = true,
                        avatar = new TItem { dataID = costume },
                    },
                },
            }
        );

    private static T Pick<T>(T[] choices) => choices[Random.Shared.Next(choices.Length)];
}
