/*
 * Runs the game client against a server of its own and checks what lies over the world: panels,
 * notices, popups, the feed, and the camera of those who look on. Enter puts the player into a
 * room of the wished mode and comes before all else; Push and PushRoom then deliver what a server
 * would say, and Tap, Hold or posted input stand for the player. Popups, fades and keys need
 * frames, so a Wait often stands between a deed and its check. Tests in which the server itself
 * has to go on set IsClockStopped to false.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>What lies over the world, by what the server says.</summary>
public sealed class HudTests : MatchWorld
{
    /// <summary>
    /// Searched for at each use, so that it is the panel of the match that the test has entered.
    /// </summary>
    private Panel_Top Top => Preview.Host.Objects.FindFirst<Panel_Top>()!;

    /// <summary>
    /// The two numbers are the opacity of a fallen monster's bars and their width as a share of the
    /// player's own: full with a touch screen, hidden and half as wide without.
    /// </summary>
    [Theory]
    [InlineData(true, 1, 1)]
    [InlineData(false, 0, 0.5f)]
    public void OnlyWithoutATouchScreenDoFallenMonstersLoseTheirBarsAndOthersHaveSmallOnes(bool touches, float alpha, float size)
    {
        const int toaster = 301;
        Enter(RoomMode.PVE_01_1);
        // One touch is enough to tell the game that there is a touch screen. It has to come before
        // the monster does.
        if (touches)
            Preview.Host.Input.Post(InputEvent.TouchDown(1, default));
        Wait(0.1f);
        // A copy of the own unit has all its fields filled, so only those that make it a fallen
        // monster are changed. The own unit stays as it is.
        var monster = Copy(Me.tunit);
        (monster.id, monster.playerID, monster.type, monster.dataID) = (9000, 0, UnitType.ENEMY, toaster);
        (monster.posX, monster.hp, monster.dead) = (monster.posX + 3, 0, true);
        Push(new UnitJoined { unit = monster });
        Wait(0.2f);
        var bars = Scene.GetUnitByID(monster.id)!.starter;
        Assert.Equal(alpha, bars.groupLabel.Alpha);
        Assert.Equal(size * Me.starter.HPMask.GameObject.Rectangle!.Size.X, bars.HPMask.GameObject.Rectangle!.Size.X, 0.01f);
    }

    /// <summary>Up on the map is where z falls.</summary>
    [Fact]
    public void TheArrowOnTheMapShowsWhereThePlayerLooks()
    {
        Enter(RoomMode.ZOMBIE_INFECTION);
        Me.ClearState(Me.position, Vector3.UnitZ);
        // The unit faces +Z while the camera is turned to 90, so the two differ and the arrow can
        // agree with only one.
        Scene.observeCamera!.SetView(90, 12);
        Wait(0.1f);
        var arrow = Preview.Host.Objects.FindFirst<MiniMap>()!.me;
        Assert.Equal(90, arrow.Euler.Z, 0.1f);
    }

    [Fact]
    public void TheTopPanelShowsWhatThePlayedModeIsAfter()
    {
        Enter(RoomMode.CUSTOM);
        Play(RoomMode.ZOMBIE_INFECTION, "score", "Parts 3");
        // The second score text is "3", so three of the parts are lit.
        Assert.Equal(3, Top.imgZombieInfectionParts.Count(static part => part.Color == Panel_Top.ColorEnabled));
        // An empty text must read as none, not fail as a number.
        PushRoom(static room => room.scoreText2 = "");
        Assert.Equal(["score", "Parts 0"], Read(Top.GameObject));
        Play(RoomMode.ESCAPE, "score", "Parts 2", "Keys");
        // Here the parts come from objectiveParam2, which is 2, and not from the text "3". The
        // first parameter is 29, in bits 11101; its lowest three are 101, so the middle key stays
        // grey.
        Assert.Equal([Panel_Top.ColorKeys[0], Panel_Top.ColorDisabled, Panel_Top.ColorKeys[2]], Top.imgEscapeKeys.Select(key => key.Color));
        Play(RoomMode.TEMPLE, "score");
        Play(RoomMode.NEW_ESCAPE);
        // This mode shows no text, not even the score, only its braziers: the first is full, the
        // second at 0.8.
        Assert.Equal([1, 0.8f, 0, 0], Top.brazierOns.Select(static brazier => brazier.Value));
        Play(RoomMode.NO_RULE, "score", "3");

        // Objectives take the place of the second score line, so the "3" is gone from what is
        // read.
        PushRoom(static room => room.objectives.AddRange([new() { text = "run" }, new() { text = "hide", completed = true }]));
        Assert.Equal(["score", "run", "hide"], Read(Top.GameObject));
        Assert.Equal([false, true], Top.imgObjectiveCompletes.Take(2).Select(static tick => tick.IsActiveAndEnabled));
        PushRoom(static room => room.state = Room.State.IDLE);
        Assert.Empty(Read(Top.GameObject));

        // Lets the custom room play the given mode with the same scores and parameters each time,
        // so that the mode alone decides which lines appear. No lines given means that none may
        // show.
        void Play(int mode, params string[] lines)
        {
            PushRoom(room =>
            {
                room.state = Room.State.PLAYING;
                room.customMapMode = mode;
                room.scoreText = "score";
                room.scoreText2 = "3";
                room.objectiveParam1 = 5 + 4 * 6; // as bits: the first and the third key
                room.objectiveParam2 = 2;
            });
            Assert.Equal(lines, Read(Top.GameObject));
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AnArcShowsFromWhichSideABlowCame(bool looksThroughScope)
    {
        Enter(RoomMode.ZOMBIE_INFECTION);
        // The unit looks to 200 and the camera to 70, so an arc reckoned from the wrong one would
        // be far outside the 5 degrees allowed. The look is set again below, after the scope may
        // have changed it.
        Me.starter.FPSmotor.Reset(200, 0);
        Scene.observeCamera.SetView(70, 20);
        Scene.LookThroughScope(looksThroughScope);
        Me.starter.FPSmotor.Reset(200, 0);
        Wait(0.1f);
        var attacker = Scene.units.First(static unit => unit != Me);
        // Three units to the right of the picture, whichever way the camera looks. Angles grow
        // against the clock, so an arc turned to the right stands at −90.
        attacker.ClearState(Me.position + Scene.camera!.Transform.Right * 3, default);
        Push(new UnitAttacked { attackerID = attacker.tunit.id, targetID = Me.tunit.id });
        var arc = Scene.hudIndicatorManager.marks[0];
        Assert.True(arc.IsActiveAndEnabled);
        Assert.Equal(0, Rotation.Difference(-90, arc.Transform.LocalEuler.Z), 5f);
    }

    /// <summary>
    /// The limit lies between 0.3 and 0.4 of full health. With 0 the player is dead and no longer
    /// needs the warning.
    /// </summary>
    [Theory]
    [InlineData(0.4f, false)]
    [InlineData(0.3f, true)]
    [InlineData(0, false)]
    public void TheEdgeOfThePictureGlowsWhileLittleHealthIsLeft(float health, bool glows)
    {
        Enter(RoomMode.ZOMBIE_INFECTION);
        var unit = Copy(Me.tunit);
        (unit.hp, unit.dead) = ((int)(unit.maxHP * health), health == 0);
        Push(new UnitUpdated { unit = unit });
        Wait(0.1f);
        Assert.Equal(glows, Scene.panelHealth.goLow.ActiveInHierarchy);
    }

    [Fact]
    public void NoticesCoverNeitherTheGoalNorEachOther()
    {
        Enter(RoomMode.NO_RULE);
        PushRoom(static room =>
        {
            room.scoreText = "Get Bao’s bun back.";
            room.objectives.Clear();
            // Two objectives, one of them long, make the top plate tall while a briefing, a centre
            // label and a toast are shown with it.
            room.objectives.AddRange([
                new() { text = "Beat the zombies: 12/12" },
                new() { text = "Beat the thief, who is slow, but bites hard" },
            ]);
        });
        Push(new ShowBriefing { text = "Story_1_Chapter_2", duration = 60 });
        Push(new SendCenterLabel { text = "A friend needs your help to get up again!" });
        GameManager.Get().ShowToast("Mission complete: Target Practice");
        Wait(1);
        var toast = Preview.Host.Objects.FindFirst<Popup_Toast>()!;
        Assert.False(toast.text.IsCut);
        RectTransform[] notices =
        [
            Top.plate.Rectangle!,
            GameManager.Get().GetPopup<Popup_Briefing>()!.text.GameObject.Rectangle!,
            Scene.panelCenterLabel.GameObject.Rectangle!,
            toast.bubble,
        ];
        var areas = Array.ConvertAll(notices, OnScreen);
        // Each area is compared only with those after it, which covers every pair once: 3 + 2 + 1
        // for the four notices.
        foreach (var (i, area) in areas.Index())
            Assert.DoesNotContain(areas.Skip(i + 1), other => area.Overlaps(other));
    }

    [Fact]
    public void AMissionThatIsCompleteWhileAWindowIsOpenDoesNotCoverTheLastWord()
    {
        Enter(RoomMode.PVE_01_1);
        var window = GameManager.Get().SpawnPopup_Normal<Popup_Pause>();
        var done = new TAchievement { id = ResourceManager.Get().achievements.Keys.First(), state = ResourceAchievement.State.COMPLETED };
        // Arrives as a packet of the WorldClient while the pause window is open; the window closes
        // only afterwards, just before the last word of the match comes.
        WorldClient.Get().DispatchEvent(GameEventType.SOCKET_GOT_PACKET, Packet.For(new AchievementUpdated { achievement = done }, 0));
        window.Hide();
        Push(
            new SendDirectingLabel
            {
                text = "You lost",
                directings =
                {
                    new TDirectingLabelValue { directing_type = "Stay", duration = 9 },
                },
            }
        );
        Wait(1);
        // Both are looked up after the wait, when they are on the screen together and could
        // collide.
        var word = GameManager.Get().GetPopupNew<Popup_DirectingLabel>()!.contentsRT;
        var toast = Preview.Host.Objects.FindFirst<Popup_Toast>()!.bubble;
        Assert.False(OnScreen(word).Overlaps(OnScreen(toast)));
    }

    [Fact]
    public void AHeadlineOfTheMatchLiesUnderAnOpenMenu()
    {
        Enter(RoomMode.PVE_01_1);
        var menu = GameManager.Get().SpawnPopup_Normal<Popup_Menu>();
        Wait(1);
        Push(
            new SendDirectingLabel
            {
                text = "It's level!",
                directings =
                {
                    new TDirectingLabelValue { directing_type = "Stay", duration = 9 },
                },
            }
        );
        // Later siblings are drawn over earlier ones, so the smaller index puts the headline under
        // the menu although it came later.
        Assert.True(GameManager.Get().GetPopupNew<Popup_DirectingLabel>()!.Transform.SiblingIndex < menu.Transform.SiblingIndex);
    }

    [Fact]
    public void ANoticeIsBackOnceTheQuickMessagesAreClosed()
    {
        Enter(RoomMode.ZOMBIE_INFECTION);
        GameManager.Get().ShowToast("Mission complete: Target Practice");
        var notice = Preview.Host.Objects.FindFirst<Popup_Toast>()!.bubble.GameObject.GetComponent<CanvasGroup>()!;
        // The same call opens the quick messages the first time and closes them the second, so the
        // notice is hidden first and then back in full.
        foreach (var alpha in (float[])[0, 1])
        {
            Scene.OnShowMacros();
            Wait(0.2f);
            Assert.Equal(alpha, notice.Alpha);
        }
    }

    [Fact]
    public void OnAnUprightScreenABriefingDoesNotCoverThePlayerInTheKitchen()
    {
        ((HeadlessDisplay)Preview.Host.Display).Size = new(720, 1280);
        // Entered only after the display has its upright size, so that the match is laid out for
        // it from the start.
        Enter(RoomMode.PVE_01_1);
        Push(new ShowBriefing { text = "Briefing_Kitchen", duration = 60 });
        Wait(2);
        var plate = OnScreen((RectTransform)GameManager.Get().GetPopup<Popup_Briefing>()!.text.Transform.Parent!);
        // Y grows upwards on the screen, so the player's head must stay below the plate's lower
        // edge, which is its Min.
        Assert.True(Camera.Main!.WorldToScreen(Me.top).Y < plate.Min.Y);
    }

    [Fact]
    public void ABriefingLiesUnderAnOpenDialogAndAnEmptyOneEndsIt()
    {
        Enter(RoomMode.TEMPLE, isWaiting: true);
        var menu = GameManager.Get().SpawnPopup_Normal<Popup_Menu>();
        Push(new ShowBriefing { text = "ModeHelp_9", duration = 60 });
        // The briefing came after the menu, yet it must have the smaller index to lie beneath it.
        Assert.True(GameManager.Get().GetPopup<Popup_Briefing>()!.Transform.SiblingIndex < menu.Transform.SiblingIndex);

        Push(
            new ShowCountBriefing
            {
                text = "Mode_Escape_Parts_Count",
                value = "4",
                duration = 60,
            }
        );
        Wait(1);
        Assert.Equal(LocalizerUtility.L("Mode_Escape_Parts_Count", 4), GameManager.Get().GetPopup<Popup_Briefing>()!.text.Text);
        // The text on show has to be made anew in the other language with its value, the 4, still
        // in place.
        GameManager.Get().SetLanguage("Korean");
        Wait(1);
        Assert.Equal(LocalizerUtility.L("Mode_Escape_Parts_Count", 4), GameManager.Get().GetPopup<Popup_Briefing>()!.text.Text);
        // An empty text is the server's way to end a briefing before its 60 seconds are over; it
        // gets half a second to go.
        Push(new ShowBriefing { text = "" });
        Wait(0.5f);
        Assert.Null(GameManager.Get().GetPopup<Popup_Briefing>());
    }

    [Fact]
    public void TheListFollowsTeamsTheMasterAndThoseWhoLeave()
    {
        Enter(RoomMode.TEMPLE, isWaiting: true);
        PushRoom(static room =>
        {
            room.secret = "melon";
            room.players.Clear();
            foreach (var (id, name) in new[] { (1, "Ann"), (2, "Bo"), (3, "Cy") })
                room.players.Add(
                    new TPlayer
                    {
                        id = id + 900,
                        @public = new() { name = name, level = id },
                    }
                );
            room.teams.Clear();
            // Read by place, Ann has team 2 and Bo team 1, while nothing is left for Cy. Sorted by
            // team, Bo comes before Ann, and Cy without a team comes last.
            room.teams.AddRange([2, 1]); // one too few
            room.masterPlayerID = 903;
        });
        var list = Scene.sidePanels.panelPlayers.scrollContents.GameObject;
        Assert.Equal(["Lv2 Bo", "Lv1 Ann", "Lv3 Cy"], Read(list));
        Assert.Equal(
            [false, false, true],
            list.Transform.Children.Take(3).Select(cell => cell.GameObject.GetComponent<Cell_RoomPlayer>()!.objRoomMaster.ActiveSelf)
        );
        // Cy is the master, so the player may change teams but not start, and is told whom the
        // room waits for.
        Assert.Equal((true, false), (Scene.btChangeTeam.IsActiveAndEnabled, Scene.btStart.IsActiveAndEnabled));
        Assert.EndsWith(" [melon]", Scene.txtName.Text);
        Assert.Equal([LocalizerUtility.L("Match_WaitsForHost", "Cy")], Read(Scene.lineWaiting));

        Push(new PlayerLeft { playerID = 903 });
        Assert.Equal(["Lv2 Bo", "Lv1 Ann"], Read(list));
    }

    [Fact]
    public void TheFeedKeepsTwentyRowsAndOnlyTheServersMarkup()
    {
        Enter(RoomMode.TEMPLE, isWaiting: true);
        Room.AddBlockChat(77, enable: true);
        for (var i = 0; i < 21; i++)
            Push(Line($"line{i}"));
        // None of these four may add a row: one is from a blocked player, two are emotion
        // commands, of which one has no number, and one has an unknown type.
        Push(new Say { playerID = 77, text = "blocked" }, Line("/e 1"), Line("/e x"), Line("odd", type: 9));
        Assert.Equal(21, Rows().Count);
        Wait(10);
        Assert.Equal(20, Rows().Count);
        // The newest row comes first, so the last is the oldest one kept: line0 has gone. The
        // colour 0x80112233 has its opacity in front, while the markup wants it at the end, hence
        // 11223380.
        Assert.Equal("<color=#11223380>Bo:\u00A0line1</color>", Rows()[^1]);
        Push(new Say { name = "Bo", text = "plain" }); // a server need not name a colour
        Assert.Contains("Bo:\u00A0plain", Read(Scene.panel_chat));

        Push(Line("<size=900>me"), Line("<size=30>server", SayType.ROOMSYSTEM));
        // Only one row may show the size tag: the server's. From a player it must not work as
        // markup.
        Assert.Contains("server", Assert.Single(Rows(), static row => row.Contains("<size")));
        // A line from the server goes after about five seconds, while those of players above were
        // still there after ten.
        Wait(5.1f);
        Assert.DoesNotContain(Rows(), static row => row.Contains("server"));

        // Takes only the rows that begin with a colour tag, so a line without a colour has to be
        // looked for in the whole panel.
        static List<string> Rows() => Read(Scene.panel_chat).FindAll(static text => text.StartsWith("<color", StringComparison.Ordinal));

        static Say Line(string text, int type = SayType.DEFAULT) =>
            new()
            {
                name = "Bo",
                text = text,
                type = type,
                color = 0x80112233,
            };
    }

    [Fact]
    public void TheFeedCutsNoRowThrough()
    {
        Enter(RoomMode.TEMPLE, isWaiting: true);
        // Five messages, the newest so long that the small feed has no room for all of them.
        foreach (var text in (string[])["one", "two", "three", "four", "あっちにも光が見える。行ってくる！あとで会おう。"])
            Push(new Say { name = "Bo", text = text });
        Wait(0.1f);
        // Opacity is 1 for a row that fits as a whole and 0 for one that the mask would cut or
        // hide.
        Assert.Equal([1, 1, 0, 0, 0], Alphas()); // from the newest on

        // Switches the feed to its larger size, in which all five fit.
        Scene.panelChat.ChatMaskSize();
        Wait(0.1f);
        Assert.Equal([1, 1, 1, 1, 1], Alphas());

        Scene.OnShowEmotions(); // their lower edge lies over the third
        Wait(0.1f);
        Assert.Equal([0, 0, 0, 1, 1], Alphas());

        static IEnumerable<float> Alphas() =>
            Scene
                .panelFeed.maskBox.GameObject.GetComponentsInChildren<FeedRow>()
                .Select(static row => row.GetComponent<CanvasGroup>()!.Alpha);
    }

    [Fact]
    public void TasksTakeTheSidePanelDuringAMatchAndTabShowsTheScores()
    {
        Enter(RoomMode.NEW_ESCAPE);
        // The tasks take the panel's place once the own player has at least one, so one is added
        // to the player's game.
        PushRoom(static room =>
            room.players.Find(static player => player.id == Room.myTRoomPlayer.id)!
                .game!.achievements.Add(new TAchievement { id = ModeAchievementType.RESCUE_PLAYER })
        );
        Assert.True(Scene.sidePanels.panelModeAchievements.IsActiveAndEnabled);
        Assert.False(Scene.Menu.ActiveSelf || Scene.sidePanels.panelPlayers.IsActiveAndEnabled);

        // A short press opens the scores and leaves them open until the next one.
        Tap(Key.Tab);
        Assert.NotNull(Preview.Host.Objects.FindFirst<Popup_Scoreboard>());
        Tap(Key.Tab);
        Wait(0.5f);
        Assert.Null(Preview.Host.Objects.FindFirst<Popup_Scoreboard>());
        // Held down, the key shows the scores only until it is released.
        Preview.Host.Input.Post(InputEvent.KeyDown(Key.Tab));
        Wait(0.3f);
        Assert.NotNull(Preview.Host.Objects.FindFirst<Popup_Scoreboard>());
        // The scores must not count as a dialog, or they would take the keys from a player who is
        // still in the fight.
        Assert.False(DialogKeys.Get().IsModalOpen);
        Preview.Host.Input.Post(InputEvent.KeyUp(Key.Tab));
        Wait(0.5f);
        Assert.Null(Preview.Host.Objects.FindFirst<Popup_Scoreboard>());

        Push(new ActiveTimerUI { isOn = false });
        Assert.False(Scene.panelTimer.txtTimer.IsActiveAndEnabled);
        // Back in the waiting room the menu, the list of players and the timer must return, even
        // though the timer was switched off during the match.
        PushRoom(static room => room.state = Room.State.IDLE);
        Assert.True(
            Scene.Menu.ActiveSelf && Scene.sidePanels.panelPlayers.IsActiveAndEnabled && Scene.panelTimer.txtTimer.IsActiveAndEnabled
        );
        Assert.False(Scene.sidePanels.toggleModeAchievements.IsActiveAndEnabled);
    }

    [Theory]
    [InlineData(Room.TEAM_HUMAN)]
    [InlineData(Room.TEAM_ZOMBIE)]
    public void TheScoresBeginWithWhoIsBestByTheFirstColumn(int team)
    {
        // The first column is kills for zombies and parts for humans, so the same numbers go into
        // different fields. Ann leads with 6. Bo and Cy are level at 1, and Bo comes first with 4
        // assists against 3, although Cy has the higher second number.
        Enter(RoomMode.NO_RULE);
        PushRoom(room =>
        {
            room.players.RemoveAll(static player => player.id != Room.myTRoomPlayer.id);
            foreach (var (name, first, second, last) in new[] { ("Cy", 1, 9, 3), ("Ann", 6, 0, 0), ("Bo", 1, 5, 4) })
                room.players.Add(
                    new TPlayer
                    {
                        id = 900 + name[0],
                        @public = new() { name = name, level = 1 },
                        game =
                            team == Room.TEAM_ZOMBIE
                                ? new TPlayerGame
                                {
                                    team = team,
                                    kills = first,
                                    deads = second,
                                    assists = last,
                                }
                                : new TPlayerGame
                                {
                                    team = team,
                                    getParts = first,
                                    kills = second,
                                    assists = last,
                                },
                    }
                );
        });
        Scene.OnScoreboard();
        Wait(0.3f);
        var names = Read(Preview.Host.Objects.FindFirst<Popup_Scoreboard>()!.GameObject).FindAll(static text => text.StartsWith("Lv.1 "));
        Assert.Equal(["Lv.1 Ann", "Lv.1 Bo", "Lv.1 Cy"], names);
    }

    [Fact]
    public void TheScoresOpenAtTheOwnRow()
    {
        Enter(RoomMode.NO_RULE);
        PushRoom(room =>
        {
            room.players.Single(static player => player.id == Room.myTRoomPlayer.id).game = new() { team = Room.TEAM_ZOMBIE };
            // Fourteen players of the other team make the table long, so the own row is a test of
            // where it opens.
            for (var i = 0; i < 14; i++)
                room.players.Add(
                    new()
                    {
                        id = 900 + i,
                        game = new() { team = Room.TEAM_HUMAN },
                    }
                );
        });
        Scene.OnScoreboard();
        Wait(0.3f);
        var table = Preview.Host.Objects.FindFirst<Popup_Scoreboard>()!.table;
        Assert.Contains(table.GameObject.GetComponentsInChildren<Cell_Score>(), static row => row.objMine?.ActiveSelf == true);
    }

    [Fact]
    public void WhoIsOutAfterThreeIdleMinutesIsToldWhy()
    {
        ((HeadlessDisplay)Preview.Host.Display).CanCatchPointer = true;
        Enter(RoomMode.JUMP);
        Preview.Server.IsClockStopped = false;
        // A moved mouse and a typed text must both count as a sign of life. Without them the
        // second stretch would reach 190 seconds, more than the three minutes allowed.
        foreach (var deed in new[] { InputEvent.MouseShift(Vector2.One), InputEvent.Typed("I only watch") })
        {
            Idle(95);
            Preview.Host.Input.Post(deed);
        }
        // 95 seconds after the last deed the player is still in. Another 90 make 185, just over
        // the 180 of three minutes.
        Idle(95);
        Assert.NotNull(Room.Get());
        Idle(90);
        Assert.Null(Room.Get());
        var alert = GameManager.Get().GetPopup<Popup_Alert>()!;
        Assert.Contains(LocalizerUtility.L("Alert_DoNothingDetector"), Read(alert.GameObject));

        Preview.Server.Network.Break(); // a player who is away so long may have closed the laptop
        Preview.Test.StepUntil(() => !EdgeClient.Get().signedIn, "the connection was lost");
        Preview.Test.StepUntil(() => EdgeClient.Get().signedIn, "the player was signed in again");
        Preview.Test.StepSeconds(2);
        // The same popup must outlast the sign-in after the break, or the player would come back
        // to the lobby without the reason.
        Assert.Same(alert, GameManager.Get().GetPopup<Popup_Alert>());

        Tap(Key.Escape); // the player need not press OK
        Preview.Test.StepUntil(() => GameManager.Get().scene is Scene_NewLobby, "the player was in the lobby");

        void Idle(int seconds)
        {
            // Four frames of a quarter of a second make one second, so 95 seconds take 380 frames
            // and not thousands.
            for (var frame = 0; frame < seconds * 4; frame++)
                Preview.Test.StepFrame(0.25f);
        }
    }

    [Fact]
    public void AHiderWhoKeepsStillCanOnlyTurn()
    {
        Enter(RoomMode.HIDEANDSEEK);
        Preview.Server.IsClockStopped = false;
        Assert.Equal((uint)Room.TEAM_HUMAN, Me.tunit.teamTag);
        // Closes the offer of things to hide as, so that the keys below reach the match.
        Popup_Slot.Get()!.Hide(null);
        Wait(0.5f);
        // This key lets the hider keep still. From here on the pad for turning replaces jump and
        // shot.
        Tap(Key.Q);
        Wait(0.5f);
        Assert.True(Scene.panelController.rotatePad.pad.GameObject.ActiveInHierarchy);
        Assert.False(Scene.panelController.btJump.IsActiveAndEnabled || Scene.panelController.btShot.IsActiveAndEnabled);
        Tap(Key.T);
        Assert.True(Scene.panelMacros.IsActiveAndEnabled); // or say something
        Tap(Key.T);
        Assert.False(Scene.panelMacros.IsActiveAndEnabled);

        var before = Me.Transform.Euler.Y;
        Scene.panelController.rotatePad.OnUpdateRight();
        Scene.panelController.rotatePad.OnUpdateLeft(); // the later one counts
        Wait(1);
        // Adding 360 before the remainder keeps a turn across zero right: from 350 to 40 is −310,
        // which becomes 50. A turn the other way would give about 310 and fail.
        Assert.InRange((Me.Transform.Euler.Y - before + 360) % 360, 45, 55);
        // Both sides are let go, or the hider would turn on during the check with the finger.
        Scene.panelController.rotatePad.OnPauseLeft();
        Scene.panelController.rotatePad.OnPauseRight();

        before = Me.Transform.Euler.Y;
        var arrow = Scene.panelController.rotatePad.GameObject.GetComponentInChildren<Button>()!.GameObject.Rectangle!;
        // The same turn by touch: a finger that rests on the arrow for a second must turn him as
        // far as the direct calls did.
        Preview.Host.Input.Post(InputEvent.TouchDown(1, arrow.ToScreen(arrow.Rect.Center)));
        Wait(1);
        Preview.Host.Input.Post(InputEvent.TouchUp(1, arrow.ToScreen(arrow.Rect.Center)));
        Wait(0.5f);
        Assert.InRange((Me.Transform.Euler.Y - before + 360) % 360, 45, 55);

        var turned = Me.Transform.Euler.Y;
        Tap(Key.N); // looks at another hider, and stays as it is
        Wait(0.5f);
        Assert.False(Scene.panelController.rotatePad.IsActiveAndEnabled);
        Assert.Equal(turned, Me.Transform.Euler.Y, 0.5f);
        // Back from the other hider he must still face the same way, so watching has not turned
        // him.
        Tap(Key.Escape);
        Wait(0.5f);
        Assert.Equal(turned, Me.Transform.Euler.Y, 0.5f);

        Tap(Key.Q);
        Wait(0.5f);
        Assert.True(
            Me.starter.FPSmotor.Enabled
                && Scene.panelController.btJump.IsActiveAndEnabled
                && !Scene.panelController.rotatePad.IsActiveAndEnabled
        );
    }

    /// <summary>
    /// The hider's view can leave him in two ways, by flying off with the keys or by watching
    /// another player. Escape and the button for touch must both bring it back.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void EscapeLeadsAHiderBackToHimself(bool flies)
    {
        HideInTheMarket();
        Assert.Same(Me.Transform, Scene.observeCamera.target);
        Assert.False(Scene.btWatchSelf.IsActiveAndEnabled);

        if (flies)
            Hold(Key.W, seconds: 5);
        else
            Scene.OnObservePlayer(1);
        // In flight the camera moves freely but keeps the hider as its target. When it watches
        // another, the target changes and it isn't free.
        Assert.Equal((flies, !flies), (Scene.observeCamera.IsFrezeMove, Scene.observeCamera.target != Me.Transform));
        Assert.InRange(Scene.observeCamera.Transform.Position.Y, 1, 10); // over the ground, though it flies where it looks
        Assert.True(Scene.btWatchSelf.IsActiveAndEnabled);
        Tap(Key.T);
        Assert.True(Scene.panelMacros.IsActiveAndEnabled); // he can tease from there, too
        Tap(Key.T);
        Tap(Key.Escape);
        Assert.Same(Me.Transform, Scene.observeCamera.target);
        Assert.False(Scene.observeCamera.IsFrezeMove || Scene.btWatchSelf.IsActiveAndEnabled);

        Preview.Test.UsesFinger = true;
        // A first tap anywhere makes the game see a finger, before the button for the way back is
        // tried.
        Preview.Test.Click(default);
        Scene.OnObservePlayer(1);
        Wait(0.5f);
        Preview.Test.Click(Hubbub.Workshop.Preview.MiddleOf(Scene.btWatchSelf.GameObject));
        Assert.Same(Me.Transform, Scene.observeCamera.target);
    }

    [Theory]
    [InlineData(Key.W, false)]
    [InlineData(Key.A, false)]
    [InlineData(Key.S, false)]
    [InlineData(Key.D, false)]
    [InlineData(Key.S, true)]
    public void AHiderWhoLooksAboutStaysOnTheMapAndOutOfItsThings(Key key, bool isAtEdge)
    {
        HideInTheMarket();
        if (isAtEdge)
        {
            // One unit from the limit of 19 and looking inwards, so that flying backwards would
            // lead out of the market at once.
            Me.ClearState(new Vector3(18, Me.position.Y, 0), -Vector3.UnitX);
            Scene.observeCamera.SetDirectionView(-Vector3.UnitX);
            Wait(0.1f);
        }
        Hold(key, seconds: 4);
        var eye = Scene.observeCamera.Transform.Position;
        Assert.True(Math.Abs(eye.X) < 19 && Math.Abs(eye.Z) < 16, $"{eye} is beyond the market.");
        // The sphere of 0.1 must touch nothing solid. An array for one collider is enough, as only
        // a count of zero passes.
        Assert.Equal(0, PhysicsWorld.Current.OverlapSphere(eye, 0.1f, new Collider[1], GameLayers.Solid));
    }

    [Fact]
    public void AHiderWhoWasFoundFliesWhereHeLikes()
    {
        Enter(RoomMode.HIDEANDSEEK);
        Popup_Slot.Get()!.Hide(null);
        // The player looks on from now on, and is then shown as dead without health, like a hider
        // who was found.
        Preview.Server.Observe(true);
        PushMe(static unit => (unit.dead, unit.hp) = (true, 0));
        Wait(3); // he falls first
        var from = Scene.observeCamera.Transform.Position;
        Hold(Key.W, seconds: 1);
        Assert.NotEqual(from, Scene.observeCamera.Transform.Position);
        // A free view must not bring back the buttons for fighting, as he is still out.
        Assert.False(Scene.panelController.btShot.IsActiveAndEnabled || Scene.panelController.btSkill.IsActiveAndEnabled);
    }

    /// <summary>
    /// Leaves the player as a hider who keeps still, the state from which he can look about. The
    /// clock has to run, and the offer has to be closed, before the key is pressed.
    /// </summary>
    private void HideInTheMarket()
    {
        Enter(RoomMode.HIDEANDSEEK);
        Preview.Server.IsClockStopped = false;
        Popup_Slot.Get()!.Hide(null);
        Wait(0.5f);
        Tap(Key.Q);
        Wait(0.5f);
    }

    [Fact]
    public void WhoKnowsHowToWalkIsNotToldAgain()
    {
        Enter(RoomMode.HIDEANDSEEK);
        Popup_Slot.Get()!.Hide(null);
        Wait(0.5f);
        Assert.True(Scene.panelController.steeringKeys.ActiveSelf);
        Hold(Key.W, seconds: 5);
        // Refreshed by hand and checked without a wait, since a hint that only the next frame
        // hides would still flash up.
        Scene.Refresh();
        Assert.False(Scene.panelController.steeringKeys.ActiveSelf); // not even for a frame
    }

    /// <summary>
    /// Waits a moment after the release as well, so that the key is no longer down when the caller
    /// goes on.
    /// </summary>
    private void Hold(Key key, float seconds)
    {
        Preview.Host.Input.Post(InputEvent.KeyDown(key));
        Wait(seconds);
        Preview.Host.Input.Post(InputEvent.KeyUp(key));
        Wait(0.1f);
    }

    [Fact]
    public void TheChosenSkillGoesOnTheSecondButton()
    {
        Enter(RoomMode.NEW_ESCAPE, isWaiting: true);
        Preview.Click("Start!");
        Wait(3);
        var popup = Preview.Host.Objects.FindFirst<Popup_SelectSkill>()!;
        // Remembered to show that a choice nobody offered leaves the skill in the second place as
        // it was.
        var had = Room.myTRoomPlayer.game!.equipSkills[1];
        Assert.False(Scene.panelController.GameObject.ActiveSelf);
        EdgeClient.Get().SendPacket(new SelectSkill { dataID = 18, hashID = 999 }); // no such offer
        Wait(0.2f);
        Assert.Equal(had, Room.myTRoomPlayer.game!.equipSkills[1]);

        // The last button of the offer is pressed, which has to be skill 18. The choice counts
        // only with OnOK, and then the controls come back, which were hidden behind the popup.
        popup.cellTemplate.Transform.Parent!.GameObject.GetComponentsInChildren<Button>()[^1].Press();
        popup.OnOK();
        Wait(0.2f);
        Assert.Equal(18, Room.myTRoomPlayer.game!.equipSkills[1]);
        Assert.True(Scene.panelController.GameObject.ActiveSelf);
    }

    [Theory]
    [InlineData(false, 71, 72)]
    [InlineData(true, 0, 72)] // a zombie can hold one thing only
    public void TheNumberKeysSwitchToTheFirstPlacesOfTheBag(bool isZombie, long first, long second)
    {
        Enter(RoomMode.TOWN);
        var unit = Copy(Me.tunit);
        if (isZombie)
            unit.dataID = ItemIDs.ZOMBIE_AVATAR_1;
        // Pushed before the bag is filled, so that the keys already meet a unit with the zombie's
        // look.
        Push(new UnitUpdated { unit = unit });
        Carry(32005, 2000);
        Tap(Key.Digit1);
        Tap(Key.Digit2);
        Tap(Key.Digit3);
        var switches = Sent.Where(static packet => packet.type == Packet.Type.SwitchWeapon);
        // Three keys give only two switches, because the third place of the bag is empty. For a
        // zombie the first key sends 0 in place of 71.
        Assert.Equal([first, second], switches.Select(static packet => packet.Get<SwitchWeapon>()!.itemID));
    }

    [Fact]
    public void TheNumberKeysOfABuilderStandOnlyAtTheBlocks()
    {
        Enter(RoomMode.CUSTOM, isWaiting: true);
        Carry(32005);
        // The blocks have number keys of their own, so the row for the bag must be gone even with
        // something in it.
        Assert.True(Scene.panelBuilding.panelTiles.GameObject.ActiveInHierarchy);
        Assert.False(Scene.panelShortcut.content.ActiveSelf);
    }

    [Fact]
    public void TheTownListsItsPlayersFromTheNearestOn()
    {
        Enter(RoomMode.TOWN);
        var last = Room.troom.players[^1];
        // The last in the list is put a tenth of a unit from the player, so that only sorting by
        // distance can bring that name up to second place, behind the player's own.
        Scene.GetUnitByPlayerID(last.id)!.position = Me.position + new Vector3(0.1f, 0, 0);
        Scene.sidePanels.panelPlayers.btSearchNearby.Press();
        var names = Room.troom.players.ConvertAll(static player => player.@public!.name);
        // Keeps only the texts that are names of players, as the popup also has a title and
        // buttons to read.
        var listed = Read(Preview.Host.Objects.FindFirst<Popup_Select>()!.GameObject).Where(names.Contains);
        Assert.Equal([Me.tunit.name, last.@public!.name], listed.Take(2));

        PushRoom(room => room.masterPlayerID = last.id);
        Assert.False(Scene.lineWaiting.ActiveSelf); // no match will start
    }

    [Fact]
    public void AnOfferOfSkillsEndsWhenThePlayerChangesSides()
    {
        Enter(RoomMode.NEW_ESCAPE);
        Push(new ShowSelectSkill { dataIDs = { 11, 14, 18 } });
        Assert.NotNull(Preview.Host.Objects.FindFirst<Popup_SelectSkill>());
        // The change is made on a copy and comes in as a packet, so that the game can still see
        // the old team and notice the difference.
        var player = Copy(Room.myTRoomPlayer);
        player.game!.team = Room.TEAM_ZOMBIE;
        Push(new RoomPlayerUpdated { player = player });
        Assert.Null(Preview.Host.Objects.FindFirst<Popup_SelectSkill>());
    }

    /// <summary>The server may send it only a moment before.</summary>
    [Theory]
    [InlineData(0.1f, 0)]
    [InlineData(3, 1)]
    public void TheStartOfAMatchAnswersAnOfferThatHasBeenSeen(float seconds, int answers)
    {
        Enter(RoomMode.NEW_ESCAPE, isWaiting: true);
        Push(new ShowSelectSkill { dataIDs = { 11, 14, 18 } });
        Wait(seconds);
        PushRoom(static room => room.state = Room.State.PLAYING);
        // After a tenth of a second nobody can have read the offer, so the start sends no choice.
        // After three seconds it sends exactly one.
        Assert.Equal(answers, CountSent(Packet.Type.SelectSkill));
    }

    [Fact]
    public void WhoOnlyLooksOnGoesRoundTheLivingPlayers()
    {
        Enter(RoomMode.ZOMBIE_INFECTION);
        var others = Scene.units.Where(static unit => unit.type == UnitType.PLAYER && unit != Me).ToList();
        // The second of the others is made to fall, so that the round has a gap which it must
        // leap.
        var fallen = Copy(others[1].tunit);
        fallen.dead = true;
        var player = Copy(Room.myTRoomPlayer);
        player.game!.observing = true;
        Push(new UnitUpdated { unit = fallen }, new RoomPlayerUpdated { player = player });
        Assert.Equal((true, false), (Scene.panelObserver.ActiveSelf, Scene.panelController.GameObject.ActiveSelf));
        Assert.Same(others[0].Transform, Scene.observeCamera.target);
        // From the first, one step back goes round to the last, and one forward returns to the
        // first. The next step passes over the fallen second and reaches the third.
        foreach (var (offset, expected) in new[] { (-1, others[^1]), (1, others[0]), (1, others[2]) })
        {
            Scene.OnObservePlayer(offset);
            Assert.Same(expected.Transform, Scene.observeCamera.target);
        }

        PushRoom(static room => room.state = Room.State.WILL_ENDED);
        Wait(0.5f);
        var view = Scene.mapRoot!.defeatCamera!.Transform;
        Assert.True(view.GameObject.ActiveInHierarchy);
        // A dot product of 0.98 or more means that the camera points within about 11 degrees of
        // the player.
        Assert.InRange(Vector3.Dot(view.Forward, Vector3.Normalize(Me.center - view.Position)), 0.98f, 1); // the end is about the player
    }

    [Theory]
    [InlineData(RoomMode.ZOMBIE_INFECTION, 30)]
    [InlineData(RoomMode.JUMP, 90)]
    public void BeingPutElsewhereTurnsTheCameraOnlyInARace(int mode, float yaw)
    {
        Enter(mode);
        PushRoom(static room => room.state = Room.State.PLAYING);
        // The camera looks to 30 while the unit is turned along +X, which is 90. In a race the
        // camera must take over the 90; elsewhere it stays at 30, so that nobody loses the view.
        Scene.observeCamera.SetView(30, 20);
        var unit = Copy(Me.tunit);
        (unit.dirX, unit.dirZ) = (1, 0);
        Push(new UnitUpdated { unit = unit, fixPosition = true });
        Assert.Equal(90, Me.Transform.Euler.Y, 1f);
        Assert.Equal(yaw, Scene.observeCamera.rotationYAxis, 1f);
    }

    [Fact]
    public void ADirectedLabelMovesRestsFadesAndGoes()
    {
        Enter(RoomMode.TOWN);
        var message = new SendDirectingLabel { text = "Doors open" };
        message.directings.AddRange([
            new()
            {
                directing_type = "move",
                duration = 1,
                end_vector_y = 100,
            },
            new() { directing_type = "Stay", duration = 2 },
            new()
            {
                directing_type = "Wobble",
                duration = 1,
                start_value = 1,
                end_value = 0.5f,
            }, // what is unknown fades
            new()
            {
                directing_type = "Fade",
                play_type = "PrevComplete",
                startValue_same_prevEnd = true,
                duration = 1,
            },
        ]);
        Push(message);
        var label = GameManager.Get().GetPopupNew<Popup_DirectingLabel>()!;
        Wait(1.7f);
        // At 1.7 seconds the move has ended at 100 and the label rests there, still opaque.
        Assert.Equal(("Doors open", 100f, 1f), (label.text.Text, label.contentsRT.AnchoredPosition.Y, label.canvasGroup.Alpha));
        Wait(0.8f);
        // At 2.5 seconds it is on its way from 1 to 0.5, although the name of the step is unknown.
        Assert.InRange(label.canvasGroup.Alpha, 0.5f, 0.9f);
        Wait(0.7f);
        // At 3.2 seconds the last step goes on from the 0.5 where the one before ended, and
        // doesn't start again from 1. By 4.5 seconds the label is gone.
        Assert.InRange(label.canvasGroup.Alpha, 0.3f, 0.5f); // without a jump
        Wait(1.3f);
        Assert.Null(GameManager.Get().GetPopupNew<Popup_DirectingLabel>());
    }

    [Fact]
    public void WhatShowsForAMomentGoesAgain()
    {
        Enter(RoomMode.TOWN);
        List<string> reloaded = [];
        Scene.panelReloading.Reload(0.2f, () => reloaded.Add("replaced"));
        // A second reload replaces the first while it runs. Only the later callback may be called,
        // or one reload would count twice.
        Scene.panelReloading.Reload(0.6f, () => reloaded.Add("done"));
        Scene.ShowHitText(Me);
        Scene.PlayGetDropItem(Scene.panelController.imgAttack.Sprite);
        // The burst destroys what it has flung, so it gets a clone and the icon itself stays for
        // the next item.
        var flung = Utility.Clone(Scene.imgDropIcon.GameObject);
        Scene_Game.Burst(flung, 0.8f, 1, new Vector3(200, 100, 0), Ease.Linear, 1, 2, local: true);
        Wait(0.5f);
        Assert.True(Scene.txtHit.IsActiveAndEnabled && Scene.panelReloading.reloading && flung.IsAlive);
        Wait(1);
        Assert.False(Scene.txtHit.IsActiveAndEnabled || Scene.panelReloading.reloading || flung.IsAlive);
        Assert.Equal(["done"], reloaded);

        Scene.ScreenShotMode_On();
        Wait(0.1f);
        var sign = Preview.Host.Objects.FindFirst<NotOnPhotos>()!.GetComponent<CanvasGroup>()!;
        Assert.Equal((false, 0), (Scene.txtMode.IsActiveAndEnabled, sign.Alpha));
        // A click anywhere ends the mode for pictures and brings back what it had hidden.
        Preview.Test.Click(new Vector2(300, 300));
        Wait(0.1f);
        Assert.Equal((true, 1), (Scene.txtMode.IsActiveAndEnabled, sign.Alpha));
    }

    /// <summary>Fills the first places of the bag; their ids begin with 71.</summary>
    private void Carry(params int[] items)
    {
        // Filled as a copy and sent as an update, so that the bag changes in the way it does when
        // the server says so.
        var player = Copy(Room.myTRoomPlayer);
        player.gameBag!.items.Clear();
        foreach (var (i, dataID) in items.Index())
            player.gameBag.items.Add(
                new TItem
                {
                    id = 71 + i,
                    dataID = dataID,
                    count = 1,
                }
            );
        Push(new RoomPlayerUpdated { player = player });
    }

    private static Rect OnScreen(RectTransform notice)
    {
        // The two corners are sorted on each axis, so that the area is right even if the way to
        // the screen turns one of them round.
        var (one, other) = (notice.ToScreen(notice.Rect.Min), notice.ToScreen(notice.Rect.Max));
        return Rect.FromCorners(Vector2.Min(one, other), Vector2.Max(one, other));
    }
}
