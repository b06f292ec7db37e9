using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Matches;

/// <summary>The monkey's command "losses" tries all modes, and more moments.</summary>
public sealed class LostConnectionTests
{
    [Theory]
    [InlineData(RoomMode.PVE_01_1, "after a skill", "a zombie for a while")]
    [InlineData(RoomMode.ZOMBIE_INFECTION, "fallen", "with a buff")]
    public void AMatchIsAsItWouldBeWithoutTheLoss(int mode, params string[] moments)
    {
        var found = TwinMatch.FindLosses(mode, TwinMatch.Moments.Where(each => moments.Contains(each.Key)).ToDictionary()).ToList();
        Assert.True(found.Count == 0, string.Join("\n", found));
    }
}
