/*
 * Drives the client by keys, clicks and packets and checks what the scene, the room and the
 * player's record show. Each test starts with Enter, which signs a player up and opens a room of
 * the given mode. StepUntil then lets time run until a condition holds, and its text says what was
 * awaited. Scene, Room and Me look up the current object at each use, so after a new match or a
 * lost connection they mean the new one, and a test that waits for the change keeps the old one in
 * a local. Put moves the player, and Stand and Hit build on it.
 */
using System.Numerics;
using Hubbub.Engine.Audio;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Core;
using Hubbub.Game.Tests.Session;
using Hubbub.Workshop;
using network;
using Room = Hubbub.Game.Matches.Room;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Matches as a player has them: the real client and the real server.</summary>
public sealed class MatchTests : IDisposable
{
    private const int LoudHello = 11,
        SaleSprint = 18,
        LandTenHits = 103;

    private readonly SignInWorld _world = new();

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// The property has the name of its type, so Room.Get() is the static call, while Room.state
    /// asks the current room. Outside a room it gives null, so a test for having left has to call
    /// Get itself.
    /// </summary>
    private static Room Room => Room.Get()!;
    private static MyPlayerUnit Me => MyPlayerUnit.Get()!;

    [Fact]
    public void FromTheLobbyThroughAMatchAndBack()
    {
        Enter(RoomMode.ZOMBIE_INFECTION);
        Assert.True(Room.isIdle);

        var start = Me.position;
        _world.Host.Host.Input.Post(InputEvent.KeyDown(Key.W));
        _world.Host.StepSeconds(1);
        _world.Host.Host.Input.Post(InputEvent.KeyUp(Key.W));
        Assert.True(Vector3.Distance(start, Me.position) > 0.5f, $"From {start} the player only came to {Me.position}."); // others may be in the way
        _world.Host.Host.Input.Post(InputEvent.KeyDown(Key.Space));
        _world.Host.StepUntil(() => Me.position.Y > 0.8f, "the player jumped");
        _world.Host.Host.Input.Post(InputEvent.KeyUp(Key.Space));

        _world.Click("Start!");
        _world.Host.StepUntil(() => Room.isPlaying, "the match began");
        // The room holds twelve units by now, though only one player signed up.
        Assert.Equal(12, Scene.units.Count);
        _world.Host.StepUntil(() => Scene.units.Any(unit => unit.isZombie), "somebody was hungry", seconds: 15);
        Assert.False(Me.isZombie);
        // The change of sides has to reach the hand as well: a zombie carries a weapon that is for
        // zombies only.
        Assert.True(Scene.units.First(unit => unit.isZombie).mainWeapon!.resItem!.ContainsTag(Tag.ZOMBIE_ONLY));
        _world.PlayToTheEnd();
        Assert.Equal(Room.State.ENDED, Room.state);
        Assert.True(Room.myTRoomPlayer.game!.gotEXP > 0);
        _world.Host.StepUntil(() => Music.Current == "result", "the result had its music", seconds: 5);
        // The order matters: the result first, then the idle room, and only then the music of the
        // map.
        _world.Host.StepUntil(() => Room.isIdle, "the next round was near", seconds: 20);
        _world.Host.StepUntil(() => Music.Current == "match", "the map had its own again");

        // The result is still open in the idle room, and the player leaves through it.
        Popup_GameResult.Open!.OnLeaveRoom();
        _world.Host.StepUntil(() => GameManager.Get().scene is BareScene, "the player was back in the lobby");
        Assert.Null(Room.Get());
    }

