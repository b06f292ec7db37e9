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

    public SaveTests()
    {
        _world = new TestWorld(_data.Folder);
        _player = _world.Join();
        _account = _player.SignIn();
    }

    private string Save => Path.Combine(_data.Folder, "players", $"{_account.player!.id}.player");
    private List<string> Alerts => [.. _player.Packets.Select(packet => packet.Open()).OfType<Alert>().Select(alert => alert.text)];

    public void Dispose()
    {
        _world.Dispose();
        _data.Dispose();
    }

    [Theory]
    [InlineData("cut"), InlineData("emptied"), InlineData("renamed"), InlineData("signature")]
    public void ADamagedSaveIsSetAsideAndItsBackupUsed(string damage)
    {
        SignUp();
        byte[] damaged = [];
        _world.RestartServer(() =>
        {
            damaged = File.ReadAllBytes(Save);
            if (damage is "cut" or "emptied")
                damaged = damaged[..(damage == "cut" ? ^3 : 0)];
            else
                damaged[damage == "renamed" ? damaged.AsSpan().IndexOf("Otter"u8) : 0] ^= 1;
            File.WriteAllBytes(Save, damaged);
        });
        var other = _world.Join();
        other.SignIn();
        Assert.Equal("Otter", Return());
        Assert.Contains("restored", Assert.Single(Alerts));
        Assert.DoesNotContain(other.Packets, packet => packet.type == Packet.Type.Alert);
        Assert.Equal(damaged, File.ReadAllBytes(Save + ".damaged-1"));

        _world.RestartServer();
        Assert.Equal("Otter", Return());
        Assert.Single(Alerts);
    }

    [Fact]
    public void ALostAccountIsReportedAndWinsWhenItsFileIsPutBack()
    {
        SignUp();
        byte[] good = [];
        _world.RestartServer(() =>
        {
            good = File.ReadAllBytes(Save);
            File.WriteAllBytes(Save, good[..^3]);
            File.WriteAllBytes(Save + ".backup", good[..^3]);
        });
        _world.RestartServer(); // he may come a run later
        Assert.Equal("", Return());
        Assert.Contains("could not be read", Assert.Single(Alerts));
        Assert.EndsWith(_data.Folder, Alerts[0]);
        SignUp("Newt");

        _world.RestartServer(() => File.WriteAllBytes(Save, good));
        Assert.Equal("Otter", Return());
        Assert.Single(Directory.GetFiles(Path.GetDirectoryName(Save)!, "*.retired-1"));
    }

    [Fact]
    public void ADeletedAccountDoesNotComeBackFromItsBackup()
    {
        SignUp();
        _player.Host.StepSeconds(3);
        _player.Ask<RemoveRegistration.Result>(
            _player.World,
            new RemoveRegistration { playerID = _account.player!.id, nickname = "Otter" }
        );
        _world.RestartServer();
        Assert.Equal("", Return());
        Assert.Empty(Alerts);
    }

    [Fact]
    public void ThePlayerHearsOnceThatSavingFailsAndAgainWhenItWorks()
    {
        _player.Host.StepSeconds(3);
        var obstacle = Directory.CreateDirectory(Save + ".new");
        SignUp();
        _player.Host.StepSeconds(7);
        Assert.Contains("cannot be saved", Assert.Single(Alerts));

        obstacle.Delete();
        _player.Host.StepSeconds(3);
        Assert.Contains("works again", Assert.Single(Alerts.Skip(1)));
        Assert.True(IsSaved("Otter"u8));
    }

    [Fact]
    public void SavesAndPingsGoOnAfterTheClockWasSetBack()
    {
        _player.Host.StepSeconds(3);
        _world.Calendar.SetBack(TimeSpan.FromHours(1));
        SignUp();
        _player.Host.StepSeconds(20);
        Assert.True(IsSaved("Otter"u8));
        Assert.True(_player.World.connected);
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
        _account.player!.privateBag!.items.Add(stack);
        _account.player.clothes!.trail = stack;
        _world.RestartServer(() =>
        {
            File.Delete(Save + ".backup");
            File.WriteAllBytes(Save, networkSerializer.Encode(_account));
        });

        var loaded = _player.SignIn(_account.snsID).player!;
        Assert.Equal(2, loaded.privateBag!.items.Count(static item => item is { dataID: Crumbs, count: 1, level: 1 }));
        Assert.True(loaded.clothes!.trail is { count: 1, level: 1 });
    }

    [Fact]
    public void ASecondServerDoesNotGetTheFolder() =>
        Assert.Throws<FolderInUseException>(() => new Server(new ServerOptions { DataFolder = _data.Folder }));

    private bool IsSaved(ReadOnlySpan<byte> text) => File.ReadAllBytes(Save).AsSpan().IndexOf(text) >= 0;

    private void SignUp(string name = "Otter") => _player.Ask<Signup.Result>(_player.World, new Signup { name = name });

    /// <summary>Signs in again, stays for whatever the server has to say, and gives the name that it knows.</summary>
    private string Return()
    {
        var name = _player.SignIn(_account.snsID).player!.@public!.name;
        _player.Host.StepSeconds(5);
        return name;
    }
}
