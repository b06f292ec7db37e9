/*
 * Puts single map parts into a running client and checks the scene and the packets that the client
 * sends. A test enters a mode, builds a part with Make or Zone, provokes it by a hit, a move or a
 * pushed packet, and lets time run with Wait before it reads SentOf. Make fills in the fields
 * before the object becomes active, and Zone adds a volume that is brought to the player
 * afterwards. EnterTown clears the player's surroundings first, because other units would disturb
 * places and touches.
 */
using System.Numerics;
using Hubbub.Engine.Animation;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Zones, marks and volumes as a map's author may set them up, and what the server hears of them.</summary>
public sealed class MapPartTests : MatchWorld
{
    private const int Signpost = 60;
    private const int Hive = 3026;
    /// <summary>
    /// Units nearer than this are sent away by EnterTown; one at exactly 6 stays.
    /// </summary>
    private const float FreeSpace = 6;

    /// <summary>
    /// Only touches named "zone" appear here, so a part must have that key to be seen. The query is
    /// built anew at each use and shows what has been sent so far.
    /// </summary>
    private IEnumerable<string> Reports => SentOf<ObjectTouched>().Where(static each => each.name == "zone").Select(Word);
    private static DamagePackage MyHit => new() { unit = Me };

    /// <summary>
    /// A plain zone reports the way out whenever preserve is set, whether the player dies or
    /// leaves. A save point with preserve does so only at a death, so case five ends with "in"
    /// alone.
    /// </summary>
    [Theory]
    [InlineData(false, false, false, "in")]
    [InlineData(false, false, true, "in")]
    [InlineData(false, true, false, "in out")]
    [InlineData(false, true, true, "in out")]
    [InlineData(true, true, false, "in")]
    [InlineData(true, true, true, "in out")]
    public void OnlyAKeptZoneReportsTheWayOutAndASavePointOnlyADeath(bool isSavePoint, bool preserve, bool dies, string reports)
    {
        EnterTown();
        var zone = isSavePoint ? Zone<EnterPlayerSpawnerTrigger>(SetUp) : Zone<EnterTrigger>(SetUp);
        Assert.Equal(preserve, Me.IsIn("zone"));
        var entry = Assert.Single(SentOf<ObjectTouched>(), static each => each.name == "zone");
        // A save point sends its own Z and a direction of 1; a plain zone leaves both at 0.
        Assert.Equal(isSavePoint ? (zone.Transform.Position.Z, 1) : (0, 0), (entry.posZ, entry.dirZ));

        if (dies)
            PushMe(static unit => unit.dead = true);
        else
            MoveAway(zone);
        Assert.Equal(reports, string.Join(' ', Reports));
        // Holds in all six cases: the client forgets the zone even when it reports no way out.
        Assert.False(Me.IsIn("zone"));

        void SetUp(EnterTrigger trigger)
        {
            trigger.key = "zone";
            trigger.preserve = preserve;
        }
    }

    /// <summary>
    /// The part keeps its default range, which must lie between 4 and 6. In the third case the
    /// distance would do, but team 77 does not fit.
    /// </summary>
    [Theory]
    [InlineData(4, 0, true)]
    [InlineData(6, 0, false)]
    [InlineData(4, 77, false)]
    public void AHiddenThingShowsToItsTeamFromNearby(float away, int team, bool isShown)
    {
        EnterTown();
        var near = new GameObject("secret").AddComponent<ShowNearby>();
        near.Transform.Position = Me.position + new Vector3(away, 0, 0);
        near.team = team;
        near.target = new GameObject("mark");
        // Starts in the opposite state, so that the part has to act in each case, be it to show or
        // to hide.
        near.target.SetActive(!isShown);
        Preview.Test.Step(2);
        Assert.Equal(isShown, near.target.ActiveSelf);
    }