    [Fact]
    public void BuffSkillsHelpTheirOwnerAndAnnoyTheOthers()
    {
        Enter(RoomMode.ZOMBIE_INFECTION);
        _world.Click("Start!");
        _world.Host.StepUntil(() => Room.isPlaying, "the match began");

        var usual = Me.tunit.moveSpeed;
        Me.UseSkill(SaleSprint);
        _world.Host.StepUntil(() => Me.tunit.moveSpeed > usual, "the player was fast", 1);
        // The unit may be missing for a moment; null equals no speed, so the wait just goes on.
        _world.Host.StepUntil(() => MyPlayerUnit.Get()?.tunit.moveSpeed == usual, "the player was out of breath", 5);

        _world.Host.StepUntil(() => Scene.units.Any(unit => unit.isZombie), "somebody was hungry", seconds: 15);
        _world.Host.StepSeconds(4); // a new zombie joins anew, and nothing touches it until it is awake
        var hungry = Scene.units.First(unit => unit.isZombie);
        // Two steps before the zombie and facing it, because its direction is turned round for the
        // player.
        Me.ClearState(hungry.position + hungry.direction * 2, -hungry.direction);
        _world.Host.StepSeconds(0.2f);
        Me.UseSkill(LoudHello);
        _world.Host.StepUntil(() => hungry.HasBuffByTag(Tag.CANNOT_ATTACK), "the zombie saw stars", 1);
        // The skill must stop the zombie without killing it.
        Assert.True(hungry.tunit.hp > 0);
    }

    [Fact]
    public void TraitsCountOnlyThroughTheUnitsRecord()
    {
        const int line = 82000,
            headStart = 82001,
            escapeArtist = 82101;
        Enter(RoomMode.ZOMBIE_INFECTION);
        var usual = Me.GetMoveSpeed();
        // Only the client's bag gets the item, while the unit's record stays as it was. The speed
        // must therefore stay the same after the refresh.
        MyPlayer
            .Get()!
            .bag.Add(
                new TItem
                {
                    id = 9999,
                    dataID = line,
                    param1 = escapeArtist,
                    param2 = headStart,
                }
            );
        Me.RefreshMoveSpeed();
        Assert.Equal(usual, Me.GetMoveSpeed(), 0.01f);

        var mirror = GameManager.Get().ShowPopup<Popup_ItemInfo>()!;
        _world.Host.StepUntil(() => mirror.txtName.Text.Contains("Lv1 Pip"), "the mirror showed the player");
        mirror.Refresh(); // a redraw adds no lines
        // Counts only rows that can be seen, so hidden ones that are kept for later do not matter.
        Assert.Equal(3, mirror.GameObject.GetComponentsInChildren<OptionUI>().Count(line => line.GameObject.ActiveInHierarchy));
    }

    [Fact]
    public void AStoryBeginsWithALookAroundUntilThePlayerHasSeenEnough()
    {
        Enter(RoomMode.STORY1);
        _world.Click("Start!");
        _world.Host.StepUntil(() => Scene.cameraType == CameraType.CUSTOM, "the player saw the place");
        Assert.False(Scene.panelGameUI.ActiveSelf);
        _world.Host.StepSeconds(0.5f);
        Assert.Equal(Scene.camera!.Transform, _world.Host.Host.Audio.Listener); // one hears what is near there
        _world.Click("Skip");
        // One second at most, so the view must change because of the click and not because the
        // look around ran out.
        _world.Host.StepUntil(() => Scene.cameraType == CameraType.THIRD_PERSON, "the view was the usual one again", seconds: 1);
        Assert.True(Scene.panelGameUI.ActiveSelf);
        _world.Host.Step(2);
        Assert.Equal(Me.Transform, _world.Host.Host.Audio.Listener);
        // Without a target to follow, the ear goes back to the camera.
        Scene.observeCamera.target = null;
        _world.Host.Step();
        Assert.Equal(Scene.camera!.Transform, _world.Host.Host.Audio.Listener);
    }

    [Fact]
    public void BeforeAStoryThePlayerTakesAnotherWeapon()
    {
        const int swatter = 32007,
            swatterRecipe = 62011,
            baguette = 32005,
            baguetteRecipe = 62012;
        Enter(RoomMode.STORY1);
        // Picks the weapon that is not in hand; otherwise the wait at the end would be met before
        // anything was changed.
        var (weapon, recipe, name) =
            Me.mainWeapon!.titem!.dataID == swatter // everybody begins with another one
                ? (baguette, baguetteRecipe, "Day-old Baguette")
                : (swatter, swatterRecipe, "Fly Swatter");
        WorldClient.Get().SendPacket(new StartCraft { itemID = recipe });
        // Sent right after the start, with buyNow, and one second later the weapon must be there
        // to choose.
        WorldClient.Get().SendPacket(new GetCraftReward { slot = 0, buyNow = true });
        _world.Host.StepSeconds(1);
        Scene.btChangeWeapon.Press();
        _world.Click(name);
        _world.Host.StepUntil(() => Me.mainWeapon!.titem!.dataID == weapon, "the player held it");
        Assert.Equal(weapon, MyPlayer.Get()!.@public.storyWeapon!.dataID);
    }

