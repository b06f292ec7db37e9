/*
 * Checks how a scene handles packets from the world server, the change of day and the popups that
 * messages bring up. The constructor signs in, then moves WorldClient to a Peer that the test
 * controls, and Push sends a message through it and runs a few frames so that it is handled. Tests
 * then look at the player, the preferences or the popups among the host's objects. Packets can
 * also be held back with GatherPackets, and are handled later by ProcessGatheredPackets or by the
 * next scene.
 */
using Hubbub.Engine.Audio;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Core;
using Hubbub.Game.Tests.Network;
using network;

namespace Hubbub.Game.Tests.Session;

/// <summary>What every scene does, seen in a bare lobby whose world server says only what the test tells it to.</summary>
public sealed class SceneTests : IDisposable
{
    private const int Port = 30001,
        Day = 24 * 3600;

    private readonly SignInWorld _world = new();
    private readonly Peer _server = new();

    public SceneTests()
    {
        _world.SignUp("Otter");
        _world.Tap();
        _world.Network.Listen(Port, () => _server);
        WorldClient.Get().Connect("server", Port);
        // A first packet from the client proves that the connection stands; a Push before that
        // would have nobody to reach.
        _world.Host.StepUntil(() => _server.Received.Count > 0, "the client was there");
    }

    public void Dispose() => _world.Dispose();

    [Fact]
    public void WhatComesDuringASceneChangeIsHandledByTheNextSceneInOrder()
    {
        var old = GameManager.Get().scene!;
        // The player is in the lobby already, so without forced this request changes nothing.
        old.GoScene(Scenes.Lobby);
        _world.Host.Step(2);
        Assert.Same(old, GameManager.Get().scene);

        old.GatherPackets();
        Push(new SuperSoulNotify { amountHigh = 1 });
        Push(new SuperSoulNotify { amountHigh = 2, amountLow = 50_000_000 });
        // The packets have arrived but are held back, so the wallet must not have moved yet.
        Assert.Equal(0, MyPlayer.Get()!.wallet.superSoul);

        old.GoScene(Scenes.Lobby, forced: true);
        _world.Host.StepUntil(() => _server.Received[^1].Get<TrackScene>()?.name == Scenes.Lobby, "the new scene was reported");
        Assert.NotSame(old, GameManager.Get().scene);
        // The later notice wins: 2 + 50,000,000 / 100,000,000 = 2.5. Handled in the wrong order,
        // the packets would leave 1.
        Assert.Equal(2.5m, MyPlayer.Get()!.wallet.superSoul);
    }

    [Fact]
    public void AnItemThatChangesDuringASceneChangeStaysAsItIsNow()
    {
        var bag = new TPlayerPrivateBag
        {
            items =
            {
                new TItem
                {
                    id = 7,
                    dataID = ItemIDs.STONE,
                    count = 3,
                },
            },
        };
        var scene = GameManager.Get().scene!;
        scene.GatherPackets();
        // The older packet carries the whole bag with three stones, the newer one just this item
        // with two. Handling them out of order would bring the three back.
        Push(
            new PlayerUpdated
            {
                player = new TPlayer { id = MyPlayer.Get()!.id, privateBag = bag },
            }
        );
        Push(
            new CashItemUpdated
            {
                titem = new TItem
                {
                    id = 7,
                    dataID = ItemIDs.STONE,
                    count = 2,
                },
            }
        );
        scene.ProcessGatheredPackets();
        Assert.Equal(2, MyPlayer.Get()!.GetItem(7, checkUntilAt: false, checkCount: false)!.count);
    }

    [Fact]
    public void TheServersNewDayIsAnnouncedOnceAndOpensTheDailyVideoAgain()
    {
        var now = WorldClient.Get().serverTime;
        // The first ping settles which day it is, so that the later ones have something to be
        // compared with.
        Push(new Ping { time = now });
        var newDays = 0;
        // Counts a new day just when the video is already open again, so the preference has to be
        // reset before the event is dispatched.
        GameManager.Get().AddListener(new Listener(e => newDays += e.type == GameEventType.CHANGE_DAY && IsOpenAgain() ? 1 : 0));
        Preferences.Set(Constants.Key.DAILY_AD_REWARD, 1);

        Push(new Ping { time = now + 10 });
        Assert.Equal((0, 1), (newDays, Preferences.GetInt(Constants.Key.DAILY_AD_REWARD)));
        // Two pings carry the same new day, and the second must not announce it again.
        Push(new Ping { time = now + Day });
        Push(new Ping { time = now + Day });
        Assert.Equal((1, true), (newDays, IsOpenAgain()));

        Preferences.Set(Constants.Key.DAILY_AD_REWARD, 1);
        Preferences.Set(Constants.Key.SERVER_DAY, Preferences.GetInt(Constants.Key.SERVER_DAY) - 1); // the game was closed at midnight
        // No ping is sent here: the stored day alone differs from the current one, and the running
        // scene has to notice that by itself.
        _world.Host.Step(2);
        Assert.True(IsOpenAgain());

        static bool IsOpenAgain() => Preferences.GetInt(Constants.Key.DAILY_AD_REWARD) == 0;
    }