    [Fact]
    public void AFlickeringThingIsThereForItsShareOfTheTime()
    {
        EnterTown();
        var flicker = new GameObject("flicker").AddComponent<SyncedFlicker>();
        flicker.visibleDuration = 1.5f;
        flicker.invisibleDuration = 0.5f;
        flicker.target = new GameObject("floor");
        // Twenty looks 0.1 seconds apart cover 2 seconds, one full cycle of 1.5 on and 0.5 off.
        // About 15 looks find the thing there, and one more or less is allowed for frames at the
        // edges.
        var seen = 0;
        for (var look = 0; look < 20; look++)
        {
            Wait(0.1f);
            seen += flicker.target.ActiveSelf ? 1 : 0;
        }
        Assert.InRange(seen, 14, 16);
    }

    [Fact]
    public void AnAnimationStandsWhereTheAgeOfTheMatchPutsIt()
    {
        Enter(RoomMode.ESCAPE);
        var wheel = new GameObject("wheel").AddComponent<Animator>();
        var turning = new AnimationState
        {
            Name = "Turn",
            Speed = 2,
            Clip = new AnimationClip { Seconds = 4, Loop = true },
        };
        wheel.Machine = new StateMachine { Layers = [new AnimationLayer { States = [turning] }] };
        wheel.GameObject.AddComponent<AniSyncByModeCreatedAt>();
        Wait(0.1f);
        // Knocks the wheel half a turn out of place, so that the event has something to correct.
        wheel.NormalizedTime += 0.5f;

        GameManager.Get().DispatchEvent(GameEventType.MY_ROOM_INITIALIZED);
        // A clip of 4 seconds at speed 2 takes 2 seconds a turn. The rest of the age after whole
        // turns, divided by 2, is the share of the turn: an age of 7 seconds gives 1 / 2 = 0.5.
        Assert.Equal((EdgeClient.Get().serverTime - Room.mode_createdAt) % 2 / 2, wheel.NormalizedTime, 0.001);
    }

    [Fact]
    public void AnAchievementZoneCountsEveryVisitForAllItsIds()
    {
        EnterTown();
        // Achievements go out through the WorldClient, so its packets are added to the list that
        // SentOf reads.
        WorldClient.Get().sendCallback += Sent.Add;
        var zone = Zone<EnterAchievementTrigger>(static trigger =>
        {
            trigger.achievementID = 901;
            trigger.achievementID_2 = [902];
        });
        MoveAway(zone);
        // Coming back after leaving is the second visit, and both ids must be sent again in the
        // same order.
        zone.Transform.Position = Me.center;
        Wait(0.2f);
        Assert.Equal([901, 902, 901, 902], SentOf<IncreaseAchievement>().Select(static each => each.achievement!.id));
    }

    [Fact]
    public void ThingsFollowTheirVariableAlsoWhileHidden()
    {
        EnterTown();
        var visible = Make<FieldVarVisibleTrigger>(static trigger => trigger.fieldVarID = 1);
        var doomed = Make<FieldVarDestroyTrigger>(static trigger => trigger.fieldVarID = 2);
        var shapes = Make<FieldVarMeshTrigger>(static trigger =>
        {
            trigger.fieldVarID = 1;
            trigger.meshes = [new GameObject(), new GameObject()];
        });
        // The digits stand for the visible part, mesh 0 and mesh 1. The value picks the mesh by
        // its index: 1 gives "101", 0 hides the first part and shows mesh 0, and 2 has no mesh, so
        // all are off. The last step shows that a hidden part still hears of changes.
        foreach (var (value, shown) in new[] { (1, "101"), (2, "000"), (0, "010"), (1, "101") })
        {
            Push(new FieldVariableUpdated { id = 1, value = value });
            Assert.Equal(shown, string.Concat(shapes.meshes.Prepend(visible.GameObject).Select(static each => each!.ActiveSelf ? 1 : 0)));
        }
        // Changes of variable 1 have left it alone; only a value for its own variable 2 destroys
        // it.
        Assert.True(doomed.IsAlive);
        Push(new FieldVariableUpdated { id = 2, value = 3 });
        Assert.False(doomed.IsAlive);
    }

