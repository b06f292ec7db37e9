/*
 * Runs the client's room and match scene through their states by feeding them server messages and
 * reading what the scene then shows. A test first enters a room, a lobby or a chosen map, because
 * Room, Scene and Me need one to speak of. Push then delivers messages, PushRoom alters the room's
 * record and delivers it, and Wait or StepUntil lets frames pass so that loading, falling and
 * animation can happen. Where no time is given between a push and an assertion, the effect has to
 * be there at once.
 */
using System.Numerics;
using Hubbub.Engine.Animation;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>The room and its field: states, maps that come and fail, and the end.</summary>
public sealed class RoomTests : MatchWorld
{
    /// <summary>
    /// Data IDs. The first two go into Stranger's record and decide what kind of unit joins, while
    /// the hat is put on the player before the match.
    /// </summary>
    private const int Zombie = ItemIDs.ZOMBIE_AVATAR_1,
        Circle = 3018,
        TallHat = 51014;

    /// <summary>
    /// The size that brings a window back after SetWindow(default) has minimised it.
    /// </summary>
    private static readonly Size Window = new(1280, 720);

    /// <summary>
    /// Makes the record of a unit for the server to announce. The ID must be new to the scene,
    /// since tests look the unit up by it afterwards. A playerID of 0 means that no player owns it.
    /// Tests that need a certain place overwrite the position, which is (0, 1, 0) otherwise.
    /// </summary>
    private static TUnit Stranger(long id, int dataID = ItemIDs.AVATAR_1, long playerID = 0) =>
        new()
        {
            id = id,
            dataID = dataID,
            playerID = playerID,
            hp = 10,
            maxHP = 10,
            posY = 1,
            rescueDelay = -1,
        };

    /// <summary>
    /// Repeats the field and the unit the player already has, which makes the client load a map
    /// again. Both are copies, so a test can spoil the message, for instance with an unknown
    /// dataID, and leave the room's own records alone. No other units are in it until a test adds
    /// them.
    /// </summary>
    private static WelcomeField Welcome() => new() { field = Copy(Room.tfield!), me = Copy(Me.tunit) };

    /// <param name="size">None while it is minimised.</param>
    private void SetWindow(Size size)
    {
        ((HeadlessDisplay)Preview.Host.Display).Size = size;
        // The scene learns of the new size only as frames pass, so callers can look right after
        // this returns.
        Wait(0.5f);
    }

    /// <summary>Every map has ground to stand on. The bots leave first: one of them may shove the player off a step.</summary>
    [Theory]
    [InlineData(RoomMode.TOWN)]
    [InlineData(RoomMode.ESCAPE_EASY)]
    [InlineData(RoomMode.NEW_ESCAPE)]
    [InlineData(RoomMode.SQUIDGAME)]
    [InlineData(RoomMode.JUMP)]
    [InlineData(RoomMode.PVE_01_1)]
    public void APlayerStandsWhereTheServerSays(int mode)
    {
        Enter(mode, isWaiting: true);
        // Only units of other players go. Me stays, and so does whatever belongs to the map, as it
        // may be the ground itself.
        Push([.. Scene.units.Where(static unit => unit.type == UnitType.PLAYER && unit != Me).Select(unit => Leave(unit.tunit))]);
        Push(new UnitUpdated { unit = Copy(Me.tunit), fixPosition = true });
        Wait(3);
        // Feet may sink a little or rest on a step. With posY = 1 the range is 0.8 to 1.7, and
        // whoever fell through the ground for three seconds is far below it.
        Assert.InRange(Me.position.Y, Me.tunit.posY - 0.2f, Me.tunit.posY + 0.7f);

        static UnitLeft Leave(TUnit unit) => new() { unitID = unit.id };
    }

    /// <summary>
    /// Sets, clears and sets the name again on one unit, so a plate that only appears, or never
    /// changes its text, is caught. "Ponders" must read "&lt;Ponders&gt;", and an empty name must
    /// hide the plate instead of showing "&lt;&gt;".
    /// </summary>
    [Fact]
    public void AClanIsReadAboveItsMemberAsSoonAsTheRoomKnowsIt()
    {
        Enter(RoomMode.TOWN);
        // The unit needs a player in the room's record, because the change below is made on that
        // player, found by ID.
        var unit = Scene.units.First(static unit => unit != Me && Room.GetTPlayerByID(unit.tunit.playerID) != null);
        foreach (var clan in (string[])["Ponders", "", "Melons"])
        {
            PushRoom(room => room.players.Find(player => player.id == unit.tunit.playerID)!.@public!.clanName = clan);
            Assert.Equal(clan == "" ? [] : [$"<{clan}>"], unit.starter.plateClan.ActiveSelf ? Read(unit.starter.plateClan) : []);
        }
    }

