/*
 * Covers the purchase dialogs, the reward popup and the item tooltip. The constructor signs a
 * player up and waits in the lobby; Offer then opens the dialog with a callback that stands for a
 * completed purchase. Tests answer the dialog, step the host and compare gold, bag and callback,
 * which must change together or not at all. The last tests call the result handler and the tooltip
 * directly, without buying anything.
 */
using System.Numerics;
using Hubbub.Engine.Services;
using Hubbub.Game.Tests.Session;
using network;

namespace Hubbub.Game.Tests.Inventory;

/// <summary>From the question whether to buy to the thing in the bag, against the real server.</summary>
public sealed class BuyingTests : IDisposable
{
    private const int Cone = 51004,
        Beret = 51001;

    private readonly SignInWorld _world = new(withLobby: true);

    public BuyingTests()
    {
        _world.SignUp("Otter");
        _world.Tap();
        _world.Host.StepUntil(() => _world.Host.Host.Scenes.IsLoaded("Square"), "the square was there");
        _world.Host.StepSeconds(1); // the curtain goes
    }

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// Counts records, not pieces: two bought cones must show up as two more entries.
    /// </summary>
    private static int Cones => MyPlayer.Get()!.bag.Count(item => item.dataID == Cone);
    private static Popup_BuyItem? Dialog => GameManager.Get().GetPopup<Popup_BuyItem>();
    private static long Gold => MyPlayer.Get()!.wallet.gold;

    [Fact]
    public void APurchaseIsUncoveredAndLiesInTheBag()
    {
        // The callback raises told, so that a purchase reported twice would be noticed as well as
        // one not reported.
        var (cones, gold, told) = (Cones, Gold, 0);
        Offer(Cone, count: 2, () => told++);
        // The dialog shows the price for the whole count: two cones at 300 gold.
        Assert.Equal("Get this?\n(600 gold)", Dialog!.txtDesc.Text);
        _world.Click("Buy");
        // Skip shortens the uncovering but does not end it at once, so the test waits for IsDone
        // before it reads the cards.
        _world.Click("Skip");
        var reward = GameManager.Get().GetPopup<Popup_ItemReward>()!;
        _world.Host.StepUntil(() => reward.IsDone, "all was uncovered");
        Assert.Equal(
            ["Traffic Cone", "Traffic Cone"],
            reward.GameObject.GetComponentsInChildren<Card_Item>().Select(card => card.textName.Text)
        );
        Assert.Equal((cones + 2, gold - 600, 1), (Cones, Gold, told));
        // Set by the purchase, this remembers that there is something new in the inventory.
        Assert.Equal(1, Preferences.GetInt(Constants.Key.NEW_INVENTORY_ITEM));

        _world.Click("OK");
        Assert.Null(GameManager.Get().GetPopup<Popup_ItemReward>());
    }

    [Fact]
    public void WhatIsTooDearStaysInTheShop()
    {
        var gold = Gold;
        // The callback fails the test outright, because a refused purchase must not be reported as
        // done.
        Offer(Beret, count: 1, () => Assert.Fail("nothing was bought"));
        _world.Click("Buy");
        _world.Host.StepUntil(() => SignInWorld.Alert != null, "the player read why");
        Assert.Equal("You do not have enough gold. Matches and missions earn more.", SignInWorld.Alert);
        // Expired items would count too with this check off, so no record of the beret may have
        // come at all.
        Assert.Equal((gold, false), (Gold, MyPlayer.Get()!.HasItem(Beret, checkUntilAt: false)));
    }

    [Fact]
    public void WithoutAnAnswerThePlayerIsToldToLookBeforeBuyingAgain()
    {
        Offer(Cone, count: 1, () => Assert.Fail("no answer came in time"));
        // Set after the dialog has opened, so that the delay hits the purchase. After 15.5 seconds
        // there is still no answer.
        _world.Network.Delay = 8;
        _world.Click("Buy");
        _world.Host.StepSeconds(15.5f);
        // The player is not left stuck: the loading cover is gone and the button can be pressed
        // again.
        Assert.Equal((false, true), (GameManager.Get().IsLoadingShown, Dialog!.buttonOk.Interactable));
        Assert.StartsWith("No answer came.", SignInWorld.Alert);
    }

    [Fact]
    public void TheSmallOfferBuysOnePieceAndRevealsNothing()
    {
        var (cones, told) = (Cones, 0);
        var offer = GameManager.Get().SpawnPopup_Normal<Popup_BuyItem_AutoAttack>();
        offer.Initialize(ResourceItem.Get(Cone)!, () => told++);
        offer.OnClickToOK();
        // The callback is the sign of success here, as this offer closes itself and shows no
        // reward.
        _world.Host.StepUntil(() => told == 1, "it was bought");
        Assert.Equal(cones + 1, Cones);
        Assert.Null(GameManager.Get().GetPopup<Popup_BuyItem_AutoAttack>());
        Assert.Null(GameManager.Get().GetPopup<Popup_ItemReward>());
    }

    /// <summary>
    /// Both results count as failures and return false. A repeated request stays silent although it
    /// carries a message too; any such text would show up as an alert.
    /// </summary>
    [Theory]
    [InlineData(StatusCode.DUPLICATED_REQUEST, null)]
    [InlineData(-1, "No")]
    public void OnlyARepeatedRequestIsRefusedInSilence(int status, string? alert)
    {
        Assert.False(Popup_BuyItem.HandleBuyCashItemResult(new BuyCashItem.Result { status = status, message = "No" }));
        Assert.Equal(alert, SignInWorld.Alert);
    }

    [Fact]
    public void ATooltipStaysInsideTheCanvasAndOffersOnlyWhatIsOwned()
    {
        const int parcel = 7810;
        // Asked for at the zero point, the plate would reach over the edge. It is moved until its
        // lower corner meets that of the canvas, which needs a few frames of layout.
        var tooltip = Popup_ItemTooltip.Show(new TItem { dataID = Cone, level = 3 }, Vector2.Zero);
        _world.Host.Step(3);
        var canvas = tooltip.GameObject.Rectangle!;
        Assert.Equal(("Traffic Cone +3", canvas.Rect.Min), (tooltip.txtName.Text, Vector2.Round(tooltip.plate.BoundsIn(canvas).Min)));

        tooltip = Popup_ItemTooltip.Show(new TItem { dataID = parcel });
        // A record without an ID belongs to nobody, as in a shop preview, so its buttons are
        // hidden. With ID 9 they appear, and the ID is remembered.
        Assert.Equal(("Event Parcel", false), (tooltip.txtName.Text, tooltip.panelButtons.ActiveSelf));
        tooltip = Popup_ItemTooltip.Show(new TItem { id = 9, dataID = parcel });
        Assert.Equal((9, true), (Popup_ItemTooltip.GetLastItemID(), tooltip.panelButtons.ActiveSelf));
        Popup_ItemTooltip.Show(new TItem { id = 10, dataID = 4 });
        // Data ID 4 has no item to show, so the remembered ID goes back to 0 and does not become
        // 10.
        Assert.Equal(0, Popup_ItemTooltip.GetLastItemID());
    }

    /// <summary>
    /// Fails on the null if the item table has no such ID, so it suits known items only.
    /// </summary>
    private static void Offer(int id, int count, Action bought) =>
        (GameManager.Get().SpawnPopup_Normal<Popup_BuyItem>()).Initialize(ResourceItem.Get(id)!, count, callback: bought);
}