    [Fact]
    public void MarksAnswerOnlyToThePlayersOwnHits()
    {
        EnterTown();
        var other = Scene.units.First(static unit => unit != Me);
        var once = Make<TouchObjectHitMark>(static mark =>
        {
            mark.key = "once";
            mark.touchAndRemove = true;
        });
        var hidden = Make<TouchObjectHideHitMark>(static mark => mark.key = "hidden");
        hidden.Transform.Position = new Vector3(4, 5, 6);
        IHitMark[] marks = [once, hidden, other.GameObject.AddComponent<TouchUnitHitMark>()];
        // Drops what was sent on entering, so that the hits alone are counted.
        Sent.Clear();
        // The other unit strikes all the marks first. Had that counted, there would be additional
        // packets, and the first mark would already be gone when the player strikes.
        foreach (var attacker in new[] { other, Me })
        foreach (var mark in marks)
            mark.OnHit(new DamagePackage { unit = attacker });
        // The Y tells where a touch took place: the first mark stands at the origin, the hidden
        // one at height 5.
        Assert.Equal([("once", 0f), ("hidden", 5f)], SentOf<ObjectTouched>().Select(static each => (each.name, each.posY)));
        Assert.Equal(other.tunit.id, Assert.Single(SentOf<UnitTouched>()).targetID);
        Assert.False(once.IsAlive);
    }

    [Fact]
    public void ASignIsWrittenWhileBuildingAndReadInPlay()
    {
        Enter(RoomMode.CUSTOM, isWaiting: true);
        // Two cells along X from the player, with the fractions cut off because blocks lie on
        // whole cells.
        var cell = new Vector3i((int)Me.position.X + 2, (int)Me.position.Y, (int)Me.position.Z);
        PutSign();
        HitSign();
        var editor = Preview.Host.Objects.FindFirst<Popup_Input>()!;
        PutSign(); // the server confirms it during the typing
        editor.input.Text = "Mind the goose";
        // Typing alone sends nothing; only OnOK does.
        Assert.Empty(SentOf<PutMapTileNoticeText>());
        editor.OnOK();
        var written = Assert.Single(SentOf<PutMapTileNoticeText>());
        Assert.Equal((cell, "Mind the goose"), (new Vector3i(written.posX, written.posY, written.posZ), written.text));

        PushRoom(static room => room.state = Room.State.PLAYING);
        // The same hit now has to open the briefing to read, not the editor.
        HitSign();
        Wait(1); // letter by letter
        Assert.Equal(["Mind the goose"], Read(GameManager.Get().GetPopup<Popup_Briefing>()!.GameObject));

        void PutSign()
        {
            Scene.terrain.PutBlock(new TGameMapTile { tileID = Signpost }, cell, sendPacket: false);
            Wait(0.5f);
        }

        // Looks the block's object up at each hit, since PutSign lays the block again between
        // hits.
        void HitSign() => Scene.terrain.GetMapTileObject(cell)!.GetComponentInChildren<TouchTileNoticeHitMark>()!.OnHit(MyHit);
    }

    [Fact]
    public void TheBellOfTheThirdStoryIsRungWithTheDial()
    {
        Enter(RoomMode.STORY3);
        Preview.Server.IsClockStopped = false;
        Preview.Test.StepUntil(() => Scene.cameraType == CameraType.CUSTOM, "the cut scene ran");
        // Needs the wait before it: until the cut scene begins the camera is not CUSTOM either,
        // and this would pass at once.
        Preview.Test.StepUntil(() => Scene.cameraType != CameraType.CUSTOM, "it was over", seconds: 20);
        Preview.Host.Objects.FindFirst<TouchObjectLoadingHitMark>()!.OnHit(MyHit);
        Preview.Test.StepUntil(() => Scene.panelMapObjectActivating_Event.Cursor.GameObject.ActiveInHierarchy, "the hand ran", seconds: 2);
    }

