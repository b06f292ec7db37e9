/*
 * Plays the exchange through its windows, on a client that has signed up and stands in the lobby.
 * The constructor puts a wallet in place whose address each test chooses, then waits for the
 * square. Some tests go the whole way over the server; others spawn the entry window and hand it
 * pools, fee and limits directly, so that the results can be worked out by hand.
 */
using Hubbub.Engine.Input;
using Hubbub.Game.Tests.Session;
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Shop;

/// <summary>The exchange of souls, from the lobby's button to the new balances.</summary>
public sealed class SoulExchangeTests : IDisposable
{
    private const string Address = "0x52908400098527886E0F7030069857D2E4169EE7";

    private readonly SignInWorld _world = new(withLobby: true);
    private readonly Wallet _wallet = new();

    public SoulExchangeTests()
    {
        _world.SignUp("Otter");
        // The wallet is replaced before the lobby loads, and each test can still set its address
        // afterwards.
        OutsideServices.Wallet = _wallet;
        _world.Tap();
        _world.Host.StepUntil(() => _world.Host.Host.Scenes.IsLoaded("Square"), "the square was there");
        _world.Host.StepSeconds(1); // the curtain goes
    }

    public void Dispose() => _world.Dispose();

    /// <summary>The lobby hides the button while the exchange is switched off.</summary>
    private void OpenWindow() => _world.Host.Host.Objects.FindFirst<Lobby_RightMenu>()!.OnClickToExchange();

    /// <summary>
    /// Looked up anew at each use, and null while the window is closed, so it can be polled while
    /// frames go by.
    /// </summary>
    private static Popup_SoulExchange? Window => GameManager.Get().GetPopup<Popup_SoulExchange>();

    [Fact]
    public void AWalletIsLinkedAndSoulsBecomeSuper()
    {
        _wallet.Address = Address;
        OpenWindow();
        _world.Click("Connect");
        // The window shortens the address to its first six and last six characters.
        _world.Host.StepUntil(() => Window?.txtExchangeID.Text == "0x5290...169EE7", "the wallet was linked");
        _world.Host.StepUntil(() => Window!.txtRedSoulExchangeRatio.Text == "1 super soul is worth 100 red souls", "the terms were there");

        Window!.OnClickToExchange(Popup_SoulExchange_Input.TypeRedSoulToSuperSoul);
        foreach (var key in new[] { "4", "0" })
            _world.Click(key);
        var amount = GameManager.Get().GetPopup<Popup_SoulExchange_Input>()!;
        // 40 * 1000 / 100040 is 0.39984006, and less 5% that is 0.37984806.
        Assert.Equal(("40", "0.37984806"), (amount.txtExchangeAmount.Text, amount.txtResultWealthQuantity.Text));
        amount.OnClickToExchange();
        GameManager.Get().GetPopup<Popup_SoulExchange_Confirm>()!.OnClickToOK();
        _world.Host.StepUntil(() => SignInWorld.Alert == "Your red souls were exchanged for super souls.", "the souls were exchanged");
        _world.Host.StepUntil(() => Window!.txtMySuperSoul.Text == "0.37984806", "the window showed them");
    }

    [Fact]
    public void AnAddressThatTheServerRefusesIsAskedForAgain()
    {
        _wallet.Address = "under the bridge";
        OpenWindow();
        _world.Click("Connect");
        _world.Host.StepUntil(() => SignInWorld.Alert == "This is not a valid wallet address.", "the address was refused");
        // The refusal closes the window and leaves no address behind.
        Assert.Equal((null, ""), (Window, MyPlayer.Get()!.@private.walletAddress));
        // The alert has to go before the window can be opened again.
        _world.Click("OK");
        OpenWindow();
        _world.Host.Press(Key.Escape);
        Assert.Null(Window);
    }

    [Fact]
    public void WithoutAWalletADirectionStillOpensTheEntry()
    {
        OpenWindow();
        // Without a wallet the question whether to connect lies on top. Hiding it leaves the
        // window below open.
        GameManager.Get().GetPopup<Popup_ExchangeConnect>()!.Hide();
        Window!.OnClickToExchange(Popup_SoulExchange_Input.TypeSuperSoulToRedSoul);
        Assert.NotNull(GameManager.Get().GetPopup<Popup_SoulExchange_Input>());
    }

