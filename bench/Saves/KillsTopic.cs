/*
 * Tests whether a server keeps its promises when its process is killed, by comparing what buyers
 * saw confirmed with what a new server reads from the same data folder. Run first creates the
 * accounts and their clan, then alternates between Live, which starts a server process and kills
 * it under load, and Inspect, which opens the folder with a server inside this process. Each
 * inspection counts lost and half-done actions and then resets the players. Only one server has
 * the folder open at a time, so Live waits for the process to exit and Inspect disposes its
 * server.
 */
using System.Diagnostics;
using System.Globalization;
using Hubbub.LocalServer;
using Hubbub.LocalServer.Handlers;
using Hubbub.LocalServer.Players;
using Hubbub.LocalServer.Social;
using Hubbub.LocalServer.Tables;
using Hubbub.Shared;
using network;

namespace Hubbub.Bench;

/// <summary>
/// Kills a server's process at random moments while players buy, give and make maps. Counts what it had confirmed and then does not know
/// any more, and what it has done by halves. Both have to be 0.
/// </summary>
internal static class KillsTopic
{
    /// <summary>
    /// LongestLife is in milliseconds. Gift is the gold that one gift moves, which turns a member's
    /// donated sum into a number of gifts.
    /// </summary>
    private const int UsualKills = 100,
        Players = 8,
        LongestLife = 600,
        StartGold = 1_000_000,
        Gift = 500;
    private const string KillsVariable = "HUBBUB_BENCH_KILLS";

    private static readonly Item Goods = Item.Find(Buyer.Goods)!;

    public static void Run()
    {
        // A missing or unreadable number gives the usual 100 kills; 0 skips the loop and prints a
        // row of zeros.
        int kills = int.TryParse(Environment.GetEnvironmentVariable(KillsVariable), CultureInfo.InvariantCulture, out int given)
            ? given
            : UsualKills;
        string folder = Directory.CreateTempSubdirectory("hubbub-bench-").FullName;
        Buyer[] buyers = [.. Enumerable.Range(1, Players).Select(static number => new Buyer($"BENCH_{number}"))];
        int confirmed = 0,
            lost = 0,
            halves = 0;
        // The accounts must exist before the first Live, since later inspections look them up and
        // expect to find them.
        Inspect(folder, server => MoveIn(server, buyers));
        for (int i = 0; i < kills; i++)
        {
            Live(folder, buyers);
            // Has to be summed before the next Live, because Begin sets the counts back to zero.
            confirmed += buyers.Sum(static buyer => buyer.Confirmed.Sum());
            Inspect(folder, server =>
            {
                // Counting comes before StartAnew, which wipes the evidence. With 5, 2 and 3
                // confirmed and 5, 1 and 4 known, one action is lost; the extra one was done, but
                // its answer never arrived.
                lost += buyers.Sum(buyer => buyer.CountLost(DeedsOf(server, server.Players.Find(buyer.Account)!)));
                halves += CountHalves(server, buyers);
                foreach (var buyer in buyers)
                    StartAnew(server, server.Players.Find(buyer.Account)!);
            });
        }
        Directory.Delete(folder, recursive: true);
        Race.Header("a server's process is killed", "kills", "confirmed actions", "of these lost", "done by halves");
        Console.WriteLine($"| while {Players} players buy, give and make maps | {kills} | {confirmed:#,0} | {lost} | {halves} |");
    }

