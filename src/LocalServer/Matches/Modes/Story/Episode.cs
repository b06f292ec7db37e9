namespace Hubbub.LocalServer.Matches;

/// <summary>What the players have to do in a part of a story.</summary>
internal enum Errand
{
    /// <summary>Go to the host.</summary>
    Meet,
    Collect,

    /// <summary>Beat so many zombies.</summary>
    Fight,
    Boss,
}

/// <param name="Count">Of things or zombies.</param>
/// <param name="Thing">The unit row of what is collected.</param>
/// <param name="AtOnce">So many of the things lie there at a time.</param>
internal sealed record Chapter(Errand Errand, int Count = 1, int Thing = 0, int AtOnce = int.MaxValue);

/// <summary>
/// The plot of a story. Its lines are the clients' texts "Story_N_Intro_1" and so on, and "Story_N_Chapter_1" when that chapter is done;
/// what the players are to do in it is the server's "Server_Story_N_1", unless they are to fight.
/// </summary>
/// <param name="Host">The unit row of the one who asks for help.</param>
/// <param name="HappyHost">The same one in the end, with what was stolen.</param>
/// <param name="HostName">Also names the model.</param>
/// <param name="Boss">The unit row of who is behind it all.</param>
/// <param name="Double">The unit row of the common zombie that looks like the boss, and stays away.</param>
/// <param name="StolenHat">The item that the boss has on its head, and nobody else; 0 for none.</param>
/// <param name="Blows">The ways in which the boss strikes, in turn.</param>
internal sealed record Episode(
    int Number,
    int Host,
    int HappyHost,
    string HostName,
    int Boss,
    int Double,
    int StolenHat,
    Blow[] Blows,
    Chapter[] Chapters
)
{
    public const int IntroLines = 2;

    private static readonly Episode[] All =
    [
        new(
            1,
            Host: 110,
            HappyHost: 108,
            HostName: "Bao",
            Boss: 2011,
            Double: 2001,
            StolenHat: 51013,
            [Blow.Stomp, Blow.Charge, Blow.Pounce],
            [new(Errand.Collect, 4, UnitRows.Crumb), new(Errand.Fight, 8), new(Errand.Boss), new(Errand.Meet)]
        ),
        new(
            2,
            Host: 104,
            HappyHost: 104,
            HostName: "Juno",
            Boss: 2012,
            Double: 2004,
            StolenHat: 0,
            [Blow.Throw, Blow.ThrowRow, Blow.Stomp],
            [new(Errand.Collect, 5, UnitRows.Book), new(Errand.Meet), new(Errand.Fight, 10), new(Errand.Boss)]
        ),
        new(
            3,
            Host: 103,
            HappyHost: 103,
            HostName: "Otto",
            Boss: 2013,
            Double: 2005,
            StolenHat: 0,
            [Blow.Charge, Blow.Stomp, Blow.Quake],
            [
                new(Errand.Fight, 8),
                new(Errand.Collect, 5, UnitRows.Postcard, AtOnce: 1),
                new(Errand.Meet),
                new(Errand.Fight, 10),
                new(Errand.Boss),
                new(Errand.Meet),
            ]
        ),
    ];

    /// <summary>Nobody else who turns up in a match has one of these names.</summary>
    public static IEnumerable<string> HostNames => All.Select(static episode => episode.HostName);

    public string Portrait => $"Models/Cast/{HostName}#head";

    /// <param name="index">From 0.</param>
    public static Episode At(int index) => All[index % All.Length];

    /// <summary>What the whole story is about, for the line at the top.</summary>
    public Text Aim { get; } = new($"Server_Story_{Number}");

    public Text BossName { get; } = new($"Server_Story_{Number}_Boss");

    /// <summary>What the boss says on its entrance.</summary>
    public Text BossCry { get; } = new($"Server_Story_{Number}_Cry");

    public string Line(string name) => $"Story_{Number}_{name}";

    public Text TaskOf(int chapter) =>
        new(
            Chapters[chapter].Errand is Errand.Fight or Errand.Boss
                ? $"Server_Story_{Chapters[chapter].Errand}"
                : $"Server_Story_{Number}_{chapter + 1}"
        );
}
