/*
 * Drives the ruby shop popup inside a whole signed-in client, from the press of a button to the
 * alert or balance that the player sees. The constructor signs up, taps and waits for the square,
 * so each test starts where a popup can be opened. Purchases go through the client's own world,
 * while gifts go to the nested fake store, which keeps the callback so that a test can choose the
 * answer.
 */
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Session;

namespace Hubbub.Game.Tests.Shop;

public sealed class RubyShopTests : IDisposable
{
    private readonly SignInWorld _world = new(withLobby: true);
    private readonly Store _store = new();

    public RubyShopTests()
    {
        _world.SignUp("Otter");
        _world.Tap();
        _world.Host.StepUntil(() => _world.Host.Host.Scenes.IsLoaded("Square"), "the square was there");
        _world.Host.StepSeconds(1); // the curtain goes
    }

    public void Dispose() => _world.Dispose();

    private Popup_Input? Input => _world.Host.Host.Objects.FindFirst<Popup_Input>();

    /// <summary>Its place among the offers.</summary>
    private static int NewName(Popup_RubyShop shop) =>
        Array.FindIndex(shop.cells, static cell => cell.txtName.Text == ResourceItem.Get(ItemIDs.CHANGE_NAME)!.name);

    /// <summary>
    /// The row is found by its price label. A missing row gives -1, and indexing with that throws.
    /// </summary>
    private static int SoulsForGold(Popup_RubyShop shop) => Array.FindIndex(shop.cells, static cell => cell.txtPrice.Text == "2,000 gold");

    [Fact]
    public void ANewNameCostsRubiesWhateverSoulsThePlayerHas()
    {
        var shop = GameManager.Get().ShowPopup<Popup_RubyShop>()!;
        Assert.Equal(("0", false, false), (shop.txtMyRuby.Text, shop.btFreeRuby.ActiveSelf, shop.giftCells[0].GameObject.ActiveSelf));
        shop.cells[NewName(shop)].btBuy.Press();
        Assert.Equal("Otter", Input!.input.Text);
        Input.OnOK();
        Assert.Equal(LocalizerUtility.L("AlertNotEnoughRuby"), SignInWorld.Alert);
        // A refused name leaves the dialog open.
        Assert.NotNull(Input);
    }

    [Fact]
    public void ARowIsBoughtAtOnceAndTheBalanceFollows()
    {
        var shop = GameManager.Get().ShowPopup<Popup_RubyShop>()!;
        // The gold is read before the press, since the expected balance is this amount less the
        // 2,000 that the row costs.
        var gold = MyPlayer.Get()!.wallet.gold;
        shop.cells[SoulsForGold(shop)].btBuy.Press();
        _world.Host.StepUntil(() => shop.txtMyCoin.Text == LocalizerUtility.L("GotCoin_F", gold - 2000), "the gold was paid");
    }

    [Theory]
    [InlineData(true, "SendGift_Done")]
    [InlineData(false, "SendGift_Failed")]
    public void AGiftIsSentByTheStore(bool isSent, string alert)
    {
        OutsideServices.Store = _store;
        var shop = GameManager.Get().ShowPopup<Popup_RubyShop>()!;
        // Gift buttons run parallel to the offers, so the index found among the cells also picks
        // the gift button of the same row.
        shop.giftCells[SoulsForGold(shop)].Press();
        Input!.input.Text = "Mina";
        Input.OnOK();
        Assert.Equal((7705, "Mina"), _store.Gift);
        _store.Answer!(isSent);
        _world.Host.Step();
        // A gift that was sent closes the name dialog, and one that failed keeps it open.
        Assert.Equal((LocalizerUtility.L(alert), isSent), (SignInWorld.Alert, Input == null));
    }

    private sealed class Store : IStore
    {
        public (int ItemID, string Receiver) Gift { get; private set; }
        public Action<bool>? Answer { get; private set; }

        public void ShowOffers() { }

        public void SendGift(int itemID, string receiver, Action<bool> answered) => (Gift, Answer) = ((itemID, receiver), answered);
    }
}
