/*
 * Plays short scenes with the player's unit and checks where it goes, what it sends and what its
 * buffs, skills and trails do. Each test enters a room by its mode, arranges the scene through
 * pushed messages, server buffs or direct calls, lets time pass, and then reads the unit or the
 * packets sent. GiveBuff rewrites one row of the buff table and has the server hand that buff out,
 * which lets a test try a single effect alone. Shot finds the stone or other missile that the
 * player has in the air. Keys that are posted as down stay down until the test ends, so walking
 * goes on through later waits.
 */
using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Game.Tests.Core;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>The player's unit on real maps, with the rows that the game ships.</summary>
public sealed class OwnUnitTests : MatchWorld
{
    /// <summary>A buff that does nothing by itself.</summary>
    private const int Any = 40301;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheKitchensWallThrowsAStoneBackOnlyWithTheBonus(bool hasBonus)
    {
        Enter(RoomMode.PVE_01_1);
        if (hasBonus)
            Preview.Server.GiveBuff(BuffIDs.PVE_WALLREBOUND);
        Wait(0.1f);
        Me.position = Me.position with { X = 6 };
        Me.UseSkill(SkillIDs.THROW_STONE, dir: Vector3.UnitX);
        Preview.Test.StepUntil(() => Shot != null, "it flew");
        // The wait ends in two ways: the stone is gone, or it flies back along -x faster than 1.
        // Whether Shot still exists afterwards tells the two apart.
        Preview.Test.StepUntil(() => Shot is null or { rigidbody.Velocity.X: < -1 }, "it met the wall", 1);
        Assert.Equal(hasBonus, Shot != null);
    }