    [Fact]
    public void TheRoomsRecordComesWithNoBagButThePlayersOwn()
    {
        Enter(RoomMode.ZOMBIE_INFECTION);
        // With the player alone in the room, the next check would hold without proving anything
        // about others.
        Assert.True(Room.troom.players.Count > 1);
        Assert.Equal([MyPlayer.Get()!.id], Room.troom.players.Where(player => player.gameBag != null).Select(player => player.id));
    }

    /// <summary>
    /// Sends a welcome, which starts a load, and more messages right behind it. Records such as the
    /// field's fog change at once, whereas units join the scene only when the map is there.
    /// </summary>
    [Fact]
    public void WhileAMapLoadsTheRoomGoesOnAndTheFieldWaits()
    {
        Enter(RoomMode.ZOMBIE_INFECTION, isWaiting: true);
        var welcome = Welcome();
        // A second unit under the player's own ID. It is missing from the scene's list below, so
        // the player does not stand there twice.
        welcome.units.Add(Stranger(900, playerID: MyPlayer.Get()!.id));
        var foggy = Copy(welcome.field!);
        foggy.forcedFog = 7;
        Push(welcome, new UnitJoined { unit = Stranger(901) }, new FieldUpdated { field = foggy }, new TimerUpdated { timer = 60 });
        PushRoom(static room => room.state = Room.State.ENDED);
        PushRoom(static room => room.state = Room.State.FINAL_READY);
        Assert.Equal(7, Room.tfield!.forcedFog);
        Assert.Null(Scene.GetUnitByID(901));

        Wait(1);
        Assert.Equal([Me.tunit.id, 901], Scene.units.Select(static unit => unit.tunit.id));
        Assert.Equal(2, CountSent(Packet.Type.FieldReady));
        // The forced fog of 7 arrived during the load, yet the finished map has it as both start
        // and end.
        Assert.Equal((7, 7), (Scene.mapRoot!.air!.FogStart, Scene.mapRoot.air.FogEnd));
        Assert.Equal(1, Preferences.GetInt(Constants.Key.PLAY_COUNTER)); // the held states were not walked through again
        Assert.InRange(Room.timer, 50, 59); // nor was the clock set back
    }

    /// <summary>
    /// The unknown map comes either in the welcome itself or in the field update behind it, while
    /// the welcome's good map still loads. The two cases are told apart by their alerts, but both
    /// leave the room.
    /// </summary>
    [Theory]
    [InlineData(true, "Failed to download map.")]
    [InlineData(false, "Invalid dataID found.")]
    public void ARoomWithoutItsMapIsLeftAtOnceAndThePlayerReadsWhy(bool isUnknown, string alert)
    {
        Enter(RoomMode.TOWN);
        var welcome = Welcome();
        var other = new TField { dataID = 987654 };
        if (isUnknown)
            welcome.field = other;
        Push(welcome, new FieldUpdated { field = other });
        Wait(1);
        Assert.Null(Room.Get());
        Assert.Equal(alert, GameManager.Get().GetPopup<Popup_Alert>()!.txtDesc.Text);
        // The room is gone already, but the scene stays under the alert until the player presses
        // OK.
        Assert.NotNull(Scene_Game.Get());

        Preview.Click("OK");
        Preview.Test.StepUntil(() => GameManager.Get().scene is Scene_NewLobby, "the player was in the lobby");
    }

    /// <summary>As between two chapters, when the content server is gone.</summary>
    [Fact]
    public void TheNextRoomIsLeftWithoutItsMapToo()
    {
        Enter(RoomMode.TOWN);
        var (next, welcome) = (Copy(Room.troom), Welcome());
        // A different ID makes this another room, not news of the present one.
        next.id++;
        next.mapID = welcome.field!.dataID = 987654;
        Push(new JoinRoom.Result { room = next, me = Copy(Room.myTRoomPlayer) }, welcome);
        Wait(1);
        Assert.Null(Room.Get());
        // Compares the whole list, so a second alert for the same failure would fail the test,
        // too.
        Assert.Equal(["Failed to download map."], Preview.Host.Objects.FindAll<Popup_Alert>().Select(static alert => alert.txtDesc.Text));

        Preview.Click("OK");
        Preview.Test.StepUntil(() => GameManager.Get().scene is Scene_NewLobby, "the player was in the lobby");
    }