    [Fact]
    public void CopiesOfAThingShareOutTheirNumbersUntilNoneIsLeft()
    {
        Enter(RoomMode.TEMPLE);
        // With idRange 3 the numbers 1 to 3 go to three copies, and the fourth keeps the plain
        // key. The keys are sorted before the comparison, so which copy gets which number stays
        // open.
        var keys = Enumerable
            .Range(0, 4)
            .Select(_ =>
                Make<RandomTouchObjectLoadingHitMark>(static mark =>
                {
                    mark.key = "gate";
                    mark.idRange = 3;
                }).key
            );
        Assert.Equal(["gate", "gate_1", "gate_2", "gate_3"], keys.Order());

        // A range of 1 leaves a single number to draw. The door adds it to both variables as well
        // as to its key: 10 becomes 11 and 20 becomes 21.
        var door = Make<RandomDoorObjectLoadingHitMark>(static mark =>
        {
            mark.key = "door";
            mark.idRange = 1;
            mark.openFieldVarID = 10;
            mark.lockedFieldVarID = 20;
        });
        Assert.Equal(("door_1", 11, 21), (door.key, door.openFieldVarID, door.lockedFieldVarID));
    }

    /// <summary>The swing that just misses a foe meets the door behind.</summary>
    [Theory]
    [InlineData(20, true)]
    [InlineData(3, false)]
    public void ALockedDoorIsSilentWhileAFoeIsNear(float distance, bool isToldWhy)
    {
        Enter(RoomMode.NO_RULE);
        var door = Make<DoorObjectLoadingHitMark>(static mark =>
        {
            mark.openFieldVarID = 10;
            mark.lockedFieldVarID = 20;
        });
        // All foes go to one spot, so that the distance of the case is also the distance of the
        // nearest one.
        foreach (var foe in Scene.units.Where(static unit => unit.IsFoeOf(Me)))
            foe.Transform.Position = Me.position + new Vector3(distance, 0, 0);
        door.OnHit(MyHit);
        Preview.Test.Step(2);
        Assert.Equal(isToldWhy, Read(Scene.panelCenterLabel.GameObject).Contains(LocalizerUtility.L("System_CannotOpenDoor")));
    }

    [Fact]
    public void WorkThatBeganInASlowFrameIsDoneNotBrokenOff()
    {
        EnterTown();
        var hand = Make<Hand>(static _ => { });
        // Make lets time pass before it returns, so the hand gets its lever only afterwards and
        // strikes in the next frame, the slow one.
        hand.Lever = Make<TouchObjectLoadingHitMark>(static mark => (mark.key, mark.openTimer) = ("zone", 1));
        // One single frame of 0.3 seconds, in which the work begins. The hold of 1 second must
        // still run to its end without the sign for broken work.
        Preview.Host.Step(0.3f);
        Preview.Test.StepUntil(() => Reports.Any(), "the lever was pulled", seconds: 2);
        Assert.False(Scene.panelMapObjectActivating.broken.GameObject.ActiveSelf);
    }

    [Theory]
    [InlineData(false, "cancel")]
    [InlineData(true, "in")]
    public void AHoldEndsWhenTheServerBlocksIt(bool isLeftAlone, string report)
    {
        EnterTown();
        var lever = Make<TouchObjectLoadingHitMark>(static mark =>
        {
            mark.key = "zone";
            mark.openTimer = 1;
            mark.sendCancel = true;
        });
        lever.OnHit(MyHit);
        // A second strike during the hold must not start it again, hence the single start packet
        // below.
        lever.OnHit(MyHit);
        Assert.Single(SentOf<ObjectTouchStarted>());
        Assert.True(Scene.panelMapObjectActivating.GameObject.ActiveSelf);
        if (!isLeftAlone)
            Push(new ObjectTouchBlocked());
        // Longer than the hold of 1 second: left alone it ends as "in", while a blocked one must
        // send only its cancel and nothing at the end.
        Wait(1.2f);
        Assert.Equal([report], Reports);
        Assert.False(Scene.panelMapObjectActivating.GameObject.ActiveSelf);
    }

