using network;

namespace Hubbub.LocalServer.Bots;

/// <summary>The bots, so that nobody plays alone.</summary>
internal sealed class BotRoster(DateTimeOffset startedAt)
{
    private const int MostRecent = 500;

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
    ];

    /// <summary>The social bots' ids lie just below those of accounts. To the client an id below 1 is no player.</summary>
    public const int FirstSocial = 99_000,
        FirstAccount = 100_000;

    /// <summary>No account ever gets a number as high as theirs.</summary>
    private const long First = 1L << 40;

    /// <summary>Those who are here every week. The others only share their names.</summary>
    public static IReadOnlyList<TPlayer> Permanent { get; } =
    [.. Names.Select(static (name, i) => Meet(First + i, name, level: 3 + i * 7 % 36, Avatars[i % Avatars.Length]))];

    /// <summary>None of a later run has the number of an earlier one.</summary>
    private long _next = First + startedAt.ToUnixTimeMilliseconds();

    private readonly Queue<TPlayer> _recent = [];

    /// <summary>Whether the id is a room bot's or a social bot's.</summary>
    public static bool IsBot(long playerID) => playerID is (>= FirstSocial and < FirstAccount) or >= First;

    /// <param name="others">Those who are there already: he has another name, and looks different.</param>
    public TPlayer Make(IReadOnlyList<TPlayer> others)
    {
        var free = Names.Except(Episode.HostNames).Where(name => !others.Any(other => other.@public?.name == name)).ToArray();
        var avatar = PickRare(Avatars, others, static other => other.@public?.avatar);
        var guest = Meet(_next++, Pick(free.Length > 0 ? free : Names), ServerRandom.Current.Next(1, 40), avatar);
        guest.clothes!.hat = new TItem { dataID = PickRare(Hats, others, static other => other.clothes?.hat) };
        guest.clothes.face = Sometimes(Faces);
        guest.clothes.back = Sometimes(Backs);
        _recent.Enqueue(guest);
        if (_recent.Count > MostRecent)
            _recent.Dequeue();
        return guest;
    }

    /// <summary>One of those who were here lately, or always are.</summary>
    public TPlayer? Find(long id) => _recent.Concat(Permanent).FirstOrDefault(guest => guest.id == id);

    private static TPlayer Meet(long id, string name, int level, int avatar) =>
        new()
        {
            id = id,
            game = new TPlayerGame(),
            clothes = new TUnitClothes(),
            @public = new TPlayerPublic
            {
                name = name,
                level = level,
                avatar = new TItem { dataID = avatar },
            },
        };

    /// <summary>What the fewest others have, and never what a player has.</summary>
    private static int PickRare(int[] choices, IReadOnlyList<TPlayer> others, Func<TPlayer, TItem?> worn) =>
        choices
            .OrderBy(_ => ServerRandom.Current.Next())
            .MinBy(choice => others.Where(other => worn(other)?.dataID == choice).Sum(other => IsBot(other.id) ? 1 : others.Count));

    private static TItem? Sometimes(int[] choices) => ServerRandom.Current.Next(3) == 0 ? new TItem { dataID = Pick(choices) } : null;

    private static T Pick<T>(T[] choices) => choices[ServerRandom.Current.Next(choices.Length)];
}
