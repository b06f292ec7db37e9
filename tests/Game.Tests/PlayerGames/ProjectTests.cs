/*
 * Checks how a game project is read from its folder: records, team slots, file names, packed
 * archives, sounds, pictures and texts. The test runner makes a new instance for each case, so no
 * case sees the GameWorld or TestProject of another, and Dispose ends both. Where a test needs a
 * game, it fills _project.Record and writes its files first and then calls Open, which hands back
 * the game to be checked.
 */
using System.IO.Compression;
using System.Numerics;
using Hubbub.Engine.Audio;
using Hubbub.Engine.Rendering;
using Hubbub.Game.Tests.Core;
using network;
using SkiaSharp;

namespace Hubbub.Game.Tests.PlayerGames;

public sealed class ProjectTests : IDisposable
{
    private readonly GameWorld _world = new();
    private readonly TestProject _project = new();

    public void Dispose()
    {
        _world.Dispose();
        _project.Dispose();
    }

    [Fact]
    public void AProjectLoadsScrambledOrPlainAndKeepsTheOldOneWhenTheNewOneIsDamaged()
    {
        _project.Record.maps.Add(
            new TGameMapStub
            {
                id = 1,
                children =
                {
                    new TGameMapStub
                    {
                        id = 2,
                        children =
                        {
                            new TGameMapStub { id = 3, name = "cellar" },
                        },
                    },
                },
            }
        );
        // Id 3 is now given twice: as cellar, two levels below map 1, and as attic at the top.
        // GetMap(3) must give cellar, so what is nested in an earlier map goes before a later map.
        _project.Record.maps.Add(new TGameMapStub { id = 3, name = "attic" });
        _project.Record.items.Add(new TGameItem());
        _project.Record.maxPlayers = 3;
        var game = _project.Open();
        Assert.Equal(("cellar", null), (game.GetMap(3)?.name, game.GetMap(4)));
        Assert.NotNull(game.GetItem(0));
        Assert.Null(game.GetItem(1));
        Assert.Null(game.GetItem(-1));
        Assert.Equal([1u, 2u, 4u, 8u], game.data.teams.Select(team => team.teamTag));
        Assert.Equal([0, 1, 2], game.data.teams[0].playerSlots);

        _project.Write("Game.zimo", Zlib.Compress(networkSerializer.Encode(new TGameProject { name = "Plain" })));
        Assert.True(game.Load(_project.Folder));
        Assert.Equal("Plain", game.name);

        // These bytes are no project, and the folder in the next call does not exist. Load returns
        // false for both and must leave the data of the last good load in place.
        _project.Write("Game.zimo", [1, 2, 3, 4, 5, 6, 7, 8]);
        Assert.False(game.Load(_project.Folder));
        Assert.False(game.Load(_project.Folder + "/nowhere"));
        Assert.Equal("Plain", game.name);
    }

    [Fact]
    public void TeamsShareTheSlotsOut()
    {
        var project = new TGameProject
        {
            maxPlayers = 3,
            teams =
            {
                new() { playerSlots = { 1, 1, 5 } },
                new() { playerSlots = { 1, 0 } },
            },
        };
        // With three players the slots are 0 to 2. Team 0 keeps 1 once and loses 5, team 1 keeps
        // only 0 because 1 is taken, and slot 2, which nobody had, goes to team 0. Two empty teams
        // bring the list to four.
        Assert.True(ZimoProjectLoader.InitValues(project.teams, project));
        Assert.Equal(
            [
                [1, 2],
                [0],
                [],
                [],
            ],
            project.teams.Select(team => team.playerSlots)
        );
        // Teams that were given keep their tag of 0, while the added ones get 1 << index, so 4 and
        // 8. The second call finds nothing left to change and returns false.
        Assert.Equal([0u, 0u, 4u, 8u], project.teams.Select(team => team.teamTag));
        Assert.False(ZimoProjectLoader.InitValues(project.teams, project));

        // The number of players comes from the project, so the slots handed out stop at 1000;
        // without a cap this call would have to list two billion.
        project.maxPlayers = int.MaxValue;
        ZimoProjectLoader.InitValues(project.teams, project);
        Assert.Equal(1000, project.teams.Sum(team => team.playerSlots.Count));
    }

