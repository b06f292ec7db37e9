/*
 * Runs a server and one or more game clients on virtual time, so that a test can see what one
 * player does from another player's side. The first client is the motor: each step of its host
 * advances the calendar, the network and the server, and then gives the other clients a frame.
 * Tests therefore step Me and leave the other hosts alone. By the time the constructor returns,
 * every client has seen every unit.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Workshop;
using Hubbub.Workshop.Units;
using network;

namespace Hubbub.Game.Tests.Units;

/// <summary>The yard of the workshop with one player or several, and a server that passes on what they do.</summary>
internal sealed class YardWorld : IDisposable
{
    private readonly VirtualCalendar _calendar = new();
    private readonly VirtualNetwork _network = new() { Jitter = 0 }; // they come in their order

    /// <param name="units">The players' units, who stand where their records say.</param>
    public YardWorld(params TUnit[] units)
    {
        // Places count from 1 and units from 0, so the player at place 1 gets units[0].
        Server = new YardServer(_calendar) { MakePlayer = place => units[place - 1] };
        _network.Listen(UnitYard.Port, Server.Welcome);
        Players = [.. units.Select(_ => new YardClient(_network))];
        // Hooked up after the clients exist, because it reads Players. The calendar moves first,
        // so that the network and the server work at the new time.
        Players[0].Host.Stepping += seconds =>
        {
            _calendar.Advance(seconds);
            _network.Step(seconds);
            Server.Step();
            // The first is left out because it is already in the middle of its own step.
            foreach (var other in Players.Skip(1))
                other.Host.StepFrame(seconds);
        };
        // With two units, both clients must list two before this ends. Unit and See rely on it, as
        // they look players up in the yard.
        Players[0].Host.StepUntil(() => Players.All(player => player.Yard.units.Count == units.Length), "everybody saw everybody");
        _network.Jitter = 0.02;
        Players[0].Host.StepSeconds(0.3f);
    }

    public YardServer Server { get; }
    public IReadOnlyList<YardClient> Players { get; }
    public YardClient Me => Players[0];

    public static TUnit Human(float x, float z, int weapon = 32001) =>
        new()
        {
            name = "Pip",
            dataID = 100,
            posX = x,
            posZ = z,
            dirZ = -1,
            teamTag = Constants.TeamTag.HUMAN,
            clothes = new TUnitClothes
            {
                weapon = new TItem
                {
                    id = weapon,
                    dataID = weapon,
                    level = 1,
                },
            },
        };

    public static TUnit Zombie(float x, float z) =>
        new()
        {
            name = "Grub",
            dataID = 2001,
            posX = x,
            posZ = z,
            dirZ = 1,
            teamTag = Constants.TeamTag.ZOMBIE,
            clothes = new TUnitClothes
            {
                weapon = new TItem
                {
                    id = -8,
                    dataID = 8,
                    level = 1,
                },
            },
        };

    public void Dispose()
    {
        foreach (var player in Players)
            player.Host.Dispose();
    }
}

internal sealed class YardClient
{
    public YardClient(VirtualNetwork network)
    {
        Host = new TestHost(
            new HostOptions
            {
                ContentRoots = [Path.Combine(TestContent.Shipped, "../tests/Workshop/content"), TestContent.Shipped],
                ComponentAssemblies = [.. GameSetup.ComponentAssemblies, typeof(StartPage).Assembly],
            }
        );
        using var _ = Host.Host.Enter();
        GameSetup.Prepare(Host.Host);
        // Set before the scene loads, so that a connection opened while loading already goes
        // through the virtual network.
        Client.Connector = network;
        Host.Host.Scenes.Load("Workshop_Units");
        Host.Step();
    }

    public TestHost Host { get; }
    public UnitYard Yard => Host.Host.Objects.FindFirst<UnitYard>()!;
    public MyPlayerUnit Unit => (MyPlayerUnit)Yard.units.First(unit => unit.isLocalPlayer);

    /// <summary>Another player, as this client sees one.</summary>
    public MovableUnit See(YardClient other) => Yard.Find(other.Unit.tunit.id)!;

    public void Hold(Key key) => Host.Host.Input.Post(InputEvent.KeyDown(key));

    public void LetGo(Key key) => Host.Host.Input.Post(InputEvent.KeyUp(key));

    public void PutAt(Vector3 place)
    {
        using var _ = Host.Host.Enter();
        // Faces negative Z, as a unit made by Human does.
        Unit.ClearState(place, -Vector3.UnitZ);
    }
}
