/*
 * Plays through scenes with several clients in one yard and checks that they agree. Keys are held
 * on one YardClient, the host is stepped, and the result is read either from a player's own Unit
 * or, through See, from the copy that another client has of it. Stepping one client's host moves
 * the whole world on, so the others answer in the same time. Damage is 20 points a hit, which
 * makes hp show how many hits were counted. Some tests instead feed messages straight into a unit,
 * to check its answer to lost, odd or very many messages.
 */
using System.Numerics;
using Hubbub.Engine.Input;
using network;
using static Hubbub.Game.Tests.Units.YardWorld;

namespace Hubbub.Game.Tests.Units;

/// <summary>Players in the yard: what one does by the keyboard, and what the others see of it.</summary>
public class UnitTests
{
    private const int BananaPeel = 1002;

    [Fact]
    public void TheOthersSeeAPlayerRunAndJump()
    {
        using var world = new YardWorld(Human(0, 6), Zombie(3, 6));
        var (me, other) = (world.Me, world.Players[1]);
        // This is the other client's copy of the player, which knows only what was sent to it.
        var seen = other.See(me);

        me.Hold(Key.W); // the camera looks along -z
        me.Host.StepSeconds(0.6f);
        Assert.Equal(1, seen.animator!.GetInt("LowerState"));
        // A dot product above 0.99 allows about 8 degrees between the seen direction and -z.
        Assert.True(Vector3.Dot(seen.direction, -Vector3.UnitZ) > 0.99f);
        me.LetGo(Key.W);
        me.Host.StepSeconds(0.5f);
        Assert.InRange(me.Unit.position.Z, 2.5f, 4.5f);
        Assert.True(Vector3.Distance(me.Unit.position, seen.position) < 0.05f);
        Assert.Equal(0, seen.animator.GetInt("LowerState"));

        me.Hold(Key.Space);
        me.Host.StepUntil(() => seen.position.Y > 0.8f, "the player jumped");
        me.LetGo(Key.Space);
        me.Host.StepUntil(() => seen.position.Y < 0.01f, "the player landed");
    }

    [Fact]
    public void APlayerWhoseConnectionIsLostDoesNotRunOnTheSpot()
    {
        using var world = new YardWorld(Human(0, 9));
        var (me, friend) = (world.Me, Human(3, 6));
        friend.id = 77;
        using var _ = me.Host.Host.Enter();
        // The friend is added to this client's yard only. Nobody plays him, so he moves just by
        // the messages below and falls silent when they stop.
        me.Yard.Add(friend, isMyPlayer: false);
        var seen = me.Yard.Find(friend.id)!;
        // The steps of 0.3 in every 0.1 seconds match the speed of 3 in the messages, so position
        // and velocity tell the same story.
        for (var i = 0; i < 5; i++)
        {
            seen.HandleUnitMove(
                new UnitMove
                {
                    timestamp = EdgeClient.Get().serverTime,
                    posX = 3 - i * 0.3f,
                    posZ = 6,
                    velX = -3,
                    dirX = -1,
                }
            );
            me.Host.StepSeconds(0.1f);
        }
        Assert.Equal(1, seen.animator!.GetInt("LowerState"));
        // The last message still said that he runs. His copy has to stop because nothing more
        // comes, not because it was told to.
        me.Host.StepSeconds(1.5f);
        Assert.Equal(0, seen.animator.GetInt("LowerState"));
    }

    [Fact]
    public void WhoIsHitOftenEnoughFallsAndRisesAgain()
    {
        using var world = new YardWorld(Human(0, 6), Zombie(0, 4.3f), Human(0.8f, 3.9f));
        var (me, victim, friend) = (world.Me, world.Players[1], world.Players[2]);
        me.Hold(Key.F);
        me.Host.StepUntil(() => victim.Unit.tunit.dead, "the victim fell");
        me.LetGo(Key.F);
        me.Host.StepSeconds(0.2f);
        Assert.Equal("Dead", me.See(victim).animator!.CurrentState.Name);
        Assert.False(victim.Unit.starter.charController.Enabled);
        Assert.Equal(100, friend.Unit.tunit.hp); // the target stood in reach all the time
        // Five hits of 20 use up the 100 points. A sixth would mean that the friend or the fallen
        // victim was counted as well.
        Assert.Equal(5, me.Yard.hits);

        victim.Hold(Key.D); // the dead do not walk
        me.Host.StepSeconds(1);
        Assert.Equal(0, victim.Unit.position.X, 0.01f);
        // The key is still held from before, so the victim walks as soon as he has risen, without
        // a new press.
        me.Host.StepUntil(() => !victim.Unit.tunit.dead, "the victim rose");
        me.Host.StepSeconds(0.5f);
        Assert.True(victim.Unit.position.X < -0.5f);
        Assert.Equal(100, me.See(victim).tunit.hp);
    }

