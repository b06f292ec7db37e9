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
        Array.FindIndex(shop.cells, static cell => cell.Get<Text>("Name")!.Text == ResourceItem.Get(ItemIDs.CHANGE_NAME)!.name);

    [Fact]
    public void ANewNameIsBoughtOnceAndThenTooDear()
    {
        var shop = GameManager.Get().ShowPopup<Popup_RubyShop>()!;
        Assert.Equal(("50", false, false), (shop.txtMyRuby.Text, shop.btFreeRuby.ActiveSelf, shop.giftCells[0].GameObject.ActiveSelf));
        Rename("Badger");
        _world.Host.StepUntil(() => Input == null, "the name was bought");
        Assert.Equal(("Badger", "0"), (MyPlayer.Get()!.@public.name, shop.txtMyRuby.Text));

        Rename("Heron");
        Assert.Equal(LocalizerUtility.L("AlertNotEnoughRuby"), SignInWorld.Alert);
        Assert.NotNull(Input);

        void Rename(string name)
        {
            shop.cells[NewName(shop)].Get<Button>("Buy")!.Press();
            Assert.Equal(MyPlayer.Get()!.@public.name, Input!.input.Text);
            Input.input.Text = name;
            Input.OnOK();
        }
    }

    [Theory]
    [InlineData(true, "SendGift_Done")]
    [InlineData(false, "SendGift_Failed")]
    public void AGiftIsSentByTheStore(bool isSent, string alert)
    {
        OutsideServices.Store = _store;
        var shop = GameManager.Get().ShowPopup<Popup_RubyShop>()!;
        shop.giftCells[NewName(shop)].Press();
        Input!.input.Text = "Mina";
        Input.OnOK();
        Assert.Equal((ItemIDs.CHANGE_NAME, "Mina"), _store.Gift);
        _store.Answer!(isSent);
        _world.Host.Step();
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
