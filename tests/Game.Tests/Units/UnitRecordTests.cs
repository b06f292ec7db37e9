/*
 * Puts chosen values into unit records and resource rows and checks what a unit shows or does with
 * them. A test builds a YardWorld from records, enters the host of its client, changes a row
 * through SetColumn or a record in place, and then calls HandleTUnit, UseSkill or another method
 * of the unit directly. The outcome is read from labels, name tag, figure and timers, or from the
 * shots found in the host. Where an effect needs time, the host is stepped between the change and
 * the check.
 */
using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Core;
using network;
using static Hubbub.Game.Tests.Units.YardWorld;

namespace Hubbub.Game.Tests.Units;

/// <summary>What a unit makes of its record and its rows, also of columns that our own tables leave empty.</summary>
public class UnitRecordTests
{
    /// <summary>
    /// These are row ids from several tables: CorkGun is a weapon, Cork, Jam and Dash are skills,
    /// WoodenTag and TrafficCone are items, and the rest are buffs. A number means something only
    /// together with the table it is looked up in.
    /// </summary>
    private const int CorkGun = 32013;
    private const int Cork = 21;
    private const int Jam = 16;
    private const int Dash = 19;
    private const int Boots = 1;
    private const int Springs = 6;
    private const int WoodenTag = 4001;
    private const int TrafficCone = 51004;
    private const int Prisoner = 8;
    private const int Exposed = 15;
    private const int OneHeart = 18;

    [Theory]
    [InlineData(Cork, false)]
    [InlineData(Jam, true)]
    public void WalkingOffCancelsTheWeaponsCastButNotAButtons(int skill, bool flies)
    {
        using var world = new YardWorld(Human(0, 9, CorkGun));
        var me = world.Me;
        // Using declarations are disposed in reverse order, so this scope is left before the world
        // it belongs to is disposed. Keep the world declared first.
        using var _ = me.Host.Host.Enter();
        me.Yard.mode = RoomMode.PVE_01_1;
        me.Yard.isAutoAttackOn = true;
        // The delay of 0.4 seconds ends within the 0.5 seconds stepped below, so a shot that was
        // not cancelled is out by the time the test looks for it.
        ResourceSkill.Get(skill)!.SetColumn(nameof(ResourceSkill.shotDelay), 0.4f);
        // The 1 is a marker: a cancelled cast puts timeTemp back to 0, while a cast that goes
        // through leaves it alone.
        me.Unit.mainWeapon!.timeTemp = 1;

        me.Unit.UseSkill(skill);
        // The walk has to start after UseSkill, so that it falls into the delay.
        me.Hold(Key.D);
        me.Host.StepSeconds(0.5f);

        Assert.Equal(flies, me.Host.Host.Objects.FindFirst<ShotSkill>() != null);
        Assert.Equal(flies ? 1 : 0, me.Unit.mainWeapon.timeTemp);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(144)]
    public void ADashCarriesAFewBlocksAtAnyFrameRate(int rate)
    {
        using var world = new YardWorld(Human(0, 9));
        var me = world.Me;
        using var _ = me.Host.Host.Enter();
        me.Unit.UseSkill(Dash);
        // Both rates cover two seconds, as 60 steps of 1/30 or 288 steps of 1/144. A dash that
        // moved by a fixed amount per frame would go almost five times as far at the higher rate
        // and miss the range below.
        for (var i = 0; i < rate * 2; i++)
            me.Host.StepFrame(1f / rate);
        Assert.InRange(9 - me.Unit.position.Z, 3.7f, 4.4f);
    }

    [Fact]
    public void AFoeWhoBecomesAFriendShowsTheWornNameTag()
    {
        using var world = new YardWorld(Human(0, 9));
        world.Me.Yard.mode = RoomMode.TEMPLE;
        using var _ = world.Me.Host.Host.Enter();
        var foe = Zombie(2, 4);
        foe.id = 77;
        foe.dataNametagID = WoodenTag;
        var unit = MovableUnit.Create(foe, isMyPlayer: false);
        Assert.False(unit.starter.nametag.GameObject.ActiveSelf);

        // Only the team changes here; the name tag's id was in the record from the start. So
        // HandleTUnit has to decide anew whether the tag shows when the side changes, not just
        // when the id does.
        foe.teamTag = Constants.TeamTag.HUMAN;
        unit.HandleTUnit(foe, fixPosition: false);

        Assert.True(unit.starter.nametag.GameObject.ActiveSelf);
        Assert.Same(ResourceItem.Get(WoodenTag)!.nametagSprite.Get(), unit.starter.imgNametag.Sprite);
    }

