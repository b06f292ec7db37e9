using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using network;
using static Hubbub.Game.Tests.Units.YardWorld;

namespace Hubbub.Game.Tests.Units;

/// <summary>Whom swings, rays and shots reach.</summary>
public class WeaponTests
{
    private const int PeaShooter = 32015;

    [Theory]
    [InlineData(4.9f, 100)] // the swing ends at him
    [InlineData(3.6f, 80)]
    public void ASwingEndsAtTheNearestPlayerEvenIfHeIsAFriend(float friendZ, int hp)
    {
        using var world = new YardWorld(Human(0, 6), Zombie(-0.4f, 4.3f), Human(0.4f, friendZ));
        Press(world.Me, Key.F);
        Assert.Equal(hp, world.Players[1].Unit.tunit.hp);
        Assert.Equal(100, world.Players[2].Unit.tunit.hp);
    }

    [Theory]
    [InlineData(8, 80)]
    [InlineData(1, 100)] // the bare hand only touches
    public void AZombieStrikesWithTheWeaponOfItsRecord(int weapon, int hp)
    {
        var zombie = Zombie(0, 5);
        zombie.clothes!.weapon!.dataID = weapon;
        using var world = new YardWorld(zombie, Human(0, 6.2f));
        Press(world.Me, Key.F);
        Assert.Equal(hp, world.Players[1].Unit.tunit.hp);
    }

    [Fact]
    public void OnePressIsOnePeaThroughTwoInARow()
    {
        using var world = new YardWorld(Human(0, 9, PeaShooter), Zombie(0, 7), Zombie(0, 5.5f), Zombie(0, 4));
        var weapon = world.Me.Unit.mainWeapon!;
        weapon.Refill();
        Press(world.Me, Key.F, seconds: 2);
        Assert.Equal("4/0", weapon.leftAmmoText);
        Assert.Equal([80, 80, 100], world.Players.Skip(1).Select(player => player.Unit.tunit.hp));
    }

    [Theory]
    [InlineData(false, 100)]
    [InlineData(true, 80)]
    public void AWallStopsAShotOrThrowsItBack(bool bounces, int hpBehindHim)
    {
        var thrower = Human(0, 8);
        thrower.buffs = new TUnitBuffs();
        if (bounces)
            thrower.buffs.buffs.Add(new TBuff { dataID = BuffIDs.PVE_WALLREBOUND, untilAt = uint.MaxValue });
        using var world = new YardWorld(thrower, Zombie(0, 3), Zombie(0, 10));
        var me = world.Me;
        me.Yard.mode = RoomMode.PVE_01_1;
        using (me.Host.Host.Enter())
        {
            var wall = new GameObject("wall") { Tag = GameTags.Wall };
            wall.Transform.Position = new Vector3(0, 2, 5);
            wall.AddComponent<BoxCollider>().Size = new Vector3(6, 4, 1);
            me.Unit.UseSkill(SkillIDs.THROW_STONE);
        }
        me.Host.StepUntil(() => me.Host.Host.Objects.FindFirst<ShotSkill>() != null, "it flew");
        me.PutAt(new Vector3(2, 0, 8)); // out of its way back
        me.Host.StepSeconds(2.5f);
        Assert.Equal([100, hpBehindHim], world.Players.Skip(1).Select(player => player.Unit.tunit.hp));
        Assert.Null(me.Host.Host.Objects.FindFirst<ShotSkill>());
    }

    [Theory]
    [InlineData(0.5f, 3, 3)]
    [InlineData(0.5f, 99, 5)] // within the two seconds that he stands there
    [InlineData(3600, 99, 1)]
    [InlineData(0, 99, 1)]
    [InlineData(0.5f, 0, 0)]
    public void AFieldHurtsWhoeverStandsInItAgainAndAgain(float interval, int hits, int expected)
    {
        var victim = Zombie(3, 3);
        victim.hp = victim.maxHP = 1000;
        using var world = new YardWorld(Human(0, 9), victim);
        var me = world.Me;
        GameObject field;
        using (me.Host.Host.Enter())
        {
            field = new GameObject("field") { Layer = GameLayers.Skills };
            var reach = field.AddComponent<SphereCollider>();
            reach.IsTrigger = true;
            reach.Radius = 1;
            var shot = field.AddComponent<ShotSkill>();
            shot.attackInterval = interval;
            shot.penerationCount = hits;
            shot.Initialize(me.Unit, ResourceSkill.Get(SkillIDs.PVE_HEALING_BOX)!, new Vector3(3, 0.5f, 3), Vector3.UnitZ, default);
        }
        me.Host.StepSeconds(2.2f);
        Assert.Equal(1000 - 20 * expected, world.Players[1].Unit.tunit.hp);
        Assert.Equal(expected != hits || hits == 0, field.IsAlive);
    }

    private static void Press(YardClient player, Key key, float seconds = 0.05f)
    {
        player.Hold(key);
        player.Host.StepSeconds(seconds);
        player.LetGo(key);
        player.Host.StepSeconds(0.6f);
    }
}