    [Fact]
    public void TermsTooLargeToWorkOutAllowNothing()
    {
        var amount = GameManager.Get().SpawnPopup_Normal<Popup_SoulExchange_Input>();
        // 90 is neither too few nor more than the 5,000 there are, so it is the terms that keep
        // the button away.
        amount.Initialize(Popup_SoulExchange_Input.TypeRedSoulToSuperSoul, long.MaxValue, 0.00000001m, 0.05m, long.MaxValue, 5000);
        _world.Host.Press(Key.Digit9);
        _world.Host.Press(Key.Digit0);
        Assert.Equal(("90", false), (amount.txtExchangeAmount.Text, amount.buttonExchange.ActiveSelf));
    }

    [Fact]
    public void KeysMakeAnAmountThatIsAllowedOrNot()
    {
        const int red = Popup_SoulExchange_Input.TypeRedSoulToSuperSoul,
            super = Popup_SoulExchange_Input.TypeSuperSoulToRedSoul;
        // The ceiling for the rows that give super souls: 100% of it is 2.5.
        MyPlayer.Get()!.wallet.superSoul = 2.5m;
        var amount = GameManager.Get().SpawnPopup_Normal<Popup_SoulExchange_Input>();
        // Giving red yields x * 10 / (1000 + x), less 5%: 100 makes 0.86363636. Giving super
        // yields x * 1000 / (10 + x) without a fee, cut to whole souls: 1.2 makes 107.14, shown as
        // 107. At least 40 red or 1 super must be given. A second point is ignored, decimals end
        // after eight places, and a number stops at twelve digits.
        foreach (
            var (type, keys, shown, result, isAllowed) in new[]
            {
                (red, "5<", "0", "0", false),
                (red, "10.0", "100", "0.86363636", true), // red souls are whole
                (red, "39", "39", "0.35659288", false), // too few
                (red, "4001", "4,001", "7.60037992", true),
                (red, "4002", "4,002", "7.6007597", false), // more than there are
                (red, "25%", "1,000.25", "4.75059368", true),
                (super, "1", "1", "90", true),
                (super, "0.99", "0.99", "90", false),
                (super, "1.2.3<", "1.2", "107", true),
                (super, "1.123456789", "1.12345678", "100", true),
                (super, "100%", "2.5", "200", true),
                (super, "9999999999999999999999999999999", "999,999,999,999", "999", false),
            }
        )
        {
            // The same window serves each row, so Initialize must also clear what was typed
            // before.
            amount.Initialize(
                type,
                redSoulPool: 1000,
                superSoulPool: 10,
                exchangeFee: 0.05m,
                remainAmount: 1_000_000,
                redSoulOnlyFree: 4_001
            );
            if (keys.EndsWith('%'))
                amount.OnClickToNum(keys);
            else
                foreach (var key in keys)
                    if (key == '.')
                        amount.OnClickToPoint();
                    else if (key == '<')
                        amount.OnClickToBack();
                    else
                        amount.OnClickToNum($"{key}");
            // The keys stand on both sides so that a failure names its row.
            Assert.Equal(
                (keys, shown, result, isAllowed),
                (keys, amount.txtExchangeAmount.Text, amount.txtResultWealthQuantity.Text, amount.buttonExchange.ActiveSelf)
            );
        }
    }

    [Fact]
    public void AHeldDeleteKeyGoesOnAfterHalfASecond()
    {
        var amount = GameManager.Get().SpawnPopup_Normal<Popup_SoulExchange_Input>();
        amount.Initialize(Popup_SoulExchange_Input.TypeRedSoulToSuperSoul, 1000, 10, 0.05m, 1_000_000, 4_001);
        foreach (var key in "123456789")
            amount.OnClickToNum($"{key}");
        // The button's place is read after this, as it moves along with the panel.
        _world.Host.StepSeconds(0.5f); // the panel comes in
        var box = amount.buttonBack.GameObject.Rectangle!;
        var at = box.ToScreen(box.Rect.Center);
        _world.Host.Host.Input.Post(InputEvent.MouseDown(at));
        _world.Host.StepSeconds(0.4f);
        Assert.Equal("123,456,789", amount.txtExchangeAmount.Text);
        // After 0.75 seconds in all, three digits have gone: the repeats begin at half a second
        // and follow each other quickly.
        _world.Host.StepSeconds(0.35f);
        Assert.Equal("123,456", amount.txtExchangeAmount.Text);
        _world.Host.Host.Input.Post(InputEvent.MouseUp(at));
        _world.Host.StepSeconds(1);
        Assert.Equal("12,345", amount.txtExchangeAmount.Text); // the release is a click
    }
}
