using network;

namespace Hubbub.Game.Tests.Network;

/// <summary>A server on which somebody plays who can afford everything.</summary>
public sealed class RichPlayer : IDisposable
{
    public const long Souls = 100_000,
        Gold = 1_000_000;
    public const int TraitPoints = 5;

    private readonly string _folder = Directory.CreateTempSubdirectory("hubbub-").FullName;

    /// <param name="bag">What the player owns, each so many times.</param>
    public RichPlayer(params (int DataID, int Count)[] bag)
        : this([], bag) { }

    /// <param name="counters">What the server counts besides, as it keeps it.</param>
    public RichPlayer(TCurrency[] counters, params (int DataID, int Count)[] bag)
    {
        var record = new LoginResult
        {
            snsID = "RICH",
            didSignup = true,
            player = new TPlayer
            {
                id = 1,
                @public = new TPlayerPublic { name = "Waffle", level = 12 },
                @private = new TPlayerPrivate
                {
                    gameMoney = Gold,
                    traitMoney = TraitPoints,
                    maxEXP = 100,
                },
                privateBag = new TPlayerPrivateBag(),
            },
        };
        record.currencies.Add(new TCurrency { type = (int)CurrencyType.RED_SOUL, amount = Souls });
        record.achievements.Add(new TAchievement { id = 4, param1 = 40 }); // as it was saved once
        record.currencies.AddRange(counters);
        foreach (var (i, (dataID, count)) in bag.Index())
            record.player.privateBag.items.Add(
                new TItem
                {
                    id = i + 1,
                    dataID = dataID,
                    count = count,
                    level = 1,
                }
            );
        Directory.CreateDirectory(Path.Combine(_folder, "players"));
        File.WriteAllBytes(Path.Combine(_folder, "players", "1.player"), networkSerializer.Encode(record));
        World = new TestWorld(_folder);
        Player = World.Join();
        Record = Player.SignIn("RICH");
    }

    public TestWorld World { get; }
    public TestPlayer Player { get; }

    /// <summary>As it was at the sign-in.</summary>
    public LoginResult Record { get; private set; }

    public T Ask<T>(Message request)
        where T : Message, new() => Player.Ask<T>(Player.World, request);

    /// <summary>Signs in again, to see what the server has kept.</summary>
    public LoginResult Return() => Record = Player.SignIn("RICH");

    /// <summary>The same time of day, some days later.</summary>
    public void Sleep(int days)
    {
        Player.World.Close();
        Player.Host.StepFrame(days * 86_400f);
        Return();
    }

    public void Dispose()
    {
        World.Dispose();
        Directory.Delete(_folder, recursive: true);
    }
}