    /// <summary>It signed in again when the connection ended, and that signed the other device out.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoIsSignedOutWhileAMapLoadsStaysOut(bool isInMatch)
    {
        if (isInMatch)
            Enter(RoomMode.TOWN);
        else
            Preview.EnterLobby();
        Wait(6); // a connection that has held for a while is opened anew
        GameManager.Get().scene!.GatherPackets();
        // The reason has to arrive before the connection closes, or the client would see a plain
        // loss and sign in again.
        Push(new Disconnected { reason = 1 });
        WorldClient.Get().Close();
        Wait(3);
        Assert.StartsWith("You were signed out", GameManager.Get().GetPopup<Popup_Alert>()!.txtDesc.Text);
        Assert.False(WorldClient.Get().connected);

        Preview.Click("OK");
        Preview.Test.StepUntil(() => GameManager.Get().scene is Scene_Login, "the game began anew");
        Wait(1);
        Assert.Null(GameManager.Get().GetPopup<Popup_Alert>()); // once is enough
    }

    [Fact]
    public void WhoIsSignedOutWhileLeavingStillReadsWhy()
    {
        Enter(RoomMode.TOWN);
        Room.LeaveRoom(returnToLobby: true, forced: false);
        // Handed to the scene directly, because the player is on the way out when the message
        // comes.
        Scene.HandleEvent(GameEvent.Get(GameEventType.SOCKET_GOT_PACKET, Packet.For(new Disconnected { reason = 1 })));
        Wait(20); // longer than any answer is awaited
        Assert.StartsWith("You were signed out", GameManager.Get().GetPopup<Popup_Alert>()!.txtDesc.Text);
        Assert.False(WorldClient.Get().connected); // or it would sign the other device out

        Preview.Click("OK");
        Preview.Test.StepUntil(() => GameManager.Get().scene is Scene_Login, "the game began anew");
    }

    /// <summary>
    /// The room's record says ENDED from the first message on, so the client never sees the match
    /// being played. It must still load the map and give the player a unit.
    /// </summary>
    [Fact]
    public void ARoomThatIsJoinedAtItsEndIsEntered()
    {
        Enter(RoomMode.TOWN);
        var ended = Copy(Room.troom);
        ended.id++;
        ended.state = Room.State.ENDED;
        // Kept to tell the new scene from the old one, which has a player's unit as well and would
        // end the wait below at once.
        var first = Scene;
        Push(new JoinRoom.Result { room = ended, me = Copy(Room.myTRoomPlayer) }, Welcome());
        Preview.Test.StepUntil(() => Scene_Game.Get() is { myPlayerUnit: not null } scene && scene != first, "the player stood in it");
        Assert.Equal((ended.id, Room.State.ENDED), (Room.id, Room.state));
    }

    /// <summary>
    /// Stops at the first step at which the former map is gone, for that is when a gap would show.
    /// The curtain must be active, and both its alpha and the alpha of its shown colour must be 1,
    /// since less in either would let the place shine through.
    /// </summary>
    [Fact]
    public void TheNextMapIsBroughtBehindACurtainThatHidesThePlace()
    {
        Enter(RoomMode.ZOMBIE_INFECTION, isWaiting: true);
        var former = Scene.mapRoot;
        Push(Welcome());
        Preview.Test.StepUntil(() => Scene.mapRoot != former, "the place was gone");
        Assert.Equal(
            (true, 1, 1),
            (Scene.map.imgTransition.IsActiveAndEnabled, Scene.map.imgTransition.Alpha, Scene.map.imgTransition.ShownColor.A)
        );
    }

    [Fact]
    public void OthersStandOnTheBlocksOfAPlayersMap()
    {
        Enter(RoomMode.CUSTOM);
        // The player stands here, so there are blocks below this spot, and the other unit must
        // find them, too.
        var stranger = Stranger(900);
        (stranger.posX, stranger.posY, stranger.posZ) = (Me.position.X, Me.position.Y, Me.position.Z);
        Push(new UnitJoined { unit = stranger });
        Wait(0.3f);
        Assert.True(Scene.GetUnitByID(900)!.animator!.GetBool(Constants.keyGrounded));
    }

