/*
 * Puts an English and a Korean reader into one room and checks that the goal and a quick message
 * reach each in the own language. The host makes the room, the guest joins by its id, and only
 * then does the host speak and start; both packet lists are read afterwards.
 */
using Hubbub.Game.Tests.Network;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>What two players of one room read.</summary>
public sealed class GoalTests : IDisposable
{
    private readonly TestWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void EachReadsTheGoalAndTheOthersQuickWordsInTheOwnLanguage()
    {
        var host = _world.Join();
        var guest = _world.Join();
        host.EnterEdge(host.SignIn());
        guest.EnterEdge(guest.SignIn(language: "Korean"));
        var room = host.Ask<JoinRoom.Result>(host.Edge, new CreateRoom { name = "Melons", mode = RoomMode.ZOMBIE_INFECTION }).room!;
        guest.Ask<JoinRoom.Result>(guest.Edge, new JoinRoom { id = room.id });
        using (host.Host.Host.Enter())
        {
            host.Edge.SendPacket(new Say { text = "/macro 2" });
            host.Edge.SendPacket(new StartGame());
        }
        _world.StepUntil(() => GoalOf(host) != null && GoalOf(guest) != null, "both knew what to do");

        Assert.StartsWith("Zombies wake", GoalOf(host));
        Assert.Contains("초 뒤 좀비", GoalOf(guest));
        Assert.Equal("Help!", FirstLineOf(host));
        Assert.Matches(@"^\p{IsHangulSyllables}", FirstLineOf(guest));
    }

    /// <summary>
    /// Skips room updates whose text is still empty, and gives null until a goal has come, which
    /// the wait above relies on.
    /// </summary>
    private static string? GoalOf(TestPlayer player) =>
        player
            .Packets.Where(static packet => packet.type == Packet.Type.RoomUpdated)
            .Select(static packet => packet.Get<RoomUpdated>()!.room!.scoreText)
            .FirstOrDefault(static text => text != "");

    /// <summary>
    /// Lines of the room itself are passed over, so this is what the host said.
    /// </summary>
    private static string FirstLineOf(TestPlayer player) =>
        player
            .Packets.First(static packet => packet.type == Packet.Type.Say && packet.Get<Say>()!.type != SayType.ROOMSYSTEM)
            .Get<Say>()!
            .text;
}
