/*
 * Runs RematchSurvey.FindLeftovers for a mode and a map, 0 unless given, and fails with one line
 * per finding if there are any.
 */
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Matches;

/// <summary>The monkey's command "rematches" tries all modes and maps.</summary>
public sealed class RematchTests
{
    [Theory]
    [InlineData(RoomMode.ZOMBIE_INFECTION, 1)]
    [InlineData(RoomMode.ESCAPE)]
    [InlineData(RoomMode.HIDEANDSEEK)]
    public void TheSecondMatchInARoomBeginsLikeTheFirst(int mode, int map = 0)
    {
        var found = RematchSurvey.FindLeftovers(mode, map).ToList();
        Assert.True(found.Count == 0, string.Join("\n", found));
    }
}