    [Fact]
    public void AWallOfBlocksDoesNotPushTheCameraIntoThePlayer()
    {
        const int Height = 6;
        Enter(RoomMode.CUSTOM);
        PushRoom(static room => room.playMode = true);
        Scene.SetCamera(CameraType.THIRD_PERSON);
        Scene.observeCamera.SetView(0, 15);
        Wait(0.1f);
        var behind = Me.position.Z - 2;
        // The camera has to be beyond the plane of the wall beforehand, or the blocks would not
        // come between it and the player.
        Assert.True(Scene.observeCamera.Transform.Position.Z < behind);
        // Five blocks wide and six high, two units behind the player. They are put up locally, and
        // nothing is sent to the server.
        for (var x = -2; x <= 2; x++)
        for (var y = 0; y < Height; y++)
            Scene.terrain.PutBlock(
                new TGameMapTile { tileID = 1 },
                new Vector3i((int)Me.position.X + x, (int)Me.position.Y + y, (int)behind),
                sendPacket: false
            );
        Wait(0.1f);
        Assert.True(Scene.observeCamera.Transform.Position.Z < behind);
    }

    /// <summary>
    /// A human victory expects emotion 10 from the player and leaves the zombie's Ending at 0. A
    /// zombie victory expects emotion 3 and sets Ending to 1.
    /// </summary>
    [Theory]
    [InlineData(Room.TEAM_HUMAN, 10, 0)]
    [InlineData(Room.TEAM_ZOMBIE, 3, 1)]
    public void AtTheEndHumansCheerOrMournAndOnlyWinningZombiesCelebrate(int winner, int emotion, int ending)
    {
        Enter(RoomMode.ESCAPE_EASY);
        Push(new UnitJoined { unit = Stranger(900, Zombie) });
        PushRoom(room =>
        {
            room.state = Room.State.WILL_ENDED;
            room.winnerTeam = winner;
        });
        Assert.Equal(ending, Scene.GetUnitByID(900)!.animator!.GetInt("Ending"));
        // One condition for three things: moving, the game's panel and the fog must all be off.
        Assert.False(Me.moveEnabled || Scene.panelGameUI.ActiveSelf || Scene.mapRoot!.air!.HasFog);
        // The emotion may start a little late, so it is awaited, but for no more than 1.1 seconds.
        Preview.Test.StepUntil(() => Me.animator!.GetInt("Emotion") == emotion, "the player showed it", seconds: 1.1f);
        Wait(1);
        var view = Scene.mapRoot!.escapeCamera!.Transform;
        // The product is how far the camera lies ahead of the player: two units in front give 2,
        // two behind give -2. More than 1 means it looks at the front.
        Assert.True(
            view.GameObject.ActiveInHierarchy && Vector3.Dot(view.Position - Me.position, Me.Transform.Forward) > 1,
            "It sees the face."
        );
    }

    /// <summary>
    /// Height is what remains above the ground after a second: 0 for those who landed, 1 for those
    /// still where the match caught them. Only the third row has neither ground nor box below, so
    /// there the units hang in the air and are not grounded.
    /// </summary>
    [Theory]
    [InlineData(0, null, 0, true)]
    [InlineData(0, 2f, 0, true)] // touching a wall
    [InlineData(1000, null, 1, false)] // beside the map, as over a gap of a jump course
    [InlineData(1000, 0f, 1, true)] // there, but on an edge
    public void WhoIsInTheAirWhenTheMatchEndsLandsIfThereIsGround(float aside, float? boxAboveFeet, float height, bool stands)
    {
        Enter(RoomMode.ZOMBIE_INFECTION);
        Wait(0.5f);
        var ground = Me.position.Y;
        var air = Me.position + new Vector3(aside, 1, 0);
        // Another player's unit at the same spot, because units that the client does not steer
        // must follow the same rule.
        var other = Stranger(900);
        (other.posX, other.posY, other.posZ) = (air.X, air.Y, air.Z);
        Push(new UnitJoined { unit = other });
        Me.position = air;
        // Takes away any speed from before, so that only the rule for the end decides where the
        // player goes.
        Me.starter.motor.SetVelocity(default);
        PushRoom(static room => room.state = Room.State.WILL_ENDED);
        if (boxAboveFeet is { } above)
        {
            // The box is 2 high and its centre lies 1 below the given height, so its top is
            // exactly that far above the feet. At 0 it is an edge to stand on, and at 2 a wall
            // from the feet upwards. Its near side is 0.83 - 0.5 = 0.33 from the unit's middle,
            // close enough to touch.
            var box = new GameObject("box").AddComponent<BoxCollider>();
            box.Size = new Vector3(1, 2, 1);
            box.Transform.Position = air + new Vector3(0.83f, above - 1, 0);
        }
        Wait(1);
        foreach (var unit in (MovableUnit[])[Me, Scene.GetUnitByID(900)!])
        {
            Assert.Equal(ground + height, unit.unitSkin!.Transform.Position.Y, 0.1f);
            Assert.Equal(stands, unit.animator!.GetBool(Constants.keyGrounded));
        }
    }