    /// <summary>The names in a project and in its archive are a stranger's.</summary>
    [Theory]
    [InlineData("Images/a.png", true)]
    [InlineData(@"Images\a.png", true)]
    [InlineData("../a.png", false)]
    [InlineData("Images/../../a.png", false)]
    [InlineData("/etc/passwd", false)]
    [InlineData("link/passwd", false)]
    [InlineData("", false)]
    public void NoNameLeadsOutOfTheProject(string name, bool isInside)
    {
        // The text of link/passwd looks like a path inside the folder, but the link leads to /etc.
        // Locate must therefore look at where a link points and not at the name alone.
        File.CreateSymbolicLink(Path.Combine(_project.Folder, "link"), "/etc");
        Assert.Equal(isInside, ZimoFile.Locate(_project.Folder, name) != null);
    }

    /// <summary>
    /// The cases in turn: a name that climbs out, two names that are equal once a backslash counts
    /// as a slash, 5 * 60 = 300 MB in all, 65 MB in one entry, and a name used both as file and as
    /// folder.
    /// </summary>
    [Theory]
    [InlineData(0, "../../evil.txt")]
    [InlineData(0, "a/b", @"a\b")]
    [InlineData(60, "1", "2", "3", "4", "5")]
    [InlineData(65, "a")]
    [InlineData(0, "a", "a/b")]
    public void AHostileArchiveIsRefusedAndChangesNothing(int megabytesEach, params string[] names)
    {
        using var host = new TestHost(new() { DataFolder = _project.Folder });
        using var _ = host.Host.Enter();
        var shelf = Directory.CreateDirectory(Path.Combine(_project.Folder, "Games")).FullName;
        var others = Path.Combine(shelf, "chess.save");
        File.WriteAllText(others, "e2 e4");
        ProjectShelf.Put(Pack(0, "Images/last")); // makes room
        var kept = Path.Combine(ProjectShelf.Put(Pack(0, "Images/kept")), "Images/kept");

        Assert.Throws<InvalidDataException>(() => ProjectShelf.Put(Pack(megabytesEach, names)));
        // The second Put has removed the first project but not the save lying beside it. GetFiles
        // lists a folder's own files before those of its subfolders, hence this order.
        Assert.Equal([others, kept], Directory.GetFiles(shelf, "*", SearchOption.AllDirectories));
    }

    /// <summary>
    /// The entries are empty, so only the folders can be too many: one path with 1500 of them, or
    /// 20 * 90 = 1800. The number that starts each path keeps the paths from sharing folders.
    /// </summary>
    [Theory]
    [InlineData(1, 1500)]
    [InlineData(20, 90)]
    public void AnArchiveCannotFillTheDiskWithFolders(int files, int depth) =>
        AHostileArchiveIsRefusedAndChangesNothing(
            0,
            [.. Enumerable.Range(0, files).Select(file => file + string.Concat(Enumerable.Repeat("/a", depth)))]
        );

    [Fact]
    public void ASoundIsLoadedOnceForAllWhoWait()
    {
        foreach (var name in (string[])["Beep.wav", "Beep.mp3"])
        {
            Add("Sounds", name, 0, 0);
            _project.Write($"Sounds/{name}", Beep);
        }
        var files = _project.Open().resources!;
        var wav = files.GetFile("Beep.wav")!;
        var clips = new List<string?>();
        wav.GetAudioClip(clips.Add);
        wav.GetAudioClip(clips.Add);
        files.GetFile("Beep.mp3")!.GetAudioClip(clips.Add);
        Assert.Empty(clips);
        _world.Host.StepUntil(() => clips.Count == 3, "the sounds were loaded");
        wav.GetAudioClip(clips.Add);
        // The same bytes lie under both names, yet Beep.mp3 gives null, so one who waits is told
        // of a failure too. The last request needs no further step, because the sound is already
        // loaded.
        Assert.Equal([wav.fullPath, wav.fullPath, null, wav.fullPath], clips);

        float[] samples = [1, 1];
        wav.OnAudioRead(samples);
        Assert.Equal([1, 1], samples);
        using var reader = wav.wave = new WavInFile(new MemoryStream(Beep));
        wav.OnAudioRead(samples);
        Assert.Equal([0.5f, -0.5f], samples);
    }

