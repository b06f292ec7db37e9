/*
 * Supplies the social bots as players and picks what they say. Greetings and answers are chosen at
 * random and then looked up in the language of the player addressed, while remarks are fixed
 * strings tied to a speaker by index. That index counts into the list of people a caller hands in,
 * so the order of that list and the speaker numbers must change together. Nothing is remembered
 * here between calls: the caller passes in the chat so far to avoid repeats.
 */
using network;

namespace Hubbub.LocalServer.Bots;

/// <summary>The social bots' names and chat lines.</summary>
internal static class BotLines
{
    public static readonly Text Welcome = new("Server_BotLines_Welcome");
    public static readonly Text Thanks = new("Server_BotLines_Thanks");
    public static readonly Text TofuClub = new("Server_BotLines_TofuClub");
    public static readonly Text NightOwls = new("Server_BotLines_NightOwls");

    private static readonly Text[] Greetings = [new("Server_BotLines_Greetings1"), new("Server_BotLines_Greetings2")];

    private static readonly Text[] Answers =
    [
        new("Server_BotLines_Answers1"),
        new("Server_BotLines_Answers2"),
        new("Server_BotLines_Answers3"),
    ];

    private static readonly Text[] Replies =
    [
        new("Server_BotLines_Replies1"),
        new("Server_BotLines_Replies2"),
        new("Server_BotLines_Replies3"),
        new("Server_BotLines_Replies4"),
        new("Server_BotLines_Replies5"),
    ];

    /// <summary>Not translated: each bot chats in its own language.</summary>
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

    /// <summary>
    /// Built anew at each access, so two reads give different objects with the same ids. The ids
    /// must stay below BotRoster.FirstAccount, or IsBot takes them for accounts.
    /// </summary>
    public static IReadOnlyList<Player> People =>
        [
            Person(BotRoster.FirstSocial, "Bao", 101, 12, "Rises before the dough."),
            Person(BotRoster.FirstSocial + 1, "민아", 102, 19, "우와! 내 소개를 읽다니!"),
            Person(BotRoster.FirstSocial + 2, "Grub", 2001, 7, "Vegetarian on Mondays."),
            Person(BotRoster.FirstSocial + 3, "Otto", 103, 23, "Postman. Knows where you live, in a nice way."),
            Person(BotRoster.FirstSocial + 4, "ジュノ", 104, 31, "しーっ。"),
        ];

    public static Player ToPerson(BefriendedBot neighbour) => Person(neighbour.ID, neighbour.Name, neighbour.Costume, neighbour.Level, "");

    /// <summary>
    /// The name is only an argument to the format, so braces in it do no harm; braces in the
    /// translated text do count as placeholders.
    /// </summary>
    public static string Greet(Player player) => string.Format(Pick(Greetings).In(player.Language), player.Name);

    /// <summary>
    /// An ASCII question mark counts only at the end, after trailing blanks are cut, but a
    /// full-width one counts anywhere: "Really? Fine" gets a reply, "Really? " an answer.
    /// </summary>
    public static string Answer(string line, Player writer) =>
        Pick(line.TrimEnd().EndsWith('?') || line.Contains('？') ? Answers : Replies).In(writer.Language);

    /// <summary>Something that nobody has said lately.</summary>
    public static (Player Speaker, string Line) Remark(IReadOnlyList<Player> people, IEnumerable<Chat.Line> said)
    {
        // With 13 remarks this looks at the last 6 lines, whoever wrote them, so at least 7
        // remarks stay free and Pick has a choice.
        var recent = said.TakeLast(Remarks.Length / 2).Select(static line => line.Text).ToHashSet();
        var (speaker, text) = Pick(Array.FindAll(Remarks, remark => !recent.Contains(remark.Line)));
        // Needs an entry for each speaker number, now 0 to 4; a shorter list throws.
        return (people[speaker], text);
    }

    /// <summary>
    /// The costume becomes the avatar's item; the clothes stay empty.
    /// </summary>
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

    /// <summary>
    /// The upper bound is exclusive, so each index is valid, but an empty array throws.
    /// </summary>
    private static T Pick<T>(T[] choices) => choices[ServerRandom.Current.Next(choices.Length)];
}
