/*
 * Checks that saves from before the database are taken over, repaired and upgraded.
 * PlayAndLeaveFiles plays in a folder of its own and writes the records from there into the test's
 * Folder as old files, each with a backup. A test then damages or changes these files and starts a
 * TestWorld on the folder, which has to take them over. ReturnWith does the same with a still
 * older, bare kind of file, and one test writes to the database directly to compare versions.
 */
using System.Security.Cryptography;
using Hubbub.Game.Tests.Network;
using Hubbub.LocalServer.Saving;
using network;

namespace Hubbub.Game.Tests.LocalServer;

/// <summary>Folders of older versions, in which each record was a file with a signature, a checksum and a backup.</summary>
public sealed class FormerSavesTests : IDisposable
{
    private readonly TestContent _data = new();

    private string Folder => _data.Folder;

    public void Dispose() => _data.Dispose();

    [Fact]
    public void AnOldFolderIsTakenOverWholeAndStaysAsItIs()
    {
        var (otter, map) = PlayAndLeaveFiles();
        var before = Snapshot();
        using (var world = new TestWorld(Folder))
        {
            CheckThatAllIsThere(world, otter, map);
            world.RestartServer(() => File.Delete(Path.Combine(Folder, "society.json"))); // it was taken over, and nobody looks there again
            CheckThatAllIsThere(world, otter, map);
        }
        // The loop covers the files that were there before, so the new database does not count.
        // The test itself deleted society.json.
        foreach (var (file, content) in before)
            if (Path.GetFileName(file) != "society.json")
                Assert.Equal(content, File.ReadAllBytes(file));
    }

    /// <summary>
    /// Each mishap comes with the name that the player must have afterwards. An empty one means
    /// that the account was lost and a new one was opened.
    /// </summary>
    public static TheoryData<string, string> Mishaps =>
        new()
        {
            { "damaged", "Otter" },
            { "only the backup is left", "Otter" },
            { "a copy lies beside it", "Otter" },
            { "damaged, and so is the backup", "" },
            { "it was damaged, and is put back", "Otter" },
        };

    [Theory, MemberData(nameof(Mishaps))]
    public void EveryMishapOfAnOldFolderEndsAsItDidThere(string mishap, string name)
    {
        var (otter, _) = PlayAndLeaveFiles();
        // Worked out before the switch, because one of the cases gives otter another id.
        var save = Path.Combine(Folder, "players", $"{otter.player!.id}.player");
        var good = File.ReadAllBytes(save);
        switch (mishap)
        {
            case "damaged":
                // The checksum in front was made for the longer content, so it no longer fits, and
                // the backup has to step in.
                File.WriteAllBytes(save, good[..^3]);
                break;
            case "only the backup is left":
                File.Delete(save);
                break;
            case "a copy lies beside it":
                otter.player.@public!.name = "Older";
                // The copy is a valid save of the same account under another name, so only the
                // file's name can show that it is not the one to use.
                Write(save.Replace(".player", " (copy).player"), networkSerializer.Encode(otter));
                break;
            case "damaged, and so is the backup":
                File.WriteAllBytes(save, good[..^3]);
                File.WriteAllBytes(save + ".backup", good[..^3]);
                break;
            case "it was damaged, and is put back":
                // The good save is back in its place, next to the damaged one that was set aside.
                // Account 77 has the same snsID, so the sign-in has two to choose from and must
                // find Otter.
                File.WriteAllBytes(save + ".damaged-1", good[..^3]);
                (otter.player.id, otter.player.@public!.name) = (77, "Newt"); // the account that was opened in its place
                Write(save.Replace($"{Path.GetFileName(save)}", "77.player"), networkSerializer.Encode(otter));
                break;
        }
        using var world = new TestWorld(Folder);
        var player = world.Join();
        Assert.Equal(name, player.SignIn(otter.snsID).player!.@public!.name);
        player.Host.StepSeconds(3);
        // The three seconds leave time for an alert to arrive. One is due only when the account
        // was lost, not when the backup saved it.
        Assert.Equal(name == "", player.Packets.Exists(static packet => packet.type == Packet.Type.Alert));
    }

    [Fact]
    public void AnOldStackOfTrailsBecomesCopiesWithALevel()
    {
        const int Crumbs = 54001;
        var stack = new TItem
        {
            id = 900,
            dataID = Crumbs,
            count = 2,
        };
        // The same stack is in the bag and worn, so both places must be changed: the bag gets two
        // single copies, and the worn trail becomes a single one too.
        var loaded = ReturnWith(stack, account => account.player!.clothes!.trail = stack);
        Assert.Equal(2, loaded.privateBag!.items.Count(static item => item is { dataID: Crumbs, count: 1, level: 1 }));
        Assert.True(loaded.clothes!.trail is { count: 1, level: 1 });
    }

    [Fact]
    public void ParcelsOfAnOldSaveAreOpenedOnce()
    {
        const int BigParcel = 7811,
            Tool = 61005,
            Rental = 51047;
        var tools = 0;
        var loaded = ReturnWith(
            new TItem
            {
                id = 900,
                dataID = BigParcel,
                count = 2,
            },
            account => tools = CountOf(account.player!, Tool)
        );
        // Each parcel holds two of the tool, so two parcels add 4. Opening them again at the
        // second start would add more.
        Assert.Equal((0, tools + 4), (CountOf(loaded, BigParcel), CountOf(loaded, Tool)));
        Assert.Contains(loaded.privateBag!.items, static item => item is { dataID: Rental, untilAt: > 0 });

        static int CountOf(TPlayer player, int row) => player.privateBag!.items.Where(item => item.dataID == row).Sum(item => item.count);
    }