    [Theory]
    [InlineData(false, 0, 1)]
    [InlineData(true, 0, 0)]
    [InlineData(false, 6, 0)]
    public void WhoDiesOrWalksOffBeforeTheServerAllowsATouchDoesNotBeginIt(bool dies, int blocks, int begun)
    {
        EnterTown();
        // With checkObjectState the touch does not begin at once. No frame passes between this hit
        // and the changes below, so they come before the answer.
        Make<TouchObjectLoadingHitMark>(static mark => mark.checkObjectState = true).OnHit(MyHit);
        Me.tunit.dead = dies;
        // Called in all cases; with 0 blocks the player stays in place and the touch begins, so it
        // is the distance and not the call that stops it.
        Me.ClearState(Me.position + blocks * Vector3.UnitX, Vector3.UnitX);
        Wait(0.2f);
        Assert.Equal(begun, SentOf<ObjectTouchStarted>().Count());
    }

    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void HelpingSomebodyUpTakesItsTimeAndHidesTheChangeOfSides(float seconds)
    {
        EnterTown();
        var friend = Scene.units.First(static unit => unit != Me && unit.type == UnitType.PLAYER);
        Scene.SetRescueMark(friend, seconds);
        Wait(0.1f);
        friend.GetComponentInChildren<TouchUnitLoadingHitMark>()!.OnHit(MyHit);
        // The dial shows only when there is time to wait, but the button for changing sides is
        // away in both cases, even with 0 seconds.
        Assert.Equal(
            (seconds > 0, false),
            (Scene.panelMapObjectActivating.GameObject.ActiveSelf, Scene.panelTown.bt_TownChangeTeam.IsActiveAndEnabled)
        );
        // No frame has run since the hit, so even help that takes no time is not sent yet.
        Assert.Empty(SentOf<UnitTouched>());
        Wait(seconds + 0.1f);
        Assert.Equal(friend.tunit.id, Assert.Single(SentOf<UnitTouched>()).targetID);
        Assert.True(Scene.panelTown.bt_TownChangeTeam.IsActiveAndEnabled);
    }

    [Theory]
    [InlineData(0.9f)]
    [InlineData(0.1f)] // one stands on the other
    public void ABlowHelpsAFallenFriendUpThoughOthersStandThere(float ahead)
    {
        Enter(RoomMode.TEMPLE);
        // Joins first and stands at the same spot as the fallen one, so that a blow that took the
        // nearest or first unit would meet the wrong one.
        Join(9000, isDown: false);
        Join(9001, isDown: true);
        Tap(Key.F);
        Wait(1.2f);
        Assert.Equal(9001, Assert.Single(SentOf<UnitTouched>()).targetID);
        // The blow that helps must not count as an attack too.
        Assert.Empty(SentOf<UnitAttacked>());

        void Join(long id, bool isDown)
        {
            // A copy of the player's own record is on the same side. The fallen one takes 1 second
            // to help up, which the wait of 1.2 seconds covers; the other has -1. Both are moved
            // along the player's view, and the height stays.
            var unit = Copy(Me.tunit);
            (unit.id, unit.playerID, unit.dead, unit.rescueDelay) = (id, id, isDown, isDown ? 1 : -1);
            (unit.posX, unit.posZ) = (unit.posX + Me.Transform.Forward.X * ahead, unit.posZ + Me.Transform.Forward.Z * ahead);
            Push(new UnitJoined { unit = unit });
        }
    }