    [Fact]
    public void PicturesAreFoundByNameAndCut()
    {
        Add("Images", "Hero.png", 400, 250);
        Add("Images", "Wide.png", 5000, 10);
        Add("Images", "Lost.png", 0, 0);
        Add("Images", "Damaged.png", 0, 0);
        _project.Write("Images/Damaged.png", [1, 2, 3]);
        Add("..", "Outside.png", 0, 0);
        var files = _project.Open().resources!;

        var hero = files.GetFileByFullName("Images/hero.PNG")!;
        Assert.Null(files.GetFileByFullName("images/Hero.png"));
        Assert.Null(files.GetFileByFullName("Hero.png"));
        Assert.Equal(new Vector2(400, 250), hero.sprite!.Size);
        Assert.Equal(2, hero.skillSprites!.Count);
        Assert.Equal(["down", "left", "right", "up"], hero.GetActions().Keys);
        var frame = hero.GetAction("down")!;
        // The sheet has four columns and four rows: 400 / 4 = 100 and 250 / 4 = 62 with the rest
        // dropped. Area counts from the bottom, so the top row, down, starts at 250 - 62 = 188.
        Assert.Equal((4, 100, new Vector2(100, 62)), (frame.sprites!.Count, frame.delay, frame.size));
        Assert.Equal(250 - 62, frame.sprites[0].Area.Y);
        Assert.Equal(
            (128, 64, 16),
            (hero.skinWindowBorderSprite!.Area.X, hero.skinWindowBorderSprite.Area.Y, hero.skinWindowBorderSprite.Border.X)
        );
        Assert.Same(hero.texture, hero.material!.GetTexture("_MainTex"));

        // A picture that is too wide or unreadable is replaced by a texture one pixel wide,
        // whereas a file that is missing gives no sprite.
        Assert.Equal(1, files.GetFile("Wide.png")!.texture!.Width);
        Assert.Equal(1, files.GetFile("Damaged.png")!.texture!.Width);
        Assert.Null(files.GetFile("Lost.png")!.sprite);
        Assert.Null(files.GetFile("Outside.png")!.sprite);
    }

    [Fact]
    public void AGameHasWordsOfItsOwn()
    {
        _project.Record.strings!.hp = "Cheese: {0}";
        var game = _project.Open();
        Assert.Equal("Cheese: 3", game.Localize("hp", 3));
        Assert.Equal("Cheese: {0}", game.LocalizeRaw("hp", null));
        Assert.Equal("StringValue_HP", game.Localize("HP"));
    }

    /// <summary>Two samples of 16 bits, in one channel at 8 kHz.</summary>
    private static byte[] Beep =>
        Convert.FromHexString("524946462800000057415645666D74201000000001000100401F0000803E0000020010006461746104000000004000C0");

    private static byte[] Pack(int megabytesEach, params string[] names)
    {
        using var packed = new MemoryStream();
        var megabyte = new byte[1 << 20];
        // The archive writes its directory when it is disposed, so this block must end before
        // ToArray; leaveOpen keeps the stream usable until then.
        using (var zip = new ZipArchive(packed, ZipArchiveMode.Create, leaveOpen: true))
        {
            foreach (var name in names)
            {
                using var file = zip.CreateEntry(name, CompressionLevel.Fastest).Open();
                for (var i = 0; i < megabytesEach; i++)
                    file.Write(megabyte);
            }
        }
        return packed.ToArray();
    }

    /// <summary>A picture of that size, or a file that is missing.</summary>
    private void Add(string folder, string name, int width, int height)
    {
        _project.Record.resources.Add(
            new TGameResource
            {
                id = name,
                folder = folder,
                name = name,
            }
        );
        if (width == 0)
            return;
        using var bitmap = new SKBitmap(width, height);
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        _project.Write($"{folder}/{name}", png.ToArray());
    }
}
