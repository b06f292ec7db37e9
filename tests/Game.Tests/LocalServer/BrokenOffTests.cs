using Hubbub.Game.Tests.Network;
using Hubbub.LocalServer.Saving;
using network;

namespace Hubbub.Game.Tests.LocalServer;

/// <summary>
/// The disk fails, or the server ends, exactly when it saves what a player has just done. What the player was told and what is kept must
/// agree, and a price and what it pays for are kept together or not at all.
/// </summary>
public sealed class BrokenOffTests
{
    private const int Sandwich = 10;

    public enum Mishap
    {
        None,
        DiskIsFull,
        EndsBeforeTheWrite,
        EndsAfterTheWrite,
    }

    [Theory]
    [InlineData("a purchase"), InlineData("a gift to the clan"), InlineData("a claimed letter"), InlineData("a saved map")]
    [InlineData("a deleted account")]
    public void WhatAPlayerWasToldIsKeptAndNothingIsKeptByHalves(string deed)
    {
        var before = Try(new Ping(), Mishap.None).Kept;
        var (wasTold, wasWarned, after) = Try(DeedOf(deed), Mishap.None);
        Assert.NotEqual(before, after);
        Assert.Equal((true, false), (wasTold, wasWarned));
        Assert.Equal((false, false, before), Try(DeedOf(deed), Mishap.EndsBeforeTheWrite));
        Assert.Equal((false, false, after), Try(DeedOf(deed), Mishap.EndsAfterTheWrite));
        Assert.Equal((true, true, before), Try(DeedOf(deed), Mishap.DiskIsFull)); // the player may go on, and knows that nothing is kept
    }

    private static Message DeedOf(string name) =>
        name switch
        {
            "a purchase" => new BuyCashItem { itemID = Sandwich, cnt = 1 },
            "a gift to the clan" => new ClanDonate { gameMoney = 1 },
            "a claimed letter" => new ReadMail { mailID = 1 },
            "a saved map" => new CreateCustomMap { name = "Sock Hill", size = 16 },
            "a deleted account" => new RemoveRegistration { nickname = "Otter" },
            _ => throw new ArgumentOutOfRangeException(nameof(name)),
        };

    /// <summary>Does something in a world of its own, whose server ends right after it, and looks what the next one knows.</summary>
    private static (bool WasTold, bool WasWarned, string Kept) Try(Message deed, Mishap mishap)
    {
        using var data = new TestContent();
        FragileStore store = null!;
        using var world = new TestWorld(data.Folder, openStore: () => store = new FragileStore(new Database(data.Folder, static _ => { })));
        var player = world.Join();
        var account = player.SignIn();
        player.Ask<Signup.Result>(player.World, new Signup { name = "Otter" });
        player.Ask<CreateClan.Result>(player.World, new CreateClan { name = "Holt" });
        player.Await<GotNewMails>();
        if (deed is RemoveRegistration removal)
            removal.playerID = account.player!.id;

        store.IsFull = mishap == Mishap.DiskIsFull;
        store.EndsBefore = mishap == Mishap.EndsBeforeTheWrite ? world.Network.Break : null;
        store.EndsAfter = mishap == Mishap.EndsAfterTheWrite ? world.Network.Break : null;
        var wasTold = false;
        if (deed is not Ping)
            player.World.SendPacket(deed, _ => wasTold = true);
        player.Host.StepSeconds(1);
        var wasWarned = player.Packets.Exists(static packet => packet.type == Packet.Type.Alert);
        store.EndsBefore ??= static () => { }; // whatever it would still save is lost
        world.RestartServer();
        return (wasTold, wasWarned, Describe(player, account.snsID));
    }

    private static string Describe(TestPlayer player, string id)
    {
        var signedIn = player.SignIn(id);
        var account = signedIn.player!;
        var things = account
            .privateBag!.items.GroupBy(static item => item.dataID)
            .Select(kind => $"{kind.Key}: {kind.Sum(static item => item.count)}");
        var souls = signedIn.currencies.Select(static currency => $"{currency.type}: {currency.amount}");
        var clan = player.Ask<GetClan.Result>(player.World, new GetClan()).clan;
        var letters = player.Ask<GetNotices.Result>(player.World, new GetNotices()).mails.Select(static mail => mail.id);
        var maps = player.Ask<GetCustomMaps.Result>(player.World, new GetCustomMaps()).mines.Select(static map => map.name);
        return $"""
            {account.@public!.name}, {account.@private!.gameMoney} gold, {string.Join(", ", souls)}
            bag {string.Join(", ", things)}
            clan {clan?.name}, {clan?.clanMoney} gold
            letters {string.Join(", ", letters)}
            maps {string.Join(", ", maps)}
            """;
    }
}