    [Fact]
    public void NameAndHeartsHangAboveATallHatUntilThatIsTakenOff()
    {
        using var world = new YardWorld(Zombie(0, 9), Human(0, 6));
        using var _ = world.Me.Host.Host.Enter();
        var human = world.Me.See(world.Players[1]);
        var usual = human.starter.label.Offset.Y;
        // The cone must lift even the lowest label, and without it the labels must return to
        // exactly the height they started from, so a lift may not be added to an earlier one.
        Assert.InRange(RoomFor(new TItem { dataID = TrafficCone }), 0.3f, 1);
        Assert.Equal(0, RoomFor(null));

        float RoomFor(TItem? hat)
        {
            // A fresh record with the id of the human on show takes the place of his old one. The
            // hat is the only thing that differs between the two calls.
            var record = Human(0, 6);
            (record.id, record.clothes!.hat) = (human.tunit.id, hat);
            record.buffs = new TUnitBuffs { buffs = { new TBuff { dataID = OneHeart } } };
            human.HandleTUnit(record, fixPosition: false);
            // Taking the minimum over the labels, hidden ones included, catches a single label
            // that stays behind inside the hat.
            return human.GameObject.GetComponentsInChildren<WorldLabel>(includeInactive: true).Min(label => label.Offset.Y) - usual;
        }
    }

    [Theory]
    [InlineData(RoomMode.TOWN, true)]
    [InlineData(RoomMode.TEMPLE, false)]
    public void WordsComeInABalloonAndOnlyInTownTheNameStays(int mode, bool nameStays)
    {
        using var world = new YardWorld(Human(0, 9));
        using var _ = world.Me.Host.Host.Enter();
        world.Me.Yard.mode = mode;
        var unit = world.Me.Unit;
        var row = ResourceItem.Get(WoodenTag)!;
        // The row borrows its own name tag picture for the balloon, so that there surely is one to
        // show.
        row.SetColumn(nameof(row.chatBalloonSprite), row.nametagSprite);
        unit.tunit.dataChatBalloonID = WoodenTag;
        unit.HandleTUnit(unit.tunit, fixPosition: false);

        unit.Say("Hello");
        Assert.True(unit.starter.imgChatBalloon.IsActiveAndEnabled);
        Assert.Equal(nameStays, unit.starter.nametag.GameObject.ActiveSelf);

        unit.tunit.dataChatBalloonID = ItemIDs.HAND; // a row without pictures
        unit.HandleTUnit(unit.tunit, fixPosition: false);
        // No time has been stepped since Say, so the words cannot have run out; the balloon goes
        // because of the row alone.
        Assert.False(unit.starter.imgChatBalloon.IsActiveAndEnabled);

        unit.tunit.dataChatBalloonID = int.MaxValue; // no such row
        unit.HandleTUnit(unit.tunit, fixPosition: false);
        // An id without a row is treated differently from a row without pictures: the balloon is
        // back, this time with its tail checked too.
        Assert.True(unit.starter.imgChatBalloon.IsActiveAndEnabled && unit.starter.imgChatBalloonTail.IsActiveAndEnabled);
    }

    /// <summary>
    /// A tick stands for ten points, with the number of ticks rounded down and the lit ones rounded
    /// up: 109 gives 10 ticks, 35 lights 4 and 91 lights 10. A maximum of 1000 would need 100
    /// ticks, but 20 are shown, so each stands for 50 points and 500 lights 10.
    /// </summary>
    [Theory]
    [InlineData(35, 100, 10, 4)]
    [InlineData(91, 109, 10, 10)]
    [InlineData(500, 1000, 20, 10)]
    public void TicksCountTenPointsEachUntilThereAreTooMany(int hp, int maxHP, int ticks, int lit)
    {
        using var world = new YardWorld(Human(0, 9));
        using var _ = world.Me.Host.Host.Enter();
        var starter = world.Me.Unit.starter;
        starter.ShowHP(hp, maxHP, isAlly: true, isSingle: false);
        // Ticks that are switched off may remain as children, so only active ones are counted. A
        // lit tick is one whose Alpha is exactly 1.
        var shown = starter.HPTicks.Transform.Children.Where(tick => tick.GameObject.ActiveSelf).ToList();
        Assert.Equal((ticks, lit), (shown.Count, shown.Count(tick => tick.GameObject.GetComponent<Panel>()!.Alpha == 1)));
    }

    [Fact]
    public void ABuffSetsTheFieldOfView()
    {
        using var world = new YardWorld(Human(0, 9));
        using var _ = world.Me.Host.Host.Enter();
        var unit = world.Me.Unit;
        // Setting the column here keeps the expected 75 independent of what the table holds.
        ResourceBuff.Get(Boots)!.SetColumn(nameof(ResourceBuff.fov), 75f);
        unit.tunit.buffs = new TUnitBuffs { buffs = { new TBuff { dataID = Boots } } };
        unit.HandleTUnit(unit.tunit, fixPosition: false);
        Assert.Equal(75, unit.starter.FPSmotor.fovNormal);
    }