    /// <summary>
    /// The same parcel is opened in a save of version 2 and left alone in one of the current
    /// version.
    /// </summary>
    [Theory]
    [InlineData(2, 0)]
    [InlineData(Database.Version, 1)]
    public void OnlySavesOfALowerVersionAreUpgraded(long version, int parcelsLeft)
    {
        const int BigParcel = 7811;
        LoginResult otter;
        using (var world = new TestWorld(Folder))
            otter = world.Join().SignIn();
        otter.player!.privateBag!.items.Add(
            new TItem
            {
                id = 900,
                dataID = BigParcel,
                count = 1,
            }
        );
        // The first world has ended by now, so the record can be replaced behind its back.
        // Anything that the database reports fails the test.
        using (var database = new Database(Folder, Assert.Fail))
        {
            database.Read();
            database.Write(new Dictionary<string, byte[]?> { [$"players/{otter.player.id}.player"] = networkSerializer.Encode(otter) });
        }
        // Comes after the database is closed and before the next server starts, which decides by
        // this number whether to upgrade.
        SetVersion(Folder, version);
        using var later = new TestWorld(Folder);
        Assert.Equal(
            parcelsLeft,
            later.Join().SignIn(otter.snsID).player!.privateBag!.items.Count(static item => item is { dataID: BigParcel, count: > 0 })
        );
    }

    /// <summary>Makes a folder's saves look like those of another version.</summary>
    internal static void SetVersion(string folder, long version)
    {
        using var file = new SqliteFile(Path.Combine(folder, "world.db"));
        file.Run($"PRAGMA user_version = {version}");
    }

    /// <summary>Puts something into a bag of the time before saves had checksums, and signs in twice.</summary>
    private TPlayer ReturnWith(TItem item, Action<LoginResult> change)
    {
        var (otter, _) = PlayAndLeaveFiles();
        otter.player!.privateBag!.items.Add(item);
        change(otter);
        var save = Path.Combine(Folder, "players", $"{otter.player.id}.player");
        // The backup still holds the bag without the item, and must not be used in place of the
        // changed save.
        File.Delete(save + ".backup");
        // Written without the marker and checksum that Write would put in front.
        File.WriteAllBytes(save, networkSerializer.Encode(otter));
        using var world = new TestWorld(Folder);
        // The second start reads what the first one left, so an upgrade that is done twice would
        // show.
        world.RestartServer();
        return world.Join().SignIn(otter.snsID).player!;
    }

    /// <summary>A player with a name, a clan, a letter and a map, and the player's world as an older version would have left it.</summary>
    private (LoginResult Otter, long Map) PlayAndLeaveFiles()
    {
        // The game is played in another folder, so that Folder receives only the old files and no
        // database.
        using var folder = new TestContent();
        LoginResult otter;
        long map;
        using (var world = new TestWorld(folder.Folder))
        {
            var player = world.Join();
            otter = player.SignIn();
            player.Ask<Signup.Result>(player.World, new Signup { name = "Otter" });
            // The sign-in's answer is older than the name, so the name is added to this copy by
            // hand.
            otter.player!.@public!.name = "Otter";
            player.Ask<CreateClan.Result>(player.World, new CreateClan { name = "Holt" });
            map = player.Ask<CreateCustomMap.Result>(player.World, new CreateCustomMap { name = "Sock Hill", size = 16 }).mapID;
            player.Host.StepSeconds(3);
        }
        using var database = new Database(folder.Folder, Assert.Fail);
        foreach (var (name, content) in database.Read().Records)
        {
            // The name of a record is also its path within the folder, such as players/5.player
            // for the player with the id 5.
            Write(Path.Combine(Folder, name), content);
            Write(Path.Combine(Folder, name + ".backup"), content);
        }
        return (otter, map);
    }

    private static void CheckThatAllIsThere(TestWorld world, LoginResult otter, long map)
    {
        var player = world.Join();
        var account = player.SignIn(otter.snsID);
        Assert.Equal((otter.player!.id, "Otter"), (account.player!.id, account.player.@public!.name));
        Assert.Equal("Holt", player.Ask<GetClan.Result>(player.World, new GetClan()).clan?.name);
        Assert.NotEmpty(player.Ask<GetNotices.Result>(player.World, new GetNotices()).mails);
        Assert.Equal(map, Assert.Single(player.Ask<GetCustomMaps.Result>(player.World, new GetCustomMaps()).mines).id);
        player.EnterEdge(account);
        var workshop = new CreateRoom
        {
            name = "Room",
            mode = RoomMode.CUSTOM,
            customMapID = map,
        };
        // The map being listed does not prove that its blocks came along, so a room is opened on
        // it as well.
        Assert.Equal(0, player.Ask<JoinRoom.Result>(player.Edge, workshop).status);
        Assert.DoesNotContain(player.Packets, static packet => packet.type == Packet.Type.Alert);
    }

    private Dictionary<string, byte[]> Snapshot() =>
        Directory.GetFiles(Folder, "*", SearchOption.AllDirectories).ToDictionary(static file => file, File.ReadAllBytes);

    private static void Write(string file, byte[] content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        // A file is the marker of 8 bytes, the SHA-256 of the content in 32 bytes, and the
        // content: 100 bytes of content make a file of 140.
        File.WriteAllBytes(file, [.. "HUBBUB1\n"u8, .. SHA256.HashData(content), .. content]);
    }
}
