/*
 * Damages, locks or fills up the save of a TestWorld and checks what the player finds afterwards.
 * The constructor hands the world a factory that wraps each Database in a FragileStore, then signs
 * in one account. A typical test calls SignUp, which names the account "Otter", changes the files
 * in the callback of RestartServer, and calls Return, which signs in again and gives the name that
 * the server still knows. An empty name means that the account was lost, and Alerts holds what the
 * player was told about it.
 */
using System.Security.Cryptography;
using Hubbub.Game.Tests.Network;
using Hubbub.LocalServer;
using Hubbub.LocalServer.Saving;
using network;

namespace Hubbub.Game.Tests.LocalServer;

public sealed class SaveTests : IDisposable
{
    private readonly TestContent _data = new();
    private readonly TestWorld _world;
    private readonly TestPlayer _player;
    private readonly LoginResult _account;
    /// <summary>
    /// Set by the factory whenever it runs, so it is the store that was opened last, with a count
    /// of writes of its own.
    /// </summary>
    private FragileStore _store = null!;

    public SaveTests()
    {
        _world = new TestWorld(_data.Folder, openStore: () => _store = new FragileStore(new Database(_data.Folder, static _ => { })));
        _player = _world.Join();
        _account = _player.SignIn();
    }

    private string Save => Path.Combine(_data.Folder, "world.db");
    private string Copies => Path.Combine(_data.Folder, "Copies");
    private List<string> Alerts => [.. _player.Packets.Select(packet => packet.Open()).OfType<Alert>().Select(alert => alert.text)];

    public void Dispose()
    {
        _world.Dispose();
        _data.Dispose();
    }

    /// <summary>
    /// Each kind of damage must be noticed in another way: "cut" and "emptied" by the size,
    /// "signature" by the first byte, "renamed" only by comparing contents with their checksum, and
    /// "lost" by the missing file.
    /// </summary>
    [Theory]
    [InlineData("cut"), InlineData("emptied"), InlineData("renamed"), InlineData("signature"), InlineData("lost")]
    public void TheCopyTakesThePlaceOfADamagedSave(string damage)
    {
        SignUp();
        byte[] damaged = [];
        _world.RestartServer(() =>
        {
            damaged = Spoil(File.ReadAllBytes(Save), damage);
            if (damage == "lost")
                File.Delete(Save);
            else
                File.WriteAllBytes(Save, damaged);
        });
        Assert.Equal("Otter", Return());
        Assert.Contains("copy", Assert.Single(Alerts));
        // The damaged file is kept beside the new one, byte for byte. An empty or missing save
        // leaves nothing to compare.
        if (damaged.Length > 0)
            Assert.Equal(damaged, File.ReadAllBytes(Save + ".damaged-1"));

        // A second restart shows that the restored save is itself readable and that the player is
        // not told again.
        _world.RestartServer();
        Assert.Equal("Otter", Return());
        Assert.Single(Alerts);
    }

    [Fact]
    public void WhoComesBackAfterALossWithoutACopyHearsOfIt()
    {
        SignUp();
        _world.RestartServer(() =>
        {
            Directory.Delete(Copies, recursive: true);
            File.WriteAllBytes(Save, Spoil(File.ReadAllBytes(Save), "signature"));
        });
        _world.RestartServer(); // the player may come a run later
        // No name is left under the old snsID. The alert ends with the folder, so that the player
        // can find the files.
        Assert.Equal("", Return());
        Assert.Contains("damaged", Assert.Single(Alerts));
        Assert.EndsWith(_data.Folder, Alerts[0]);
    }

    [Theory]
    [
        InlineData("English", "newer version", true),
        InlineData("Korean", "새로운 버전", true),
        InlineData("Japanese", "セーブデータを開けません", false)
    ]
    public void NobodyIsLetInWhileThereAreSavesThatCannotBeUsed(string language, string words, bool isNewer)
    {
        SignUp();
        byte[] before = [];
        SqliteFile? other = null;
        _world.RestartServer(() =>
        {
            other = new SqliteFile(Save);
            other.Run(isNewer ? "PRAGMA user_version = 99" : "PRAGMA locking_mode = EXCLUSIVE");
            if (!isNewer)
                other.Run("BEGIN IMMEDIATE");
            // Closed before the server starts, so that it meets the version number and not a lock.
            if (isNewer)
                other.Dispose();
            // Read after the change, so the comparison below shows that the refusing server left
            // the file as it was.
            before = File.ReadAllBytes(Save);
        });
        var refusal = _player.SignIn(_account.snsID, language);
        Assert.True(refusal.status < 0);
        Assert.Contains(words, refusal.message);
        Assert.Equal(before, File.ReadAllBytes(Save));
        other!.Dispose();
    }

    /// <summary>Its checksums were SHA-256. They are renewed with the first change.</summary>
    [Fact]
    public void SavesOfTheFirstVersionAreTakenOver()
    {
        SignUp();
        _world.RestartServer(() =>
        {
            using var file = new SqliteFile(Save);
            // Puts the old checksums and version number into a current file. ToList finishes the
            // query before the same table is updated.
            foreach (
                var (name, content) in file.Read("SELECT name, content FROM records").Select(row => (row.Text(0), row.Bytes(1))).ToList()
            )
                file.Run("UPDATE records SET hash = ? WHERE name = ?", SHA256.HashData(content), name);
            file.Run("PRAGMA user_version = 1");
        });
        Assert.Equal("Otter", Return());
        // The first return shows that old checksums are accepted, this second run that whatever
        // the server has written since can be read as well.
        _world.RestartServer();
        Assert.Equal("Otter", Return());
        Assert.Empty(Alerts);
    }

