using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>A unit looks as one made anew from the same record would, whatever became of the player meanwhile.</summary>
public sealed class SideTests : MatchWorld
{
    [Fact]
    public void WhoChangesSidesSeesTheOthersWithOtherEyes()
    {
        Enter(RoomMode.TOWN);
        var friend = Scene.units.First(unit => !unit.isLocalPlayer && Me.IsAllyWith(unit));
        var dressed = Copy(friend.tunit);
        dressed.clothes!.trail = new TItem { dataID = ResourceManager.Get().GetItemsByType(ResourceItem.Type.TRAIL).First().id };
        Push(new UnitUpdated { unit = dressed });
        Check();
        Assert.True(UnitReading.Of(friend).HasTrail);
        var human = Copy(Me.tunit);
        for (var turns = 0; turns < 2; turns++)
        {
            PushMe(static unit => unit.teamTag = Room.TEAM_ZOMBIE);
            Assert.False(Me.IsAllyWith(friend));
            Check();
            Push(new UnitUpdated { unit = Copy(human) });
            Check();
            Assert.True(UnitReading.Of(friend).HasTrail);
        }
    }

    [Theory]
    [InlineData(RoomMode.ZOMBIE_INFECTION)]
    [InlineData(RoomMode.TEMPLE)]
    [InlineData(RoomMode.HIDEANDSEEK)]
    [InlineData(RoomMode.NEW_ESCAPE)]
    [InlineData(RoomMode.STORY1)]
    [InlineData(RoomMode.PVE_01_1)]
    public void NoInterruptionLeavesAMatchAsItWas(int mode)
    {
        var match = new InterruptedMatch(Preview, mode, repliesFirst: mode % 2 == 0);
        match.Play();
        if (match.Stale.Count > 0)
            Assert.Fail(string.Join("\n", match.Stale));
    }

    private void Check()
    {
        if (MatchLook.FindStale(Preview) is { Count: > 0 } stale)
            Assert.Fail(string.Join("\n", stale));
    }
}