    /// <summary>Soup is for oneself, lunch for everybody.</summary>
    [Theory]
    [InlineData(Key.J, 20)]
    [InlineData(Key.K, 0)]
    public void WhoFallsInAStoryCanPayToGetUp(Key offer, int soulsLeft)
    {
        // The soup costs 30 souls and leaves 20, so the player has 50 before paying; the other
        // offer takes all 50.
        Enter(RoomMode.STORY1_HARD);
        _world.Click("Start!");
        // The player does nothing and waits to be bitten, hence the long limit.
        _world.Host.StepUntil(() => Scene.myPlayerUnit is { tunit.dead: true }, "somebody had bitten the player", seconds: 200);
        _world.Host.StepSeconds(1); // a key might still be meant for the fight
        _world.Host.Press(offer);
        _world.Click("Yes");
        _world.Host.StepUntil(() => !Me.tunit.dead, "the player was up again", seconds: 3);
        Assert.Equal(soulsLeft, MyPlayer.Get()!.wallet.redSoul);
        Assert.False(Scene.panelRecovery.GameObject.ActiveSelf);
    }

    [Fact]
    public void ALostAnswerDoesNotMakeARevivalDearer()
    {
        Enter(RoomMode.STORY1_HARD);
        _world.Click("Start!");
        _world.Host.StepUntil(() => Scene.myPlayerUnit is { tunit.dead: true }, "somebody had bitten the player", seconds: 200);
        _world.Click("Hot Revival Soup\n30 souls");
        _world.Click("Yes");
        // The connection closes right after the order, so the player does not learn what became of
        // it.
        WorldClient.Get().Close();
        _world.Host.StepUntil(() => SignInWorld.Alert?.StartsWith("No answer came.") == true, "the player was told");
        PreparedServer.PutBots(_world.Servers.Server, Room.Get()!.id, Me.position + 50 * Vector3.UnitX); // they would help the player up
        _world.Click("OK");
        _world.Click("Hot Revival Soup\n30 souls");
        _world.Click("Yes");
        _world.Host.StepUntil(() => !Me.tunit.dead, "the player was up again", seconds: 3);
        // Two orders of 30 were placed with 50 souls. As 20 are left, only one was paid.
        Assert.Equal(20, MyPlayer.Get()!.wallet.redSoul);
    }

    [Fact]
    public void AClearedStageBringsAChoice()
    {
        Enter(RoomMode.PVE_01_1);
        // Comes before the choice appears, so that the button for a new draw by video is there.
        Videos.Offer();
        _world.Host.StepUntil(() => GameManager.Get().GetPopup<Popup_LevelUp>() != null, "a stage was cleared", seconds: 200);
        var cell = GameManager.Get().GetPopup<Popup_LevelUp>()!.cells[1];
        _world.Host.StepSeconds(1);
        // One second after the choice opens it is still being drawn and cannot be taken.
        Assert.False(cell.btn_Select.Interactable);
        _world.Host.StepUntil(() => cell.btn_Select.Interactable, "it was drawn");
        var reroll = GameManager.Get().GetPopup<Popup_LevelUp>()!.btn_Reroll_Ad;
        reroll.Press();
        _world.Host.StepUntil(() => !cell.btn_Select.Interactable, "the reels spun again");
        // The second draw is offered once; its button is gone after use.
        Assert.False(reroll.IsActive());
        _world.Host.StepUntil(() => cell.btn_Select.Interactable, "the new offer was drawn");
        cell.btn_Select.Press();
        // The id is read after the second draw, so it is that of the new offer in this cell.
        _world.Host.StepUntil(() => Me.HasBuff(cell.buffId), "it helped");
        _world.Host.StepUntil(() => GameManager.Get().GetPopup<Popup_LevelUp>() == null, "the match went on");
        Assert.False(Scene.isPause);
        // Exactly one bonus is noted, though two draws were shown.
        Assert.Equal([cell.buffId], Me.pvebuffLsit);
        var bonuses = _world.Host.Host.Objects.FindFirst<Panel_Buffs>()!.GameObject;
        Assert.Single(bonuses.GetComponentsInChildren<Sweep>(), static fill => fill.IsActiveAndEnabled);

        Scene.OnClickToInfoButton();
        Assert.Equal($"{Me.tunit.maxHP}", GameManager.Get().GetPopup<Popup_PlayerInfoPVE>()!.textHP.Text);
    }

