using System.Numerics;
using Hubbub.LocalServer.Maps;
using Hubbub.LocalServer.Matches;

namespace Hubbub.Game.Tests.LocalServer;

public sealed class TileModelTests
{
    /// <summary>A bakery is 7 wide and 5 deep. Bots neither walk through it nor stand on it.</summary>
    [Theory]
    [InlineData(0, 3, 2)]
    [InlineData(1, 2, 3)]
    public void AHouseIsInTheWayAsFarAsItReaches(int turns, int alongX, int alongZ)
    {
        var map = Ground.ReadBlocks(
            $"size 16 12 16\nbox grass 0 0 0  16 2 16\nmake shop\nbox bakery 0 0 0  1 1 1\nend\nput shop 8 2 8 {turns}"
        );
        var plan = Ground.Of(RoomMode.CUSTOM, new Plot(map, [])).Plan;
        var middle = new Vector2(8.5f);
        Assert.Equal(16 * 16 - 7 * 5, plan.Free.Count);
        Assert.False(plan.IsFree(middle.X + alongX, middle.Y - alongZ));
    }
}
