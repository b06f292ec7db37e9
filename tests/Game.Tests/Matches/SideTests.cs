/*
 * Changes what a unit or its beholder is and checks that nothing on the screen is left from
 * before. The first two tests push records by hand, and the third lets InterruptedMatch play a
 * mode through and collect what is stale. Check gathers such leftovers through MatchLook and fails
 * with the whole list.
 */
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>A unit looks as one made anew from the same record would, whatever became of the player meanwhile.</summary>
public sealed class SideTests : MatchWorld
{
    public static TheoryData<int> Modes { get; } =
        TestedModes.Of(
            RoomMode.ZOMBIE_INFECTION,
            RoomMode.TEMPLE,
            RoomMode.HIDEANDSEEK,
            RoomMode.NEW_ESCAPE,
            RoomMode.STORY1,
            RoomMode.PVE_01_1
        );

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
        // Taken before the first change, as the state to which every turn has to return.
        var (human, colour) = (Copy(Me.tunit), friend.GetMarkerColor());
        // The second turn starts from what the first one left behind, so remains of it show up.
        for (var turns = 0; turns < 2; turns++)
        {
            PushMe(static unit => unit.teamTag = Room.TEAM_ZOMBIE);
            Assert.False(Me.IsAllyWith(friend));
            Assert.NotEqual(colour, friend.GetMarkerColor());
            Check();
            Push(new UnitUpdated { unit = Copy(human) });
            Check();
            Assert.True(UnitReading.Of(friend).HasTrail);
        }
    }

    [Fact]
    public void WhoIsBittenBeforeTheMirrorSeesAZombie()
    {
        Enter(RoomMode.TOWN);
        GameManager.Get().ShowPopup<Popup_ItemInfo>();
        var stage = Preview.Host.Objects.FindAll<UnitStage>().Single();
        var human = stage.Skin!.animator.Machine;
        PushMe(static unit => unit.dataID = ItemIDs.ZOMBIE_AVATAR_1);
        // Makes sure that the bite changed the unit at all, or the figure on the stage could match
        // by standing still.
        Assert.NotSame(human, Me.unitSkin!.animator.Machine);
        Assert.Same(Me.unitSkin.animator.Machine, stage.Skin!.animator.Machine);
    }

    [Theory]
    [MemberData(nameof(Modes))]
    public void NoInterruptionLeavesAMatchAsItWas(int mode)
    {
        // Even mode numbers get replies first and odd ones do not, so both orders are covered
        // without doubling the runs.
        var match = new InterruptedMatch(Preview, mode, repliesFirst: mode % 2 == 0);
        match.Play();
        if (TestedModes.HaveTime)
            match.PlayToTheEnd();
        if (match.Stale.Count > 0)
            Assert.Fail(string.Join("\n", match.Stale));
    }

    private void Check()
    {
        if (MatchLook.FindStale(Preview.Test.Step) is { Count: > 0 } stale)
            Assert.Fail(string.Join("\n", stale));
    }
}
