/*
 * Plays the ways in which received items are shown, with attention to time: when cards appear,
 * what a click or Escape skips, and when a window may close. The outer tests sign a new player up
 * and wait in the square, then open Popup_ItemReward or Popup_GotItems themselves or draw from a
 * capsule. Time passes only when the host is stepped, so the seconds in a test add up exactly. The
 * nested Parcels has its own start, as its player must own a parcel.
 */
using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Session;
using network;

namespace Hubbub.Game.Tests.Inventory;

/// <summary>How received items are shown: the reveal, the cut-scene before it, and the older list.</summary>
public sealed class RewardTests : IDisposable
{
    private const int Cone = 51004,
        Cake = 51006,
        Button = 61001,
        Parcel = 7810,
        StyleCapsule = 7003;

    private readonly SignInWorld _world = new(withLobby: true);

    public RewardTests()
    {
        _world.SignUp("Otter");
        _world.Tap();
        _world.Host.StepUntil(() => _world.Host.Host.Scenes.IsLoaded("Square"), "the square was there");
        _world.Host.StepSeconds(1); // the curtain goes
    }

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// Null when no reveal is open, and Cards then throws. Both look anew at each use, so they
    /// follow the windows as they change.
    /// </summary>
    private static Popup_ItemReward? Reward => GameManager.Get().GetPopup<Popup_ItemReward>();
    private static List<Card_Item> Cards => Reward!.GameObject.GetComponentsInChildren<Card_Item>();
    private static MyPlayer Me => MyPlayer.Get()!;

    [Fact]
    public void CardsComeOneASecondAndAClickClosesASecondAfterTheLast()
    {
        var ends = 0;
        GameManager.Get().SpawnPopup_Normal<Popup_ItemReward>().Initialize(Items(Cone, Cake), () => ends++, Gacha_Type.Gacha_None, false);
        // After 0.4 seconds there is no card, after 1.3 there is one and after 1.7 there are two.
        _world.Host.StepSeconds(0.4f);
        Assert.Empty(Cards);
        _world.Host.StepSeconds(0.9f);
        Assert.Single(Cards);
        _world.Host.StepSeconds(0.4f);
        Assert.Equal([0, 1], Cards.Select(static card => card.Zero_Root.Children.Count)); // only the cake is precious
        Assert.DoesNotContain(Cards, static card => card.imageButton_Lock!.IsActive());

        // The callback runs when the last card is out, not when the window closes. A click at that
        // very moment must do nothing, so that someone who clicks to skip does not miss the cards.
        _world.Host.StepUntil(() => ends == 1, "the reveal ended");
        ClickAnywhere();
        Assert.NotNull(Reward);
        _world.Host.StepSeconds(1);
        ClickAnywhere();
        Assert.Null(Reward);
    }

    [Fact]
    public void ALongListIsSkippedAtOnceAndClosesOnlyByItsButton()
    {
        Popup_ItemReward.Open(Items([.. Enumerable.Repeat(Button, 15)]));
        _world.Host.StepSeconds(0.6f);
        Reward!.OnClickToScreen();
        _world.Host.Step();
        // One digit for each card: the number of children of its Back_Root. Fifteen digits after a
        // single step prove that all cards were dealt at once. The first card was there before the
        // skip, the next four have no such child, and each of the last ten has one.
        Assert.Equal("100001111111111", string.Concat(Cards.Select(static card => card.Back_Root!.Children.Count)));

        _world.Host.StepSeconds(2);
        // A short list would close now. This one stays until its button is pressed.
        ClickAnywhere();
        Assert.Equal(15, Cards.Count);
        _world.Click("OK");
        Assert.Null(Reward);
    }

    [Fact]
    public void ACardStaysWhereItWasDealt()
    {
        Popup_ItemReward.Open(Items([.. Enumerable.Repeat(Button, 7)]));
        _world.Host.StepUntil(() => Cards.Count == 1, "the first card was there");
        // Waits until the card has stopped moving, so that its resting place is compared.
        _world.Host.StepSeconds(0.5f);
        var place = Cards[0].Transform.Position;
        _world.Host.StepUntil(() => Cards.Count == 3, "two more were there");
        _world.Host.StepSeconds(0.5f);
        Assert.Equal(place, Cards[0].Transform.Position);
    }

