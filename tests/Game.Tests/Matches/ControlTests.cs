/*
 * Plays matches in a headless preview and checks how keys, mouse and touches reach the unit, the
 * view, the dialogs and the chat line. Most tests begin with Enter for a fight or Build for the
 * building mode; both end in Catch, which has the pointer caught and gathers what the edge client
 * sends in _sent. Input then goes in through Do, which steps a few frames after the event, or
 * through the preview's text scripts, and the test looks at the scene or at _sent. A test that
 * enters a room without Catch has no record of what was sent.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;
using Hubbub.LocalServer;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Keys, mouse and fingers in a match, in a window that can catch the pointer.</summary>
public sealed class ControlTests : IDisposable
{
    private readonly Preview _preview = new();
    /// <summary>
    /// Filled by the callback that Catch sets and not emptied within a test, so an Assert.Single on
    /// it speaks for everything sent since then.
    /// </summary>
    private readonly List<Message> _sent = [];

    /// <summary>
    /// Asked for anew at each use, because tests that go back to the lobby and join again would
    /// otherwise hold on to the old scene.
    /// </summary>
    private static Scene_Game Scene => Scene_Game.Get()!;
    private static MyPlayerUnit Me => MyPlayerUnit.Get()!;
    private InputState Input => _preview.Host.Input;
    private HeadlessDisplay Display => (HeadlessDisplay)_preview.Host.Display;
    /// <summary>
    /// Quick messages and emotions count here as well, since they go out as Say with texts such as
    /// "/macro 3" and "/e 4701".
    /// </summary>
    private IEnumerable<string> Said => _sent.OfType<Say>().Select(say => say.text);

    public void Dispose() => _preview.Dispose();

    /// <summary>
    /// Seven shifts of 50 make 350 in all. The expected turns of 146 and 45 degrees are in the
    /// ratio 3.24, which is the square of 0.9 / 0.5, so the turn goes with the square of the
    /// sensitivity. Both stay under 180 degrees, where a difference of headings is still
    /// unambiguous.
    /// </summary>
    [Theory]
    [InlineData(0.9f, false, 146)]
    [InlineData(0.5f, false, 45)]
    [InlineData(0.5f, true, 45)]
    public void TheMouseLooksAround(float sensitivity, bool isFirstPerson, float degrees)
    {
        Enter();
        GameManager.Get().sensitivity = sensitivity;
        Scene.LookThroughScope(isFirstPerson);
        _preview.Test.Step(2);
        // The heading is read from the unit in first person and from the observing camera in third
        // person, as that is what the player looks through.
        var eyes = isFirstPerson ? Me.Transform : Scene.observeCamera.Transform;
        var before = eyes.Euler.Y;
        for (var i = 0; i < 7; i++)
            Do(InputEvent.MouseShift(new Vector2(50, 0)));
        Assert.InRange(Rotation.Difference(before, eyes.Euler.Y), degrees - 3, degrees + 3);
    }

    [Theory]
    [InlineData(Key.U, -1, 0)]
    [InlineData(Key.O, 1, 0)]
    [InlineData(Key.PageUp, 0, 1)]
    [InlineData(Key.PageDown, 0, -1)]
    public void WithoutAMouseKeysTurnTheView(Key key, int side, int up)
    {
        Enter();
        Scene.observeCamera.SetView(0, 15);
        _preview.Test.Step(2);
        var eyes = Scene.observeCamera.Transform;
        var before = eyes.Euler;
        Do(InputEvent.KeyDown(key));
        _preview.Test.StepSeconds(0.2f);
        Do(InputEvent.KeyUp(key));
        _preview.Test.Step(5);
        var turned = eyes.Euler;
        // Pitch grows as the view sinks, hence the minus for the second sign. Rounding to whole
        // degrees first makes a drift of less than half a degree on the other axis count as 0.
        Assert.Equal(
            (side, up),
            (
                Math.Sign(MathF.Round(Rotation.Difference(before.Y, turned.Y))),
                -Math.Sign(MathF.Round(Rotation.Difference(before.X, turned.X)))
            )
        );
        // With the key up the view must rest at once: five more frames may not change it at all.
        _preview.Test.Step(5);
        Assert.Equal(turned, eyes.Euler);
    }

    [Fact]
    public void ABuilderTurnsRoundAndRoundWithoutAJerk()
    {
        Build();
        Do(InputEvent.KeyDown(Key.O));
        var steps = new List<float>();
        // 800 degrees are more than two full turns, so the heading passes the point where it
        // starts over at least twice. A jerk there would show as one step that differs from the
        // others, and that is why the steps are gathered one by one.
        while (steps.Sum() < 800)
        {
            var before = Me.Transform.Euler.Y;
            _preview.Test.Step();
            steps.Add(Rotation.Difference(before, Me.Transform.Euler.Y));
        }
        Assert.InRange(steps.Max() - steps.Min(), 0, 0.01f);
    }

    [Fact]
    public void WhoLooksThroughAScopeWhenTheMatchEndsDoesNotSpinOn()
    {
        Enter();
        Me.starter.FPSmotor.Zoom(30);
        _preview.Test.Step(2);
        // Posted with a single frame instead of the three of Do, so that the turn is still fresh
        // when moving is switched off.
        Input.Post(InputEvent.MouseShift(new Vector2(50, 0)));
        _preview.Test.Step();
        Scene.SetMoveEnabled(false);
        _preview.Test.Step();
        // Taken one frame after the switch; whatever turn were left over would add up during the
        // following half second.
        var before = Me.Transform.Euler.Y;
        _preview.Test.StepSeconds(0.5f);
        Assert.Equal(before, Me.Transform.Euler.Y, 0.1f);
    }

    /// <summary>
    /// With the pointer caught, a click is a blow in the direction of the view even though a button
    /// lies under the point clicked. With the left Alt key held, the same click at the same point
    /// presses the button.
    /// </summary>
    [Fact]
    public void AClickHitsWhereThePlayerLooksAndPressesNoButton()
    {
        Enter();
        Scene.observeCamera.SetView(70, 20);
        _preview.Test.Click(Preview.MiddleOf(Scene.panelController.btMacros));
        // A cooling weapon is the sign that the blow was struck.
        Assert.True(Me.GetItemCooling() > 0);
        Assert.Equal(70, Me.Transform.Euler.Y, 1f);
        Assert.False(Scene.panelMacros.GameObject.ActiveSelf);

        Do(InputEvent.KeyDown(Key.LeftAlt));
        _preview.Test.Click(Preview.MiddleOf(Scene.panelController.btMacros));
        Assert.True(Scene.panelMacros.GameObject.ActiveSelf);
    }

    /// <summary>
    /// With Alt held the arrows choose a button and Return presses it, which opens a modal dialog.
    /// Once Escape has closed that, Return must open the chat line and not press the chosen button
    /// a second time.
    /// </summary>
    [Fact]
    public void AButtonPressedWithAltLeavesTheNextReturnToTheChat()
    {
        Enter();
        Do(InputEvent.KeyDown(Key.LeftAlt));
        Do(InputEvent.KeyDown(Key.Right, KeyModifiers.Alt));
        Do(InputEvent.KeyDown(Key.Up, KeyModifiers.Alt));
        Do(InputEvent.KeyDown(Key.Return, KeyModifiers.Alt));
        Do(InputEvent.KeyUp(Key.Return));
        Do(InputEvent.KeyUp(Key.LeftAlt));
        _preview.Do("wait:0.5");
        Assert.True(DialogKeys.Get().IsModalOpen);
        _preview.Do("key:Escape,wait:0.5,key:Return");
        Assert.Equal((false, true), (DialogKeys.Get().IsModalOpen, Scene.panelChat.inputChat.IsEditing));
    }

    [Fact]
    public void WhoIsPutSomewhereWhileFlyingStandsThere()
    {
        Enter();
        var start = Me.position;
        Me.starter.motor.SetVelocity(new Vector3(0, 12, 6));
        // Puts the unit back to the place in its record, and has to end the flight as well: the
        // speed of 6 ahead alone would carry it 1.8 in the 0.3 seconds that follow, far more than
        // the 0.3 allowed.
        Me.HandleTUnit(Me.tunit, fixPosition: true);
        _preview.Test.StepSeconds(0.3f);
        Assert.True(Vector3.Distance(start, Me.position) < 0.3f);
    }

    /// <summary>Standing still, with the view turned away from where the unit looks.</summary>
    [Fact]
    public void TheKeyOfTheWeaponHitsWhereAClickDoes()
    {
        Enter();
        Scene.observeCamera.SetView(70, 20);
        Do(InputEvent.KeyDown(Key.F));
        Do(InputEvent.KeyUp(Key.F));
        _preview.Test.StepSeconds(0.2f);
        Assert.True(Me.GetItemCooling() > 0);
        Assert.Equal(70, Me.Transform.Euler.Y, 1f);
    }

    [Fact]
    public void AThrowGoesWhereThePlayerLooks()
    {
        Enter();
        Scene.observeCamera.SetView(70, 20);
        Do(InputEvent.KeyDown(Key.Q));
        // Single also makes sure that one press of the key throws just once.
        var thrown = Assert.Single(_sent.OfType<UnitShotSkill>());
        Assert.Equal(70, Rotation.ToEuler(Rotation.LookAt(new Vector3(thrown.dirX, 0, thrown.dirZ))).Y, 15f); // it is also turned to a foe
    }

    /// <summary>It goes where the player looks, and for who runs where the run goes.</summary>
    [Theory]
    [InlineData(false, 70)]
    [InlineData(true, 160)]
    public void ADashGoesAhead(bool runsAside, float heading)
    {
        Enter();
        Scene.observeCamera.SetView(70, 20);
        // D runs to the right of the view, so the dash is expected at 70 + 90 = 160 degrees.
        if (runsAside)
            Do(InputEvent.KeyDown(Key.D));
        _preview.Test.StepSeconds(0.3f);
        // Taken after the run has had 0.3 seconds to get going, so that the way measured below is
        // that of the dash.
        var start = Me.position;
        Do(InputEvent.KeyDown(Key.E));
        _preview.Test.StepSeconds(0.2f);
        Assert.Equal(heading, Rotation.ToEuler(Rotation.LookAt((Me.position - start) with { Y = 0 })).Y, 5f);
    }

    [Fact]
    public void TheScopeShowsWhatThePlayerLooksAtAndLoweringItTurnsNobody()
    {
        Enter();
        Scene.observeCamera.SetView(70, 20);
        _preview.Test.Step(2);
        var view = Scene.observeCamera.Transform;
        // Finds the spot on the ground in the middle of the third-person view, which the scope has
        // to show as well.
        Assert.True(PhysicsWorld.Current.Raycast(view.Position, view.Forward, 60, out var seen, GameLayers.Ground));
        Me.starter.FPSmotor.Zoom(30);
        _preview.Test.Step(2);
        Assert.NotEqual(Scene.observeCamera.camera, Scene.camera);
        var eyes = Scene.camera!.Transform;
        // The scope looks from another place, so the two directions may differ. What counts is
        // that it points at the same spot, and a product above 0.999 allows about 2.6 degrees.
        Assert.True(Vector3.Dot(eyes.Forward, Vector3.Normalize(seen.Point - eyes.Position)) > 0.999f);

        // Turns away from 70 degrees while the scope is up; otherwise a view that fell back to its
        // old heading on lowering would pass the last check.
        Do(InputEvent.MouseShift(new Vector2(50, 0)));
        _preview.Test.Step(2);
        var way = eyes.Euler.Y;
        Assert.NotEqual(70, way, 1f);
        // The second Zoom lowers the scope again, as the same call serves for both.
        Me.starter.FPSmotor.Zoom(30);
        _preview.Test.Step(2);
        Assert.Equal(Scene.observeCamera.camera, Scene.camera);
        Assert.Equal(way, view.Euler.Y, 1f);
    }

    [Fact]
    public void AfterACutSceneTheScopeRisesAtTheFirstPress()
    {
        Enter();
        Me.starter.FPSmotor.Zoom(30);
        // Setting a camera and taking it away ends in third person. Zoom switches between the two
        // views, so if it still took the scope for raised, the next press would only lower it and
        // the player would have to press twice.
        Scene.SetCustomCamera(Scene.observeCamera.camera);
        Scene.SetCustomCamera(null);
        Assert.Equal(CameraType.THIRD_PERSON, Scene.cameraType);
        Me.starter.FPSmotor.Zoom(30);
        Assert.Equal(CameraType.FIRST_PERSON, Scene.cameraType);
    }

    [Theory]
    [InlineData(RoomMode.ZOMBIE_INFECTION)]
    [InlineData(RoomMode.STORY1)]
    [InlineData(RoomMode.PVE_01_1)]
    [InlineData(RoomMode.TOWN)]
    public void EveryKeyThatAButtonShowsPressesIt(int mode)
    {
        _preview.EnterMatch(new RoomChoice(mode, IsWaiting: true));
        Catch();
        var buttons = _preview.Host.Objects.FindAll<KeyCap>().ConvertAll(cap => (cap.key, Button: cap.GetComponentInParent<Button>()));
        // Leaves the caps that show a key on a button that can be pressed now. Caps without a
        // button above them drop out as well, so Button is not null in the last check.
        buttons.RemoveAll(shown => shown is not { key: not Key.Unknown, Button.CanPress: true });
        // An empty list would pass the next check without having shown anything.
        Assert.NotEmpty(buttons);
        Assert.DoesNotContain(buttons, shown => !_preview.Host.Interface.Focus.IsReachable(shown.Button!));
    }

    [Fact]
    public void AClickInADialogDoesNotPressTheControlBelowIt()
    {
        Enter();
        Scene.OnShowInventory();
        _preview.Test.Step(2);
        // Aims at the shot button although the inventory is open; a weapon that does not cool
        // shows that the click went no further than the dialog.
        _preview.Test.Click(Preview.MiddleOf(Scene.panelController.btShot.GameObject));
        Assert.Equal(0, Me.GetItemCooling());
    }

    /// <summary>
    /// One Escape has to bring the pointer back to the match. If it went on to open the match menu
    /// as well, the pointer would stay free and the last check would fail.
    /// </summary>
    [Theory]
    [InlineData(Key.I)]
    [InlineData(Key.T)]
    [InlineData(Key.V)]
    [InlineData(Key.M)]
    [InlineData(Key.Tab)]
    [InlineData(Key.Return)]
    public void WhatAKeyOpensFreesThePointerAndEscapeClosesJustThat(Key key)
    {
        Enter();
        _preview.Do($"key:{key},wait:0");
        Assert.False(Input.IsPointerCaught);
        _preview.Do("key:Escape,wait:0");
        Assert.True(Input.IsPointerCaught);
    }

    [Theory]
    [InlineData(Key.I)]
    [InlineData(Key.M)]
    public void TheSameKeyClosesWhatItOpened(Key key)
    {
        Enter();
        _preview.Do($"key:{key},wait:0.3");
        Assert.True(DialogKeys.Get().IsAnyOpen);
        _preview.Do($"key:{key},wait:0.3");
        Assert.False(DialogKeys.Get().IsAnyOpen);
    }

    /// <summary>Escape leads from that page back to the dialog, but Return stays with the dialog, too.</summary>
    [Fact]
    public void ReturnDoesNotEndAMatchForTheClansHouse()
    {
        Enter();
        GameManager.Get().SpawnPopup_Normal<Popup_Clan>();
        _preview.Do("wait:1,key:Return,wait:0.5");
        // Return may neither join the clan's house, which would send a JoinRoom, nor close the
        // page that offers it.
        Assert.Empty(_sent.OfType<JoinRoom>());
        Assert.NotNull(GameManager.Get().GetPopup<Popup_Clan>()!.GameObject.GetComponentInChildren<Scene_Clan_Home>());
    }

    [Fact]
    public void ReturnOnAPageOfADialogOpensNoChatLineBeneathIt()
    {
        Enter();
        // Leads from the dialog to a page within it, so there are two layers to leave.
        Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Friend).OnClickToFriendManage();
        _preview.Do("wait:0.5,key:Return");
        Assert.False(Scene.panelChat.inputChat.IsEditing);
        // One Escape is for the page and one for the dialog; after both, Return belongs to the
        // chat again.
        _preview.Do("key:Escape,key:Escape,wait:0.5,key:Return");
        Assert.True(Scene.panelChat.inputChat.IsEditing);
    }

    [Fact]
    public void TheChatLineStaysForTheNextLineAndSwallowsARepeat()
    {
        Enter();
        var place = Me.position;
        // The first Return opens the line and the second sends "hello" without the spaces around
        // it. The same text once more is not sent, so Said has it just once. W goes down while the
        // line is open and must not make the player walk.
        _preview.Do("key:Return,type: hello ,key:Return,type:hello,key:Return,hold:W");
        _preview.Host.Input.Post(InputEvent.KeyDown(Key.G)); // a word, with W still down
        _preview.Host.Input.Post(InputEvent.Typed("again"));
        // The first Return sends "again", and the second closes the line, which is empty by then.
        _preview.Do("key:Return,key:Return");
        Assert.Equal(["hello", "again"], Said);
        Assert.True(Vector3.Distance(place, Me.position) < 0.1f);
        _preview.Host.Input.Post(InputEvent.KeyUp(Key.W));
        _preview.Test.Press(Key.Return); // too soon after the one that closed it
        Assert.False(Scene.panelChat.inputChat.IsEditing);
        _preview.Do("wait:0.2,key:Return");
        Assert.True(Scene.panelChat.inputChat.IsEditing);
        _preview.Do("type:bye,key:Return,type:bye,key:Return");
        // With nothing more written the line closes by itself, and StepUntil fails if that takes
        // longer than 4 seconds.
        _preview.Test.StepUntil(() => !Scene.panelChat.inputChat.IsEditing, "who wrote no more could walk", seconds: 4);
        // Even 1.5 seconds later a Return is taken as meant for the line that has just closed
        // itself, so the first press does nothing and only the second opens it.
        _preview.Test.StepSeconds(1.5f);
        _preview.Test.Press(Key.Return); // it was to close the line
        Assert.False(Scene.panelChat.inputChat.IsEditing);
        _preview.Test.Press(Key.Return);
        Assert.True(Scene.panelChat.inputChat.IsEditing);
    }

    /// <summary>Return was dead until the clock had caught up.</summary>
    [Fact]
    public void ReturnOpensTheChatLineAlsoWhenTheServersClockWasSetBack()
    {
        Enter();
        _preview.Do("key:Return,type:hello,key:Return,key:Return");
        _preview.Server.IsClockStopped = true; // it would set the clock again
        // Goes back an hour, far more than the second waited below, so a pause reckoned by this
        // clock could not have run out by then.
        _preview.Server.Push(new Ping { time = WorldClient.Get().serverTime - 3600 }, ServerKind.World);
        _preview.Do("wait:1,key:Return");
        Assert.True(Scene.panelChat.inputChat.IsEditing);
    }

    /// <summary>An input method keeps the key to itself until nobody writes any more.</summary>
    [Theory]
    [InlineData("w", Key.W, false, true)]
    [InlineData("ㅈ", Key.W, true, true)]
    [InlineData("ㅋ", Key.Z, true, false)] // laughs
    public void WhoHasSentALineAndHoldsAKeyRunsOn(string letter, Key key, bool isKept, bool runs)
    {
        Enter();
        var place = Me.position;
        _preview.Do("key:Return,type:hello,key:Return");
        // A key in Kept plays the input method that holds it back, so the game gets the letters
        // alone; otherwise the key itself is down while its letter repeats.
        if (isKept)
            _preview.Host.Input.Kept.Add(key);
        else
            _preview.Do($"hold:{key}");
        // Six letters, 0.1 seconds apart, look like a key that is held down.
        for (var i = 0; i < 6; i++)
        {
            _preview.Host.Input.Post(InputEvent.Typed(letter));
            if (isKept && runs)
                _preview.Host.Input.Post(new InputEvent(InputKind.Composition) { Text = letter });
            _preview.Test.StepSeconds(0.1f);
        }
        // A repeated letter of a walking key closes the line and the player runs on, while six
        // letters of another key are text and stay in the line.
        Assert.Equal(!runs, Scene.panelChat.inputChat.IsEditing);
        _preview.Do(runs ? "hold:W,wait:0.5" : "wait:0.5");
        Assert.Equal((runs ? "" : "ㅋㅋㅋㅋㅋㅋ", runs), (Scene.panelChat.inputChat.Text, Vector3.Distance(place, Me.position) > 0.5f));
    }

    [Fact]
    public void ReturnOpensNoChatLineUnderTheGuideThatIsAboutToShow()
    {
        Enter();
        // Remembered so that the second visit opens the same map.
        var map = Room.Get()!.troom.mapID;
        _preview.ReturnToLobby(Scenes.Lobby);
        // With 0 stored the guide shows again in the next match.
        Preferences.Set(Ingameguide.Key, 0);
        GameManager.Get().JoinRoom(_preview.Server.OpenRoom(RoomMode.ZOMBIE_INFECTION, map));
        _preview.Test.StepUntil(() => MyPlayerUnit.Get() != null, "the player stood in the field", seconds: 30);
        // Pressed as soon as the unit exists, when the guide is still to come. A chat line opened
        // now would lie beneath it, so this press must have no effect.
        _preview.Test.Press(Key.Return);
        _preview.Test.StepSeconds(1);
        Assert.False(Scene.panelChat.inputChat.IsEditing);
        Assert.True(Scene.guide.GameObject.ActiveSelf);
        _preview.Do("key:Return,wait:0");
        Assert.False(Scene.guide.GameObject.ActiveSelf);
    }

    [Fact]
    public void TheLessonBeginsOnceTheGuideIsReadAndMakesWayForQuickMessages()
    {
        _preview.EnterMatch(new RoomChoice(RoomMode.TUTORIAL, IsWaiting: true));
        var map = Room.Get()!.troom.mapID;
        _preview.ReturnToLobby(Scenes.Lobby);
        Preferences.Set(Ingameguide.Key, 0);
        GameManager.Get().JoinRoom(_preview.Server.OpenRoom(RoomMode.TUTORIAL, map));
        _preview.Test.StepUntil(() => Scene_Game.Get()?.guide.Back.ActiveInHierarchy == true, "the guide was open", seconds: 30);
        // Each pair tells whether the hint and the steering keys show. Under the guide neither
        // does; Return closes it and both come; T opens the quick messages and hides just the
        // hint; T again brings it back.
        var seen = new List<(bool, bool)> { (IsHintSeen(), Scene.panelController.steeringKeys.ActiveSelf) };
        foreach (var key in (Key[])[Key.Return, Key.T, Key.T])
        {
            _preview.Do($"key:{key},wait:0.3");
            seen.Add((IsHintSeen(), Scene.panelController.steeringKeys.ActiveSelf));
        }
        Assert.Equal([(false, false), (true, true), (false, true), (true, true)], seen);

        // One group with an alpha of 0 is enough to hide the hint, so all of them are asked.
        static bool IsHintSeen() =>
            GameManager
                .Get()
                .GetPopup<Popup_TutorialToast>()!
                .GameObject.GetComponentsInChildren<CanvasGroup>()
                .TrueForAll(static group => group.Alpha > 0);
    }

    [Fact]
    public void KeysChangePlacesWithAllTheirTasksAndNames()
    {
        Enter();
        var editor = GameManager.Get().SpawnPopup_Normal<Popup_KeySettings>();
        _preview.Do("wait:0.5,F,key:Return"); // a key that menus need
        Assert.Equal(LocalizerUtility.L("Popup_KeySettings_NotFree"), editor.txtHint.Text);
        // F is still waiting after the refused Return, so W changes places with it. Then Space is
        // chosen and T pressed, which makes the second exchange.
        _preview.Do("key:W,wait:0,Space,key:T,wait:0");
        Assert.Equal("Space and T have changed places.", editor.txtHint.Text);
        _preview.Do("key:Return,wait:0.5"); // the mouse has chosen, so that means "OK"
        Assert.Equal(("F=W T=Space W=F Space=T", false), (Preferences.GetText("Keys"), DialogKeys.Get().IsAnyOpen));

        var (before, cap) = (Me.position, Scene.panelController.btMacros.GetComponentInChildren<KeyCap>()!);
        // W has the task of F now: it strikes with the weapon, and the player must not walk.
        _preview.Do("hold:W,wait:0.5");
        Assert.True(Me.GetItemCooling() > 0);
        Assert.True(Vector3.Distance(before, Me.position) < 0.1f);
        // Space has taken over from T, so it opens the quick messages, and the cap on their button
        // has to name it.
        _preview.Do("key:Space,wait:0.2");
        Assert.Equal((true, "Space"), (Scene.panelMacros.GameObject.ActiveSelf, cap.txtKey.Text));
    }

    [Fact]
    public void ABroadKeyLeavesRoomForTheNameOfItsTask()
    {
        Display.Size = new(1920, 1080);
        Enter();
        var editor = GameManager.Get().SpawnPopup_Normal<Popup_KeySettings>();
        // Gives the task of U to a key whose name is far longer than one letter, so its cap takes
        // more room from the text beside it.
        _preview.Do("wait:0.5,U,key:LeftShift,wait:0.2");
        Assert.DoesNotContain(editor.deskControls.GetComponentsInChildren<Text>(), static text => text.IsCut);
    }

    [Fact]
    public void KeysThatAreNotSavedAreTheOldOnes()
    {
        Enter();
        GameManager.Get().SpawnPopup_Normal<Popup_KeySettings>();
        _preview.Do("wait:0.5,F,key:Escape,wait:0.5"); // which only ends the wait
        // G is accepted in the editor, but Cancel and the Yes to its question drop it again, so
        // neither the keys in use nor the stored ones may change.
        _preview.Do("F,key:G,wait:0,Cancel,wait:0.5,Yes,wait:0.5");
        Assert.Equal(("", "", false), (Input.Keys.Write(), Preferences.GetText("Keys"), DialogKeys.Get().IsAnyOpen));
    }

    [Fact]
    public void QuickMessagesHaveAPauseAndEmotionsDoNot()
    {
        Enter();
        Preferences.Set("ChatMacro_Custom_1", "Oh Shit");
        // T takes over from the emotions that V opened, and the digit picks the message stored
        // above. It is refused for its words, so it does not turn up in Said.
        _preview.Do("key:V,key:T,key:Digit7");
        Assert.Equal(LocalizerUtility.L("AlertContainsBadWord"), Scene.panelCenterLabel.txtNotice.Text);
        // Message 3 goes out, and message 1 straight after it runs into the pause and is refused.
        _preview.Do("key:T,key:Digit3,key:T,key:Digit1");
        Assert.Equal(LocalizerUtility.L("-83"), Scene.panelCenterLabel.txtNotice.Text);
        // V switches from the messages to the emotions, and F1 sends one although the pause
        // between messages has only just begun.
        _preview.Do("key:T,key:V,key:F1");
        Assert.Equal(["/macro 3", "/e 4701"], Said);
        Assert.False(DialogKeys.Get().IsAnyOpen);
        _preview.Do("key:T,key:M");
        Assert.False(Scene.panelMacros.IsActiveAndEnabled); // the player may write other ones there
    }

    [Theory]
    [InlineData(Key.T)]
    [InlineData(Key.V)]
    public void TheChatLineIsInSightAlsoAfterQuickMessagesAndEmotions(Key key)
    {
        Enter();
        // Return comes while the panel is open; the chat line must then lie where the focus can
        // reach it, not hidden by the panel.
        _preview.Do($"key:{key},wait:0.2,key:Return,wait:0.2");
        Assert.True(_preview.Host.Interface.Focus.IsReachable(Scene.panelChat.inputChat));
    }

    [Fact]
    public void WhoSpeaksMakesWayForTheQuickMessages()
    {
        Enter();
        // Lasts 60 seconds, longer than the test, so the speech does not vanish by running out.
        _preview.Server.Push(new ShowBriefing { text = "ModeHelp_1", duration = 60 });
        _preview.Do("wait:1,key:T,wait:0.1");
        var speech = _preview.Host.Objects.FindFirst<BriefingPlace>()!.GetComponent<CanvasGroup>()!;
        Assert.Equal(0, speech.Alpha);
        // This button lies in the panel of quick messages and leads to the chat line, which leaves
        // room for the speech to come back.
        _preview.Test.Click(Preview.MiddleOf(Scene.panelMacros.btStartChat.GameObject));
        Assert.Equal((true, 1), (Scene.panelChat.inputChat.IsEditing, speech.Alpha));
        Scene.ScreenShotMode_On();
        _preview.Test.Step();
        Assert.Equal(0, speech.Alpha);
    }

    [Fact]
    public void ThePadComesWithTheFirstTouchAndKeepsAFingerThatStrays()
    {
        Enter();
        var pad = Scene.panelController.lpad;
        Assert.Equal(0, pad.GetComponent<CanvasGroup>()!.Alpha);
        Do(InputEvent.TouchDown(1, PointOn(pad, 30)));
        Assert.False(Input.IsPointerCaught);
        // 30 off the middle gives 0.6, so the pad reaches its full 1 at 50.
        Assert.Equal(0.6f, pad.sizeDirection.X, 0.01f);

        Input.Post(InputEvent.TouchMove(1, PointOn(pad, 150)));
        _preview.Test.Step();
        // Counted from where the finger came down, not from the pad's middle: 150 - 30 = 120.
        Assert.Equal(120, pad.diff.X, 0.5f);
        Assert.Equal(76.5f, pad._rtBall!.AnchoredPosition.X, 0.1f);

        Input.Post(InputEvent.TouchMove(1, PointOn(pad, 500)));
        _preview.Test.Step();
        // Far outside the pad the finger still steers, and the value stays limited to 1.
        Assert.Equal(1, pad.sizeDirection.X, 0.01f);

        Input.Post(InputEvent.TouchUp(1, PointOn(pad, 500)));
        _preview.Test.Step();
        // The sign that the finger was lifted lasts a single frame, which is why the steps are
        // taken one at a time here.
        Assert.True(pad.isTouchUp);
        _preview.Test.Step();
        Assert.False(pad.isTouchUp);
    }

    [Fact]
    public void WhoWritesWithTheKeysOfATouchScreenKeepsThePads()
    {
        Enter();
        _preview.Test.UsesFinger = true;
        _preview.Test.Click(default);
        // Worked out while the pads are laid out for touch, for the finger that comes down there
        // after the chat.
        var jump = PointOn(Scene.panelController.btJump, 0);
        _preview.Test.Click(Preview.MiddleOf(Scene.panelChat.btOpen.GameObject));
        // These keys come while the chat line is open, as from a keyboard on the screen, so they
        // must not count as a change to a desk.
        _preview.Do("key:H,type:hello,key:Return,key:Return,wait:0");
        Assert.False(Scene.panelChat.inputChat.IsActiveAndEnabled);
        Assert.Single(Said);
        Do(InputEvent.TouchDown(1, jump));
        Assert.True(Scene.panelController.btJump.touched);
        Do(InputEvent.TouchUp(1, default));
        // Outside the chat line a key does mean a desk, and the touch mode ends.
        _preview.Test.Press(Key.W);
        Assert.False(Input.UsesTouch);
    }

    /// <summary>Quick messages and the choice of blocks lie over buttons that skills and builders need.</summary>
    [Fact]
    public void AFingerPressesOnlyWhatLiesOnTop()
    {
        Enter();
        _preview.Test.UsesFinger = true;
        _preview.Test.Click(default);
        var skill = Scene.panelController.btSkill2;
        _preview.Test.Click(Preview.MiddleOf(Scene.panelController.btMacros));
        _preview.Test.StepSeconds(0.5f);
        var other = Scene.panelController.btSkill;
        Do(InputEvent.TouchDown(1, PointOn(other, -24))); // on the plate, beside the messages
        Assert.False(other.touched);
        Do(InputEvent.TouchUp(1, PointOn(other, -24)));
        Do(InputEvent.TouchDown(1, PointOn(skill, 0)));
        Assert.False(skill.touched);
        Do(InputEvent.TouchUp(1, PointOn(skill, 0)));
        // The finger on the second skill pressed the message lying over it, so one message went
        // out.
        Assert.Single(Said);

        // Sending has closed the messages, so the very same point belongs to the skill now.
        Do(InputEvent.TouchDown(1, PointOn(skill, 0)));
        Assert.True(skill.touched);
        Do(InputEvent.TouchUp(1, PointOn(skill, 0)));

        _preview.EnterMatch(new RoomChoice(RoomMode.CUSTOM, IsWaiting: true));
        _preview.Do("plus,wait:0.5");
        var range = Scene.panelBuilding.btBuildRange;
        // Lies 0.4 of the width left of the middle. The button reaches out to 0.5, so the point is
        // still on it but near its edge.
        var edge = Preview.MiddleOf(range.GameObject) - new Vector2(range.GameObject.Rectangle!.Size.X * 0.4f, 0);
        Do(InputEvent.TouchDown(1, edge));
        Assert.False(range.touched);
    }

    [Theory]
    [InlineData(1920, 1080, false)]
    [InlineData(1920, 1080, true)]
    [InlineData(1080, 1920, false)]
    [InlineData(1080, 1920, true)]
    public void NoControlsOverlapAtTheirLargest(int width, int height, bool touches)
    {
        Display.Size = new(width, height);
        Enter();
        GameManager.Get().LKeyScaleIndex = GameManager.Get().RKeyScaleIndex = 3;
        Scene.panelController.SetKeySettings();
        // The pad has to come first in btCustomKeys, because the case without touch drops the
        // first entry.
        DpadController[] all =
        [
            .. Scene.panelController.btCustomKeys,
            Scene.panelController.btSkill2,
            Scene.panelController.btAim,
            Scene.panelController.btReload,
            Scene.panelController.btGrenade,
        ];
        if (touches)
            Do(InputEvent.TouchDown(1, default));
        else
            all = all[1..]; // the pad does not show
        foreach (var pad in all)
            pad.SetActive(true);
        // The buttons shown just now need places in the row before they can be measured.
        if (!touches)
            Scene.panelController.deskRow.LayOut();
        Scene.panelController.GameObject.Rectangle!.LayoutNow();
        foreach (var one in all)
        foreach (var other in all.Where(each => each != one))
        {
            // Takes each control for a square as wide as its rectangle: with halves of 40 and 30
            // the middles must be more than 70 apart, either across or up and down.
            var apart = Vector2.Abs(PointOn(one, 0) - PointOn(other, 0));
            Assert.True(
                Math.Max(apart.X, apart.Y) > HalfOf(one) + HalfOf(other),
                $"{Array.IndexOf(all, one)} lies on {Array.IndexOf(all, other)}."
            );
        }

        // Measures on the screen from the middle to the right edge, so that the scale of the
        // control is included.
        static float HalfOf(DpadController pad) => PointOn(pad, pad.GameObject.Rectangle!.Size.X / 2).X - PointOn(pad, 0).X;
    }

    [Fact]
    public void ArrowsWalkInARoomThatWaitsToo()
    {
        _preview.EnterMatch(new RoomChoice(RoomMode.TOWN, IsWaiting: true));
        Do(InputEvent.KeyDown(Key.Up));
        Assert.True(Scene.myPlayerUnit!.IsMoving());
        // Arrows can also move the focus between buttons; with nothing reached, the key went to
        // walking alone.
        Assert.Null(_preview.Host.Interface.Focus.Reached);
    }

    [Fact]
    public void AFingerBuildsAtOnceToo()
    {
        _preview.EnterMatch(new RoomChoice(RoomMode.CUSTOM, IsWaiting: true));
        Do(InputEvent.TouchDown(1, default));
        // The touch alone chooses a block, with no palette opened before.
        Assert.Equal("Wood", Builder.selectedResTile?.name);
    }

    /// <summary>A whole block is ten degrees wide from five steps away.</summary>
    [Fact]
    public void ABuilderCanAimWithAFinger()
    {
        _preview.EnterMatch(new RoomChoice(RoomMode.CUSTOM, IsWaiting: true));
        _preview.Test.StepSeconds(0.5f);
        var eyes = Me.starter.fpsCamera.Transform;
        var way = eyes.Forward;
        var middle = new Vector2(Display.Size.Width, Display.Size.Height) / 2;
        Do(InputEvent.TouchDown(1, middle));
        Do(InputEvent.TouchMove(1, middle + new Vector2(40, 0)));
        // A finger's way of 40 must turn the view by 5 to 15 degrees. The cosine falls as the
        // angle grows, so that of 15 degrees is the lower bound.
        Assert.InRange(Vector3.Dot(way, eyes.Forward), MathF.Cos(float.DegreesToRadians(15)), MathF.Cos(float.DegreesToRadians(5)));
    }

    [Fact]
    public void TheFirstClickOfABuilderPutsABlock()
    {
        Build();
        // An empty slot reads -1.
        Assert.All(Enumerable.Range(1, 5), static slot => Assert.Equal(-1, Panel_Tiles.GetRegisteredTileID(slot)));
        Assert.True(Scene.panelBuilding.panelTiles.hint.ActiveSelf);
        Assert.Equal("Wood", Builder.selectedResTile?.name); // the palette's first
        // Digit7 opens the palette, and with Soil chosen there Digit3 puts it into slot 2: the
        // slot is one less than the digit, as Digit1 stands for no block.
        _preview.Do("key:Digit7,Soil,key:Digit3");
        var other = ResourceManager.Get().tiles.Values.First(static tile => tile is { id: > 0, visible: true, tab: 0, name: not "Soil" });
        Panel_Tiles.SetRegisteredTileID(4, other.id);
        _preview.Do("key:Escape,wait:1");
        var first = Builder.selectedResTile!;
        Assert.Equal("Soil", first.name);
        // The map may hold some of these blocks already, so the test counts one more instead of
        // one.
        var count = Scene.terrain.tileCnt.GetValueOrDefault(first.id);
        _preview.Test.Click(default);
        _preview.Test.StepSeconds(0.5f);
        Assert.Equal(count + 1, Scene.terrain.tileCnt[first.id]);

        _preview.Do("key:P,wait:3,key:P,wait:3"); // the map was tried out
        Assert.True(Me.starter.fpsCamera.Transform.Forward.Y < 0); // at the ground, and not at the horizon

        // One notch leads from slot 2 past the empty slot 3 to slot 4, which was filled above.
        Do(InputEvent.Wheel(-1));
        Assert.Equal(other, Builder.selectedResTile);
        _preview.Do("key:Digit1");
        Assert.Null(Builder.selectedResTile);
    }

    [Fact]
    public void FurnitureGoesUnturnedOnWholeCoordinatesAndShowsWithoutTheBuilder()
    {
        Build();
        _preview.Do("key:Digit7,Soil,key:Digit2,key:Escape,wait:1");
        _preview.Do("key:H,prefabCell,wait:0");
        // Halfway between whole coordinates, so the place of the piece shows whether it is brought
        // onto whole ones.
        Me.Transform.Position = new Vector3(3.5f, Me.position.Y, 2.5f);
        Me.starter.FPSmotor.Reset(0, 0);
        _preview.Test.Step(2);
        _preview.Test.Click(default);
        var piece = Assert.Single(_sent.OfType<BuildObject>()).@object!;
        Assert.Equal((4, 4, 0), (piece.posX, piece.posZ, piece.rotY));

        // Choosing a block ends the placing of furniture, and the piece already put down must stay
        // in sight.
        _preview.Do("key:Digit2,wait:0");
        Assert.False(MyBuilder.IsPlacing);
        Assert.True(Assert.Single(MyBuilder.singleton!.placedRoot.Children).GameObject.ActiveInHierarchy);
    }

    /// <summary>
    /// The pitch runs from one steep end to the level view, since the camera has to keep the piece
    /// in the picture for each of them.
    /// </summary>
    [Theory]
    [InlineData(-60)]
    [InlineData(-30)]
    [InlineData(0)]
    public void FurnitureInHandIsSeenFromOutsideUntilEscapePutsItAway(float pitch)
    {
        Build();
        var eyes = Me.starter.fpsCamera;
        _preview.Do("key:H,prefabCell,wait:0");
        Me.starter.FPSmotor.Reset(40, pitch);
        _preview.Test.Step(2);
        var piece = MyBuilder.singleton!.cursor.Transform.Position;
        var seen = eyes.WorldToScreen(piece);
        Assert.InRange(seen.X / Display.Size.Width, 0.3f, 0.7f);
        Assert.InRange(seen.Y / Display.Size.Height, 0.2f, 0.8f);
        // The camera has left the builder's eyes and stands 5 to 10 away from the piece.
        Assert.InRange(Vector3.Distance(eyes.Transform.Position, piece), 5, 10);

        _preview.Do("key:Escape,wait:0");
        // After Escape a click must build nothing, which the count of 0 below confirms.
        _preview.Test.Click(default);
        Assert.Equal((false, false, 0), (MyBuilder.IsPlacing, DialogKeys.Get().IsAnyOpen, _sent.OfType<BuildObject>().Count()));
        Assert.Equal(Me.starter.fpsView.Transform.Position, eyes.Transform.Position);
    }

    [Fact]
    public void BuildersSeeTheArmOfTheirFigure()
    {
        Build();
        _preview.Test.Step(2);
        var material = Me.starter.itemFPSItemView.GetComponentInChildren<OwnArm>()!.GetComponent<BlockModel>()!.OwnMaterial;
        Assert.Equal(Me.unitSkin!.ArmColors, (material.GetColor("_Color1"), material.GetColor("_Color2")));
        // Keeps the comparison above from passing with a second colour that is plain white.
        Assert.NotEqual(Color.White, material.GetColor("_Color2"));
    }

    [Fact]
    public void TheSkillThatIsMarkedGoesBackWithItsOffer()
    {
        Enter();
        _preview.Do("key:Return,wait:0");
        // The hashID tells which offer an answer belongs to, so 77 has to come back with the
        // choice.
        _preview.Server.Push(new ShowSelectSkill { dataIDs = { 11, 14, 18 }, hashID = 77 });
        _preview.Do("wait:3,key:P,wait:0"); // who is writing to the others writes on
        Assert.Equal((true, 0), (Scene.panelChat.inputChat.IsEditing, _sent.OfType<SelectSkill>().Count()));
        // Escape ends the writing, and the second cell, which offers 14, is then marked. Marking
        // alone sends nothing yet.
        _preview.Do("key:Escape,wait:1,cellTemplate#2");
        Assert.False(Scene.panelController.lpad.isShown);
        _preview.Do("key:Return,wait:0");
        Assert.True(Scene.panelChat.inputChat.IsEditing);
        // The first Escape closes the chat line, and the second opens the match menu although the
        // offer is still unanswered.
        _preview.Do("key:Escape,key:Escape,wait:0");
        Assert.NotNull(_preview.Host.Objects.FindFirst<Popup_MatchMenu>()); // who would rather leave need not choose first
        _preview.Do("key:Escape,wait:0");
        Assert.Null(_preview.Host.Objects.FindFirst<Popup_MatchMenu>());
        _preview.Do("Choose,wait:0");
        var choice = Assert.Single(_sent.OfType<SelectSkill>());
        Assert.Equal((14, 77, true), (choice.dataID, choice.hashID, Scene.panelController.lpad.isShown));
    }

    /// <summary>Both have digits, and the messages were opened last.</summary>
    [Fact]
    public void AQuickMessageDoesNotAlsoChooseASkill()
    {
        Enter();
        _preview.Server.Push(new ShowSelectSkill { dataIDs = { 11, 14, 18 }, hashID = 77 });
        // Digit3 goes to the quick messages and not to the third skill, 18. Choose then sends 11,
        // the first of the offer, which shows that the digit did not move the mark.
        _preview.Do("wait:3,key:T,key:Digit3,wait:0.1,Choose,wait:0");
        Assert.Equal("/macro 3", Assert.Single(_sent.OfType<Say>()).text);
        Assert.Equal(11, Assert.Single(_sent.OfType<SelectSkill>()).dataID);
    }

    [Fact]
    public void ThePaletteOpensOnTabZeroAndFillsASlotOfTheBar()
    {
        Build();
        _preview.Do("key:Digit7,Soil,key:Digit6,wait:0");
        var tile = ResourceTile.Get(Panel_Tiles.GetRegisteredTileID(5))!;
        // Once the tile is in the bar, the palette has nothing chosen any more, which reads as -1.
        Assert.Equal(("Soil", 0, -1), (tile.name, tile.tab, Popup_CustomMode_Tiles.SelectedTileID));
    }

    [Fact]
    public void ATabOfThePaletteBeginsAtItsTopAndKeepsWhatIsChosenOnIt()
    {
        Build();
        _preview.Do("key:Digit7,Soil,Blocks,wait:0");
        // Going to the tab of blocks must not drop the Soil chosen before it.
        Assert.True(Popup_CustomMode_Tiles.SelectedTileID > 0);

        var list = GameManager.Get().GetPopup<Popup_CustomMode_Tiles>()!.tableBlocks;
        foreach (var next in (ReadOnlySpan<string>)["Plants,wait:0", "key:Digit7,wait:0"])
        {
            list.ScrollsToBottom();
            // Makes sure that the list is long enough to scroll; otherwise an offset of 0
            // afterwards would prove nothing.
            Assert.True(list.Offset.Y > 0);
            _preview.Do(next);
            Assert.Equal(0, list.Offset.Y);
        }
    }

    [Fact]
    public void AControlInTheEditorGoesToTheFingerAndStaysThereInTheMatch()
    {
        Enter();
        _preview.Test.UsesFinger = true;
        _preview.Test.Click(default);
        var editor = GameManager.Get().SpawnPopup_Normal<Popup_KeySettings>();
        _preview.Test.StepSeconds(0.5f);
        var jump = editor.keySettings[1].GameObject;
        var to = Preview.MiddleOf(jump) + new Vector2(20, 300);
        // Takes hold 15 off the middle, yet the check in the match wants the middle of the control
        // where the finger let go.
        Do(InputEvent.TouchDown(1, Preview.MiddleOf(jump) + new Vector2(15, 15)));
        Do(InputEvent.TouchMove(1, to));
        Assert.Equal(new Color(1, 0, 0), jump.GetComponent<Graphic>()!.Color);
        Do(InputEvent.TouchUp(1, to));
        _preview.Do("OK,wait:0");
        _preview.Test.Press(Key.LeftShift); // from here on the player sits at a desk
        Assert.True(Vector2.Distance(to, PointOn(Scene.panelController.btJump, 0)) < 1);
        Assert.Equal([Scene.panelController.btJump], Scene.panelController.btCustomKeys.Where(static key => key.isMoved)); // the others stay in the row
    }

    [Theory]
    [InlineData(1920, 1080), InlineData(1080, 1920)]
    public void ALookAtTheKeysMovesNoButtonAtADesk(int width, int height)
    {
        Display.Size = new(width, height);
        Enter();
        var before = Buttons();
        GameManager.Get().SpawnPopup_Normal<Popup_KeySettings>();
        // OK is pressed with nothing moved, so places and scales must come out exactly as they
        // were.
        _preview.Do("wait:1,OK,wait:1");
        Assert.Equal(before, Buttons());

        (Vector3, float)[] Buttons() =>
            [.. Scene.panelController.deskRow.buttons.Select(static button => (button.LocalPosition, button.LocalScale.X))];
    }

    [Fact]
    public void AControlHasOnePlaceForAllWindowsAndStaysWithinANarrowOne()
    {
        Display.Size = new(1920, 1080);
        // Stored before the match begins, so that the controls are laid out with these places from
        // the start.
        Preferences.Set("KeyX_KeyPos_RPad_1", -1500f);
        Preferences.Set("KeyX_KeyPos_RPad_2", -500f);
        Enter();
        RectTransform far = Scene.panelController.btJump.GameObject.Rectangle!,
            near = Scene.panelController.btShot.GameObject.Rectangle!;
        Assert.Equal(-1500, far.AnchoredPosition.X);

        Display.Size = new(1080, 1920);
        _preview.Test.Step(3);
        Assert.Equal(-500, near.AnchoredPosition.X);
        // A place of -1500 lies outside a window that is 1080 wide, so the middle of the button is
        // held at the left edge, while the one at -500 fits and stays.
        Assert.Equal(0, PointOn(Scene.panelController.btJump, 0).X, 1f);

        Display.Size = new(1920, 1080);
        _preview.Test.Step(3);
        // The stored place comes back with the wide window, so the narrow one only limited where
        // the button was shown.
        Assert.Equal(-1500, far.AnchoredPosition.X);
    }

    /// <summary>
    /// The distance to the right is in the pad's own units and goes through ToScreen with the
    /// middle, so on the screen it grows with the control's scale.
    /// </summary>
    private static Vector2 PointOn(DpadController pad, float right) =>
        pad.GameObject.Rectangle!.ToScreen(pad.GameObject.Rectangle.Rect.Center + new Vector2(right, 0));

    private void Do(InputEvent input)
    {
        // A posted event takes effect when frames run, so three follow each one; tests that need
        // to see a single frame post and step by themselves.
        Input.Post(input);
        _preview.Test.Step(3);
    }

    private void Enter()
    {
        _preview.EnterMatch(new RoomChoice(RoomMode.ZOMBIE_INFECTION, "picnic", IsWaiting: true));
        Catch();
    }

    private void Build()
    {
        _preview.EnterMatch(new RoomChoice(RoomMode.CUSTOM, IsWaiting: true));
        Catch();
    }

    private void Catch()
    {
        // Has to be set before the frames below, in which the match catches the pointer.
        Display.CanCatchPointer = true;
        // Records from here on only, so what was sent while entering the room does not count in
        // the tests.
        EdgeClient.Get().sendCallback = packet => _sent.Add(packet.Open()!);
        _preview.Test.StepSeconds(0.5f);
        // Stops the test here if the pointer is still free, since clicks and mouse shifts would
        // then mean something else.
        Assert.True(Input.IsPointerCaught);
    }
}