    /// <summary>
    /// The find stands before the zombie, who is 8 ahead. At 6 it is out of reach for both ids; 3.5
    /// ahead or 1.2 aside is near enough to work at.
    /// </summary>
    [Theory]
    [InlineData(3011, 6, 0, false)]
    [InlineData(3012, 6, 0, false)]
    [InlineData(3012, 3.5f, 0, true)]
    [InlineData(3011, 0, 1.2f, true)]
    public void AShotPassesAboveWhatHandsCanWorkAt(int find, float ahead, float aside, bool isInReach)
    {
        const int peaShooter = 32015,
            zombie = 2001;
        Enter(RoomMode.TEMPLE);
        PushMe(static me => me.clothes!.weapon = new TItem { id = 77, dataID = peaShooter });
        // Loads the new weapon at once, so that the tap below can fire.
        Me.mainWeapon!.Refill();
        Join(find, UnitType.EVENT, ahead, aside);
        Join(zombie, UnitType.PLAYER, ahead: 8, aside: 0);
        Scene.observeCamera.SetView(Me.Transform.Euler.Y, 2); // at the zombie
        Wait(0.2f);
        Tap(Key.F);
        Wait(0.5f);
        // Holds in every case: the find never takes the shot, not even when it is within reach.
        Assert.Equal(zombie, Assert.Single(SentOf<UnitAttacked>()).targetID);
        Assert.Equal(isInReach, Scene.panelMapObjectActivating.GameObject.ActiveSelf);

        void Join(int row, int type, float ahead, float aside)
        {
            // The row serves as both id and dataID, so the target can be compared with the
            // zombie's row. The complement of a tag never equals the tag, so these units are not
            // on the player's side.
            var unit = Copy(Me.tunit);
            (unit.id, unit.playerID, unit.dataID, unit.type, unit.teamTag) = (row, 0, row, type, ~unit.teamTag);
            var way = Me.Transform.Forward * ahead + Me.Transform.Right * aside;
            (unit.posX, unit.posZ) = (unit.posX + way.X, unit.posZ + way.Z);
            Push(new UnitJoined { unit = unit });
        }
    }

