/*
 * Plays in the clan's home and checks what the player reads on the screen once the server has
 * answered. Each test enters the room first, then acts through the player's unit, the client's own
 * record or packets to the edge and world servers. A wait follows before the labels are read,
 * because the answers need frames to arrive.
 */
using System.Numerics;
using network;

namespace Hubbub.Game.Tests.Matches;

public sealed class ClanHomeTests : MatchWorld
{
    [Fact]
    public void StonesAndBlowsOnTheTargetAddUp()
    {
        Enter(RoomMode.CLAN_HOME);
        Preview.Server.IsClockStopped = false;
        Me.position = new Vector3(7, 0.1f, 4.9f);
        Wait(0.5f);
        Me.UseSkill(SkillIDs.THROW_STONE, dir: Vector3.Normalize(new Vector3(6.6f, 1.4f, 1.1f)));
        Wait(1);
        Assert.Equal(["Pip hits! Together: 1 of 50"], Read(Scene.panelCenterLabel.GameObject));
        // The stone thrown above already counts 1, so nine touches make 10, ten more make 20 and
        // thirty more reach the 50 of the whole clan.
        Hit(9);
        Assert.Equal(["Pip hits 10 in a row and wins a snack!"], Read(Scene.panelCenterLabel.GameObject));
        Hit(10);
        Assert.Equal(["Pip hits 20 in a row and wins a snack!"], Read(Scene.panelCenterLabel.GameObject));
        Hit(30);
        Assert.Equal(["Together you hit it 50 times! Snacks for everybody!"], Read(Scene.panelCenterLabel.GameObject));
    }

    [Fact]
    public void TheCountOfThoseThereStaysWithSomebodyWhoLeavesTheClan()
    {
        Enter(RoomMode.CLAN_HOME);
        Wait(1);
        // Takes the clan from the client's own record alone, while the player stays in the room;
        // the label must go on showing the limit of 20.
        MyPlayer.Get()!.tclan = null;
        Wait(1);
        Assert.EndsWith("/20", Scene.panelTimer.txtTimer.Text);
    }

    [Fact]
    public void NewNamesAreReadThereAtOnce()
    {
        Enter(RoomMode.CLAN_HOME);
        Preview.Server.IsClockStopped = false;
        WorldClient.Get().SendPacket(new ChangeClanName { name = "Nachos" }, null);
        WorldClient.Get().SendPacket(new BuyChangeName { name = "Egret" }, null);
        // Needs a title in the bag, since First throws if there is none.
        var title = MyPlayer.Get()!.bag.First(static item => item.GetData()?.type == ResourceItem.Type.TITLE);
        WorldClient.Get().SendPacket(new UseCashItem { itemID = title.id }, null);
        Wait(1);
        Assert.Equal(("Nachos", "<Nachos>"), (Scene.txtName.Text, Me.starter.txtClanName.Text));
        Assert.Equal(MyPlayer.Get()!.@public.title?.GetData()?.name ?? "", Me.starter.txtTitle.Text);
        Assert.Equal("Egret", Me.tunit.name);
        Assert.Contains(Read(Scene.GameObject), static text => text.EndsWith(" Egret", StringComparison.Ordinal));
    }

    private void Hit(int times)
    {
        for (; times > 0; times--)
            EdgeClient.Get().SendPacket(new ObjectTouched { name = "target" });
        Wait(0.5f);
    }
}
