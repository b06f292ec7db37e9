/*
 * Feeds map scripts to MapText.Read: one with known cells, several with a mistake, and all that
 * the game ships. Read asks a function for the tile id behind each name, and null means that there
 * is no such tile. The short scripts use the two names in the helper below, the shipped ones the
 * game's own tile table.
 */
using Hubbub.Engine.Hosting;
using Hubbub.LocalServer.Maps;

namespace Hubbub.Game.Tests.LocalServer;

public class MapTextTests
{
    [Fact]
    public void ThingsStandWhereTheyArePutAndTurned()
    {
        var map = Read(
            """
            size 8 2 8
            box stone 0 0 0  8 1 8
            make bench            # two long
              box wood 0 0 0  1 1 2
            end
            make pair
              put bench 0 0 0
              box air 0 0 1  1 1 1
            end
            put bench 2 1 2 1
            put pair 5 0 5
            """
        );
        (int, int) At(int x, int y, int z) => ((int)map.tiles[x + 8 * (z + 8 * y)].tileID, map.tiles[x + 8 * (z + 8 * y)].direction);
        // Cells are stored x first, then z, then y, so (2, 1, 2) is 2 + 8 * (2 + 8) = 82. The
        // bench is two long in z; turned once it covers x 2 and 3, and its wood takes on direction
        // 1.
        Assert.Equal(((2, 1), (2, 1), (0, 0)), (At(2, 1, 2), At(3, 1, 2), At(2, 1, 3)));
        // Air inside a made thing removes the bench's second half and also the stone beneath,
        // while z 7 keeps its stone.
        Assert.Equal(((2, 0), (0, 0), (1, 0)), (At(5, 0, 5), At(5, 0, 6), At(5, 0, 7)));
    }

    [Theory]
    [InlineData("bx stone 0 0 0 1 1 1", "Line 2: 'bx' is none of")]
    [InlineData("box gold 0 0 0 1 1 1", "Line 2: there is no tile 'gold'")]
    [InlineData("box stone 0 0 0 1 1 9", "Line 2: 0 0 8 lies outside the map")]
    [InlineData("box stone 0 0 0 1 1", "Line 2: something is missing")]
    [InlineData("make a\nput a 0 0 0\nend\nput a 0 0 0", "Line 3: things stand inside each other")]
    public void AMistakeIsNamedWithItsLine(string line, string message) =>
        Assert.Contains(message, Assert.Throws<FormatException>(() => Read("size 8 2 8\n" + line)).Message);

    [Fact]
    public void EveryMapOfTheGameCanBeBuilt()
    {
        using var host = new TestHost(new HostOptions { ContentRoots = [TestContent.Shipped] });
        ResourceManager.Get().Reload();
        var tiles = ResourceManager
            .Get()
            .tiles.Values.ToDictionary(tile => tile.name.ToLowerInvariant().Replace(' ', '-'), tile => tile.id);
        var maps = host.Host.Content.List("Maps", ".txt");
        Assert.NotEmpty(maps);
        foreach (var path in maps)
        {
            // Caught so that the failure can name the map.
            var mistake = Record.Exception(() =>
                MapText.Read(host.Host.Content.ReadText(path)!, name => tiles.TryGetValue(name, out var id) ? id : null)
            );
            Assert.True(mistake == null, $"{path}: {mistake?.Message}");
        }
    }

    private static network.TGameMap Read(string text) => MapText.Read(text, name => name switch
            {
                "stone" => 1,
                "wood" => 2,
                _ => null,
            });
}