    [Fact]
    public void ABuffsEffectChangesWithTheSideAndEndsWithTheBuff()
    {
        using var world = new YardWorld(Human(0, 9), Zombie(2, 4));
        using var _ = world.Me.Host.Host.Enter();
        var row = ResourceBuff.Get(Boots)!;
        // The order matters: allyPrefab has to take over the row's prefab before that is emptied
        // two lines below. The enemy's effect comes from another row, so that the two sides can be
        // told apart, and with prefab empty nothing is left for a neutral unit.
        row.SetColumn(nameof(row.allyPrefab), row.prefab);
        row.SetColumn(nameof(row.enemyPrefab), ResourceBuff.Get(Springs)!.prefab);
        row.SetColumn(nameof(row.prefab), LazyLoad<Template>.None);
        var unit = world.Me.See(world.Players[1]);
        // This snapshot of the children before any buff is what Effects subtracts, so it must be
        // an array and not a live view.
        var bare = unit.Transform.Children.ToArray();

        var ofFoe = Assert.Single(Effects(unit.tunit.teamTag, Boots));
        Assert.NotSame(ofFoe, Assert.Single(Effects(Constants.TeamTag.HUMAN, Boots)));
        Assert.Empty(Effects(Constants.TeamTag.NETURAL, Boots));
        Assert.Single(Effects(Constants.TeamTag.HUMAN, Boots));
        Assert.Empty(Effects(Constants.TeamTag.HUMAN));
        Assert.False(unit.HasBuff(Boots));

        Transform[] Effects(uint team, params int[] buffs)
        {
            unit.tunit.teamTag = team;
            unit.tunit.buffs = new TUnitBuffs();
            unit.tunit.buffs.buffs.AddRange(buffs.Select(id => new TBuff { dataID = id }));
            unit.HandleTUnit(unit.tunit, fixPosition: false);
            // A step passes before the children are read, so that the result is what a player
            // would see after a frame.
            world.Me.Host.Step();
            return [.. unit.Transform.Children.Except(bare).Where(child => child.GameObject.ActiveSelf)];
        }
    }

    [Fact]
    public void SomeBuffsOutlineFriendsAndTheOwnUnitOthersFoes()
    {
        using var world = new YardWorld(Human(0, 9), Human(0, 6), Zombie(2, 4));
        using var _ = world.Me.Host.Host.Enter();
        // The results stand in the order of the players: the own unit, the friend, the foe. The
        // last call, without buffs, shows that an outline does not outlast its buff.
        Assert.Equal([true, true, false], Outlined(Prisoner));
        Assert.Equal([false, false, true], Outlined(Exposed));
        Assert.Equal([false, false, false], Outlined());

        bool[] Outlined(params int[] buffs) =>
            [
                .. world.Players.Select(player =>
                {
                    var unit = world.Me.See(player);
                    unit.tunit.buffs = new TUnitBuffs();
                    unit.tunit.buffs.buffs.AddRange(buffs.Select(id => new TBuff { dataID = id }));
                    unit.HandleTUnit(unit.tunit, fixPosition: false);
                    return unit.unitSkin!.GetComponent<BlockFigure>()!.Outline.A > 0;
                }),
            ];
    }

    /// <summary>
    /// A damage of -1 shows nothing even for an own hit, and 0 shows "Miss" even when somebody else
    /// struck. A positive number appears only in the first of the two modes and only for the own
    /// unit's hits.
    /// </summary>
    [Theory]
    [InlineData(RoomMode.PVE_01_1, -1, true, null)]
    [InlineData(RoomMode.PVE_01_1, 0, false, "Miss")]
    [InlineData(RoomMode.PVE_01_1, 12, true, "12")]
    [InlineData(RoomMode.PVE_01_1, 12, false, null)]
    [InlineData(RoomMode.TEMPLE, 12, true, null)]
    public void OnlyOwnHitsOnMonstersShowANumber(int mode, int damage, bool isMine, string? expected)
    {
        using var world = new YardWorld(Human(0, 9), Zombie(2, 4));
        var me = world.Me;
        using var _ = me.Host.Host.Enter();
        me.Yard.mode = mode;
        var victim = me.See(world.Players[1]);
        victim.HandleAttacked(
            new UnitAttacked
            {
                attackerID = isMine ? me.Unit.tunit.id : 77,
                targetID = victim.tunit.id,
                damage = damage,
            }
        );
        // Without a label the expression is null, which is also what the cases without a number
        // expect.
        Assert.Equal(expected, victim.GetComponentInChildren<DamageLabel>()?.number.Text);
    }