    [Fact]
    public void TheWeaponButtonIsDarkAfterABlow()
    {
        Enter(RoomMode.PVE_01_1);
        var sweep = Scene.panelController.btShot.GetComponent<DpadItemSlot>()!.imgCooltime;
        Assert.Equal(0, sweep.Amount);
        // No key is pressed in this test; the player strikes alone when a foe is near, and the
        // button then fills.
        _world.Host.StepUntil(() => sweep.Amount > 0.5f, "the player struck without a key", seconds: 60);
        _world.Host.StepUntil(() => sweep.Amount == 0, "the player had a break", seconds: 60);
    }

    [Fact]
    public void AfterALostConnectionTheClockTheStageAndItsOpenChoiceComeBack()
    {
        Enter(RoomMode.PVE_01_1);
        _world.Host.StepUntil(() => Offer() != null, "a stage was cleared", seconds: 200);
        _world.Host.StepUntil(() => Offer()!.cells.All(cell => cell.btn_Select.Interactable), "the offer was drawn");
        // ToList keeps the ids as they are now. A lazy query would read the cells again at the
        // comparison, after the connection was lost.
        var offered = Offer()!.cells.Select(cell => cell.buffId).ToList();
        LoseConnection();
        // At least 5 of the 600 seconds must count as gone. A clock that began anew on joining
        // would show more than 595 and fail.
        Assert.InRange(Room.troom.stateTimer, 300, 595); // of 600 seconds
        _world.Host.StepUntil(() => Offer() != null, "the player was asked again");
        _world.Host.StepUntil(() => Offer()!.cells.All(cell => cell.btn_Select.Interactable), "the offer was drawn again");
        Assert.Equal(offered, Offer()!.cells.Select(cell => cell.buffId));
        // One stage is cleared, so the second one shows, also after the new sign-in.
        Assert.Equal("2", Scene.objPVEUI.textStage.Text);
        Offer()!.cells[0].btn_Select.Press();
        _world.Host.StepUntil(
            () => Me.HasBuff(offered[0]) && Scene.objPVEUI.textReward_1.Text == "1",
            "the bonus and the count were there",
            seconds: 4
        );
        _world.Host.StepSeconds(5); // right after a sign-in it would count as refused
        LoseConnection();
        // Neither lost nor given twice by joining again.
        Assert.Equal([offered[0]], Me.pvebuffLsit);

        void LoseConnection()
        {
            // Scene would return the new one after the return, so the old one is kept here to see
            // it go.
            var lost = Scene;
            _world.Network.Break();
            _world.Host.StepUntil(() => !lost.IsAlive, "the player had joined again");
            _world.Click("Resume");
        }

        static Popup_LevelUp? Offer() => GameManager.Get().GetPopup<Popup_LevelUp>();
    }

    /// <summary>Players who fall off a jump course begin again where they were remembered; those who arrive have a place.</summary>
    [Fact]
    public void ACourseRemembersWhoCameFar()
    {
        Enter(RoomMode.JUMP);
        _world.Click("Start!");
        _world.Host.StepUntil(() => Room.isPlaying, "the race began");
        _world.Host.StepSeconds(1);
        Stand("SavePoint_1");
        var saved = Me.position;
        // Checks first that the map is spread out; in a heap, the way back to the checkpoint would
        // prove nothing.
        Assert.True(saved.Z > 15, $"The pieces lie in a heap: the checkpoint is at {saved}.");
        // Thirty below the checkpoint is a fall off the course.
        Put(saved - Vector3.UnitY * 30);
        _world.Host.StepUntil(() => Vector3.Distance(Me.position, saved) < 3, "the player was back");

        // Opened before the goal is reached, so the open board has to follow the new rank.
        Scene.OnScoreboard();
        Stand("Goal");
        _world.Host.StepUntil(
            () => ((ModeManagerJump)Room.modeManager).GetPlayerRank(Room.myTRoomPlayer.id) == "1",
            "the player had the first place"
        );
        _world.Host.StepSeconds(0.2f);
        var board = _world.Host.Host.Objects.FindFirst<Popup_Scoreboard>()!;
        // The player's own row is the one with its mark shown, and the rank stands in its last
        // column.
        Assert.Equal(
            "1",
            board.GameObject.GetComponentsInChildren<Cell_Score>().Single(static row => row.objMine?.ActiveSelf == true).columns[^1].Text
        );
        board.Hide(null);
        var goal = Me.position;
        // After arriving, a fall leads back to the goal and no longer to the checkpoint.
        Put(goal - Vector3.UnitY * 30);
        _world.Host.StepUntil(() => Vector3.Distance(Me.position, goal) < 3, "the player was back at the goal");
    }

