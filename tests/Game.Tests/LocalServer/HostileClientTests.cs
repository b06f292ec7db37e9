/*
 * Runs 3000 messages through a ServerSiege seeded with TestHost.Seed and expects no recorded
 * faults.
 */
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.LocalServer;

public sealed class HostileClientTests
{
    [Fact]
    public void NoMessageHurtsTheServerOrAnotherPlayer()
    {
        using var siege = new ServerSiege(TestHost.Seed);
        siege.Run(messages: 3000);
        Assert.Empty(siege.Faults);
    }
}
