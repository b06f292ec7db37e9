/*
 * Places units along the z axis in front of a player at z 6, casts a ray or a swing from his chest
 * toward -z, and reads who was found from the HitMark left on each unit. Both tests go the same
 * way: enter the host, add units, step once, cast, then compare names. The names come in the order
 * of the yard's unit list, so units are added in the order in which the expected text names them.
 */
using System.Numerics;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using network;
using static Hubbub.Game.Tests.Units.YardWorld;

namespace Hubbub.Game.Tests.Units;

/// <summary>Whom the shots and swings of a unit find in a crowd.</summary>
public sealed class HitTests : IDisposable
{
    private const int Hand = 1,
        Gun = 32001,
        Monster = 2;

    private static readonly Vector3 Chest = new(0, 1, 6);

    private readonly YardWorld _world = new(Human(0, 6));

    private FPSRayActive Rays => _world.Me.Unit.starter.charSystem.rayActive!;

    public void Dispose() => _world.Dispose();

    [Theory]
    [InlineData(1, "near")]
    [InlineData(2, "near far")]
    public void AShotPassesWallsAndReachesTheNearestMarks(int max, string hit)
    {
        using var _ = _world.Me.Host.Host.Enter();
        Add("near", 3);
        Add("far", 2);
        Add("farthest", 1);
        // The wall spans z 4.4 to 4.6, between the chest at 6 and the first unit at 3, so a shot
        // that it stopped would mark nobody.
        var wall = new GameObject { Layer = GameLayers.Platforms };
        wall.AddComponent<BoxCollider>().Size = new Vector3(4, 4, 0.2f);
        wall.Transform.Position = new Vector3(0, 1, 4.5f);
        _world.Me.Host.Step();

        Assert.True(Rays.ShootRay(Chest, [-Vector3.UnitZ], 1, size: 20, max, "", weapon: null));
        Assert.Equal(hit, Hits(isAttack: true));
    }

    [Theory]
    [InlineData(0, Gun, "near", true)]
    [InlineData(Monster, Gun, "near far", true)]
    [InlineData(0, Hand, "near", false)]
    public void ASwingEndsAtTheFirstPlayer(int type, int weapon, string hit, bool isAttack)
    {
        using var _ = _world.Me.Host.Host.Enter();
        Add("near", 4.8f, type);
        Add("far", 4.4f, type);
        // This one is 0.8 away, nearer than the others, but lies against the direction of the
        // swing; it must stay unmarked even where two monsters are hit.
        Add("behind", 6.8f, type);
        _world.Me.Host.Step();

        var held = new UnitWeapon(_world.Me.Unit, new TItem { id = weapon, dataID = weapon });
        // The call returns false in all three cases although units are hit, so only the marks tell
        // the outcome.
        Assert.False(Rays.Overlap(Chest, -Vector3.UnitZ, 1, size: 1.5f, distance: 1, dot: 0.5f, "", held));
        Assert.Equal(hit, Hits(isAttack));
        Assert.Equal("", Hits(!isAttack));
    }

    private void Add(string name, float z, int type = 0)
    {
        var unit = Zombie(0, z);
        (unit.name, unit.type) = (name, type);
        _world.Server.Add(unit, static _ => default);
        _world.Me.Yard.Add(unit, isMyPlayer: false);
    }

    /// <summary>
    /// A unit without a mark yields null, which equals neither true nor false, so it is missing
    /// from both lists.
    /// </summary>
    private string Hits(bool isAttack) =>
        string.Join(
            ' ',
            _world
                .Me.Yard.units.Where(unit => unit.GetComponentInChildren<HitMark>()?.hitPack?.isAttack == isAttack)
                .Select(static unit => unit.tunit.name)
        );
}