    [Fact]
    public void AServerMaySpeakToThePlayerAnywhere()
    {
        // The color is read as alpha, red, green and blue, a byte each, so this is opaque red.
        Push(new SendSystemCenterLabel { text = "Closing soon", color = 0xFFFF0000 });
        var label = Host.Current.Objects.FindFirst<Popup_CenterLabel>()!.text;
        Assert.Equal(("Closing soon", new Color(1, 0, 0)), (label.Text, label.Color));
        Push(new SendSystemCenterLabel { text = "Closed" });
        // Leaves the earlier label time to go away before the labels are counted.
        _world.Host.StepSeconds(0.4f);
        Assert.Equal("Closed", Assert.Single(Host.Current.Objects.FindAll<Popup_CenterLabel>()).text.Text); // they would lie on each other

        Push(new ShowBriefing { text = "First", duration = 5 });
        Push(new ShowBriefing { text = "Second", duration = 5 });
        Assert.Single(Host.Current.Objects.FindAll<Popup_Briefing>());

        Push(new Alert { text = "AlertLoginFailed" });
        Assert.Equal("AlertLoginFailed", SignInWorld.Alert); // a key is not looked up
    }

    [Fact]
    public void MessagesThatComeAgainAndAgainDoNotPileUp()
    {
        // Labels are limited in number, at most ten for twenty messages. Alerts are limited by
        // their text: three equal ones become a single popup, while a different text gets its own.
        for (var i = 0; i < 20; i++)
            Push(new SendSystemCenterLabel { text = "Full" });
        Assert.InRange(Host.Current.Objects.FindAll<Popup_CenterLabel>().Count, 1, 10);
        for (var i = 0; i < 3; i++)
            Push(new Alert { text = "Full" });
        Push(new Alert { text = "Closed" });
        Assert.Equal(["Full", "Closed"], Host.Current.Objects.FindAll<Popup_Alert>().Select(static alert => alert.txtDesc.Text));
    }

    [Fact]
    public void WhoWaitsForSeveralAnswersReadsOnceThatNoneComes()
    {
        WorldClient.Get().HandleSignedIn();
        for (var i = 0; i < 2; i++)
            WorldClient.Get().Ask<GetFriends.Result>(new GetFriends(), withLoading: true);
        // Sixteen seconds pass in all. The ping in each round keeps the connection from looking
        // dead, so the alert comes from the unanswered requests, and two of them share it.
        for (var i = 0; i < 4; i++)
        {
            Push(new Ping { time = 1 });
            _world.Host.StepSeconds(4);
        }
        Assert.StartsWith("The server does not answer.", Assert.Single(Host.Current.Objects.FindAll<Popup_Alert>()).txtDesc.Text);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AServerMayShowItemsAnywhere(bool isGreat)
    {
        var item = new TItem { dataID = ItemIDs.AVATAR_1, count = 1 };
        Push(new ShowGotItems { addItems = { item }, playGreat = isGreat });
        var popup = Assert.Single(Host.Current.Objects.FindAll<Popup_GotItems>());
        Assert.Equal(item.GetName(), popup.GameObject.GetComponentsInChildren<Cell_GotItem>().Single().txtName.Text);
        // Exactly one of the two opening effects is active, chosen by playGreat.
        Assert.Equal((isGreat, !isGreat), (popup.fxOpenGachaGreat.ActiveSelf, popup.fxOpenGacha.ActiveSelf));
    }

    [Fact]
    public void AServerChoosesTheMusic()
    {
        foreach (var track in new[] { "tension", "match", "" })
        {
            Push(new PlayBGMSound { soundID = track });
            Assert.Equal(track, Music.Current);
        }
    }

    /// <summary>The player has not seen it yet.</summary>
    [Fact]
    public void ReturnDoesNotAnswerWhatComesInTheSameFrame()
    {
        // Sent without Push, whose five frames would pass with no key pressed.
        _server.Send(new Alert { text = "Hello" });
        // Return is pressed in each frame until the alert turns up, so one press is sure to fall
        // into the frame that shows it. If that press closed the alert, it would be gone when the
        // loop looks, and the final assertion would fail.
        for (var frame = 0; frame < 10 && GameManager.Get().GetPopup<Popup_Alert>() == null; frame++)
        {
            _world.Host.Host.Input.Post(InputEvent.KeyDown(Key.Return));
            _world.Host.Host.Input.Post(InputEvent.KeyUp(Key.Return));
            _world.Host.Step();
        }
        Assert.NotNull(GameManager.Get().GetPopup<Popup_Alert>());
    }

    private void Push(Message message)
    {
        _server.Send(message);
        // A message needs a few frames to get from the peer to the scene, so callers may assert
        // right after Push.
        _world.Host.Step(5);
    }
}
