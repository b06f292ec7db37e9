/*
 * Checks how a unit is drawn from timed position samples, and how movement and pickups travel
 * between players of a running test server. The first tests feed hand-made samples from Sample
 * into a WorldMoves and ask it for a place at a given time. The later ones use Enter to bring
 * players into a TestWorld, and step that world until the awaited packets have arrived.
 */
using System.Numerics;
using Hubbub.Game.Tests.Network;
using network;

namespace Hubbub.Game.Tests.PlayerGames;

public class WorldMovesTests
{
    [Theory]
    [InlineData(0.05f, 0.15)]
    [InlineData(0.12f, 0.2)]
    [InlineData(99f, 1.6)]
    public void UnitsAreShownAsLongAgoAsTheirMovesNeed(float latency, double delay)
    {
        var moves = new WorldMoves();
        moves.Add(Sample(0, 0, latency));
        Assert.Equal(delay, moves.Delay, 1e-3);
    }

    /// <summary>
    /// With latency 0 the view lags by 0.15 seconds, so 10.65 asks for time 10.5 and lands at x =
    /// 5. At 12.15 the unit goes on from x = 10 at speed 2 for one second, giving 12. At 13.65 the
    /// last sample is 2.5 seconds old and the position is null.
    /// </summary>
    [Theory]
    [InlineData(10.65, 5f, 2f)] // half way between the two
    [InlineData(12.15, 12f, 2f)] // a second on from the last one
    [InlineData(13.65, null, 0f)] // nobody knows any more
    public void AUnitStandsBetweenItsMovesAndGoesOnForAWhile(double now, float? place, float speed)
    {
        var moves = new WorldMoves();
        moves.Add(Sample(10, 0));
        moves.Add(Sample(11, 10));
        Assert.True(moves.TryPlace(now, seconds: 0, out var shown));
        Assert.Equal(place, shown.Position?.X);
        Assert.Equal(speed, shown.Velocity.X);
    }

    [Fact]
    public void WhoStandsByTheServersWordStaysThere()
    {
        var moves = new WorldMoves();
        moves.Add(Sample(10, 0));
        // A zero velocity in the newest sample stops the extrapolation: one second later x is
        // still 2, not 4.
        moves.Add(Sample(11, 2) with { velocity = default });
        Assert.True(moves.TryPlace(12.15, seconds: 0, out var shown));
        Assert.Equal((2, Vector3.Zero), (shown.Position?.X, shown.Velocity));
    }

    [Fact]
    public void OthersHearHowFastSomebodyWalks()
    {
        using var world = new TestWorld();
        var (walker, watcher) = (Enter(world, game: 0, out _), Enter(world, game: 0, out _));
        var heard = new List<UnitMove>();
        watcher.Edge.unitMoveListener += heard.Add;
        // NaN goes between two valid speeds, so if the server passed it on, it would be the second
        // move heard and the comparison would fail.
        foreach (var speed in (float[])[5, float.NaN, 0])
            walker.Edge.SendPacket(new UnitMove { timestamp = 10, velX = speed });
        world.StepUntil(() => heard.Count == 2, "the watcher had heard of it");
        Assert.Equal([5, 0], heard.Select(static move => move.velX));
    }

    [Fact]
    public void WhoComesBackAfterALostConnectionStillHasWhatWasPickedUp()
    {
        using var world = new TestWorld();
        const int Melons = 0;
        var (friend, player) = (Enter(world, Melons, out _), Enter(world, Melons, out var account));
        player.Await<DropItemAdded>();
        foreach (var drop in player.Packets.FindAll(static packet => packet.type == Packet.Type.DropItemAdded)[..2])
            player.Edge.SendPacket(new GetDropItem { dropItemID = drop.Get<DropItemAdded>()!.dropItem!.id });
        world.StepUntil(() => player.Packets.Count(static packet => packet.type == Packet.Type.CashItemUpdated) == 2, "it had two");
        player.World.Close();
        // The friend stays behind to see the departure, so the account returns after the server
        // has let go of the first connection.
        friend.Await<PlayerLeft>();
        Assert.Equal(2, Enter(world, Melons, out _, account).Await<CashItemUpdated>().titem!.count);
    }

    /// <summary>
    /// Pass the account from an earlier call as known to come back as the same player.
    /// </summary>
    private static TestPlayer Enter(TestWorld world, int game, out string account, string known = "")
    {
        var player = world.Join();
        player.World.Connect("server", world.Server.Games[game].Port);
        world.StepUntil(() => player.World.connected, "the game's server was there");
        var signedIn = player.Ask<LoginResult>(player.World, new Login { snsID = known });
        account = signedIn.snsID;
        player.EnterEdge(signedIn);
        return player;
    }

    private static NetworkState Sample(double time, float x, float latency = 0) =>
        new(valid: true, state: 0, new Vector3(x, 0, 0), new Vector3(2, 0, 0), default, time, latency);
}
