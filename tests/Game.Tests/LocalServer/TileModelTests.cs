using Hubbub.LocalServer.Maps;
using Hubbub.LocalServer.Matches;

namespace Hubbub.Game.Tests.LocalServer;

public sealed class TileModelTests
{
    private const string Table = """
        <Tiles>
          <Tile ID="1"><Name>Grass</Name></Tile>
          <Tile ID="2"><Name>Shop</Name><Prefab>Shop</Prefab><MarginLeft>3</MarginLeft><MarginRight>3</MarginRight><MarginBack>2</MarginBack></Tile>
        </Tiles>
        """;

    /// <summary>Bots neither walk through it nor stand on it.</summary>
    [Theory]
    [InlineData(0, 3, 2)]
    [InlineData(1, 2, 3)]
    public void AHouseIsInTheWayAsFarAsItReaches(int turns, int alongX, int alongZ)
    {
        var names = TileNames.Read(Table);
        var text = $"size 16 12 12\nbox grass 0 0 0  16 2 12\nmake one\nbox shop 0 0 0  1 1 1\nend\nput one 8 2 5 {turns}";
        var map = MapText.Read(text, name => names[name]);
        var plan = WalkPlan.Of(map, TileModels.CoveredCells(map, Table));
        Assert.Equal(16 * 12 - 7 * 5, plan.Free.Count);
        Assert.False(plan.IsFree(8.5f + alongX, 5.5f - alongZ));
    }
}
