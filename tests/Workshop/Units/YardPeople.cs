/*
 * Plays the server in the same process, so that a yard can be filled without a real connection.
 * OnCreate makes a virtual network the client's connector, listens at the yard's port and adds
 * five people, each with a path that gives a place for a time in seconds. OnUpdate then drives
 * both the network and the server, whose pings, moves and revivals happen only when it is stepped.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Objects;
using Hubbub.Testing;
using network;

namespace Hubbub.Workshop.Units;

/// <summary>
/// A server within the scene, with some people of its own, for a player alone. It comes before the yard, which connects to it.
/// </summary>
public sealed class YardPeople : Component
{
    private const int Bite = 8;

    private const int Pencil = 32001,
        Hammer = 32002,
        EggBeret = 51001,
        WindUpKey = 53001,
        Confetti = 54002;

    private readonly VirtualNetwork _network = new();
    private readonly YardServer _server = new(Host.Current.Options.TimeProvider)
    {
        MakePlayer = static _ => new TUnit
        {
            name = "Pip",
            dataID = 100,
            posX = 0.2f,
            posZ = 5.6f,
            dirZ = -1,
            teamTag = Constants.TeamTag.HUMAN,
            clothes = new TUnitClothes
            {
                weapon = Item(Hammer),
                hat = Item(EggBeret),
                back = Item(WindUpKey),
                trail = Item(Confetti),
            },
        },
    };

    protected override void OnCreate()
    {
        if (Client.Connector is VirtualNetwork)
            return; // somebody else plays the server, for several clients
        Client.Connector = _network;
        _network.Listen(UnitYard.Port, _server.Welcome);
        // The server numbers units as they come, so these five get the ids 1 to 5 and the first
        // player gets 6.
        Add("Bao", 101, Constants.TeamTag.HUMAN, Around(new Vector3(3.6f, 0, 1.5f), 1.1f, 4));
        Add("민아", 102, Constants.TeamTag.HUMAN, Hopping(new Vector3(-4.2f, 0, 1.6f)));
        Add("Grub", 2001, Constants.TeamTag.ZOMBIE, Standing(new Vector3(2, 0, -0.7f)));
        Add("すし太郎", 2002, Constants.TeamTag.ZOMBIE, Standing(new Vector3(-1.9f, 0, -0.9f)));
        Add("Nibbles", 2003, Constants.TeamTag.ZOMBIE, Around(new Vector3(-4.6f, 0, -5), 0.8f, 5));
    }

    protected override void OnUpdate()
    {
        _network.Step(Time.UnscaledDelta);
        _server.Step();
    }

    private void Add(string name, int kind, uint team, Func<double, Vector3> path)
    {
        // The place at second 0, which YardBot takes as its start as well.
        var place = path(0);
        _server.Add(
            new TUnit
            {
                name = name,
                dataID = kind,
                teamTag = team,
                posX = place.X,
                posY = place.Y,
                posZ = place.Z,
                dirZ = 1,
                clothes = new TUnitClothes { weapon = team == Constants.TeamTag.HUMAN ? Item(Pencil) : Item(Bite) },
            },
            path
        );
    }

    private static Func<double, Vector3> Standing(Vector3 place) => _ => place;

    private static Func<double, Vector3> Around(Vector3 middle, float radius, float seconds) =>
        now =>
        {
            // The remainder is taken as a double, since a float cannot tell moments apart in a
            // count of seconds since 1970. With seconds at 4, a now of 5 leaves 1, a quarter turn,
            // so the place lies one radius from the middle along Z.
            var angle = (float)(now % seconds) / seconds * MathF.Tau;
            return middle + new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle)) * radius;
        };

    private static Func<double, Vector3> Hopping(Vector3 place) =>
        now =>
        {
            // A hop of 0.7 seconds every 1.6: part runs from 0 to 1 in the air, and the curve
            // peaks at 1.4 after 0.35 seconds. After that hop part is 1 or more and Y stays 0.
            var part = (float)(now % 1.6) / 0.7f;
            return place with { Y = part < 1 ? 4 * part * (1 - part) * 1.4f : 0 };
        };

    private static TItem Item(int dataID) =>
        new()
        {
            id = dataID,
            dataID = dataID,
            level = 1,
            count = 1,
        };
}