    /// <summary>Each of the first steps leads to the next one, and the last one home. After a lost connection all of them come again.</summary>
    [Fact]
    public void TheFirstStepsLeadToTheEnd()
    {
        Enter(RoomMode.TUTORIAL);
        LearnToTakeTheKey();
        var lost = Scene;
        _world.Network.Break();
        // There is no unit for a while during the return, so Me is checked as well.
        _world.Host.StepUntil(() => !lost.IsAlive && Me != null, "the player had joined again");
        LearnToTakeTheKey();
        // The lesson was played twice, before and after the loss, but the count is 1.
        Assert.Equal(1, MyPlayer.Get()!.achievements.Single(static task => task.id == LandTenHits).param1); // as the result says
        Stand("ESCAPE_DOOR");
        _world.Host.StepUntil(() => Popup_GameResult.Open != null, "the result showed", seconds: 20);
        Popup_GameResult.Open!.OnOK();
        _world.Host.StepUntil(() => GameManager.Get().scene is BareScene, "the player was in the lobby");
    }

    /// <summary>The key can be hit from there, and nobody walks through a gate twice.</summary>
    [Fact]
    public void WhoTakesTheKeyInTheGateIsThrough()
    {
        Enter(RoomMode.TUTORIAL);
        var lesson = (ModeManagerTutorial)Room.modeManager;
        _world.Host.StepUntil(() => lesson.phrase == ModeManagerTutorial.Phrase.DPAD, "it began");
        var steps = _world.Host.Host.Objects.FindAll<ShowInLesson>();
        // The player is put into the gate while its step is not yet on.
        Put(steps.Find(step => step.phrase == ModeManagerTutorial.Phrase.ESCAPE_DOOR)!.Transform.Position + Vector3.UnitY);
        _world.Host.StepSeconds(1);
        // Jumps over the steps between. The player is inside already and does not enter again, so
        // the start of the step itself has to notice it.
        lesson.StartPhrase(ModeManagerTutorial.Phrase.ESCAPE_DOOR);
        _world.Host.StepUntil(() => lesson.phrase == ModeManagerTutorial.Phrase.COMPLETED, "the player was through");
    }

    private void LearnToTakeTheKey()
    {
        // Walks through the lesson from DPAD over THROW_STONE, TOUCH_SWITCH and TOUCH_KEY to
        // ESCAPE_DOOR, and checks after each act that exactly this step has come. It needs a
        // lesson at its beginning, as after entering or joining again.
        var lesson = (ModeManagerTutorial)Room.modeManager;
        _world.Host.StepUntil(() => lesson.phrase == ModeManagerTutorial.Phrase.DPAD, "it began");
        Stand("DPAD_Circle");
        Assert.Equal(ModeManagerTutorial.Phrase.THROW_STONE, lesson.phrase);
        Assert.Null(_world.Host.Host.Objects.FindFirst<TouchObjectLoadingHitMark>()); // a lever that is pulled now would be missing later
        _world.Host.StepSeconds(1);
        _world.Host.Press(Key.Q);
        _world.Host.StepSeconds(2);
        Assert.Equal(ModeManagerTutorial.Phrase.TOUCH_SWITCH, lesson.phrase);

        // Hitting the key before the lever must not move the lesson on.
        Hit<TouchObjectHitMark>(); // not the key yet
        Assert.Equal(ModeManagerTutorial.Phrase.TOUCH_SWITCH, lesson.phrase);
        Hit<TouchObjectLoadingHitMark>();
        Assert.Equal(ModeManagerTutorial.Phrase.TOUCH_KEY, lesson.phrase);
        // The key takes three hits, and then variable 150 is 1.
        for (var i = 0; i < 3; i++)
            Hit<TouchObjectHitMark>();
        Assert.Equal((ModeManagerTutorial.Phrase.ESCAPE_DOOR, 1L), (lesson.phrase, Scene.GetFieldVar(150)));
    }