    [Fact]
    public void ADeletedAccountDoesNotComeBack()
    {
        SignUp();
        _player.Ask<RemoveRegistration.Result>(
            _player.World,
            new RemoveRegistration { playerID = _account.player!.id, nickname = "Otter" }
        );
        _world.RestartServer();
        // The old snsID still gets an answer, but without a name. There must be no alert either: a
        // deletion is not a loss.
        Assert.Equal("", Return());
        Assert.Empty(Alerts);
    }

    [Fact]
    public void ThePlayerHearsOnceThatSavingFailsAndAgainWhenItWorks()
    {
        // Set before the sign-up, so that its change is the one that cannot be written.
        _store.IsFull = true;
        SignUp();
        _player.Host.StepSeconds(7);
        Assert.Contains("cannot be saved", Assert.Single(Alerts));

        _store.IsFull = false;
        _player.Host.StepSeconds(3);
        Assert.Contains("works again", Assert.Single(Alerts.Skip(1)));
        // Only a restart shows that the change held back in the meantime has reached the disk.
        _world.RestartServer();
        Assert.Equal("Otter", Return());
    }

    [Fact]
    public void AttemptsAndPingsGoOnAfterTheClockWasSetBack()
    {
        _store.IsFull = true;
        SignUp();
        // Timers that compare with the calendar would now stand still for an hour. Twenty seconds
        // must be enough for the next attempt to save, and the connection must outlast them.
        _world.Calendar.SetBack(TimeSpan.FromHours(1));
        _store.IsFull = false;
        _player.Host.StepSeconds(20);
        Assert.Contains("works again", Alerts[^1]);
        Assert.True(_player.World.connected);
    }

    /// <summary>The server looks by itself for what has changed. A record that holds the time would be written again and again.</summary>
    [Fact]
    public void WhoDoesNothingCostsTheDiskNothing()
    {
        SignUp();
        // Lets the writes caused by the sign-up finish before they are counted.
        _player.Host.StepSeconds(5);
        var writes = _store.Writes;
        _player.Host.StepSeconds(30);
        Assert.Equal(writes, _store.Writes);
    }

    /// <summary>One session with a date far ahead must not make its copy the newest for ever.</summary>
    [Fact]
    public void TheLastFiveDaysHaveACopyEach()
    {
        using var folder = new TestContent();
        var calendar = new VirtualCalendar();
        // The steps lead to the days 0, 0, 400, 1, 2, 3, 4 and 5. Days 1 to 5 keep their copies;
        // day 0 is too old, and day 400 must go although its date is the latest.
        foreach (var days in (int[])[0, 0, 400, -399, 1, 1, 1, 1])
        {
            calendar.Advance(days * 86_400.0);
            // Assert.Fail takes the database's reports, so any report fails the test.
            using var database = new Database(folder.Folder, Assert.Fail, calendar);
            database.Read();
            database.Write(new Dictionary<string, byte[]?> { ["day"] = BitConverter.GetBytes(days) });
        }
        // Splits at the first hyphen only, since the date after it has hyphens of its own.
        var copies = Directory
            .GetFiles(Path.Combine(folder.Folder, "Copies"))
            .Select(static file => Path.GetFileNameWithoutExtension(file).Split('-', 2)[1]);
        Assert.Equal(["2026-06-02", "2026-06-03", "2026-06-04", "2026-06-05", "2026-06-06"], copies.Order());
    }

    /// <summary>
    /// The world made by the constructor is still running and holds the folder.
    /// </summary>
    [Fact]
    public void ASecondServerDoesNotGetTheFolder() =>
        Assert.Throws<FolderInUseException>(() => new Server(new ServerOptions { DataFolder = _data.Folder }));

    /// <summary>
    /// Gives the bytes of a damaged save, changing the given array itself in the last two cases.
    /// "signature" flips a bit of the first byte, so the file no longer begins like a SQLite
    /// database. "renamed" turns each "Otter" into "Ntter", which leaves the database's structure
    /// intact; the search goes on one byte after each find.
    /// </summary>
    private static byte[] Spoil(byte[] save, string damage)
    {
        if (damage is "emptied" or "lost")
            return [];
        if (damage == "cut")
            return save[..(save.Length / 2)];
        if (damage == "signature")
            save[0] ^= 1;
        else
            for (var at = 0; save.AsSpan(at).IndexOf("Otter"u8) is >= 0 and var next; at += next + 1)
                save[at + next] ^= 1;
        return save;
    }

    private void SignUp() => _player.Ask<Signup.Result>(_player.World, new Signup { name = "Otter" });

    /// <summary>Signs in again, stays for whatever the server has to say, and gives the name that it knows.</summary>
    private string Return()
    {
        var name = _player.SignIn(_account.snsID).player!.@public!.name;
        _player.Host.StepSeconds(5);
        return name;
    }
}
