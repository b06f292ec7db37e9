/*
 * Checks how effects end and are reused, and how explosions and projectiles do damage. The first
 * two tests count calls of the end callback in a GameWorld. The other two use a YardWorld with
 * several players, build their objects inside one client's host scope, step outside it and read
 * the units' hp.
 */
using System.Numerics;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Game.Tests.Core;
using network;
using static Hubbub.Game.Tests.Units.YardWorld;

namespace Hubbub.Game.Tests.Units;

public class EffectTests
{
    [Theory]
    [InlineData("Prefabs/Effects/INGAME/Hit")]
    [InlineData("Effects/Buffs/Struck")]
    public void AnEffectEndsOnceAndIsUsedAgain(string file)
    {
        using var world = new GameWorld();
        var ends = 0;
        var template = ObjectPoolManager.Load(file)!;
        var effect = GameEffectManager.AddEffect(template, Vector3.UnitX, () => ends++);
        world.Host.StepUntil(() => ends > 0, "it was over", 1);
        // Half a second more gives a wrong second callback time to show up.
        world.Host.StepSeconds(0.5f);
        Assert.Equal(1, ends);
        Assert.False(effect.ActiveInHierarchy);
        // The same template must hand out the finished, inactive instance again instead of a new
        // one.
        Assert.Same(effect, GameEffectManager.AddEffect(template, default));
    }

    [Theory]
    [InlineData(E_GAME_EFFECT.LOBBY, "fx_itemaddoption")]
    [InlineData(E_GAME_EFFECT.LOBBY, "fx_itemunique")]
    [InlineData(E_GAME_EFFECT.INGAME, "fx_ch_levelup_001")]
    [InlineData(E_GAME_EFFECT.NONE, "LOBBY/fx_blacksmoke")]
    public void ANamedEffectPlaysUnderItsParentUntilItsParticlesAreGone(E_GAME_EFFECT group, string name)
    {
        using var world = new GameWorld();
        var ends = 0;
        var effect = GameEffectManager.AddEffect(group, name, null, world.Scene.Transform, isLocal: true, () => ends++)!;
        world.Host.StepSeconds(0.2f);
        Assert.Equal((0, world.Scene.Transform), (ends, effect.Transform.Parent));
        world.Host.StepUntil(() => ends == 1, "it ended", 4);

        // The reused effect is released while it plays, so its callback must not come: ends stays
        // at 1 even after four seconds, the longest the first run was allowed.
        Assert.Same(effect, GameEffectManager.AddEffect(group, name, onCallbackComplete: () => ends++));
        GameEffectManager.Instance.ReleaseChildren();
        world.Host.StepSeconds(4);
        Assert.Equal((1, false), (ends, effect.ActiveSelf));
    }

    [Fact]
    public void AnExplosionReachesAllWhoAreNotBehindAWall()
    {
        using var world = new YardWorld(Human(0, 9), Zombie(2, 6), Zombie(-2, 6));
        var (me, hit, safe) = (world.Me, world.Players[1], world.Players[2]);
        using (me.Host.Host.Enter())
        {
            // The wall stands at x = -1 and covers z from 4 to 8, between the explosion at x = 0
            // and the zombie at x = -2. Both zombies are 2 away and the owner 3, all within the
            // radius of 4, yet only the unscreened zombie loses 20 hp.
            var wall = new GameObject("wall") { Tag = "Scene" };
            wall.Transform.Position = new Vector3(-1, 1, 6);
            wall.AddComponent<BoxCollider>().Size = new Vector3(0.2f, 4, 4);
            var explosion = new GameObject("explosion").AddComponent<Explosion>();
            explosion.Transform.Position = new Vector3(0, 0.2f, 6);
            (explosion.Radius, explosion.owner) = (4, me.Unit);
        }
        me.Host.StepUntil(() => hit.Unit.tunit.hp < 100, "it went off", 1);
        me.Host.StepSeconds(0.5f);
        Assert.Equal((80, 100, 100), (hit.Unit.tunit.hp, safe.Unit.tunit.hp, me.Unit.tunit.hp));
    }

    /// <summary>The owner's client leads it; others only see what that one says.</summary>
    [Fact]
    public void AProjectileFliesByItsOwnersWordAndEndsInAnExplosion()
    {
        using var world = new YardWorld(Human(0, 9), Zombie(2, 6));
        var (me, hit) = (world.Me, world.Players[1]);
        var said = new List<UnitMove>();
        // Both projectiles live in one client and share id 900. The one with an owner leads; the
        // other, without one, stands for what another player sees.
        Projectile mine,
            seen;
        using (me.Host.Host.Enter())
        {
            EdgeClient.Get().sendCallback = packet =>
            {
                // Keeps only the moves of the projectile, not those of the players' units.
                if (packet.Open() is UnitMove { unitID: 900 } move)
                    said.Add(move);
            };
            (mine, seen) = (Launch(me.Unit), Launch(null));
            mine.Spawn = ObjectPoolManager.Load("Prefabs/Effects/INGAME/Boom");
            (mine.Transform.Position, mine.Transform.LocalEuler) = (new Vector3(1, 0.5f, 6), new Vector3(0, 90, 0));
        }
        me.Host.StepSeconds(0.3f);
        // The second projectile has been told nothing until now, so this one message must carry
        // both position and direction.
        using (me.Host.Host.Enter())
            seen.HandleUnitMove(said[^1]);
        Assert.True(Vector3.Distance(mine.Transform.Position, seen.Transform.Position) < 0.01f);
        Assert.True(Vector3.Distance(Vector3.UnitX, seen.Transform.Forward) < 0.01f);

        me.Host.StepUntil(() => hit.Unit.tunit.hp < 100, "it went off", 2);
        // Both were given a Duration of 0.5, but the one without an owner must not end by itself.
        Assert.Equal((false, true), (mine.IsAlive, seen.IsAlive));
        // The last recorded move is now the one sent at the end, and it must finish the other
        // projectile too.
        using (me.Host.Host.Enter())
            seen.HandleUnitMove(said[^1]);
        me.Host.Step();
        Assert.False(seen.IsAlive);

        static Projectile Launch(MovableUnit? owner)
        {
            var projectile = new GameObject("projectile").AddComponent<Projectile>();
            projectile.HandleTUnit(new TUnit { id = 900 }, fixPosition: true);
            (projectile.owner, projectile.Duration) = (owner, 0.5f);
            return projectile;
        }
    }
}