    /// <summary>Stands before the map's one thing of that kind, strikes, and waits.</summary>
    private void Hit<T>()
        where T : Hubbub.Engine.Objects.Component
    {
        // Goes back 1.4 along the player's own view from the thing, so the player faces it without
        // turning. The thing must be on the map at this moment.
        Put(_world.Host.Host.Objects.FindFirst<T>()!.Transform.Position with { Y = 0.1f } - Me.direction * 1.4f);
        _world.Host.StepSeconds(0.5f);
        _world.Host.Press(Key.F);
        // Long enough also for the lever, which takes time to pull; the caller checks the step
        // right after.
        _world.Host.StepSeconds(2.5f);
    }

    /// <summary>Into a zone of the map.</summary>
    private void Stand(string zone)
    {
        // Finds the zone by its key, which must exist on this map, and puts the player one unit
        // above its middle.
        Put(_world.Host.Host.Objects.FindAll<EnterTrigger>().Find(trigger => trigger.key == zone)!.Transform.Position + Vector3.UnitY);
        _world.Host.StepSeconds(1);
    }

    private static void Put(Vector3 position)
    {
        (Me.tunit.posX, Me.tunit.posY, Me.tunit.posZ) = (position.X, position.Y, position.Z);
        // The record was changed above; fixPosition makes the unit take that place at once.
        Me.HandleTUnit(Me.tunit, fixPosition: true);
    }

    [Fact]
    public void TheServerDarkensThePicture()
    {
        Enter(RoomMode.TOWN);
        // Hands the packet to the client as if it had just come from the server.
        GameManager
            .Get()
            .DispatchEvent(
                GameEventType.SOCKET_GOT_PACKET,
                Packet.For(
                    new FadeInOut
                    {
                        red = 0.5f,
                        alpha = 1,
                        duration = 1,
                    },
                    0
                )
            );
        _world.Host.StepSeconds(0.5f);
        // Halfway through the one second the picture must be partly dark, so the change is gradual
        // and not a jump.
        Assert.InRange(Scene.fader.Color!.Value.A, 0.1f, 0.9f);
        _world.Host.StepSeconds(1);
        Assert.Equal(new Color(0.5f, 0, 0), Scene.fader.Color);
    }

    private static Scene_Game Scene => Scene_Game.Get()!;

    [Theory]
    [InlineData(32015, 5, true)] // the pea shooter
    [InlineData(32016, 2, false)] // the water balloon
    public void AWeaponReloadsFromTheMagazineThatTheServerHandsOut(int dataID, int clip, bool hasScope)
    {
        Enter(RoomMode.STORY1);
        // The server wants the id of the item in this bag, so it is looked up by its dataID.
        EdgeClient.Get().SendPacket(new UseCashItem { itemID = MyPlayer.Get()!.bag.First(item => item.dataID == dataID).id });
        _world.Host.StepUntil(() => Me.mainWeapon is { count: > 0 } held && held.titem!.dataID == dataID, "it was loaded");
        var weapon = Me.mainWeapon!;
        Assert.Equal((clip, ""), (weapon.count, weapon.leftAmmoText));
        Assert.False(Scene.panelController.btGrenade.isShown); // it would only keep the player from throwing

        Tap(Key.C);
        // The same key changes the view only for the weapon with a scope; the other one leaves it
        // as it was.
        Assert.Equal(hasScope ? CameraType.FIRST_PERSON : CameraType.THIRD_PERSON, Scene.cameraType);
        Assert.Equal(hasScope, _world.Host.Host.Objects.FindFirst<Panel_Crosshair>()!.canvas.ActiveSelf);
        Assert.Equal(hasScope, Me.fpsItem!.IsActiveAndEnabled);
        // A magazine of 5 goes 4, 3, 2, 1, 0. The second between shots keeps a tap from falling
        // into the pause after the last one.
        for (var left = clip - 1; left >= 0; left--)
        {
            _world.Host.StepSeconds(1);
            Tap(Key.F);
            Assert.Equal(left, weapon.count);
        }
        // Only the weapon without a scope leaves a ShotSkill in the scene.
        Assert.Equal(!hasScope, _world.Host.Host.Objects.FindFirst<ShotSkill>() != null);
        // No key is pressed for it: an empty weapon reloads alone.
        _world.Host.StepUntil(() => weapon.count == clip, "it was loaded again", 3);

        void Tap(Key key)
        {
            _world.Host.Host.Input.Post(InputEvent.KeyDown(key));
            // Each state of the key lasts two frames, so that the client sees both the press and
            // the release.
            _world.Host.Step(2);
            _world.Host.Host.Input.Post(InputEvent.KeyUp(key));
            _world.Host.Step(2);
        }
    }