    /// <summary>Lets the players loose on a server of its own process, and kills that in the midst of it.</summary>
    private static void Live(string folder, Buyer[] buyers)
    {
        string program = Path.Combine(AppContext.BaseDirectory, "Hubbub.LocalServer.dll");
        // Port 0 lets the system choose a free port, which is why the real one is read from the
        // output below.
        string[] options = ["--port", "0", "--edge-port", "0", "--web-port", "0", "--data", folder];
        using var server = Process.Start(new ProcessStartInfo("dotnet", [program, .. options]) { RedirectStandardOutput = true })!;
        int port = 0;
        // Reads until a line such as "Listening on port 20011.", whose fourth word without the dot
        // is the port. The end of the output before that means that the server is gone.
        while (port == 0)
            if (server.StandardOutput.ReadLine() is not { } line)
                throw new InvalidOperationException("The server did not start.");
            else if (line.StartsWith("Listening on port ", StringComparison.Ordinal))
                port = int.Parse(line.Split(' ')[3].TrimEnd('.'), CultureInfo.InvariantCulture);
        // Keeps emptying the pipe; once it was full, the server would block on its next line of
        // output.
        _ = server.StandardOutput.ReadToEndAsync();
        foreach (var buyer in buyers)
            buyer.Begin(port);
        // Gives each buyer at least one confirmed action before the kill. After a minute the run
        // goes on regardless.
        SpinWait.SpinUntil(() => Array.TrueForAll(buyers, static buyer => buyer.Confirmed.Sum() > 0), TimeSpan.FromMinutes(1));
        Thread.Sleep(Random.Shared.Next(LongestLife));
        server.Kill();
        // The data folder must be free of the old process before Inspect opens it.
        server.WaitForExit();
        // Waits until each link has closed, so that no late answer changes the counts while Run
        // adds them up.
        foreach (var buyer in buyers)
            buyer.AwaitEnd();
    }

    private static void Inspect(string folder, Action<Server> look)
    {
        using var server = new Server(new ServerOptions { DataFolder = folder, HasSocialBots = false });
        look(server);
    }

    private static void MoveIn(Server server, Buyer[] buyers)
    {
        var clan = new Clan { ID = server.SocialStore.NextID(), Name = "Bench" };
        server.SocialStore.Clans.Add(clan);
        foreach (var buyer in buyers)
        {
            var player = server.Players.Create(buyer.Account);
            (player.Public.name, player.Record.didSignup) = (buyer.Account, true);
            // Comes before StartAnew, which expects the player to have a clan.
            Clans.Belong(server, player, clan, ClanRole.MASTER);
            StartAnew(server, player);
        }
    }

    private static void StartAnew(Server server, Player player)
    {
        // Earns just the difference: a balance of 990,000 gets 10,000, and a new player without
        // gold gets the full million.
        player.Earn(CurrencyType.GOLD, StartGold - player.Balance(CurrencyType.GOLD));
        foreach (var thing in player.Bag.Where(static item => item.dataID is Buyer.Goods or ItemIDs.CLAN_DONATE))
            player.Take(thing);
        var clan = server.SocialStore.ClanOf(player.ID)!;
        (clan.Money, clan.Find(player.ID)!.Donated) = (0, 0);
        // The copy keeps the loop independent of the list while maps are removed.
        foreach (var map in server.Maps.ListFor(player, "").mines.ToArray())
            server.Maps.Remove(map);
    }

    /// <summary>How often the server knows that the player has done each of the three.</summary>
    private static int[] DeedsOf(Server server, Player player) =>
        [
            player.Bag.Where(static item => item.dataID == Buyer.Goods).Sum(static item => item.count),
            server.SocialStore.ClanOf(player.ID)!.Find(player.ID)!.Donated / Gift,
            server.Maps.ListFor(player, "").mines.Count,
        ];

    /// <summary>Players who have paid for something else than they have, and a clan that has something else than it was given.</summary>
    private static int CountHalves(Server server, Buyer[] buyers)
    {
        int halves = 0,
            given = 0;
        foreach (var buyer in buyers)
        {
            var player = server.Players.Find(buyer.Account)!;
            int[] deeds = DeedsOf(server, player);
            long paid = StartGold - player.Balance(CurrencyType.GOLD);
            // With 3 purchases and 2 gifts, the player must have paid three times the price plus
            // 1,000. Maps do not enter the sum. A mismatch counts once per player, however large
            // it is.
            halves += paid == deeds[0] * Goods.Price + deeds[1] * Gift ? 0 : 1;
            given += deeds[1] * Gift;
        }
        // The clan is shared, so its money is compared with the gifts of all eight players
        // together and adds at most one.
        return halves + (server.SocialStore.Clans.Find(static clan => clan.Name == "Bench")!.Money == given ? 0 : 1);
    }
}
