/*
 * Checks whom an attack reaches, by placing units at exact spots and reading their hp afterwards.
 * A test builds a YardWorld from records made by Human, Zombie, Buffed or Monster, sets the room
 * mode and the camera where they matter, and then attacks through Press, Click or UseSkill. Mode
 * and view have to be set, and the host stepped, before aimedUnit is read. Players keep the order
 * of the constructor, with the attacker first, so Skip(1) leaves the targets in the order they
 * were written. A hit takes 20 points, and 80 therefore means exactly one.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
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
    private const int Toaster = 301;
    private const int BananaPeel = 1002;
    private const int Cork = 21;
    private const int WaterBalloon = 22;
    private const int Crate = 210001;
    private const int Gear = 3011;
    private const int Note = 3019;
    /// <summary>
    /// Poke and Shell share the number 9 but not the table: Poke is the id of a weapon, Shell that
    /// of a buff.
    /// </summary>
    private const int Poke = 9;
    private const int Puff = 3036;
    private const int Shell = 9;

    /// <summary>
    /// The attacker stands at z 6 and looks along -z, the near foe at 4.3 and the far one at 3.4.
    /// The friend is once in front of the near foe and once between the two, and in neither case
    /// may he stop the blow or take it.
    /// </summary>
    [Theory]
    [InlineData(4.9f)] // nearer than the foe
    [InlineData(3.6f)]
    public void ASwingEndsAtTheNearestFoeWhereverFriendsStand(float friendZ)
    {
        using var world = new YardWorld(Human(0, 6), Zombie(-0.4f, 4.3f), Human(0.4f, friendZ), Zombie(-0.4f, 3.4f));
        Press(world.Me, Key.F);
        Assert.Equal([80, 100, 100], world.Players.Skip(1).Select(player => player.Unit.tunit.hp));
    }

    /// <summary>
    /// Seen from z 6, a foe 2.6 ahead or 2.2 to the side is in reach, but not one 3.2 to the side,
    /// one behind the back or one 5.5 ahead. The fourth unit, 5.7 ahead, is out of reach
    /// throughout.
    /// </summary>
    [Theory]
    [InlineData(-0.4f, 3.4f, true)]
    [InlineData(1.6f, 4.9f, true)]
    [InlineData(2.2f, 5.9f, true)] // at the player's side
    [InlineData(3.2f, 5.9f, false)]
    [InlineData(0, 7, false)]
    [InlineData(0, 0.5f, false)]
    public void WhoIsMarkedIsHitAndNobodyElse(float x, float z, bool isInReach)
    {
        using var world = new YardWorld(Human(0, 6), Zombie(x, z), Human(0.4f, 4.9f), Zombie(-0.4f, 0.3f));
        world.Me.Yard.mode = RoomMode.ZOMBIE_INFECTION;
        // A view of 180 looks along -z, where the targets are; 0 would look the other way.
        world.Me.Yard.orbit.SetView(180, 14);
        world.Me.Host.StepSeconds(0.1f);
        // The mark is kept from before the click, as the test is whether the blow goes to the one
        // shown at that moment.
        var marked = world.Me.Unit.aimedUnit;
        Assert.Equal(isInReach, marked != null);
        Click(world.Me);
        // With nobody marked and nobody hurt both sides are null. The search covers the friend
        // too, so a blow that lands on him fails the test.
        Assert.Equal(marked?.tunit.id, world.Players.Select(player => player.Unit.tunit).FirstOrDefault(unit => unit.hp < 100)?.id);
    }

    /// <summary>Blows at it would seem to miss.</summary>
    [Fact]
    public void AFoeWhomNothingHurtsIsNotMarked()
    {
        // The foe stands where a swing would reach him; only the buff keeps the mark away.
        using var world = new YardWorld(Human(0, 6), Buffed(Zombie(-0.4f, 4.3f), Shell));
        world.Me.Yard.mode = RoomMode.ZOMBIE_INFECTION;
        world.Me.Yard.orbit.SetView(180, 14);
        world.Me.Host.StepSeconds(0.1f);
        Assert.Null(world.Me.Unit.aimedUnit);
    }

    /// <summary>Whoever has run past a thing gets it all the same, but not while being bitten.</summary>
    [Theory]
    [InlineData(8.4f, false, UnitType.PLAYER)]
    [InlineData(4.2f, true, UnitType.PLAYER)]
    [InlineData(4.2f, true, UnitType.ENEMY)]
    public void ASwingGoesToAThingNearbyUnlessAFoeIsAtArmsLength(float thingZ, bool isBitten, int foeType)
    {
        // The thing is made like a human and then turned into an event. It is either 2.4 behind
        // the player with the foe ten away, or 1.8 ahead with the foe right beside it.
        var (thing, foe) = (Human(0, thingZ), Zombie(0.6f, isBitten ? 4.1f : -4));
        foe.type = foeType;
        (thing.type, thing.dataID, thing.teamTag) = (UnitType.EVENT, Gear, Constants.TeamTag.INDIVIDUAL);
        using var world = new YardWorld(Human(0, 6), thing, foe);
        world.Me.Yard.mode = RoomMode.ESCAPE;
        world.Me.Yard.orbit.SetView(180, 14);
        Click(world.Me);
        // Exactly one of the two may happen: the thing is being touched or the foe is hurt.
        Assert.Equal(!isBitten, world.Me.See(world.Players[1]).GetComponentInChildren<TouchObjectLoadingHitMark>()!.touching);
        Assert.Equal(isBitten, world.Players[2].Unit.tunit.hp < 100);
    }

    [Fact]
    public void AShotTurnsToAFoeAtArmsLengthAndNotToAThing()
    {
        // The thing is about 1.1 away and almost straight ahead, the zombie about 1.7 away and
        // well to the side. By distance or angle alone the thing would win, so the aim has to
        // prefer the foe.
        var thing = Human(0.3f, 4.9f);
        (thing.type, thing.dataID, thing.teamTag) = (UnitType.EVENT, Crate, Constants.TeamTag.INDIVIDUAL);
        using var world = new YardWorld(Human(0, 6, PeaShooter), Zombie(-1.2f, 4.8f), thing);
        world.Me.Yard.mode = RoomMode.ZOMBIE_INFECTION;
        world.Me.Yard.orbit.SetView(180, 14);
        world.Me.Host.StepSeconds(0.1f);
        Assert.Equal(world.Players[1].Unit.tunit.id, world.Me.Unit.aimedUnit?.tunit.id);
    }

    [Theory]
    [InlineData(Constants.TeamTag.HUMAN)]
    [InlineData(Constants.TeamTag.INDIVIDUAL)]
    public void ASeekersMarkIsOnThingsAsOnThoseWhoHideAmongThem(uint team)
    {
        // The same buff keeps a foe from being marked in another mode. Here the mark must appear
        // regardless, or its absence would tell the seeker which crates are not players.
        var thing = Buffed(Human(0, 4.9f), Shell);
        (thing.dataID, thing.teamTag) = (Crate, team);
        using var world = new YardWorld(Zombie(0, 6), thing);
        world.Me.Yard.mode = RoomMode.HIDEANDSEEK;
        world.Me.Yard.orbit.SetView(180, 14);
        world.Me.Host.StepSeconds(0.1f);
        Assert.NotNull(world.Me.Unit.aimedUnit);
    }

    /// <summary>A seeker who runs up to a thing has it a little aside at last.</summary>
    [Theory]
    [InlineData(0, 0.9f, true)]
    [InlineData(0.4f, 0.7f, true)]
    [InlineData(-0.9f, 1.5f, true)]
    [InlineData(1.2f, 0.7f, false)]
    public void ASeekerMarksAndHitsTheNearestThingAhead(float aside, float ahead, bool isNearHit)
    {
        var seeker = Zombie(0, 6);
        // The weapon is put into the record before the world is built from it.
        seeker.clothes!.weapon!.dataID = Poke;
        var (near, far) = (Human(aside, 6 - ahead), Human(-0.4f, 3.9f));
        near.dataID = far.dataID = Crate;
        using var world = new YardWorld(seeker, near, far);
        world.Me.Yard.mode = RoomMode.HIDEANDSEEK;
        world.Me.Yard.orbit.SetView(180, 14);
        world.Me.Host.StepSeconds(0.1f);
        Assert.Equal(world.Players[isNearHit ? 1 : 2].Unit.tunit.id, world.Me.Unit.aimedUnit?.tunit.id);
        Click(world.Me);
        Assert.Equal(isNearHit ? [80, 100] : [100, 80], world.Players.Skip(1).Select(player => player.Unit.tunit.hp));
    }

    [Fact]
    public void ASeekerWhoStandsOnAThingMeansTheOneAhead()
    {
        var seeker = Zombie(0, 6);
        seeker.clothes!.weapon!.dataID = Poke;
        // The seeker starts 1.2 up, above a crate only 0.1 away on the ground. Measured flat that
        // crate would be the nearest, yet the one 1.5 ahead has to be chosen.
        seeker.posY = 1.2f;
        var (below, ahead) = (Human(0, 5.9f), Human(0, 4.5f));
        below.dataID = ahead.dataID = Crate;
        using var world = new YardWorld(seeker, below, ahead);
        world.Me.Yard.mode = RoomMode.HIDEANDSEEK;
        world.Me.Yard.orbit.SetView(180, 14);
        world.Me.Host.StepSeconds(0.5f);
        Assert.Equal(world.Players[2].Unit.tunit.id, world.Me.Unit.aimedUnit?.tunit.id);
        Click(world.Me);
        Assert.Equal([100, 80], world.Players.Skip(1).Select(player => player.Unit.tunit.hp));
    }

    [Theory]
    [InlineData(Note)]
    [InlineData(Puff)]
    public void WhatFloatsInTheAirShieldsNobodyAndPushesNobody(int row)
    {
        var air = Human(0, 5);
        (air.type, air.dataID, air.teamTag) = (UnitType.EVENT, row, Constants.TeamTag.INDIVIDUAL);
        // The hider stands in the very place of the floating thing, so it would both cover him and
        // push him out if it were solid.
        var hider = Human(0, 5);
        hider.dataID = Crate;
        using var world = new YardWorld(Zombie(0, 6.2f), air, hider);
        world.Me.Yard.mode = RoomMode.HIDEANDSEEK;
        world.Me.Yard.orbit.SetView(180, 14);
        world.Me.Host.StepSeconds(0.5f);
        Assert.Equal(world.Players[2].Unit.tunit.id, world.Me.Unit.aimedUnit?.tunit.id);
        // The position comes from the hider's own client; after half a second it may differ by no
        // more than 0.02.
        Assert.Equal(new Vector3(0, 0, 5), world.Players[2].Unit.position, (a, b) => Vector3.Distance(a, b) < 0.02f);
    }

    [Theory]
    [InlineData(8, 80)]
    [InlineData(1, 100)] // the bare hand only touches
    public void AZombieStrikesWithTheWeaponOfItsRecord(int weapon, int hp)
    {
        var zombie = Zombie(0, 5);
        zombie.clothes!.weapon!.dataID = weapon;
        using var world = new YardWorld(zombie, Human(0, 6.2f));
        // This attacker has his victim on the +z side, so the view is 0 and not 180.
        world.Me.Yard.orbit.SetView(0, 14);
        Press(world.Me, Key.F);
        Assert.Equal(hp, world.Players[1].Unit.tunit.hp);
    }

    [Fact]
    public void OnlyWhatRunsOutIsCounted()
    {
        const int buttons = 61001;
        using var world = new YardWorld(Human(0, 6));
        var weapon = new UnitWeapon(unit: null, new TItem { dataID = buttons });
        weapon.Refill();
        Assert.Equal("999/0", weapon.leftAmmoText);
        // The text was read once just above, so this read has to return the finished string
        // without building it again.
        Assert.Equal(0, Memory.AllocatedBy(() => _ = weapon.leftAmmoText)); // it is on the screen in every frame
        Assert.Equal("", new UnitWeapon(unit: null, new TItem { dataID = PeaShooter }).leftAmmoText);
    }

    [Fact]
    public void AHeldButtonGoesOnShootingThroughTwoInARow()
    {
        using var world = new YardWorld(Human(0, 9, PeaShooter), Zombie(0, 7), Zombie(0, 5.5f), Zombie(0, 4));
        var weapon = world.Me.Unit.mainWeapon!;
        weapon.Refill();
        Press(world.Me, Key.F, seconds: 2);
        Assert.Equal(2, weapon.count);
        // Three shots of 20 leave 40 points with both the first and the second zombie. The third,
        // in the same line, is untouched because a shot ends at its second victim.
        Assert.Equal([40, 40, 100], world.Players.Skip(1).Select(player => player.Unit.tunit.hp));
    }

    [Fact]
    public void AThrowComesDownWhereItsMarkIs()
    {
        using var world = new YardWorld(Human(0, 9));
        var me = world.Me;
        using (me.Host.Host.Enter())
        {
            var skill = ResourceSkill.Get(WaterBalloon)!;
            // The mark is computed before the throw, from the same place and direction, and so is
            // a true forecast.
            var mark = me.Unit.FindLanding(skill, -Vector3.UnitZ)!.Value;
            me.Unit.UseSkill(WaterBalloon);
            var shot = me.Host.Host.Objects.FindFirst<ShotSkill>()!;
            // Without this distance at the start, the wait below could be over at once and prove
            // nothing.
            Assert.True(Vector3.Distance(mark, shot.Position) > 5);
            me.Host.StepUntil(() => Vector3.Distance(mark, shot.Position) < 0.6f, "it came there");
        }
    }

    [Theory]
    [InlineData(0, 4)]
    [InlineData(0.3f, 7.2f)] // the cork begins in the attacker's body
    public void ACorkHitsTheOneAhead(float x, float z)
    {
        using var world = new YardWorld(Human(0, 8), Zombie(x, z));
        using (world.Me.Host.Host.Enter())
            world.Me.Unit.UseSkill(Cork);
        world.Me.Host.StepSeconds(1);
        Assert.Equal(80, world.Players[1].Unit.tunit.hp);
    }

    [Theory]
    [InlineData(false, 100)]
    [InlineData(true, 80)]
    public void AWallStopsAShotOrThrowsItBack(bool bounces, int hpBehindTarget)
    {
        var thrower = Human(0, 8);
        // One zombie stands behind the wall and one behind the thrower. The wall fills z 4.5 to
        // 5.5, so the first is covered, and a stone that is thrown back flies on to the second at
        // z 10.
        using var world = new YardWorld(bounces ? Buffed(thrower, BuffIDs.PVE_WALLREBOUND) : thrower, Zombie(0, 3), Zombie(0, 10));
        var me = world.Me;
        me.Yard.mode = RoomMode.PVE_01_1;
        using (me.Host.Host.Enter())
        {
            var wall = new GameObject("wall") { Tag = GameTags.Wall };
            wall.Transform.Position = new Vector3(0, 2, 5);
            wall.AddComponent<BoxCollider>().Size = new Vector3(6, 4, 1);
            me.Unit.UseSkill(SkillIDs.THROW_STONE);
        }
        // The thrower may step aside only when the stone is out, or it would start from his new
        // place.
        me.Host.StepUntil(() => me.Host.Host.Objects.FindFirst<ShotSkill>() != null, "it flew");
        me.PutAt(new Vector3(2, 0, 8)); // out of its way back
        me.Host.StepSeconds(2.5f);
        Assert.Equal([100, hpBehindTarget], world.Players.Skip(1).Select(player => player.Unit.tunit.hp));
        Assert.Null(me.Host.Host.Objects.FindFirst<ShotSkill>());
    }

    /// <summary>
    /// The field hurts at once and then after each interval, so 0.5 gives hits at 0, 0.5, 1, 1.5
    /// and 2 seconds. An interval of 0 means a single hit, not one per frame, and a hit count of 0
    /// means none at all.
    /// </summary>
    [Theory]
    [InlineData(0.5f, 3, 3)]
    [InlineData(0.5f, 99, 5)] // within the two seconds that the attacker stands there
    [InlineData(3600, 99, 1)]
    [InlineData(0, 99, 1)]
    [InlineData(0.5f, 0, 0)]
    public void AFieldHurtsAllWhoStandInItAgainAndAgain(float interval, int hits, int expected)
    {
        var victim = Zombie(3, 3);
        // With 1000 points even five hits do not kill, so the loss can be counted.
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
        // A field goes as soon as its hits are used up, as with 3 of 3. One with hits to spare
        // stays, and so does one that never had a hit to give.
        Assert.Equal(expected != hits || hits == 0, field.IsAlive);
    }

    /// <summary>
    /// The last case is the control: a buff that only changes what a shot does at a wall leaves a
    /// single shot.
    /// </summary>
    [Theory]
    [InlineData(BuffIDs.PVE_DOUBLESHOT, 0, 2)]
    [InlineData(BuffIDs.PVE_MULTISHOT, 1, 3)]
    [InlineData(BuffIDs.PVE_OBLIQUESHOT, 0, 3)]
    [InlineData(BuffIDs.PVE_WALLREBOUND, 2, 1)]
    public void BuffsMultiplyShotsAgainstTheMachine(int buff, int level, int shots)
    {
        using var world = new YardWorld(Buffed(Human(0, 8), buff, level));
        var me = world.Me;
        me.Yard.mode = RoomMode.PVE_01_1;
        using var _ = me.Host.Host.Enter();
        me.Unit.UseSkill(SkillIDs.THROW_STONE);
        me.Host.StepSeconds(0.3f);
        Assert.Equal(shots, me.Host.Host.Objects.FindAll<ShotSkill>().Count());
    }

    /// <summary>
    /// The second monster is 3 to the side of the line of flight. A stone that springs on reaches
    /// it, while one that goes straight through the first passes it by.
    /// </summary>
    [Theory]
    [InlineData(BuffIDs.PVE_ENEMYREBOUND, 80)]
    [InlineData(BuffIDs.PVE_PENETRATESHOT, 100)]
    public void AShotSpringsFromFoeToFoe(int buff, int hpOfTheSecond)
    {
        using var world = new YardWorld(Buffed(Human(0, 8), buff), Monster(0, 3), Monster(3, 1.5f));
        var me = world.Me;
        me.Yard.mode = RoomMode.PVE_01_1;
        using (me.Host.Host.Enter())
            me.Unit.UseSkill(SkillIDs.THROW_STONE);
        me.Host.StepSeconds(2);
        Assert.Equal([80, hpOfTheSecond], world.Players.Skip(1).Select(player => player.Unit.tunit.hp));
    }

    [Fact]
    public void OneSkillEndsInAnother()
    {
        using var world = new YardWorld(Human(0, 8), Zombie(5, 8));
        var me = world.Me;
        using var _ = me.Host.Host.Enter();
        var first = ResourceSkill.Get(SkillIDs.THROW_STONE)!;
        typeof(ResourceSkill).GetProperty(nameof(first.consecutiveSkillID))!.SetValue(first, BananaPeel);
        me.Unit.UseSkill(first.id);
        // The query is lazy and runs again at each use, so the wait and the last check see the
        // shots of that moment on both clients.
        var peels = world.Players.Select(player =>
            player.Host.Host.Objects.FindAll<ShotSkill>().Where(shot => shot.GetResSkill()?.id == BananaPeel)
        );
        me.Host.StepUntil(() => peels.All(peel => peel.Any()), "the stone lay still");
        me.Host.StepSeconds(1);
        // Single is asked for after a further second, so a peel laid twice on one client would be
        // noticed.
        Assert.All(peels, peel => Assert.InRange(Assert.Single(peel).Position.Z, -8, 4));
    }

    /// <summary>
    /// The list replaces whatever buffs the record had. The same record is returned, so the call
    /// can stand inside the constructor's arguments.
    /// </summary>
    private static TUnit Buffed(TUnit unit, int buff, int level = 0)
    {
        unit.buffs = new TUnitBuffs
        {
            buffs =
            {
                new TBuff { dataID = buff, level = level },
            },
        };
        return unit;
    }

    private static TUnit Monster(float x, float z)
    {
        var monster = Zombie(x, z);
        monster.dataID = Toaster;
        return monster;
    }

    /// <summary>Blows with the mouse go where the player looks.</summary>
    private static void Click(YardClient player)
    {
        ((HeadlessDisplay)player.Host.Host.Display).CanCatchPointer = true;
        var input = player.Host.Host.Input;
        // The pointer must be caught before the button goes down, hence the step in between.
        input.WantsPointer = true;
        player.Host.Step();
        input.Post(InputEvent.MouseDown(default));
        player.Host.StepSeconds(0.05f);
        input.Post(InputEvent.MouseUp(default));
        // The button is down only briefly, and the blow lands later, so the time for that and for
        // the news to reach the others belongs to the helper.
        player.Host.StepSeconds(0.6f);
    }

    /// <summary>
    /// By default this is a short tap; a longer time keeps an automatic weapon going. The 0.6
    /// seconds after letting go let the last attack arrive before hp is read.
    /// </summary>
    private static void Press(YardClient player, Key key, float seconds = 0.05f)
    {
        player.Hold(key);
        player.Host.StepSeconds(seconds);
        player.LetGo(key);
        player.Host.StepSeconds(0.6f);
    }
}