    [Theory]
    [InlineData(RoomMode.STORY2, 14.3f)]
    [InlineData(RoomMode.ESCAPE_EASY, 20.8f)]
    public void AStoneStopsAtTheWallOfARoom(int mode, float wall)
    {
        Enter(mode);
        Wait(0.1f);
        Me.position = new Vector3(wall - 2, 0, 0);
        Wait(0.1f);
        Me.UseSkill(SkillIDs.THROW_STONE, dir: Vector3.UnitX);
        Preview.Test.StepUntil(() => Shot != null, "it flew");
        var farthest = 0f;
        // Follows the stone for at most 20 looks of 0.05 seconds, one second in all, or until it
        // is gone.
        for (var i = 0; i < 20 && Shot is { } shot; i++)
        {
            farthest = Math.Max(farthest, shot.Transform.Position.X);
            Wait(0.05f);
        }
        // With the wall at 14.3 the player throws from 12.3, and the stone may be seen no farther
        // than 14.8. The lower bound fails if no position past the thrower was recorded.
        Assert.InRange(farthest, wall - 2, wall + 0.5f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void NobodyPushesAThingThatAHiderKeepsStill(bool isSettled)
    {
        Enter(RoomMode.HIDEANDSEEK);
        Popup_Slot.Get()!.Hide(null);
        if (isSettled)
            Preview.Server.GiveBuff(BuffIDs.HIDEANDSEEK_FREEZE);
        Wait(0.5f);
        var place = Me.position;
        // Sets another unit down 0.3 beside the player, so near that a push between the two would
        // show in the player's position half a second later.
        Scene_Game.Get()!.units.First(static unit => !unit.isLocalPlayer).ClearState(place + Vector3.UnitX * 0.3f, Vector3.UnitX);
        Wait(0.5f);
        Assert.InRange(Vector3.Distance(place, Me.position), 0, 0.01f);
    }

    [Fact]
    public void ADashDoesNotCountAsAThrow()
    {
        const int dash = 19,
            throwsOfTheSeason = 6001;
        Enter(RoomMode.TOWN);
        Preview.Server.IsClockStopped = false;
        // The task may already have a count, so the test compares the difference: a dash and a
        // throw together must add one.
        var before = Throws();
        Me.UseSkill(dash);
        Me.UseSkill(SkillIDs.THROW_STONE);
        Wait(0.5f);
        Assert.Equal(before + 1, Throws());

        static int Throws() => MyPlayer.Get()!.achievements.Find(static task => task.id == throwsOfTheSeason)!.param1;
    }

    [Theory]
    [InlineData(-1, -1, 0)]
    [InlineData(0, 0, 1)] // no direction is along +z
    public void WhereTheServerPutsThePlayerTheUnitTurnsAndConfirmsOnce(float dirX, float expectedX, float expectedZ)
    {
        Enter(RoomMode.TOWN);
        // Turns the unit to a heading that matches neither expected direction, so that the final
        // check cannot pass without a turn.
        Me.starter.FPSmotor.Reset(120, 0);
        var record = Copy(Me.tunit);
        (record.dirX, record.dirZ) = (dirX, 0);
        // Forgets moves sent on entering. The count is then read right after HandleTUnit with no
        // frame between, so the confirmation has to come from that call itself.
        Sent.Clear();
        Me.HandleTUnit(record, fixPosition: true);
        Assert.Equal(1, CountSent(Packet.Type.UnitMove));
        Wait(0.2f);
        Assert.InRange(Vector3.Distance(new Vector3(expectedX, 0, expectedZ), Me.direction), 0, 0.01f);
    }

    [Theory]
    [InlineData(RoomMode.STORY1, 4.9f, true, true)]
    [InlineData(RoomMode.STORY1, 4.9f, false, false)] // it will come by itself
    [InlineData(RoomMode.STORY1, 1.4f, true, false)]
    [InlineData(RoomMode.PVE_01_1, 4.9f, false, true)]
    [InlineData(RoomMode.PVE_01_1, 1.4f, false, false, true)] // the game strikes by itself only while the player stands
    public void WhoSwingsAtAFoeFromTooFarAwayIsToldToGoCloser(int mode, float distance, bool isDizzy, bool isTold, bool isWalking = false)
    {
        const int BunThief = 2011,
            Stars = 80500;
        Enter(mode);
        Push(new SetCamera()); // the story begins with a cut scene
        // Leaves the new foe as the one possible target. The array is needed because each push
        // takes a unit out of the list being walked.
        foreach (var other in Scene.units.Where(static unit => !unit.isLocalPlayer).ToArray())
            Push(new UnitLeft { unitID = other.tunit.id });
        // The foe is placed along +z, so the camera must look that way for it to be ahead, and for
        // W to lead towards it.
        Scene.observeCamera.SetDirectionView(Vector3.UnitZ);
        // A copy of the player's own record has its other fields filled in; what makes it a foe,
        // and its place, are then overwritten.
        var foe = Copy(Me.tunit);
        (foe.id, foe.playerID, foe.dataID, foe.teamTag, foe.type) = (9000, 0, BunThief, Room.TEAM_ZOMBIE, UnitType.ENEMY);
        (foe.posX, foe.posZ) = (Me.position.X, Me.position.Z + distance);
        foe.buffs = new TUnitBuffs();
        if (isDizzy)
            foe.buffs.buffs.Add(new TBuff { dataID = Stars });
        Push(new UnitJoined { unit = foe });
        Preview.Host.Input.Post(InputEvent.KeyDown(Key.F));
        if (isWalking)
            Preview.Host.Input.Post(InputEvent.KeyDown(Key.W));
        Wait(0.6f);
        Assert.Equal(isTold, Scene.txtOutOfReach.GameObject.ActiveSelf);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoLiesThereIsInNobodysWayNorWhileGettingUp(bool getsUp)
    {
        Enter(RoomMode.TOWN);
        foreach (var other in Scene.units.Where(unit => unit != Me).ToArray())
            Push(new UnitLeft { unitID = other.tunit.id }); // somebody may stand in the way
        Scene.observeCamera.SetDirectionView(Vector3.UnitZ);
        var fallen = Copy(Me.tunit);
        (fallen.id, fallen.playerID, fallen.dead) = (9000, 9000, true);
        // Who stays down lies one ahead, in the middle of the path. Who gets up does so on the
        // very spot where the player stands, so the two overlap at first.
        fallen.posZ += getsUp ? 0 : 1;
        Push(new UnitJoined { unit = fallen });
        Wait(0.2f);
        if (getsUp)
        {
            var risen = Copy(fallen);
            risen.dead = false;
            Push(new UnitUpdated { unit = risen });
            Wait(0.1f);
        }
        var start = Me.position.Z;
        Preview.Host.Input.Post(InputEvent.KeyDown(Key.W));
        Wait(0.8f);
        // A player held up by a body one ahead would not get as far as 2.5 in these 0.8 seconds.
        Assert.InRange(Me.position.Z - start, 2.5f, 6);
    }

    [Theory]
    [InlineData(null, 1, 1)]
    [InlineData(Tag.REVERSE_MOVE, -1, -1)]
    [InlineData(Tag.CANNOT_ROTATION, -1, -1)] // the unit runs the way it faces
    public void TheStickLeadsWhereTheCameraLooks(Tag? tag, int way, int facing)
    {
        Enter(RoomMode.TOWN);
        if (tag is { } effect)
            GiveBuff(row => row.SetColumn(nameof(row.tags), (Tag[])[effect]));
        Scene.observeCamera.SetDirectionView(Vector3.UnitZ);
        // Faces the unit away from the camera's +z. A plain walk must therefore turn it round to
        // +1, while a unit that cannot rotate keeps -1 and also moves that way.
        Me.starter.FPSmotor.Reset(180, 0);
        var start = Me.position.Z;
        Preview.Host.Input.Post(InputEvent.KeyDown(Key.W));
        Wait(0.5f);
        Assert.Equal((way, facing), (MathF.Sign(Me.position.Z - start), MathF.Sign(Me.direction.Z)));
    }

    [Fact]
    public void ABuffIsReportedWhenItsBearerHasComeFarEnough()
    {
        Enter(RoomMode.TOWN);
        Scene.observeCamera.SetDirectionView(Vector3.UnitX); // only that way counts
        // The row names itself as the buff to remove, after a distance of 2.
        GiveBuff(row =>
        {
            row.SetColumn(nameof(row.moveRemoveBuffID), Any);
            row.SetColumn(nameof(row.moveRemoveBuffDistance), 2f);
        });
        var start = Me.position.X;
        Preview.Host.Input.Post(InputEvent.KeyDown(Key.W));
        Preview.Test.StepUntil(() => CountSent(Packet.Type.BuffTriggered) > 0, "it was reported");
        // The report may come up to 0.2 late, since the distance is looked at between steps of the
        // walk.
        Assert.InRange(Me.position.X - start, 2, 2.2f);
        // W is still down, so the player goes on well past the distance; a second report would
        // make Assert.Single fail.
        Wait(1);
        Assert.Equal(Any, Assert.Single(SentOf<BuffTriggered>()).dataID);
    }

    [Fact]
    public void OthersHearTenTimesASecondWhereAPlayerIsWhateverTheFrameRate()
    {
        Enter(RoomMode.TOWN);
        Wait(0.5f);
        Sent.Clear();
        // One long frame of 0.25 seconds and 0.75 of usual ones make a second, so about ten moves
        // are due. Sending one per frame at most and forgetting the rest would give about 8, below
        // the bound of 9.
        Preview.Test.StepFrame(0.25f);
        Wait(0.75f);
        Assert.InRange(CountSent(Packet.Type.UnitMove), 9, 11);
    }

    [Fact]
    public void AnAngryPlayerAsksOnceToBecomeAZombie()
    {
        Enter(RoomMode.PVE_01_1);
        // One short of full: the key must send nothing at 99 and one request at 100.
        Me.SetZombieGauge(99);
        Tap(Key.Z);
        Assert.Equal(0, CountSent(Packet.Type.ZombieTransforms));
        Me.SetZombieGauge(100);
        Tap(Key.Z);
        // The request carries the id of the player, not that of the unit.
        Assert.Equal(MyPlayer.Get()!.id, Assert.Single(SentOf<ZombieTransforms>()).id);
        Preview.Test.StepUntil(() => Me.zombieGauge == 0, "the server knew better");
    }

    [Fact]
    public void AnEmptyGunIsFilledFromItsReserve()
    {
        const int peaShooter = 32015;
        Enter(RoomMode.TOWN);
        PushMe(me => me.clothes!.weapon = new TItem { id = 77, dataID = peaShooter });
        var gun = Me.mainWeapon!;
        gun.totalAmmoCount = 7;
        Preview.Server.IsClockStopped = false;
        Preview.Test.StepUntil(() => gun.count > 0, "it was full");
        // Of the 7 in reserve 5 go into the gun and 2 remain. The event below reports the weapon's
        // id and this remainder as text.
        Assert.Equal((5, 2), (gun.count, gun.totalAmmoCount));
        var told = Assert.Single(SentOf<FireRoomEvent>());
        Assert.Equal((1, "77", "2"), (told.type, told.args[0], told.args[1]));
    }

    [Theory]
    [InlineData(100, 26, 5)]
    [InlineData(101, 10, 3)] // of somebody else's levels only the later gains count
    public void ACharacterBringsWhatItsLevelHasUnlocked(int avatar, int attack, int speed)
    {
        Enter(RoomMode.TOWN);
        var player = MyPlayer.Get()!.tplayer;
        player.clothes = new TUnitClothes { avatar = new TItem { dataID = avatar } };
        // Whatever else the bag holds could add to the sums, so the level item has to be alone in
        // it.
        player.privateBag!.items.Clear();
        player.privateBag.items.Add(new TItem { dataID = ItemIDs.CHARACTER_LEVEL_OPTION_DOROTHY, level = 8 });
        var sums = new MyPlayerPVEItemStat();
        sums.Init();
        // The same item at level 8 gives 26 and 5 to avatar 100, but 10 and 3 to avatar 101.
        Assert.Equal((attack, speed), (sums.GetStats(ZimoStatType.ATTACK), sums.GetStats(ZimoStatType.ADD_MOVE_SPEED_PERCENT)));
    }

    [Fact]
    public void ChargesComeBackOneCoolTimeAfterAnother()
    {
        const int banana = 1002;
        Enter(RoomMode.TOWN);
        // No frame passes between the presses, so nothing recharges meanwhile: two charges are
        // spent and the third press sends nothing.
        for (var presses = 0; presses < 3; presses++)
            Me.UseSkill(banana);
        Assert.Equal(2, CountSent(Packet.Type.UnitShotSkill));

        Preview.Server.IsClockStopped = false;
        foreach (var ready in (int[])[1, 2])
        {
            // Lets one cool time and half a second pass in quarter seconds. If both charges came
            // back together, the first round would already read 2 instead of 1.
            for (var passed = 0f; passed < Me.GetSkillCoolTime(banana) + 0.5f; passed += 0.25f)
                Preview.Test.StepFrame(0.25f);
            Assert.Equal(ready, Me.GetSkillStackCount(banana));
        }
    }

    [Fact]
    public void ADizzyPlayerNeitherStrikesNorThrows()
    {
        const int dizzy = 3;
        Enter(RoomMode.ZOMBIE_INFECTION);
        Preview.Server.GiveBuff(dizzy);
        Wait(0.1f);
        Tap(Key.F);
        Tap(Key.Q);
        // A sum of 0 means that neither the blow from F nor the throw from Q was sent.
        Assert.Equal(0, CountSent(Packet.Type.UnitComponentMessage) + CountSent(Packet.Type.UnitShotSkill));

        // The buff was given under the old tables and is removed under the new ones; the throw
        // after it shows that nothing of it is left behind.
        GameManager.Get().SetLanguage("Korean"); // reads the tables anew
        Me.RemoveBuff(dizzy);
        Tap(Key.Q);
        Assert.Equal(1, CountSent(Packet.Type.UnitShotSkill));
    }

    [Fact]
    public void AnAttachPointSitsBetweenItsBonesAndAFoesTrailIsOff()
    {
        Enter(RoomMode.TEMPLE);
        var foe = Scene.units.First(unit => !Me.IsAllyWith(unit) && unit.type == UnitType.PLAYER);
        var mine = AddTrail(Me);
        var his = AddTrail(foe);
        var target = mine.GetComponent<TrailTarget>()!;
        // Equal weights of 0.5 put the point halfway between the two units, which the last
        // assertion works out from their positions.
        target.bones = [new BoneWeight { bone = Me.GameObject, weight = 0.5f }, new BoneWeight { bone = foe.GameObject, weight = 0.5f }];
        Wait(1);
        Assert.True(mine.IsEmitting);
        Assert.False(his.IsEmitting);
        Assert.InRange(Vector3.Distance((Me.position + foe.position) / 2, target.Transform.Position), 0, 0.01f);

        static ParticleSystem AddTrail(MovableUnit unit)
        {
            // The point hangs on its unit and has its particles before Refresh is called on the
            // target.
            var point = new GameObject("trail");
            point.Transform.SetParent(unit.Transform);
            var particles = point.AddComponent<ParticleSystem>();
            particles.Loops = true;
            point.AddComponent<TrailTarget>().Refresh();
            return particles;
        }
    }

    [Fact]
    public void ATrailShowsAlsoWhenTheLastOneWasOffInTheAir()
    {
        Enter(RoomMode.TEMPLE);
        var (skin, trails) = (Me.unitSkin!, ResourceManager.Get().GetItemsByType(ResourceItem.Type.TRAIL).ToList());
        foreach (var trail in trails)
        {
            skin.SetAccessory(skin.trailTarget, ResourceItem.Type.TRAIL, new TItem { dataID = trail.id });
            var effects = skin.trailTarget!.GameObject.GetComponentsInChildren<ParticleSystem>().ToList();
            // Assert.All passes on an empty list, so a trail without effects has to be caught
            // here.
            Assert.NotEmpty(effects);
            Assert.All(effects, static effect => Assert.True(effect.IsEmitting));
            // Leaves the trail switched off, which is the state that the next round has to
            // overcome.
            skin.trailTarget.SetEmission(enabled: false, force: false);
        }
        // With a single trail nothing would ever follow one that was off, and the loop would prove
        // nothing.
        Assert.True(trails.Count > 1);
    }

    /// <summary>The town's row leaves the distances to the map.</summary>
    [Theory]
    [InlineData(RoomMode.TOWN)]
    [InlineData(RoomMode.ZOMBIE_INFECTION)]
    public void FogOfABuffOrOfTheServerGoesAsItCame(int mode)
    {
        Enter(mode, isWaiting: true);
        var air = Scene.mapRoot!.air!;
        // Both kinds of fog must lead back to exactly these three values, whether the map or the
        // mode's row set them.
        var before = (air.FogColor, air.FogStart, air.FogEnd);
        GiveBuff(row =>
        {
            row.SetColumn(nameof(row.tags), (Tag[])[Tag.FOG]);
            row.SetColumn(nameof(row.fog), 9);
            row.SetColumn(nameof(row.red), 1f);
        });
        // The buff's 9 becomes start and end alike, and its red replaces the colour.
        Assert.Equal((new Color(1, 0, 0), 9, 9), (air.FogColor, air.FogStart, air.FogEnd));
        PushMe(static unit => unit.buffs!.buffs.Clear());
        Assert.Equal(before, (air.FogColor, air.FogStart, air.FogEnd));

        var field = Copy(Room.tfield!);
        field.forcedFog = 7;
        Push(new FieldUpdated { field = field });
        Assert.Equal((7, 7), (air.FogStart, air.FogEnd));
        // A forced fog of -1 stands for none, so the values from before must return.
        field.forcedFog = -1;
        Push(new FieldUpdated { field = field });
        Assert.Equal(before, (air.FogColor, air.FogStart, air.FogEnd));
    }

    [Fact]
    public void AMapCanShowWhereOneWalks()
    {
        Enter(RoomMode.TOWN);
        var map = Preview.Host.Objects.FindFirst<MapRoot>()!;
        // A mesh made here lets Assert.Same recognise it by identity when the display has taken it
        // over.
        map.navMesh = new GameObject("walkable").AddComponent<MeshRenderer>();
        map.navMesh.Mesh = new Mesh();
        var display = new GameObject("display");
        display.Transform.SetParent(map.Transform);
        var shown = display.AddComponent<MeshRenderer>();
        display.AddComponent<NavMeshRenderer>();
        Wait(0.1f);
        Assert.Same(map.navMesh.Mesh, shown.Mesh);
    }

    /// <summary>Gives the player a buff of that kind.</summary>
    private void GiveBuff(Action<ResourceBuff> change)
    {
        // The row must be changed before the server gives the buff, so that the buff begins with
        // the new values. The wait afterwards lets it reach the unit.
        change(ResourceBuff.Get(Any)!);
        Preview.Server.GiveBuff(Any);
        Wait(0.1f);
    }

    /// <summary>
    /// Searched anew at each use, so it turns null as soon as the missile is gone; a missile of
    /// somebody else does not count.
    /// </summary>
    private ShotSkill? Shot => Preview.Host.Objects.FindAll<ShotSkill>().Find(shot => shot.GetSenderMovableUnit() == Me);
}