    [Theory]
    [InlineData(RoomMode.JUMP)]
    [InlineData(RoomMode.HIDEANDSEEK)]
    public void NobodyReloadsWhereNothingCanBeThrown(int mode)
    {
        const int waterBalloon = 32016;
        Enter(mode);
        EdgeClient.Get().SendPacket(new UseCashItem { itemID = MyPlayer.Get()!.bag.First(static item => item.dataID == waterBalloon).id });
        _world.Host.StepUntil(static () => Me.mainWeapon?.titem?.dataID == waterBalloon, "it was in the player's hand");
        // Gives a reload the time to begin, were there one.
        _world.Host.StepSeconds(1);
        Assert.False(Scene.panelReloading.reloading);
    }

    [Fact]
    public void AWeaponChosenForAStoryIsStillInHandInTheNext()
    {
        const int waterBalloon = 32016;
        Enter(RoomMode.STORY1);
        EdgeClient.Get().SendPacket(new UseCashItem { itemID = MyPlayer.Get()!.bag.First(static item => item.dataID == waterBalloon).id });
        _world.Host.StepUntil(static () => Me.mainWeapon?.titem?.dataID == waterBalloon, "it was in the player's hand");
        Room.LeaveRoom(returnToLobby: true, forced: false);
        _world.Host.StepUntil(() => GameManager.Get().scene is BareScene, "the player was back in the lobby");
        GameManager.Get().CreateRoom("Melons at nine", RoomMode.STORY1, "", 1, 0, playMode: true);
        // Between two rooms there is no unit, so the wait accepts null until the next one holds a
        // weapon.
        _world.Host.StepUntil(static () => MyPlayerUnit.Get()?.mainWeapon != null, "the next story had begun");
        // Nothing chose the weapon in this room, so it was kept from the story before.
        Assert.Equal(waterBalloon, Me.mainWeapon!.titem!.dataID);
    }

    [Fact]
    public void TheServerPutsASpeedTraitIntoTheRecord()
    {
        const int headStart = 82001;
        Enter(RoomMode.ZOMBIE_INFECTION);
        var usual = Me.tunit.moveSpeed;
        Room.LeaveRoom(returnToLobby: true, forced: false);
        _world.Host.StepUntil(() => GameManager.Get().scene is BareScene, "the player was back in the lobby");
        // Learned first and then put on, since only a trait that one has can be worn.
        WorldClient.Get().SendPacket(new LearnTrait { itemID = headStart }, static _ => { });
        WorldClient.Get().SendPacket(new EquipTrait { itemID = headStart }, static _ => { });
        _world.Host.StepSeconds(0.5f);
        // Signs in to the edge again after the trait is on and before the next room is made.
        GameManager.Get().scene!.LoginEdge(withLoading: false);
        _world.Host.StepSeconds(0.5f);
        GameManager.Get().CreateRoom("Melons at nine", RoomMode.ZOMBIE_INFECTION, "", 1, 0, playMode: true);
        // Five per cent more, so 400 would become 420. The speed is read from the unit's record,
        // which the server fills.
        _world.Host.StepUntil(() => MyPlayerUnit.Get()?.tunit.moveSpeed == usual * 105 / 100, "the player was faster in the next match");
    }

    private void Enter(int mode)
    {
        // The order counts: a player must exist and get past the title before a room can be
        // opened.
        _world.SignUp("Pip");
        _world.Tap();
        _world.EnterRoom(mode);
    }
}
