/*
 * Works through the settings menu: game options, the layout of the controls, quick chat, linked
 * accounts, signing out and giving up an account. A test changes something in a popup and reads
 * the effect from GameManager, MyPlayer or Preferences. Several then call Start and Tap to bring
 * the client up again, which separates what was stored from what was merely held in memory.
 * EnterMatch and Drag hold the steps shared by the tests that go on into a match or move a
 * control.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Session;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Lobby;

/// <summary>The menu behind the cogwheel, from the lobby and from a room.</summary>
public sealed class SettingsTests : IDisposable
{
    private readonly SignInWorld _world = new(withLobby: true);

    public SettingsTests()
    {
        _world.SignUp("Otter");
        _world.Tap();
    }

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// Null once the menu is closed, whatever the exclamation mark says; one test below compares it
    /// with null for that reason.
    /// </summary>
    private static Popup_Menu Menu => GameManager.Get().GetPopup<Popup_Menu>()!;
    private static HeadlessDesktop Desktop => (HeadlessDesktop)Engine.Hosting.Host.Current.Desktop;

    [Fact]
    public void OptionsTakeEffectAtOnceAndStay()
    {
        _world.ClickIcon("gear");
        _world.Host.StepSeconds(0.5f);
        // The first tab holds the game options, the second the account.
        var panel = (Panel_Menu_Game)Menu.tabs[0]!;
        (panel.sliderBGM.Value, panel.sliderSensitivity.Value) = (0.25f, 0.537f);
        panel.switchLessMotion.IsOn = true;
        Assert.False(panel.optFollowCamera.ActiveSelf); // at a desk it would do nothing
        _world.Host.UsesFinger = true;
        _world.ClickIcon("gear"); // that of the title
        _world.Host.UsesFinger = false;
        panel.switchFollowCamera.Press();
        panel.switchFriendRequests.Press();
        panel.switchFriendRequests.Press(); // before the server's update it asks for the same again
        // 0.537 comes back as 0.53: the sensitivity is cut to two decimals, where rounding would
        // give 0.54.
        Assert.Equal(
            (0.25f, 0.53f, true),
            (GameManager.Get().bgmVolume, GameManager.Get().sensitivity, _world.Host.Host.Interface.LessMotion)
        );
        var told = "";
        // Remembers the language of the latest sign-in sent to the edge server; other packets
        // leave the value as it was.
        EdgeClient.Get().sendCallback += packet => told = packet.Open() is LoginEdge login ? login.language : told;
        panel.dropLanguage.Value = 1;
        // The switch takes effect when the server's update arrives, so this wait also shows that
        // two quick presses did not cancel each other.
        _world.Host.StepUntil(() => !MyPlayer.Get()!.@public.allowFollows, "the server knew that nobody may follow");
        Assert.Equal("Korean", told); // or the server goes on in English
        _world.Host.Press(Key.Escape);

        // From here on the values come from what was stored, not from the objects changed above.
        _world.Start();
        Assert.Equal(
            (0.25f, 0.53f, true),
            (GameManager.Get().bgmVolume, GameManager.Get().sensitivity, _world.Host.Host.Interface.LessMotion)
        );
        Assert.Equal("Korean", Localizer.Get().GetLanguage());
        _world.Tap();
        Assert.Equal((false, false), (MyPlayer.Get()!.@public.allowFollows, MyPlayer.Get()!.isFollowCamearMode));

        _world.ClickIcon("gear");
        panel = (Panel_Menu_Game)Menu.tabs[0]!;
        Assert.Equal("53", panel.txtSensitivity.Text);
        panel.sliderBGM.Value = 0.75f;
        // The menu is not closed first, so the volume has to be stored without waiting for that.
        _world.Host.Host.Quit(); // over the open menu
        _world.Start();
        Assert.Equal(0.75f, GameManager.Get().bgmVolume);
    }

    [Fact]
    public void TheKeyForTheFullScreenMovesItsSwitchToo()
    {
        var display = (HeadlessDisplay)_world.Host.Host.Display;
        _world.ClickIcon("gear");
        var panel = (Panel_Menu_Game)Menu.tabs[0]!;
        display.IsFullscreen = true; // as the key does
        _world.Host.StepSeconds(0.5f);
        // Another option is changed after the key was used. If the menu applied its old idea of
        // the full screen along with it, the display would fall back to a window.
        panel.switchSmoothEdges.Press();
        Assert.True(display.IsFullscreen && panel.switchFullscreen.IsOn);
    }

    [Fact]
    public void ALinkedAccountOpensThePlayerFromThenOn()
    {
        var (id, guest) = (MyPlayer.Get()!.id, Preferences.GetText(Constants.Key.SNS_ID));
        // An older id is planted to show both outcomes: a refused link keeps it, an accepted one
        // empties it.
        Preferences.Set(Constants.Key.SNS_LEGACY_ID, "older");
        _world.ClickIcon("gear");
        var menu = Menu;
        menu.RequestConnectSocial(LoginType.ETH_ADDRESS, ""); // refused
        _world.Host.StepUntil(() => GameManager.Get().GetPopup<Popup_Alert>() != null, "the refusal was shown");
        // The refusal must leave the type, the id and the older id untouched, or the guest could
        // not sign in again.
        Assert.Equal((LoginType.GUEST, guest, "older"), Stored());

        menu.RequestConnectSocial(LoginType.ETH_ADDRESS, "ETH_0x12");
        _world.Host.StepUntil(() => Stored() == (LoginType.ETH_ADDRESS, "ETH_0x12", ""), "the link was stored");
        // After the start the previous player object may still be there, so the wait below looks
        // for a different object and not just for any.
        var before = MyPlayer.Get();
        _world.Start();
        _world.Host.StepUntil(() => MyPlayer.Get() is { } player && player != before, "the player was signed in again");
        Assert.Equal(id, MyPlayer.Get()!.id);

        static (LoginType, string, string) Stored() =>
            (
                (LoginType)Preferences.GetInt(Constants.Key.LOGIN_TYPE),
                Preferences.GetText(Constants.Key.SNS_ID),
                Preferences.GetText(Constants.Key.SNS_LEGACY_ID)
            );
    }

    [Fact]
    public void ControlsStandInTheMatchWhereThePlayerPutThem()
    {
        _world.Host.UsesFinger = true;
        _world.ClickIcon("gear");
        _world.Click("Controls");
        var editor = GameManager.Get().GetPopup<Popup_KeySettings>()!;
        _world.Host.StepSeconds(0.5f);
        var pad = editor.keySettings[0].GameObject.Rectangle!;
        // The position before any dragging, to which the pad has to return whenever a change is
        // thrown away.
        var designed = pad.AnchoredPosition;
        Drag(pad, new Vector2(60, 40));
        editor.sliderArrowKeyScale.Value = 2;
        Assert.NotEqual(designed, pad.AnchoredPosition);

        _world.Host.Press(Key.Escape);
        // Leaving with unsaved changes asks first, and Yes gives them up.
        _world.Click("Yes");
        Assert.Equal((2, false), (GameManager.Get().LKeyScaleIndex, Preferences.Has("LKeyScaleIndex"))); // in force, but not stored
        _world.ClickIcon("gear");
        _world.Click("Controls");
        _world.Host.StepSeconds(0.5f);
        // The references from before the popup was closed are read again, so the same objects have
        // to be in use and set back on reopening.
        Assert.Equal((designed, 0f, 0), (pad.AnchoredPosition, editor.sliderArrowKeyScale.Value, GameManager.Get().LKeyScaleIndex));

        editor.OnSliderBegin();
        // While the slider is held, a drag must not move the pad, or changing the size would shift
        // it too.
        Drag(pad, new Vector2(60, 40));
        editor.OnSliderEnd();
        Assert.Equal(designed, pad.AnchoredPosition);

        Drag(pad, new Vector2(60, 40));
        // The pad's own picture is invisible until "Knob only" is clicked; in the match its alpha
        // is 1 and the ball has a sprite.
        Assert.Equal(0, pad.GetComponent<Graphic>()!.Alpha);
        _world.Click("Knob only");
        // Noted before the size changes, so the match also shows that scaling leaves the chosen
        // place alone.
        var chosen = pad.AnchoredPosition;
        editor.sliderArrowKeyScale.Value = 3;
        _world.Click("OK");
        EnterMatch();
        var control = Scene_Game.Get()!.panelController.lpad.GameObject.Rectangle!;
        Assert.Equal((chosen, GameManager.Get().GetLKeyScale()), (control.AnchoredPosition, control.LocalScale.X));
        Assert.Equal((1, true), (control.GetComponent<Graphic>()!.Alpha, Scene_Game.Get()!.panelController.lpad.imgBall!.Sprite != null));
    }

    [Fact]
    public void WhoHasReadTheControlsIsBackInTheSettings()
    {
        _world.ClickIcon("gear");
        _world.Click("Controls");
        _world.Host.StepSeconds(0.5f);
        _world.Host.Press(Key.Escape);
        _world.Host.StepSeconds(0.5f);
        // Nothing was changed, so Escape asks no question and leads back to the menu. The click
        // that follows shows that the menu takes input again.
        Assert.Equal((true, false), (Menu != null, GameManager.Get().GetPopup<Popup_KeySettings>() != null));
        _world.Click("Quick chat");
    }

    [Fact]
    public void AControlFromAWiderWindowCanBeDraggedInThisOne()
    {
        _world.Host.UsesFinger = true;
        // A place stored on a wide screen lies far outside a window 720 wide. The middle of the
        // pad has to be brought back between 0 and 720, where a finger can reach it.
        Preferences.Set("KeyX_KeyPos_LPad", 1500f);
        ((HeadlessDisplay)_world.Host.Host.Display).Size = new(720, 1280);
        _world.ClickIcon("gear");
        _world.Click("Controls");
        _world.Host.StepSeconds(0.5f);
        var pad = GameManager.Get().GetPopup<Popup_KeySettings>()!.keySettings[0].GameObject.Rectangle!;
        Assert.InRange(pad.ToScreen(pad.Rect.Center).X, 0, 720);
    }

    [Fact]
    public void OwnQuickWordsAreSaidInAMatchAndUnkindPeopleReported()
    {
        _world.ClickIcon("gear");
        _world.Click("Quick chat");
        _world.Host.StepSeconds(0.5f);
        var editor = GameManager.Get().GetPopup<Popup_Menu_Macros>()!;
        editor.inputs[0].Focus();
        editor.inputs[0].Text = "My soup!";
        editor.inputs[1].Text = " "; // a blank button would say nothing
        _world.Host.Press(Key.Return);
        Assert.True(editor.inputs[0].IsEditing); // or what is written next would be lost
        // The blank text is not kept; the field shows the default of the current language again.
        Assert.Equal(("My soup!", "Snack break?"), (Popup_Menu_Macros.GetSurvivorCustomMacro(0), editor.inputs[1].Text));
        editor.inputs[0].Focus();
        // Leaving a field must not store the English default of the other one as the player's own
        // words, or it would stay English after the change to Korean.
        editor.inputs[0].Leave();
        GameManager.Get().SetLanguage("Korean");
        Assert.Equal("간식 먹을까요?", Popup_Menu_Macros.GetSurvivorCustomMacro(1));
        // The labels clicked from here on are English.
        GameManager.Get().SetLanguage("English");
        // One Escape closes the editor, the other the menu behind it.
        _world.Host.Press(Key.Escape);
        _world.Host.Press(Key.Escape);

        EnterMatch();
        Scene_Game.Get()!.OnShowMacros();
        Packet? said = null;
        // This replaces the callback and keeps the latest packet of any kind, so it is read right
        // after the click.
        Game.Network.EdgeClient.Get().sendCallback = packet => said = packet;
        _world.Click("My soup!");
        Assert.Equal("My soup!", said?.Get<Say>()?.text);

        GameManager.Get().SpawnPopup_Normal<Popup_Menu>();
        // Nobody else is in the room yet, so there is no one to report and an alert says so.
        _world.Click("Report player");
        Assert.Equal(LocalizerUtility.L("Popup_ReportPlayer_None"), SignInWorld.Alert);
        _world.Click("OK");
        _world.Click("Start!");
        _world.Host.StepUntil(() => Room.Get()!.isPlaying, "others had come");
        GameManager.Get().SpawnPopup_Normal<Popup_Menu>();
        _world.Click("Report player");
        // A player cannot be reported by themselves, so somebody with another id is looked up once
        // the match is running.
        var other = Room.Get()!.troom.players.Find(player => player.id != MyPlayer.Get()!.id)!;
        _world.Click(other.@public!.name);
        _world.Click("Report");
        _world.Host.StepUntil(() => SignInWorld.Alert == "Your report was sent. Thank you.", "the report was taken");
    }

    [Fact]
    public void WhoLeavesTownIsGone()
    {
        var id = MyPlayer.Get()!.id;
        _world.ClickIcon("gear");
        _world.Click("Account");
        ((Panel_Menu_Info)Menu.tabs[1]!).OnClickToWithdrawal();
        _world.Click("Yes");
        _world.Host.StepSeconds(0.5f);
        // The player's own name has to be typed before the account is given up; two more
        // confirmations follow.
        GameManager.Get().GetPopup<Popup_Withdrawal>()!.inputName.Text = "Otter";
        _world.Click("OK");
        _world.Click("Yes");
        _world.Click("OK");
        // The name is free again, and signing up with it gives a new id and not the old account.
        _world.SignUp("Otter");
        _world.Tap();
        Assert.NotEqual(id, MyPlayer.Get()!.id);
    }

    [Fact]
    public void AnotherAccountTakesThePlaceOfTheGuests()
    {
        var (id, guest) = (MyPlayer.Get()!.id, GameManager.Get().GetSNSID());
        OutsideServices.Accounts[LoginType.FACEBOOK] = new Accounts("42");
        Localizer.Get().AddString("SupportEmail", "help@example.org");
        _world.ClickIcon("gear");
        _world.Click("Account");
        _world.Click("Email support");
        var mail = Assert.Single(Desktop.Browsed);
        // The mail names the player by id, but the id with which the guest signs in must stay out
        // of it.
        Assert.Equal(("mailto", false, true), (mail.Scheme, mail.Query.Contains(guest), mail.Query.Contains($"{id}")));

        _world.Click("Link an account");
        _world.Click("Facebook");
        _world.Host.StepUntil(() => GameManager.Get().GetSNSID() == "FB_42", "the account was linked");
        Assert.Null(GameManager.Get().GetPopup<Popup_Menu>());
        // Makes the client sign in to the edge server once more, now with the linked account.
        GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE);
        _world.Host.StepSeconds(1);
        Assert.True(EdgeClient.Get().signedIn && SignInWorld.Alert == null); // which knows the new account, too
        _world.Start();
        _world.Tap();
        Assert.Equal(id, MyPlayer.Get()!.id);
    }

    [Fact]
    public void AGuestIsWarnedBeforeSigningOutTakesTheAccountAway()
    {
        var id = MyPlayer.Get()!.id;
        _world.ClickIcon("gear");
        _world.Click("Account");
        // The first time the warning is answered with Return, which must pick the harmless choice:
        // the alert goes and the connection stays.
        SignOut();
        _world.Host.StepSeconds(1);
        _world.Host.Press(Key.Return);
        _world.Host.StepSeconds(1);
        Assert.Null(SignInWorld.Alert);
        Assert.True(WorldClient.Get().connected);
        SignOut();
        _world.Click("Yes");
        // All three keys have to go, since any left behind could lead the next start back to the
        // old account.
        Assert.All([Constants.Key.SNS_ID, Constants.Key.GUEST_SNS_ID, Constants.Key.LOGIN_TYPE], key => Assert.False(Preferences.Has(key)));
        _world.SignUp("Newt");
        _world.Tap();
        Assert.NotEqual(id, MyPlayer.Get()!.id);

        // Yes to the ordinary question does not sign a guest out yet; it brings up the warning,
        // which is left open for the caller to answer.
        void SignOut()
        {
            _world.Click("Sign out");
            _world.Click("Yes");
            Assert.Equal(LocalizerUtility.L("Popup_Logout_Guest"), SignInWorld.Alert);
        }
    }

    [Fact]
    public void AWalletThatConnectsAfterTheMenuClosedLinksNothing()
    {
        // A slow wallet holds its reply back until Answer is called, so the menu can be closed in
        // between.
        var wallet = new Wallet { IsSlow = true, Address = "0xAB" };
        OutsideServices.Wallet = wallet;
        var guest = GameManager.Get().GetSNSID();
        GameManager.Get().SpawnPopup_Normal<Popup_Menu>().Login(LoginType.ETH_ADDRESS);
        Menu.Hide();
        wallet.Answer();
        _world.Host.StepSeconds(1);
        // The address is remembered, but the account stays the guest's, because the menu that
        // asked for the link has gone.
        Assert.Equal((guest, "0xAB"), (GameManager.Get().GetSNSID(), PlatformManager.Get().GetEthAddress()));

        GameManager.Get().SpawnPopup_Normal<Popup_Menu>().Login(LoginType.ETH_ADDRESS); // the address is known now
        // No second Answer is needed: with the address known, the link goes ahead at once.
        _world.Host.StepUntil(() => GameManager.Get().GetSNSID() == "ETH_0xAB", "the account was linked");
    }

    private void EnterMatch()
    {
        // The mode is added to the quick-join constant, so the single id handed to JoinRoom
        // carries both.
        GameManager.Get().JoinRoom(RoomMode.ZOMBIE_INFECTION + Constants.QUICK_JOIN_ROOM_ID);
        _world.Host.StepUntil(() => MyPlayerUnit.Get() != null, "the player was in a match", 20);
        _world.Host.StepSeconds(2);
    }

    private void Drag(RectTransform box, Vector2 way)
    {
        // The start is measured once; the box moves along with the finger, and measuring again
        // would add its own movement to the way.
        var (input, from) = (_world.Host.Host.Input, box.ToScreen(box.Rect.Center));
        input.Post(InputEvent.TouchDown(1, from));
        for (var i = 1; i <= 4; i++)
        {
            _world.Host.Step();
            // Four equal moves, each in a step of its own: a way of (60, 40) passes (15, 10), (30,
            // 20) and (45, 30) before its end.
            input.Post(InputEvent.TouchMove(1, from + way * i / 4));
        }
        _world.Host.Step();
        input.Post(InputEvent.TouchUp(1, from + way));
        // The release needs stepping too, so that callers read the final position.
        _world.Host.Step(2);
    }
}