    /// <summary>The camera's side is that of one team, and both are human.</summary>
    [Theory]
    [InlineData(Room.TEAM_ZOMBIE, ZimoGameEndType.VICTORY, 10)]
    [InlineData(Room.TEAM_HUMAN, ZimoGameEndType.DEFEAT, 3)]
    public void BetweenTwoHumanTeamsEachShowsOnlyItsOwnOutcome(int winner, int outcome, int emotion)
    {
        Enter(RoomMode.TEMPLE);
        PushRoom(room =>
        {
            (room.state, room.winnerTeam) = (Room.State.WILL_ENDED, winner);
            // The same outcome for everybody, whichever side they are on, so any other emotion
            // must come from the winner's team or the camera's side.
            foreach (var player in room.players)
                player.game!.endGameState = outcome;
        });
        var players = Scene.units.Where(static unit => unit.tunit.playerID != 0).ToArray();
        var shown = new HashSet<int>();
        // Looks twelve times in 1.2 seconds and keeps whatever it saw, so a wrong emotion shown
        // for a moment is not missed.
        for (var i = 0; i < 12; i++)
        {
            Wait(0.1f);
            shown.UnionWith(players.Select(static unit => unit.animator!.GetInt("Emotion")));
        }
        // The 0 is from before the emotion began. Sorting is needed because a set has no order of
        // its own.
        Assert.Equal([0, emotion], shown.Order());
    }