    [Fact]
    public void WhichMissionAPrizeHasEndedIsReadAboveThePrize()
    {
        GameManager.Get().ShowToast("Mission complete: Craft 3 items");
        Popup_ItemReward.Open(Items(Cone));
        // The toast was there before the reveal and must still come last among the layers.
        Assert.IsType<Popup_Toast>(_world.Host.Host.Objects.FindAll<IKeyLayer>()[^1]); // drawn last
    }

    [Fact]
    public void EscapeSkipsTheRevealAsTheButtonDoes()
    {
        Popup_ItemReward.Open(Items(Cone, Cake, Cone));
        // Opening the reveal sets this mark at once, before any card is seen.
        Assert.Equal(1, Preferences.GetInt(Constants.Key.NEW_INVENTORY_ITEM));
        _world.Host.StepSeconds(0.6f);
        _world.Host.Press(Key.Escape);
        // At one card a second the other two would need far longer than this half second, so only
        // a skip can pass the test.
        _world.Host.StepUntil(() => Reward!.IsDone, "the rest was there", seconds: 0.5f);
        Assert.Equal(3, Cards.Count);
        _world.Host.Press(Key.Escape);
        Assert.Null(Reward);
    }

    [Fact]
    public void TheStageOfADrawGoesWithItsScene()
    {
        GameManager.Get().SpawnPopup_Normal<Popup_BuyItem>().Initialize(ResourceItem.Get(StyleCapsule)!);
        _world.Click("Buy");
        _world.Host.StepUntil(() => _world.Host.Host.Objects.FindFirst<Cinematic_Reward>() != null, "the draw played");
        // The player leaves while the draw is still playing, and nothing of it may remain in the
        // next lobby.
        GameManager.Get().scene!.GoScene(Scenes.Rooms);
        _world.Host.StepUntil(() => _world.Host.Host.Objects.FindFirst<Scene_Lobby>() != null, "the player was in the other lobby");
        Assert.Null(_world.Host.Host.Objects.FindFirst<Cinematic_Reward>());
    }

    [Fact]
    public void ADrawPlaysOverTheWholeScreenAndIsOfferedAgainUntilTheSoulsRunOut()
    {
        GameManager.Get().SpawnPopup_Normal<Popup_BuyItem>().Initialize(ResourceItem.Get(StyleCapsule)!);
        // The variable is what the player should have after the draw. Someone with 50 souls draws
        // twice, down to 30 and then 10, and the loop ends because a third draw would need more
        // than is left.
        for (var souls = Me.wallet.redSoul - 20; souls >= 0; souls -= 20)
        {
            _world.Click("Buy");
            Cinematic_Reward? scene = null;
            _world.Host.StepUntil(() => (scene = Playing()) != null, "one could skip");
            // The picture has to fill the whole area in which popups are laid out.
            Assert.Equal(scene!.picture.GameObject.Rectangle!.Size, ((RectTransform)GameManager.Get().scene!.PopupRoot!).Size);
            _world.Host.Press(Key.Escape);
            _world.Host.StepUntil(() => Reward is { IsDone: true }, "the prize was there");
            Assert.Equal((souls, Gacha_Type.Gacha_Acc, "20"), (Me.wallet.redSoul, Reward!.GachaType, Reward.txPrice.Text));
            // Asks for another draw from the reveal. While the souls suffice this brings the
            // purchase window for the next round; after the last draw it brings the alert checked
            // below.
            _world.Click("Draw 1");
            if (souls >= 20)
                Assert.Equal("Price: 20 souls", _world.Host.Host.Objects.FindFirst<Popup_BuyItem>()!.txtDesc2.Text);
        }
        Assert.Equal(LocalizerUtility.L("-118"), SignInWorld.Alert);
        // Agreeing to the alert also closes the reveal behind it.
        GameManager.Get().GetPopup<Popup_Alert>()!.OnClickToOK();
        Assert.Null(Reward);
        Assert.Null(_world.Host.Host.Objects.FindFirst<Cinematic_Reward>());

        Cinematic_Reward? Playing() => _world.Host.Host.Objects.FindAll<Cinematic_Reward>().Find(static each => each.buttonSkip.IsActive());
    }

