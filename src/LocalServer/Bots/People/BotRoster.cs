using network;

namespace Hubbub.LocalServer.Bots;

/// <summary>The bots, so that nobody plays alone.</summary>
/// <param name="neighbours">The social bots, whom players know by name.</param>
internal sealed class BotRoster(IReadOnlyList<Player> neighbours)
{
    private static readonly int[] Avatars = [100, 101, 102, 103, 104, 106];

    /// <summary>Rows of the item table. The crown is the podium's, and the cap the temple teams'.</summary>
    private static readonly int[] Hats = [51001, 51002, 51003, 51004, 51005, 51006, 51008, 51010, 51011, 51012, 51013, 51014, 51015];
    private static readonly int[] Faces = [.. Enumerable.Range(52001, 8)];
    private static readonly int[] Backs = [.. Enumerable.Range(53001, 8)];

    public static readonly string[] Names =
    [
        "Mina",
        "Bao",
        "Otto",
        "Juno",
        "Grub",
        "Moss",
        "Mari",
        "Jerome",
        "Nilo",
        "Pebble",
        "Turnip",
        "Sir Sock",
        "Waffle",
        "Dizzy",
        "민아",
        "보리",
        "감자",
        "콩떡",
        "하루",
        "もち",
        "たぬき",
        "ハル",
        "そら",
        "ラムネ",
        "Pickle",
        "Noodle",
        "Captain Crumb",
        "Dot",
        "호떡",
        "도토리",
        "うどん",
        "くるみ",
    ];

    /// <summary>The social bots' ids lie just below those of accounts. To the client an id below 1 is no player.</summary>
    public const int FirstSocial = 99_000,
        FirstAccount = 100_000;

    /// <summary>
    /// No account ever gets a number as high as theirs. Between the two, earlier versions counted on from the time of their start.
    /// </summary>
    private const long First = 1L << 40,
        FirstGuest = 1L << 42;

    /// <summary>Those who are here every week. The others only share their names.</summary>
    public static IReadOnlyList<TPlayer> Permanent { get; } = [.. Names.Select(static (_, i) => Dress(First + i, UsualLooks(i)))];

    /// <summary>Counts those who share their name with somebody in the same room.</summary>
    private int _namesakes;

    /// <summary>The permanent ones without those who have become social bots, or share a name with one.</summary>
    public static IEnumerable<TPlayer> Besides(List<Player> socialBots) =>
        Permanent.Where(guest => !socialBots.Exists(bot => bot.ID == guest.id || bot.Name == guest.@public!.name));

    /// <summary>Whether the id is a room bot's or a social bot's.</summary>
    public static bool IsBot(long playerID) => playerID is (>= FirstSocial and < FirstAccount) or >= First;

    /// <summary>Players look out for those whom they have met, so who has that name is always the same, at most in another costume.</summary>
    /// <param name="others">Those who are there already: the new one has another name, and never a player's costume.</param>
    /// <param name="minLevel">The lowest level that the room lets in.</param>
    public TPlayer Make(IReadOnlyList<TPlayer> others, int minLevel = 1)
    {
        minLevel = Math.Clamp(minLevel, 1, GuestLooks.HighestLevel);
        var free = Names.Except(Episode.HostNames).Where(name => !others.Any(other => other.@public?.name == name)).ToArray();
        foreach (var wish in (Predicate<string>[])[name => !neighbours.Any(bot => bot.Name == name), name => LevelOf(name) >= minLevel])
            if (Array.FindAll(free, wish) is { Length: > 0 } fitting)
                free = fitting;
        var usual = UsualLooks(Array.IndexOf(Names, ServerRandom.Pick(free.Length > 0 ? free : Names)));
        return Dress(
            FirstGuest + usual.ToNumber(free.Length > 0 ? 0 : ++_namesakes),
            usual with
            {
                Level = usual.Level >= minLevel ? usual.Level : ServerRandom.Current.Next(minLevel, Math.Max(40, minLevel + 1)),
                Avatar = Enumerable
                    .Range(usual.Avatar, Avatars.Length)
                    .Select(static place => place % Avatars.Length)
                    .FirstOrDefault(
                        place => !others.Any(other => !IsBot(other.id) && other.@public?.avatar?.dataID == Avatars[place]),
                        usual.Avatar
                    ),
            }
        );
    }

    /// <summary>
    /// No two of them look the same, and none has the avatar that players begin with. A third wear something before their face, another third
    /// on their back.
    /// </summary>
    private static GuestLooks UsualLooks(int name) =>
        new(
            name,
            Level: 3 + name * 7 % 36,
            Avatar: 1 + name % (Avatars.Length - 1),
            Hat: name % Hats.Length,
            Face: name % 3 == 1 ? name / 3 % Faces.Length + 1 : 0,
            Back: name % 3 == 2 ? name / 3 % Backs.Length + 1 : 0
        );

    private static int LevelOf(string name) => UsualLooks(Array.IndexOf(Names, name)).Level;

    /// <summary>The bot with that number. It is always the same, also after a restart, so players find it again.</summary>
    public static TPlayer? Find(long id)
    {
        if (id < FirstGuest)
            return Permanent.FirstOrDefault(guest => guest.id == id);
        var looks = GuestLooks.Of(id - FirstGuest);
        return looks.Name < Names.Length && looks.Avatar < Avatars.Length && looks.Hat < Hats.Length && looks.Level > 0
            ? Dress(id, looks)
            : null;
    }

    private static TPlayer Dress(long id, GuestLooks looks)
    {
        var guest = Meet(id, Names[looks.Name], looks.Level, Avatars[looks.Avatar]);
        guest.clothes!.hat = new TItem { dataID = Hats[looks.Hat] };
        guest.clothes.face = ItemAt(Faces, looks.Face);
        guest.clothes.back = ItemAt(Backs, looks.Back);
        return guest;
    }

    private static TPlayer Meet(long id, string name, int level, int avatar) =>
        new()
        {
            id = id,
            game = new TPlayerGame(),
            clothes = new TUnitClothes(),
            @public = new TPlayerPublic
            {
                name = name,
                online = true,
                level = level,
                avatar = new TItem { dataID = avatar },
                zombieAvatar = ZombieOf(name),
            },
        };

    /// <summary>What a bot is as a zombie, in matches and on the profile.</summary>
    public static TItem ZombieOf(string name) =>
        new() { dataID = Rules.FirstZombie + Math.Max(0, Array.IndexOf(Names, name)) % Rules.ZombieKinds };

    private static TItem? ItemAt(int[] choices, int place) =>
        place > 0 && place <= choices.Length ? new TItem { dataID = choices[place - 1] } : null;
}