    /// <summary>The whole hat, too. What belongs to the match is over: names, and circles that warn.</summary>
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(720, 1280)]
    public void TheLastSceneIsAPictureOfThePlayerBelowTheLastWord(int width, int height)
    {
        Preview.Server.PutOn(TallHat);
        Enter(RoomMode.TEMPLE);
        SetWindow(new Size(width, height));
        // Four lines make the word reach far down, which leaves little room for the hat below it.
        var verdict = new SendDirectingLabel { text = "You won!\nYour side\nhad the most\nof all" };
        verdict.directings.Add(new TDirectingLabelValue { directing_type = "Stay", duration = 10 });
        Push(new UnitJoined { unit = Stranger(900, Circle) }, verdict);
        PushRoom(static room => room.state = Room.State.WILL_ENDED);
        // Names and the circle must be gone as soon as the state changes, so this is checked
        // before any wait.
        Assert.DoesNotContain(Preview.Host.Objects.FindAll<WorldLabel>(), static label => label.Size > 0);
        Assert.False(Scene.GetUnitByID(900)!.unitSkin!.GameObject.ActiveInHierarchy);

        Wait(2.5f);
        var word = GameManager.Get().GetPopup<Popup_DirectingLabel>()!.contentsRT;
        var hat = Me.unitSkin!.hatTarget!.GameObject.GetComponentsInChildren<BlockModel>().Max(TopOf);
        // Heights on the screen grow upwards. The top of the hat must be under the lower edge of
        // the word, yet above a quarter of the picture: 180 of 720, or 320 of 1280.
        Assert.InRange(hat, height / 4f, word.ToScreen(new Vector2(0, word.Rect.Y)).Y);

        // Takes the middle of the model's upper face to the world and then to the screen. The
        // caller keeps the highest of the hat's models.
        static float TopOf(BlockModel model) =>
            Scene.camera!.WorldToScreen(model.Transform.TransformPoint(model.Bounds.Center with { Y = model.Bounds.Max.Y })).Y;
    }

    [Fact]
    public void WhoHasWonInAHedgeIsSeen()
    {
        Preview.EnterMatch(new RoomChoice(Map: "picnic"));
        var hedge = Preview.Host.Objects.FindFirst<TouchAlphaGroupTrigger>()!;
        // Puts the player at the hedge, and the wait that follows gives the hedge time to notice
        // before the match ends.
        Me.position = hedge.Transform.Position + Vector3.UnitX;
        Wait(0.5f);
        PushRoom(static room => room.state = Room.State.WILL_ENDED);
        Wait(2);
        Assert.InRange(Scene.camera!.Followed!.Value.W, 0, 0.1f); // all leaves above the feet are left out of the picture
    }

    /// <summary>
    /// The zombies win, so the camera type must be HUMAN_DEFEAT. The observing camera has to be off
    /// while the scene's camera stays on, or it could go on moving the picture.
    /// </summary>
    [Fact]
    public void APveMatchEndsInAStillPictureThatKeepsItsCameraType()
    {
        Enter(RoomMode.PVE_01_1);
        PushRoom(room =>
        {
            room.state = Room.State.WILL_ENDED;
            room.winnerTeam = Room.TEAM_ZOMBIE;
        });
        Assert.Equal(CameraType.HUMAN_DEFEAT, Scene.cameraType);
        Assert.True(Scene.camera!.GameObject.ActiveInHierarchy);
        Assert.False(Scene.observeCamera.Enabled);
    }

    /// <summary>The room has no front wall, and from any other side one would see that.</summary>
    [Fact]
    public void TheWinnerOfAPveMatchTurnsRoundToTheCamera()
    {
        Enter(RoomMode.PVE_01_1);
        // Read before the end, since the camera may move afterwards. The picture may differ from
        // this heading by 20 degrees at most.
        var side = Scene.observeCamera.Transform.Euler.Y;
        PushRoom(room =>
        {
            room.state = Room.State.WILL_ENDED;
            room.winnerTeam = Room.TEAM_HUMAN;
        });
        Wait(2);
        var view = Scene.camera!.Transform;
        Assert.InRange(MathF.Abs(Rotation.Difference(side, view.Euler.Y)), 0, 20);
        // Opposite directions give -1, and -0.9 allows the player to be about 26 degrees off.
        Assert.InRange(Vector3.Dot(view.Forward, Me.Transform.Forward), -1, -0.9f);
    }

    [Fact]
    public void WhoJoinsBehindThePodiumIsThereAfterwards()
    {
        Enter(RoomMode.TOWN);
        Scene.ShowPodium(Room.troom.players);
        // The unit both joins and turns into a zombie while the podium hides the others. It must
        // stay hidden now and show both changes later.
        Push(new UnitJoined { unit = Stranger(900) }, new UnitUpdated { unit = Stranger(900, Zombie) });
        Assert.False(Scene.GetUnitByID(900)!.GameObject.ActiveInHierarchy);
        Scene.HidePodium();
        Assert.True(Scene.GetUnitByID(900) is { isZombie: true, IsActiveAndEnabled: true });
    }

    /// <summary>Or Return would press it, where it opens the chat.</summary>
    [Fact]
    public void TheFrameAroundAButtonGoesWithTheMatch()
    {
        Enter(RoomMode.TEMPLE);
        var focus = Preview.Host.Interface.Focus;
        Preview.Host.Input.Post(InputEvent.KeyDown(Key.Right, KeyModifiers.Alt));
        Wait(0.1f);
        // Makes sure that the key really reached a button, without which the last check would
        // prove nothing.
        Assert.NotNull(focus.Reached);
        // The states come one by one because the result opens on the way, and it is closed by its
        // own button before the room is ready again.
        PushRoom(static room => room.state = Room.State.WILL_ENDED);
        PushRoom(static room => room.state = Room.State.ENDED);
        Popup_GameResult.Open!.OnOK();
        PushRoom(static room => room.state = Room.State.FINAL_READY);
        Wait(0.1f);
        Assert.Null(focus.Home);
    }

    [Fact]
    public void TheNextMatchHasItsFogAgain()
    {
        Enter(RoomMode.TEMPLE);
        // The match has to run to its result by itself, and for that the server's clock must go.
        Preview.Server.IsClockStopped = false;
        Preview.PlayToTheResult();
        // The end takes the fog away in the same map that the next match uses, so the start has to
        // bring it back.
        Assert.False(Scene.mapRoot!.air!.HasFog);
        Popup_GameResult.Open!.OnOK();
        Preview.Test.StepUntil(() => Room.isIdle, "the player was back in the waiting room");
        Scene.StartGame();
        Preview.Test.StepUntil(() => Room.isPlaying, "the next one began", seconds: 60);
        Assert.True(Scene.mapRoot!.air!.HasFog && Me.moveEnabled);
    }

    [Fact]
    public void AMapIsBuiltInFullLightAgainAfterATest()
    {
        Enter(RoomMode.CUSTOM, isWaiting: true);
        var air = Scene.mapRoot!.air!;
        // What is expected while building: no fog, and the light as it is now. The same pair is
        // compared again after the test play.
        var whileBuilding = (false, air.LightStrength);
        PushRoom(static room => room.state = Room.State.PLAYING);
        Assert.True(air.HasFog && air.LightStrength < whileBuilding.LightStrength);
        PushRoom(static room => room.state = Room.State.IDLE);
        Assert.Equal(whileBuilding, (air.HasFog, air.LightStrength));
    }

    /// <summary>
    /// Passes seconds straight to Room.Update. After 290 nothing may be reported, and after 310
    /// there must be exactly one report in the town and none elsewhere, so the limit of 300 has ten
    /// seconds of room on either side.
    /// </summary>
    [Theory]
    [InlineData(RoomMode.TOWN, 1)]
    [InlineData(RoomMode.TEMPLE, 0)]
    public void FiveMinutesInTheTownAreReported(int mode, int reports)
    {
        Enter(mode, isWaiting: true);
        WorldClient.Get().sendCallback += Sent.Add;
        for (var i = 0; i < 290; i++)
            Room.Update(1);
        Assert.Equal(0, CountSent(Packet.Type.IncreaseAchievement));
        for (var i = 0; i < 20; i++)
            Room.Update(1);
        Assert.Equal(reports, CountSent(Packet.Type.IncreaseAchievement));
    }

    [Fact]
    public void AClearedStageLiftsTheFaderAndOffersItsBuffsAfterTheLevelUp()
    {
        Enter(RoomMode.PVE_01_1);
        var cleared = new ClearStage
        {
            isLevelUp = true,
            level = 5,
            exp = 20,
            reward_1 = 4,
            buff_1 = 80003,
            buff_2 = 80005,
            buff_3 = 80110,
        };
        Push(new FadeInOut { alpha = 1 }, cleared);
        Assert.Equal(("LV1", "0"), (Scene.objPVEUI.textLevel.Text, Scene.objPVEUI.textReward_1.Text)); // the icons still fly
        Wait(2.7f);
        Assert.Equal(("Lv5", "4"), (Scene.objPVEUI.textLevel.Text, Scene.objPVEUI.textReward_1.Text));
        // The pause belongs to the offer of buffs. It must not have come after 2.7 seconds, but it
        // must be there half a second later.
        Assert.Equal(0, CountSent(Packet.Type.SetPause));
        Wait(0.5f);
        Assert.True(EdgeClient.Get().isPause);

        GameManager.Get().GetPopup<Popup_LevelUp>()!.Hide();
        Wait(1.2f);
        Assert.Equal(Color.Clear, Scene.fader.Color);
        // The bar holds a share of a hundred, so exp = 20 is 0.2.
        Assert.Equal(0.2f, Scene.objPVEUI.sliderExp.Value, 0.001f);

        Time.Scale = 0; // as when the player comes back to a match that waited
        cleared.isLevelUp = false;
        (cleared.exp, cleared.reward_1) = (60, 5);
        Push(cleared);
        // Whatever counted scaled time would stand still here, so the label and the bar must get
        // to their new values without it.
        Wait(2.7f);
        Assert.Equal((60, "5"), (MathF.Round(100 * Scene.objPVEUI.sliderExp.Value), Scene.objPVEUI.textReward_1.Text));
    }

    /// <summary>Neither over the end nor over the result, whether it lay there or was still to come.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ADecidedMatchOffersNoBuffs(bool isLevelUp)
    {
        Enter(RoomMode.PVE_01_1);
        Push(
            new ClearStage
            {
                isLevelUp = isLevelUp,
                buff_1 = 80003,
                buff_2 = 80005,
                buff_3 = 80110,
            }
        );
        // Without a level-up the offer is there at once, and with one it is still to come. The end
        // has to remove the first and prevent the second.
        Assert.Equal(!isLevelUp, GameManager.Get().GetPopup<Popup_LevelUp>() != null);
        PushRoom(static room => room.state = Room.State.WILL_ENDED);
        // Longer than the 3.2 seconds within which the offer follows a level-up in the test above.
        Wait(4);
        Assert.Null(GameManager.Get().GetPopup<Popup_LevelUp>());
        Assert.False(EdgeClient.Get().isPause);
    }

    [Theory]
    [InlineData(RoomMode.PVE_01_1, true)]
    [InlineData(RoomMode.ZOMBIE_INFECTION, false)]
    public void OnlyAPveMatchWaitsForAPlayerWhoLooksElsewhere(int mode, bool waits)
    {
        Enter(mode);
        Preview.Host.Input.Post(new InputEvent(InputKind.FocusLost));
        Wait(0.5f);
        Assert.Equal(waits, EdgeClient.Get().isPause);

        // Minimising and restoring must neither lift the pause nor send another one, hence the
        // single SetPause below.
        SetWindow(default);
        SetWindow(Window);
        Preview.Host.Input.Post(new InputEvent(InputKind.FocusGained));
        Wait(0.5f);
        Assert.Equal(waits, EdgeClient.Get().isPause); // until the player says so
        Assert.Equal(waits, GameManager.Get().GetPopup<Popup_Pause>() != null);
        Assert.Equal(waits ? 1 : 0, CountSent(Packet.Type.SetPause));
    }

    [Fact]
    public void WhatMovesOnACourseCatchesUpWhenTheWindowComesBack()
    {
        Enter(RoomMode.JUMP, isWaiting: true);
        var mover = Scene.units.First(unit => unit.tunit.teamTag == uint.MaxValue).GameObject.AddComponent<Animator>();
        // An added animator has no machine, so it borrows the player's.
        mover.Machine = Me.animator!.Machine;
        mover.Speed = 0; // so that only the server's clock moves it
        // Called again because the animator was added after the map had loaded.
        Room.modeManager.OnEndLoadMap(new WelcomeField());

        SetWindow(default);
        Assert.Equal(0, mover.NormalizedTime);
        SetWindow(Window);
        Assert.NotEqual(0, mover.NormalizedTime);
    }

    [Fact]
    public void APauseEndsWithItsRoom()
    {
        Enter(RoomMode.PVE_01_1);
        Scene.OnPause(true, callback: null);
        Preview.Test.StepUntil(() => EdgeClient.Get().isPause, "the clock stood");
        // Leaves while the pause still holds. Nobody calls OnPause(false), so the next room may
        // not inherit it.
        Scene.OnLeaveRoom();
        Preview.Test.StepUntil(() => Scene_Game.Get() == null, "the player was out");
        Preview.Server.IsClockStopped = false;
        Enter(RoomMode.TOWN);
        Assert.False(EdgeClient.Get().isPause);
    }

    [Fact]
    public void TheClanHomeCountsAgainstTheClanAndLeadsBackToItsWindow()
    {
        Enter(RoomMode.CLAN_HOME);
        Wait(0.5f);
        var count = $"{Room.troom.players.Count}/{MyPlayer.Get()!.tclan!.maxPlayers}";
        Assert.Equal(count, Scene.panelTimer.txtTimer.Text);
        Assert.False(Scene.btStart.GameObject.ActiveSelf);

        Wait(5); // right after a sign-in the loss would count as a refusal
        // Signing in again makes a new player object, so a changed reference shows that it has
        // happened.
        var before = MyPlayer.Get();
        WorldClient.Get().Close();
        Preview.Test.StepUntil(() => MyPlayer.Get() != before, "the player was signed in again");
        Wait(1);
        Assert.Equal(count, Scene.panelTimer.txtTimer.Text);

        Scene.OnLeaveRoom_Check();
        Wait(0.5f);
        Preview.Click("Yes");
        Preview.Test.StepUntil(() => GameManager.Get().GetPopup<Popup_Clan>() != null, "the clan's window was open");
    }
}