    /// <summary>
    /// Ten things bring an offer of ten more, any other number shown here an active offer with
    /// empty texts, and a reward for an advertisement no offer at all. The single blank is what
    /// remains between two empty texts.
    /// </summary>
    [Theory]
    [InlineData(10, false, "Draw 10 180")]
    [InlineData(3, false, " ")]
    [InlineData(1, true, null)]
    public void TheOfferToDrawAgainFollowsTheDraw(int count, bool isAdReward, string? offer)
    {
        var reward = GameManager.Get().SpawnPopup_Normal<Popup_ItemReward>();
        reward.Initialize(Items([.. Enumerable.Repeat(Cone, count)]), null, Gacha_Type.Gacha_Acc, isAdReward);
        // Skips the reveal, since the offer is looked at when the cards are out.
        reward.OnCancel();
        _world.Host.StepSeconds(1);
        Assert.Equal(offer, reward.objReGacha.ActiveSelf ? $"{reward.txCount.Text} {reward.txPrice.Text}" : null);
    }

    /// <summary>
    /// The four digits follow the order of the effects in the test. A great opening of an accessory
    /// plays two effects together, while an event plays its own and none of the others.
    /// </summary>
    [Theory]
    [InlineData(Button, false, false, "1000")]
    [InlineData(Cone, true, false, "0110")]
    [InlineData(Cone, true, true, "0001")]
    public void TheListChoosesItsOpeningAndNamesUnknownItems(int dataID, bool playGreat, bool isEvent, string effects)
    {
        // No row has the dataID 4. It is reported in an alert and left out of the list, so one
        // name remains.
        var list = Popup_GotItems.Open(Items(dataID, 4), playGreat, Event: isEvent);
        GameObject[] all = [list.fxOpenGacha, list.fxOpenGachaGreat, list.fxOpenAccessory, list.fxEvent];
        Assert.Equal(effects, string.Concat(all.Select(static effect => effect.ActiveSelf ? 1 : 0)));
        Assert.Single(Names(list));
        Assert.Equal("Not found item. dataID=4", SignInWorld.Alert);
    }

    /// <summary>
    /// These items have no id and are not in the bag; the windows show them from the dataID and
    /// count alone.
    /// </summary>
    private static TItem[] Items(params int[] dataIDs) => Array.ConvertAll(dataIDs, static id => new TItem { dataID = id, count = 1 });

    private static IEnumerable<string> Names(Popup_GotItems list) =>
        list.GameObject.GetComponentsInChildren<Cell_GotItem>().Select(static row => row.txtName.Text);

    private void ClickAnywhere() => _world.Host.Click(new Vector2(20, 20));

    /// <summary>With a player who owns a parcel.</summary>
    public sealed class Parcels : ItemScreenTests
    {
        public Parcels()
            : base(Scenes.Lobby)
        {
            Preview.Server.GiveItem(Parcel);
            Preview.Settle();
        }

        [Fact]
        public void AParcelCanBeUsedWithoutAQuestion()
        {
            Popup_ItemTooltip.Show(Me.bag.Single(static item => item.dataID == Parcel)).OnUseItem();
            // The tooltip has forgotten its item and nothing blocks the screen, although the
            // answer has not come yet.
            Assert.Equal((0, false), (Popup_ItemTooltip.GetLastItemID(), GameManager.Get().IsLoadingShown));
            Preview.Test.StepUntil(() => Preview.Host.Objects.FindFirst<Popup_GotItems>() != null, "it was opened");
        }

        [Fact]
        public void AParcelListsWhatWasInItAndWaitsFourSeconds()
        {
            Assert.Contains(Me.bag, static item => item is { dataID: Button, count: > 0 }); // the list must not show the new total
            Popup_ItemTooltip.Show(Me.bag.Single(static item => item.dataID == Parcel)).OnUse();
            Preview.Do("Yes");
            Popup_GotItems? list = null;
            Preview.Test.StepUntil(() => (list = Preview.Host.Objects.FindFirst<Popup_GotItems>()) != null, "it was opened");
            // The player owned buttons before, so the 3 must be what the parcel held and not what
            // the bag holds now.
            Assert.Equal(["Gold x500", "Lost Button x3"], Names(list!));

            Preview.Test.StepSeconds(3.8f);
            // Both attempts come before the four seconds are over and must be dropped, not
            // remembered. At 3.8 + 0.3 = 4.1 seconds the list is therefore still there.
            list!.OnOK();
            Preview.Test.Press(Key.Escape);
            Preview.Test.StepSeconds(0.3f);
            Assert.True(list.IsAlive);
            // Kept now, because it must be seen to disappear together with the list.
            var effect = list.fxOpenGacha;
            Preview.Do("OK");
            Preview.Test.Step();
            Assert.False(list.IsAlive || effect.IsAlive);
        }
    }
}
