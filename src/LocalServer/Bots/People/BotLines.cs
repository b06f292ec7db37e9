/*
 * Supplies the social bots as players, and the lines they say in chat. Greet, Answer and Remark
 * only choose a text; the caller passes in what has been said and gets the text back. What bots
 * write is kept in its English wording, and Translate looks that wording up in Written to find the
 * text in the reader's language. Nothing is remembered between calls: repeats are avoided by
 * comparing with the lines passed in.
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

    /// <summary>
    /// The English wording is the key, so no two texts under this prefix may share one:
    /// ToDictionary throws on a duplicate, and the whole class then fails to initialize.
    /// </summary>
    private static readonly Dictionary<string, Text> Written = Text.StartingWith("Server_BotLines_")
        .ToDictionary(static text => text.English);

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

    /// <summary>
    /// Speaker is a place in the list given to Remark, in the order of People: 0 is Bao, 4 is ジュノ.
    /// Whoever reorders that list must change these numbers too.
    /// </summary>
    private static readonly (int Speaker, Text Line)[] Remarks =
    [
        (0, new("Server_BotLines_Bao1")),
        (0, new("Server_BotLines_Bao2")),
        (0, new("Server_BotLines_Bao3")),
        (1, new("Server_BotLines_Mina1")),
        (1, new("Server_BotLines_Mina2")),
        (1, new("Server_BotLines_Mina3")),
        (2, new("Server_BotLines_Grub1")),
        (2, new("Server_BotLines_Grub2")),
        (2, new("Server_BotLines_Grub3")),
        (3, new("Server_BotLines_Otto1")),
        (3, new("Server_BotLines_Otto2")),
        (4, new("Server_BotLines_Juno1")),
        (4, new("Server_BotLines_Juno2")),
    ];

    /// <summary>
    /// Builds new players at each read, so a change to one does not show in the next list.
    /// </summary>
    public static IReadOnlyList<Player> People =>
        [
            Person(BotRoster.FirstSocial, "Bao", 101, 12, new Text("Server_BotLines_Bao")),
            Person(BotRoster.FirstSocial + 1, "민아", 102, 19, new Text("Server_BotLines_Mina")),
            Person(BotRoster.FirstSocial + 2, "Grub", 2001, 7, new Text("Server_BotLines_Grub")),
            Person(BotRoster.FirstSocial + 3, "Otto", 103, 23, new Text("Server_BotLines_Otto")),
            Person(BotRoster.FirstSocial + 4, "ジュノ", 104, 31, new Text("Server_BotLines_Juno")),
        ];

    /// <summary>
    /// Only the clothes are looked up by id; if no bot has that number, Person puts in empty ones.
    /// </summary>
    public static Player ToPerson(BefriendedBot neighbour) =>
        Person(neighbour.ID, neighbour.Name, neighbour.Costume, neighbour.Level, Text.Empty, BotRoster.Find(neighbour.ID)?.clothes);

    /// <summary>
    /// What bots write for everybody is kept in English, and each reader gets it in the own language. Any other text stays.
    /// </summary>
    public static string Translate(string kept, Player reader) => Find(kept)?.In(reader.Language) ?? kept;

    /// <summary>The same for a text that anybody may have written.</summary>
    public static string Translate(string kept, long writer, Player reader) => BotRoster.IsBot(writer) ? Translate(kept, reader) : kept;

    /// <summary>The text that has this English wording.</summary>
    public static Text? Find(string english) => Written.GetValueOrDefault(english);

    public static Text Greet(Player player, List<Chat.Line> said) => PickAnother(Greetings, said).With(player.Name);

    /// <summary>
    /// The ASCII question mark counts only at the end, the full-width one anywhere: "Why? Tell me"
    /// gets one of Replies, "なぜ？教えて" one of Answers.
    /// </summary>
    public static Text Answer(string line, List<Chat.Line> said) =>
        PickAnother(line.TrimEnd().EndsWith('?') || line.Contains('？') ? Answers : Replies, said);

    /// <summary>Something that nobody has said lately.</summary>
    public static (Player Speaker, Text Line) Remark(IReadOnlyList<Player> people, IEnumerable<Chat.Line> said)
    {
        // Half of 13 remarks, rounded down, is 6, so at least 7 are left to pick from.
        var recent = said.TakeLast(Remarks.Length / 2).Select(static line => line.Text).ToHashSet();
        var (speaker, text) = ServerRandom.Pick(Array.FindAll(Remarks, remark => !recent.Contains(remark.Line.English)));
        return (people[speaker], text);
    }

    /// <summary>
    /// The introduction is stored in English because Find knows a text by that wording. A name that
    /// is not in BotRoster.Names gets the same zombie as the first name there.
    /// </summary>
    private static Player Person(long id, string name, int costume, int level, Text introduction, TUnitClothes? clothes = null) =>
        new(
            new LoginResult
            {
                player = new TPlayer
                {
                    id = id,
                    clan = new TPlayerClan(),
                    clothes = clothes ?? new TUnitClothes(),
                    @private = new TPlayerPrivate(),
                    privateBag = new TPlayerPrivateBag(),
                    details = new TPlayerDetails { introduction = introduction.English },
                    @public = new TPlayerPublic
                    {
                        name = name,
                        level = level,
                        online = true,
                        allowFollows = true,
                        avatar = new TItem { dataID = costume },
                        zombieAvatar = BotRoster.ZombieOf(name),
                    },
                },
            }
        );

    /// <summary>Two players who write at the same time would else get the same answer, one below the other.</summary>
    private static Text PickAnother(Text[] choices, List<Chat.Line> said)
    {
        // Only the latest line that matches one of the choices is barred, whoever wrote it. So
        // each array needs at least two different texts, or nothing would be left to pick.
        var last = said.FindLast(line => Array.Exists(choices, choice => choice.IsSameAs(line.Words)))?.Words;
        return ServerRandom.Pick(Array.FindAll(choices, choice => !choice.IsSameAs(last)));
    }
}