    [Fact]
    public void AVolumeOnAUnitIgnoresThatUnit()
    {
        EnterTown();
        Zone<TouchObjectTrigger>(static trigger =>
        {
            trigger.key = "zone";
            trigger.Transform.SetParent(Me.Transform);
        });
        Assert.Empty(Reports);
        // The same volume without the player as its parent does report. That shows that the
        // silence above came from the parent and not from a wrong place.
        Zone<TouchObjectTrigger>(static trigger => trigger.key = "zone");
        Assert.Equal(["in"], Reports);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoGetsIntoAUnitsVolumeTouchesThatUnit(bool appearsAroundPlayer)
    {
        EnterTown();
        var hive = Scene.CreateUnit(new TUnit { id = 9000, dataID = Hive }, isMyPlayer: false);
        // The hive itself stays far above, so only its volume can meet the player.
        hive.position = new Vector3(0, 100, 0);
        Zone<TouchUnitTrigger>(trigger =>
        {
            trigger.Transform.SetParent(hive.Transform);
            // Here the volume already lies around the player when it wakes; otherwise Zone moves
            // it there afterwards. Both must count as a touch of the hive.
            if (appearsAroundPlayer)
                trigger.Transform.Position = Me.center;
        });
        Assert.Equal(9000, Assert.Single(SentOf<UnitTouched>()).targetID);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AFlyingChaserComesOnlyForWhomItSees(bool hasLowWall)
    {
        EnterTown();
        var aside = new Vector3(3, 0, 0);
        // The wall stands a quarter of the way to the hive, 0.75 from the player, and is 1 high.
        if (hasLowWall)
        {
            var wall = new GameObject();
            wall.Transform.Position = Me.position + aside / 4;
            wall.AddComponent<BoxCollider>().Size = new Vector3(0.1f, 1, 4);
        }
        var hive = Scene.CreateUnit(new TUnit { id = 9000, dataID = Hive }, isMyPlayer: false);
        hive.position = Me.position + aside;
        Wait(3);
        // Three seconds are enough for the hive to come over and touch the player when nothing
        // stands between them.
        Assert.Equal(!hasLowWall, SentOf<UnitTouched>().Exists(static each => each.targetID == 9000));
    }

    [Theory]
    [InlineData(true, false, true, false)]
    [InlineData(false, true, false, true)]
    public void SomeThingsAreGoneWhileBuildingOrPlaying(bool hideOnPlaying, bool hideOnCrafting, bool showsIdle, bool showsInPlay)
    {
        Enter(RoomMode.TEMPLE, isWaiting: true);
        var thing = Make<HideOnPlaying>(hide =>
        {
            hide.hideOnPlaying = hideOnPlaying;
            hide.hideOnCrafting = hideOnCrafting;
        });
        Assert.Equal(showsIdle, thing.GameObject.ActiveSelf);
        PushRoom(static room => room.state = Room.State.PLAYING);
        // In the second case the thing has hidden itself before, so it must hear of the new state
        // although it is inactive.
        Assert.Equal(showsInPlay, thing.GameObject.ActiveSelf);
    }

    /// <summary>
    /// Cancel is looked at before exit, so a report with both reads "cancel"; one with neither is
    /// an entry.
    /// </summary>
    private static string Word(ObjectTouched report) =>
        report switch
        {
            { cancel: true } => "cancel",
            { exit: true } => "out",
            _ => "in",
        };

    /// <summary>Set up before it wakes, as if it came with a map.</summary>
    private T Make<T>(Action<T> setUp)
        where T : Component, new()
    {
        var thing = new GameObject();
        // While the object is inactive the new component does not start, so it finds all its
        // fields filled in when it does.
        thing.SetActive(false);
        var component = thing.AddComponent<T>();
        setUp(component);
        thing.SetActive(true);
        // Lets the component start and run a few frames; it may have acted already when the caller
        // gets it.
        Wait(0.1f);
        return component;
    }

    /// <summary>Where nobody jostles the player.</summary>
    private void EnterTown()
    {
        Enter(RoomMode.TOWN);
        var crowd = Scene.units.Where(static unit => unit != Me && Vector3.Distance(unit.position, Me.position) < FreeSpace);
        // The list is complete before the packets are pushed, so the units can leave the scene
        // without disturbing the query over them.
        Push([.. crowd.Select(static unit => new UnitLeft { unitID = unit.tunit.id })]);
    }

    /// <summary>A volume that starts elsewhere and then lies around the player.</summary>
    private T Zone<T>(Action<T> setUp)
        where T : Component, new()
    {
        var zone = Make<T>(trigger =>
        {
            // Place and collider come before setUp, so a test can still put the volume elsewhere
            // or give it a parent.
            trigger.Transform.Position = new Vector3(0, 100, 0);
            trigger.GameObject.AddComponent<BoxCollider>().IsTrigger = true;
            setUp(trigger);
        });
        // Only after Make has waited, so the part has been awake away from the player and sees a
        // real entry.
        zone.Transform.Position = Me.center;
        Wait(0.2f);
        return zone;
    }

    private void MoveAway(Component zone)
    {
        // Moves the volume and not the player, so nothing else about the player changes.
        zone.Transform.Position += new Vector3(0, 100, 0);
        Wait(0.2f);
    }

    /// <summary>Strikes within a frame, as the player does.</summary>
    private sealed class Hand : Component
    {
        public TouchObjectLoadingHitMark? Lever { get; set; }

        protected override void OnUpdate()
        {
            Lever?.OnHit(MyHit);
            // One strike only; without this the lever would be hit again in each frame.
            Lever = null;
        }
    }
}
