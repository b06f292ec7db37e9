/*
 * Checks that preferences survive a restart, a second host in the same folder, a failing save and
 * a damaged file. Tests write through the static Preferences of a running host, through a host's
 * own store, or through a PreferenceStore opened on the folder. To learn what has reached the disk
 * they open a new host or store there, since a live one could answer from memory. Obstacles are
 * made of plain file system means: a directory or an exclusively opened file stands where the
 * store wants to write.
 */
using System.Security.Cryptography;
using Hubbub.Engine.Audio;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Services;

namespace Hubbub.Engine.Tests.Services;

public sealed class PreferenceTests : IDisposable
{
    /// <summary>
    /// The test framework makes a new instance for each test case, so no two cases share a folder.
    /// Nothing is created here, and Dispose throws if the folder is missing, so each test has to
    /// bring it into being.
    /// </summary>
    private readonly string _folder = Path.Combine(Path.GetTempPath(), "hubbub-" + Guid.NewGuid().ToString("N"));

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <summary>
    /// This name hides System.IO.File inside the class, which is why the static methods are called
    /// by their full name below.
    /// </summary>
    private string File => Path.Combine(_folder, "preferences.json");

    private TestHost Start() => new(new HostOptions { DataFolder = _folder });

    [Fact]
    public void ValuesOutliveTheHost()
    {
        // The first host has to be closed before the second starts, so that the values asserted
        // below come from the disk.
        using (Start())
        {
            Preferences.Set("LOGIN_TYPE", 3);
            Preferences.Set("VolumeBGM", 0.1f);
            Preferences.Set("SNS_ID", "소음 \"quoted\"");
            Preferences.Set("GONE", 1);
            Preferences.Delete("GONE");
        }
        using (Start())
        {
            Assert.Equal(3, Preferences.GetInt("LOGIN_TYPE", -1));
            Assert.Equal(0.1f, Preferences.GetFloat("VolumeBGM"));
            Assert.Equal("소음 \"quoted\"", Preferences.GetText("SNS_ID"));
            Assert.Equal((false, -1), (Preferences.Has("GONE"), Preferences.GetInt("GONE", -1)));
            Assert.Equal(7, Preferences.GetInt("SNS_ID", 7)); // no number
        }
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, System.IO.File.GetUnixFileMode(File));
    }

    /// <summary>Closing the sound may wait until somebody ends the process.</summary>
    [Fact]
    public void ValuesAreSavedBeforeTheSoundIsClosed()
    {
        // The delegate opens its own store at the moment the speaker is disposed. Saved is
        // therefore what the disk held just then, and 3 proves that the save came first.
        var speaker = new SlowSpeaker(() => new PreferenceStore(_folder).GetInt("LOGIN_TYPE"));
        using (new TestHost(new HostOptions { DataFolder = _folder, AudioDevice = speaker }))
            Preferences.Set("LOGIN_TYPE", 3);
        Assert.Equal(3, speaker.Saved);
    }

    /// <summary>The lock file cannot be written there, as in a folder that is only for reading.</summary>
    [Fact]
    public void AFolderWithoutALockIsRead()
    {
        using (Start())
            Preferences.Set("SNS_ID", "GUEST_1");
        // A directory cannot be opened as a file, so locking fails from here on. The file must go
        // first, because CreateDirectory throws when a file has that name.
        System.IO.File.Delete(File + ".lock");
        Directory.CreateDirectory(File + ".lock");
        using (Start())
            Assert.Equal("GUEST_1", Preferences.GetText("SNS_ID"));
    }

    [Fact]
    public void TwoHostsInOneFolderKeepEachOthersChanges()
    {
        // Two hosts are alive, so each is addressed through its own store and not through the
        // static Preferences. They close in reverse order: second, then first, whose unflushed
        // "later" is thus written last and wins over "first".
        using (var first = Start())
        using (var second = Start())
        {
            first.Host.Preferences.Set("first", 1);
            second.Host.Preferences.Set("second", 2);
            first.Host.Preferences.Set("both", "first");
            first.Host.Preferences.Flush();
            second.Host.Preferences.Flush();
            first.Host.Preferences.Set("both", "later");
        }
        using (Start())
            Assert.Equal((1, 2, "later"), (Preferences.GetInt("first"), Preferences.GetInt("second"), Preferences.GetText("both")));
    }

    /// <summary>
    /// GUEST_2 leaves well-formed JSON of the same length, so only a check of the content can
    /// notice it. Removing the closing braces leaves text that cannot be parsed.
    /// </summary>
    [Theory]
    [InlineData("GUEST_1", "GUEST_2"), InlineData("}", "")]
    public void TheBackupStepsInForAChangedFile(string part, string damage)
    {
        using (Start())
            Preferences.Set("SNS_ID", "GUEST_1");
        System.IO.File.WriteAllText(File, System.IO.File.ReadAllText(File).Replace(part, damage));

        var restored = new PreferenceStore(_folder);
        Assert.Equal(("GUEST_1", PreferenceTrouble.Restored), (restored.GetText("SNS_ID"), restored.TakeTrouble()));
        // A further store finds the value without trouble, so the restoring must also have left a
        // good file behind.
        var next = new PreferenceStore(_folder);
        Assert.Equal(("GUEST_1", false), (next.GetText("SNS_ID"), next.HasTrouble));
    }

    /// <summary>It wrote a SHA-256 under another key, and kept what it did not know.</summary>
    [Theory]
    [InlineData("GUEST_1", "GUEST_1"), InlineData("GUEST_2", "")]
    public void AFileOfAnEarlierVersionIsCheckedAndRead(string account, string read)
    {
        Directory.CreateDirectory(_folder);
        // The sum covers the entries without "#checksum" and with "#sum" first, while the file
        // lists SNS_ID first. The order in the file must therefore not matter to the check. With
        // GUEST_2 the sum does not fit, and the value is dropped and reported.
        var sum = Convert.ToHexString(SHA256.HashData("""{"#sum":"0","SNS_ID":"GUEST_1"}"""u8));
        System.IO.File.WriteAllText(File, $$"""{"SNS_ID":"{{account}}","#sum":"0","#checksum":"{{sum}}"}""");
        var store = new PreferenceStore(_folder);
        Assert.Equal((read, read == ""), (store.GetText("SNS_ID"), store.HasTrouble));

        store.Set("other", 1);
        store.Flush();
        Assert.DoesNotContain("#checksum", System.IO.File.ReadAllText(File));
        Assert.Equal(read, new PreferenceStore(_folder).GetText("SNS_ID"));
    }

    [Fact]
    public void AFailingSaveIsReportedOnceAndMadeUpFor()
    {
        // A directory at this path makes the save fail. It also creates the folder itself.
        var obstacle = Directory.CreateDirectory(File + ".new");
        var store = new PreferenceStore(_folder);
        using var host = new TestHost(); // takes the warnings
        store.Set("SNS_ID", "GUEST_1");
        store.Flush();
        store.Flush();
        // Tuple items are evaluated from left to right: the trouble of two failed saves is taken
        // once, and then nothing is left.
        Assert.Equal((PreferenceTrouble.NotSaved, false), (store.TakeTrouble(), store.HasTrouble));

        obstacle.Delete();
        // Nothing was set since the failure, so this save writes only if the failed ones left
        // their change pending.
        store.Flush();
        Assert.Equal("GUEST_1", new PreferenceStore(_folder).GetText("SNS_ID"));
    }

    [Fact]
    public void SavesThatWaitForTheFileKeepTheirOrderAndTheHostEndsAfterThem()
    {
        Directory.CreateDirectory(_folder);
        // The lock file is released before the host is disposed, because usings end in reverse
        // order. The waiting saves can then finish while the host closes.
        using (Start())
        using (System.IO.File.Open(File + ".lock", FileMode.Create, FileAccess.Write, FileShare.None))
        {
            for (var i = 0; i <= 20; i++)
            {
                Preferences.Set("last", i);
                Preferences.Set($"key{i}", i);
                // In the first round this deletes "key-1", which was never set. After the last
                // round only key20 may remain; an older save landing late would bring back an
                // earlier key or a lower "last".
                Preferences.Delete($"key{i - 1}");
                Preferences.Flush();
            }
        }
        var next = new PreferenceStore(_folder);
        Assert.Equal((20, false), (next.GetInt("last"), next.HasTrouble));
        Assert.Equal([20], Enumerable.Range(0, 21).Where(i => next.Has($"key{i}")));
    }

    [Fact]
    public void AWorkerReportsItsFailureAndTriesAgainByItself()
    {
        var obstacle = Directory.CreateDirectory(File + ".new");
        using var host = Start();
        var patience = TimeSpan.FromMinutes(1);
        Preferences.Set("SNS_ID", "GUEST_1");
        Preferences.Flush();
        // The save fails on another thread, so the test polls, for a minute at most.
        Assert.True(SpinWait.SpinUntil(() => host.Host.Preferences.HasTrouble, patience));
        Assert.Equal(PreferenceTrouble.NotSaved, host.Host.Preferences.TakeTrouble());

        host.StepSeconds(11); // in vain
        obstacle.Delete();
        Assert.True(SpinWait.SpinUntil(HasSaved, patience));
        Assert.Equal("GUEST_1", new PreferenceStore(_folder).GetText("SNS_ID"));

        bool HasSaved()
        {
            // The next attempt depends on the host's time, so each poll moves that time on by a
            // second.
            host.StepSeconds(1);
            return System.IO.File.Exists(File + ".backup");
        }
    }

    /// <summary>
    /// The cases are JSON that breaks off, an empty file, and valid JSON that is no object.
    /// </summary>
    [Theory]
    [InlineData("{ \"SNS_ID\": \"half a fi")]
    [InlineData("")]
    [InlineData("[1, 2]")]
    public void ADamagedFileIsSetAsideAndTheDefaultsHold(string content)
    {
        Directory.CreateDirectory(_folder);
        System.IO.File.WriteAllText(File, content);
        using (var host = Start())
        {
            Assert.Equal(PreferenceTrouble.Lost, host.Host.Preferences.TakeTrouble());
            Assert.Equal(0.5f, Preferences.GetFloat("VolumeBGM", 0.5f));
            Preferences.Set("VolumeBGM", 1f);
        }
        using (Start())
            Assert.Equal(1f, Preferences.GetFloat("VolumeBGM"));
        // Single also proves that the second start set no further file aside.
        Assert.Equal(content, System.IO.File.ReadAllText(Assert.Single(Directory.GetFiles(_folder, "*.damaged-*"))));
    }

    private sealed class SlowSpeaker(Func<int> read) : IAudioDevice
    {
        public int Saved { get; private set; }

        public void Start(FillSamples fill) { }

        public bool Update() => true;

        /// <summary>
        /// Reads when the host closes the sound, not when the test looks at the result.
        /// </summary>
        public void Dispose() => Saved = read();
    }
}
