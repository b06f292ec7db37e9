/*
 * Runs a Launcher as the command line would and judges it by its exit code: 2 for words it can't
 * accept, 0 for help or a finished picture. Game() builds a new one for each run, with
 * "--language" as its own option and "English" as the only choice, which is why "Klingon" is
 * refused.
 */
using Hubbub.Engine.Hosting;
using SkiaSharp;

namespace Hubbub.Game.Tests.Content;

public class LauncherTests
{
    [Theory]
    [InlineData("--scnee", "Scene_Login")]
    [InlineData("--scene")]
    [InlineData("--scene", "Nowhere", "--picture", "never.png")]
    [InlineData("--size", "1280", "--picture", "never.png")]
    [InlineData("--after", "soon", "--picture", "never.png")]
    [InlineData("--language", "Klingon", "--picture", "never.png")]
    [InlineData("--data", "/dev/null/below")]
    public void AWrongCommandLineEndsWithTwo(params string[] words)
    {
        Assert.Equal(2, Game().Run(words));
        Assert.False(File.Exists("never.png"));
    }

    [Fact]
    public void TheHelpBeginsWithWhatPlayersNeed()
    {
        // The developers' option is handed in first but must be printed last, so the order of the
        // list can't pass for sorting. (?s) lets the pattern reach across lines.
        var help = CommandLine.Help([new("--deep", null, "digs"), new("--help", null, "helps") { IsForPlayers = true, ShortName = "-h" }]);
        Assert.Matches("(?s)players.*-h, --help.*developers.*--deep", help);
        Assert.Equal(0, Game().Run(["-h"]));
    }

    [Fact]
    public void APictureNeedsNoWindow()
    {
        var file = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName() + ".png");
        try
        {
            // The scene's name in small letters and the size joined by "=" must be accepted, too.
            Assert.Equal(0, Game().Run(["--scene", "scene_login", "--picture", file, "--size=320x180"]));
            using var picture = SKBitmap.Decode(file);
            Assert.Equal((320, 180), (picture.Width, picture.Height));
            Assert.True(picture.Pixels.Distinct().Count() > 100, "The picture is as good as empty.");
        }
        finally
        {
            File.Delete(file);
        }
    }

    private static Launcher Game() =>
        new()
        {
            Title = "Test",
            StartScene = GameSetup.StartScene,
            ComponentAssemblies = GameSetup.ComponentAssemblies,
            OwnOptions = [new("--language", "NAME", "") { Choices = ["English"] }],
        };
}
