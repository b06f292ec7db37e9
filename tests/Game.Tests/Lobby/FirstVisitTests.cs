/*
 * Follows a new player through the tour of the lobby, from its start to the tutorial room or to an
 * early end. Each test signs up, enters as a newcomer and then moves on with "Next", with keys, or
 * with ClickWhatIsFramed, which waits for a given focus box and clicks the control lifted into
 * copy_Transform. Tour and Guide look the objects up at every use, because both come and go during
 * a test. Several tests change the size of the window in the middle of the tour, since lifted
 * controls have to keep or regain their places.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Game.Tests.Session;

namespace Hubbub.Game.Tests.Lobby;

public sealed class FirstVisitTests : IDisposable
{
    private readonly SignInWorld _world = new(withLobby: true);

    public void Dispose() => _world.Dispose();

    [Theory]
    [InlineData(false), InlineData(true)]
    public void ANewcomerIsShownTheWayToAMatchOnce(bool turnsTheScreen)
    {
        var wide = Screen.Size;
        _world.SignUp("Otter");
        _world.Tap(isNewcomer: true);
        _world.Host.StepUntil(() => Tour is { contents.ActiveSelf: true }, "the tour began behind the news");
        _world.Host.StepSeconds(1);
        // Neither Escape nor a click on a darkened button may do anything; a reaction of the shop
        // would show as an alert.
        _world.Host.Press(Key.Escape);
        _world.Click("Shop"); // lies in the dark
        Assert.Null(SignInWorld.Alert);

        var play = Scene_NewLobby.instance!.Main_Manager.BottomMenu.GetGamePlayButton().GameObject.Rectangle!;
        ClickWhatIsFramed(0);
        _world.Host.StepSeconds(1);
        _world.Host.Press(Key.Escape); // closes neither the tour nor the picker beneath it
        if (turnsTheScreen)
            Screen.Size = new Size(720, 1280);
        _world.Click("Next");
        // Once its step is over, the play button must be out of the tour's layer again, also if
        // the window was turned meanwhile.
        Assert.NotSame(Tour!.copy_Transform, play.Parent);
        ClickWhatIsFramed(1);
        Screen.Size = wide;
        _world.Click("Next");
        _world.Host.Press(Key.Escape);
        ClickWhatIsFramed(3); // a picture of the start button, which starts nothing
        for (var i = 0; i < 2; i++)
            _world.Click("Next");
        _world.Click("OK");
        _world.Host.StepUntil(() => Tour == null, "the tour was over");
        Assert.Equal(RoomMode.TUTORIAL, GameManager.Get().GetPopup<Popup_GameMode>()!.Mode);
        Assert.Null(Room.Get());
        // The tour has been seen, so asking for it again must leave no popup behind.
        GameManager.Get().SpawnPopup_System<Popup_LobbyTutorial>();
        Assert.Null(Tour);

        // With the tutorial marked as played, the next visit brings the guide. One click for each
        // of its steps ends it, and the visit after that must not bring it back.
        Engine.Services.Preferences.Set(Constants.Key.PLAY_TUTORIAL, 1);
        Return();
        var guide = Guide!;
        for (var i = 0; i < guide.Steps.Length; i++)
            _world.Host.Click(new Vector2(640, 360));
        Assert.False(guide.GameObject.ActiveSelf);
        Return();
        Assert.Null(Guide);

        void Return()
        {
            GameManager.Get().scene!.GoScene(Scenes.Lobby, forced: true);
            _world.Host.StepSeconds(2);
        }
    }

    [Fact]
    public void ReturnAloneLeadsThroughTheTourIntoTheLesson()
    {
        _world.SignUp("Otter");
        _world.Tap(isNewcomer: true);
        // The limit keeps a stuck tour from looping for ever. The room is then still null and the
        // check below fails.
        for (var presses = 0; presses < 100 && Room.Get() == null; presses++)
        {
            _world.Host.Press(Key.Return);
            _world.Host.StepSeconds(0.5f);
        }
        Assert.Equal(RoomMode.TUTORIAL, Room.Get()?.mode);
    }

    [Fact]
    public void TheSpeechBoxNeverCoversTheCardThatItMeans()
    {
        _world.SignUp("Otter");
        _world.Tap(isNewcomer: true);
        ClickWhatIsFramed(0);
        _world.Click("Next");
        _world.Host.StepUntil(() => Tour?.focusBox[1].GameObject.ActiveSelf == true, "the card was framed");
        // An upright window, a wide one and one that is nearly square leave very different space
        // beside the card.
        foreach (var size in (Size[])[new(720, 1280), new(1280, 720), new(1280, 1000)])
        {
            ((HeadlessDisplay)_world.Host.Host.Display).Size = size;
            _world.Host.StepSeconds(0.5f);
            var card = (RectTransform)Tour!.copy_Transform.Children[0];
            // Both boxes are turned into screen coordinates, because they hang under different
            // parents and their own numbers cannot be compared.
            var (cardLow, cardHigh) = (card.ToScreen(card.Rect.Min), card.ToScreen(card.Rect.Max));
            var box = Tour.dialogue_Box;
            var (low, high) = (box.ToScreen(box.Rect.Min), box.ToScreen(box.Rect.Max));
            // Two boxes are apart if one ends before the other begins on at least one axis. A card
            // from 100 to 300 and a box from 300 to 500 across pass, as touching edges are
            // allowed.
            Assert.True(
                low.X >= cardHigh.X || high.X <= cardLow.X || low.Y >= cardHigh.Y || high.Y <= cardLow.Y,
                $"It covers the card at {size}."
            );
        }
        ClickWhatIsFramed(1);
        Assert.NotNull(GameManager.Get().GetPopup<Popup_PVEMode>());
    }

    [Fact]
    public void ThePlayButtonIsInItsPlaceAfterTheWindowTurnedUnderTheTour()
    {
        Size wide = Screen.Size,
            tall = new(720, 1280);
        _world.SignUp("Otter");
        _world.Tap(isNewcomer: true);
        _world.Host.StepUntil(() => Tour is { contents.ActiveSelf: true }, "the tour began behind the news");
        var play = Scene_NewLobby.instance!.Main_Manager.BottomMenu.GetGamePlayButton().GameObject.Rectangle!;
        // The tuple is evaluated from left to right, so the window is wide again afterwards. These
        // places are the measure for the lifted button and for the one put back.
        var (inTall, inWide) = (PlaceIn(tall), PlaceIn(wide));
        _world.Host.StepUntil(() => play.Parent == Tour!.copy_Transform, "it was lifted");
        Assert.Equal(inWide, PlaceIn(wide));
        Assert.Equal(inTall, PlaceIn(tall));
        // The window is upright at this point, so the button goes back to its parent under another
        // shape than the one it was lifted in.
        ClickWhatIsFramed(0);
        Assert.NotSame(Tour!.copy_Transform, play.Parent);
        Assert.Equal(inTall, PlaceIn(tall));
        Assert.Equal(inWide, PlaceIn(wide));

        (Vector2, Vector2) PlaceIn(Size window)
        {
            Screen.Size = window;
            _world.Host.Step(3);
            return (Vector2.Round(play.ToScreen(play.Rect.Center)), play.Size);
        }
    }

    [Fact]
    public void TheRewardsStayInARowWhenTheStagesRefresh()
    {
        _world.SignUp("Otter");
        _world.Tap(isNewcomer: true);
        ClickWhatIsFramed(0);
        _world.Click("Next");
        ClickWhatIsFramed(1);
        foreach (var step in (int[])[3, 4])
        {
            _world.Click("Next");
            _world.Host.StepUntil(() => Tour!.focusBox[step].GameObject.ActiveSelf, "the next step began");
        }
        GameManager.Get().GetPopup<Popup_PVEMode>()!.Refresh(); // as with every new count of rooms
        _world.Host.Step();
        var places = Tour!.copy_Transform.Children.Select(static copy => copy.Position.X).ToArray();
        // Without this an empty row would pass, since 0 places are also 0 different ones. Copies
        // that had fallen onto one spot would share an X and make the second count smaller.
        Assert.NotEmpty(places);
        Assert.Equal(places.Length, places.Distinct().Count());
    }

    [Fact]
    public void TheTutorialEndsEarlyWithoutTheModePicker()
    {
        _world.SignUp("Otter");
        _world.Tap(isNewcomer: true);
        ClickWhatIsFramed(0);
        // Takes away the screen that the next step would point at. The tour has to end, count as
        // done and give the play button back.
        GameManager.Get().GetPopup<Popup_SelectMode>()!.Hide();
        _world.Click("Next");
        _world.Host.StepUntil(() => Tour == null, "the tour was over");
        Assert.False(Popup_LobbyTutorial.IsWanted);
        _world.Click("Play"); // it is back in its place
        Assert.NotNull(GameManager.Get().GetPopup<Popup_SelectMode>());
    }

    private void ClickWhatIsFramed(int focusBox)
    {
        // While there is no tour the comparison is false and the wait goes on, so this may be
        // called before the tour has begun.
        _world.Host.StepUntil(() => Tour?.focusBox[focusBox].GameObject.ActiveSelf == true, "something was framed");
        _world.Host.StepSeconds(0.5f);
        // The first child is the control on show: the real button, or a picture of one. The click
        // goes to its place on the screen, so it meets whatever lies on top there, as a player's
        // would.
        var control = (RectTransform)Tour!.copy_Transform.Children[0];
        _world.Host.Click(control.ToScreen(control.Rect.Center));
    }

    private Robbyguide? Guide => _world.Host.Host.Objects.FindFirst<Robbyguide>();

    private HeadlessDisplay Screen => (HeadlessDisplay)_world.Host.Host.Display;
    private static Popup_LobbyTutorial? Tour => GameManager.Get().GetPopup<Popup_LobbyTutorial>();
}