    [Fact]
    public void TheStrongestStunLastsAsLongAsTheLongestAndAPushEndsByItself()
    {
        using var world = new YardWorld(Human(0, 9));
        using var _ = world.Me.Host.Host.Enter();
        var unit = world.Me.Unit;
        // Time and ratio are merged separately: the longer time and the lower ratio win, so 5 with
        // 0.6 and 2 with 0.3 become 5 with 0.3. The second pair comes in the opposite order, so
        // that neither "the first wins" nor "the last wins" would pass.
        unit.MakeSturn(5, 0.6f);
        unit.MakeSturn(2, 0.3f);
        unit.MakeDejump(1, 0.2f);
        unit.MakeDejump(3, 0.9f);
        Assert.Equal((5, 0.3f, 3, 0.2f), (unit.sturnTimer, unit.sturnSpeedRatio, unit.deJumpTimer, unit.deJumpRatio));

        unit.MakeKnockback(0.5f, Vector3.UnitX, 10);
        world.Me.Host.StepSeconds(0.7f);
        Assert.True(unit.position.X > 0.2f);
        // Nothing has ended the push from outside; the state has to go by itself within the 0.7
        // seconds.
        Assert.False(unit.HasState(UnitState.KNOCKBACK));

        // With fixPosition set, the record also ends stun and jump hindrance, long before their 5
        // and 3 seconds are over.
        unit.HandleTUnit(unit.tunit, fixPosition: true);
        Assert.Equal((-1, -1), (unit.sturnTimer, unit.deJumpTimer));
    }

    [Fact]
    public void TheUpperBodyLeansWithTheLookAndNoFurther()
    {
        using var world = new YardWorld(Human(0, 9));
        using var _ = world.Me.Host.Host.Enter();
        var unit = world.Me.Unit;
        unit.starter.FPSmotor.Reset(180, -40);
        world.Me.Host.StepSeconds(1);
        // The look is tilted by 40 degrees, but the spine takes over only about half of that. The
        // second stepped before gives the body time to get there.
        Assert.InRange(unit.unitSkin!.upperSpine!.LocalEuler.X, 15, 25);
    }

    [Fact]
    public void ATouchSkillHurtsAFoeOnceAndEndsOnTime()
    {
        using var world = new YardWorld(Human(0, 9), Zombie(3, 9));
        var me = world.Me;
        using var _ = me.Host.Host.Enter();
        var field = new GameObject("field");
        var reach = field.AddComponent<SphereCollider>();
        reach.IsTrigger = true;
        reach.Radius = 1.5f;
        var touch = field.AddComponent<TouchSkill>();
        touch.duration = 2;
        touch.Initialize(me.See(world.Players[1]), ResourceSkill.Get(Jam)!);
        field.AddComponent<OverlapDotHelper>();

        // The skill belongs to the zombie at x 3 and reaches 1.5 around it, so the player goes in
        // at x 2, out at x 0 and in again.
        foreach (var x in new[] { 2, 0, 2 })
        {
            me.PutAt(new Vector3(x, 0, 9));
            me.Host.StepSeconds(0.4f);
        }
        // One hit takes 20 points; a second one on coming back would leave 60.
        Assert.Equal(80, me.Unit.tunit.hp);
        Assert.Null(field.GetComponent<OverlapDotHelper>());
        // The walk took 1.2 seconds, so one more passes the duration of 2, and the whole field has
        // to be gone.
        me.Host.StepSeconds(1);
        Assert.False(field.IsAlive);
    }

    [Theory]
    [InlineData(CorkGun, 2, true)]
    [InlineData(CorkGun, 4, false)]
    [InlineData(0, 2, false)]
    public void AnotherSkillTakesItsPlaceOnlyWithTheWeaponForIt(int weapon, int level, bool isReplaced)
    {
        using var world = new YardWorld(Human(0, 9));
        var me = world.Me;
        using var _ = me.Host.Host.Enter();
        var game = me.Yard.myTRoomPlayer.game!;
        // Weapon and level are taken from the player's game state; the human's own record was made
        // without the cork gun.
        game.storyWeaponDataID = weapon;
        game.storyWeaponLevel = level;
        // The rule is built the way it would be read from XML, with its numbers as text. It allows
        // levels 1 to 3, so level 2 swaps the skill, while level 4 or another weapon leaves it as
        // it was.
        var rule = new TXMLElement(
            "RandomReplaceSkill",
            "",
            [new("SkillID", $"{Cork}"), new("WeaponID", $"{CorkGun}"), new("WeaponMinLevel", "1"), new("WeaponMaxLevel", "3")]
        );
        ResourceSkill.Get(Jam)!.SetColumn(nameof(ResourceSkill.randomReplaceSkills), new[] { new ResourceSkill.RandomReplaceSkill(rule) });
        me.Unit.UseSkill(Jam);
        Assert.Equal(isReplaced ? Cork : Jam, me.Host.Host.Objects.FindFirst<ShotSkill>()!.GetResSkill().id);
    }
}