    [Fact]
    public void AStoneFindsItsWayAndCountsOnce()
    {
        using var world = new YardWorld(Human(0, 9), Zombie(1, 2));
        var (me, victim) = (world.Me, world.Players[1]);
        me.Hold(Key.Q);
        me.Host.StepUntil(() => victim.Unit.tunit.hp < 100, "it hit", 3);
        // The extra second leaves time for a second copy of the stone to arrive and be counted by
        // mistake.
        me.Host.StepSeconds(1);
        Assert.Equal(80, victim.Unit.tunit.hp); // both clients had that stone in the air
        Assert.Null(victim.Host.Host.Objects.FindFirst<ShotSkill>());
    }

    [Fact]
    public void WhoStepsOnAPeelReportsItHimself()
    {
        using var world = new YardWorld(Human(0, 8), Zombie(3, 8));
        var (me, victim) = (world.Me, world.Players[1]);
        using (me.Host.Host.Enter())
            me.Unit.UseSkill(BananaPeel);
        me.Host.StepSeconds(0.5f);
        // The victim is moved only after the peel has had half a second to come to rest, and then
        // walks into it.
        victim.PutAt(new Vector3(0, 0, 9));
        victim.Hold(Key.W);
        me.Host.StepUntil(() => victim.Unit.tunit.hp < 100, "the victim slipped", 3);
        me.Host.StepSeconds(0.5f);
        Assert.Equal(80, victim.Unit.tunit.hp);
        // The peel must also go on the client of the one who laid it, though it was the victim's
        // client that noticed the step.
        Assert.Null(me.Host.Host.Objects.FindFirst<ShotSkill>());
    }

    [Fact]
    public void MessagesReachOnlyWhatIsMeantToBeCalled()
    {
        using var world = new YardWorld(Human(0, 6), Human(3, 6));
        using var _ = world.Me.Host.Host.Enter();
        var unit = world.Me.See(world.Players[1]);
        // Messages name a component and a method as text. None of these may take effect: not
        // destroying the component, not setting the motor's velocity, and not an attack that comes
        // without its argument.
        foreach (
            var (component, operation) in new[]
            {
                ("HumanCharacter", "Destroy"),
                ("CharacterMotor", "SetVelocity"),
                ("HumanCharacter", "attackAnimation"),
            }
        )
            unit.HandleComponentMessage(new UnitComponentMessage { componentName = component, funcName = operation });
        Assert.True(unit.IsAlive);
        world.Me.Host.Step();
        Assert.Equal("None", unit.animator!.Layers[1].State.Name); // an attack without its kind is none
    }

    [Fact]
    public void AFullFieldLeavesNothingBehindInAFrame()
    {
        using var world = new YardWorld(Human(0, 9));
        var me = world.Me;
        // The zombies stand in a grid of ten columns and five rows: i = 23 gives x -2 and, by
        // integer division, z -3.
        for (var i = 0; i < 50; i++)
            world.Server.Add(Zombie(i % 10 - 5, i / 10 - 5), _ => default);
        using var _ = me.Host.Host.Enter();
        foreach (var unit in world.Server.Units)
            me.Yard.Add(unit, isMyPlayer: false);
        // The message, the array of units and half a second of warming up all come before the
        // measurement, because whatever they allocate would count otherwise.
        var move = new UnitMove { velX = 1, dirX = 1 };
        var others = me.Yard.units.Where(unit => !unit.isLocalPlayer).ToArray();
        me.Host.StepSeconds(0.5f);
        Assert.Equal(
            0,
            Memory.AllocatedBy(() =>
            {
                foreach (var unit in others)
                {
                    (move.timestamp, move.posX, move.posZ) = (EdgeClient.Get().serverTime, unit.position.X + 0.1f, unit.position.Z);
                    unit.HandleUnitMove(move);
                    unit.HandleTUnit(unit.tunit, fixPosition: false);
                }
                me.Host.Host.Step(1 / 60f);
            })
        );
    }

    [Fact]
    public void AWaterPistolReachesFarAndKicks()
    {
        using var world = new YardWorld(Human(0, 9, weapon: 32014), Zombie(0, 4));
        var (me, victim) = (world.Me, world.Players[1]);
        me.Hold(Key.W); // from the first step on the camera behind the unit steers, and the kick has to wear off all the same
        me.Host.StepSeconds(0.1f);
        me.LetGo(Key.W);
        // The look is set straight along -z again, so that the jet goes to the zombie five units
        // ahead.
        me.Unit.starter.FPSmotor.Reset(180, 0);
        me.Hold(Key.F);
        me.Host.StepUntil(() => me.Unit.starter.FPSmotor.kickPower.Y > 1, "it went off", 1);
        me.Host.StepUntil(() => victim.Unit.tunit.hp < 100, "somebody was wet", 3);
        me.LetGo(Key.F);
        // The state is read on the victim's client, so it must have been sent there and not just
        // set on the shooter's own.
        Assert.True(victim.See(me).HasState(UnitState.SHOOTING));
        me.Host.StepSeconds(1.5f);
        Assert.Equal(0, me.Unit.starter.FPSmotor.kickPower.Y, 0.05f);
    }
}
