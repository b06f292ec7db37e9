using Hubbub.Game.Tests.Network;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>The bots play every mode, with a player who only looks on.</summary>
public sealed class ModeTests : IDisposable
{
    private const float Frame = 0.05f,
        Longest = 480;

    private readonly TestWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Theory]
    [InlineData(RoomMode.ZOMBIE_INFECTION)]
    [InlineData(RoomMode.ESCAPE_EASY)]
    [InlineData(RoomMode.TEMPLE)]
    [InlineData(RoomMode.NEW_ESCAPE)]
    [InlineData(RoomMode.SQUIDGAME)]
    [InlineData(RoomMode.JUMP)]
    [InlineData(RoomMode.HIDEANDSEEK)]
    [InlineData(RoomMode.PVE_01_1)]
    public void AMatchComesToAnEnd(int mode)
    {
        var player = _world.Join();
        player.EnterEdge(player.SignIn());
        var room = player.Ask<JoinRoom.Result>(player.Edge, new CreateRoom { name = "Melons at eight", mode = mode }).room!;
        using (player.Host.Host.Enter())
            player.Edge.SendPacket(new StartGame());

        for (var passed = 0f; room.state != Room.State.ENDED; passed += Frame)
        {
            Assert.True(passed < Longest, $"Mode {mode} is still in state {room.state}.");
            player.Host.StepFrame(Frame);
            foreach (var packet in player.Packets)
                if (packet.type == Packet.Type.RoomUpdated)
                    room = packet.Get<RoomUpdated>()!.room!;
            player.Packets.Clear();
        }
        Assert.All(room.players, each => Assert.True(each.game!.gotEXP > 0));
        Assert.Contains(room.players, each => each.game!.kills + each.game.getParts + each.game.clearTime > 0); // something happened
    }
}
