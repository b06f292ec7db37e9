using Hubbub.Engine.Objects;
using Hubbub.Engine.Services;
using Hubbub.Game.Tests.Core;
using Hubbub.Game.Tests.Data;
using Hubbub.Game.Tests.Network;
using network;

namespace Hubbub.Game.Tests.Session;

public sealed class ServiceTests : IDisposable
{
    private readonly DataWorld _data = new();
    private readonly Front _front = new();
    private readonly List<string> _heard = [];
    private readonly Peer _server = new();

    public ServiceTests()
    {
        GameFront.Current = _front;
        _front.AddListener(new Listener(e => _heard.Add($"{e.type}")));
        _data
            .Strings("""<String Key="MetaMaskMarketURL_Android">https://example.org/wallet</String>""")
            .Table(
                "GameData",
                """
                <StringArray Key="Advertisement_Id_AOS"><Value>first</Value><Value>second</Value></StringArray>
                <IntArray Key="Advertisement_Reward_Id"><Value>70</Value></IntArray>
                """
            )
            .Load();
    }

    public void Dispose() => _data.Dispose();

    [Fact]
    public void WithoutServicesEveryoneGetsAnAnswerAtOnce()
    {
        PlatformManager.Get().ConnectWalletAddress();
        AdvertisementManager.Get().Init();
        AdvertisementManager.Get().ClickRewardAd(AdUnit.Character_Normal, null, earned => _heard.Add($"{earned}"), isRewardItem: true);
        Assert.Equal(["ETH_ADDRESS_CONNECT_FAILED", "False"], _heard);
        Assert.Single(_front.Alerts); // where the video is
        Assert.False(_front.IsLoading);
    }

    [Fact]
    public void AWalletAnswersWithItsAddressOrARefusalOrIsMissing()
    {
        var wallet = new Wallet();
        var browsed = ((HeadlessDesktop)_data.Host.Host.Desktop).Browsed;
        OutsideServices.Wallet = wallet;
        foreach (var address in new[] { "0xAB", null })
        {
            PlatformManager.Get().ConnectWalletAddress();
            wallet.Opened!();
            _data.Host.StepSeconds(6); // the player takes his time
            Assert.True(_front.IsLoading);
            wallet.Answer!(address);
            Assert.Equal((false, "0xAB"), (_front.IsLoading, PlatformManager.Get().ethAddress));
        }
        Assert.Empty(browsed);

        PlatformManager.Get().ConnectWalletAddress(); // nothing opens
        _data.Host.StepSeconds(6);
        Assert.Equal((false, true, 1), (_front.IsLoading, wallet.IsGivenUp, browsed.Count));
        Assert.Equal(["ETH_ADDRESS_CONNECTED", "ETH_ADDRESS_CONNECT_FAILED", "ETH_ADDRESS_CONNECT_FAILED"], _heard);
    }

    [Theory]
    [InlineData(0, true, "")]
    [InlineData(-28, false, "Sold out")]
    [InlineData(-96, false, "")] // the same claim twice: the first one was answered
    public void AWatchedVideoIsExchangedForItsReward(int status, bool isGranted, string alert)
    {
        Connect();
        OutsideServices.RewardedAds = new Videos();
        BuyCashItem.Result? shown = null;
        AdvertisementManager
            .Get()
            .ClickRewardAd(AdUnit.Character_Normal, reward => shown = reward, done => _heard.Add($"{done}"), isRewardItem: true);
        _data.Host.StepUntil(() => _server.Received.Count > 0, "the claim arrived");
        var claim = _server.Received[0].Get<BuyCashItem>()!;
        Assert.Equal((70, 0), (claim.itemID, claim.adUnitID));

        _server.Send(new BuyCashItem.Result { status = status, message = status < 0 ? "Sold out" : "" }, _server.Received[0].id);
        _data.Host.StepUntil(() => _heard.Count > 0, "the answer came");
        Assert.Equal((isGranted, isGranted.ToString()), (shown != null, _heard[0]));
        Assert.Equal(alert, string.Concat(_front.Alerts));

        AdvertisementManager.Get().ClickRewardAd(AdUnit.Equipment_Normal, null, done => _heard.Add($"{done}"), isRewardItem: true);
        Assert.Equal("False", _heard[1]); // no reward is set for it
    }

    [Fact]
    public void TheServerLearnsTheAddressForPushMessages()
    {
        var push = new Push();
        OutsideServices.PushMessages = push;
        PlatformManager.Get();
        _data.Host.Step();
        var service = new Thread(() => push.Received!("early"));
        service.Start();
        service.Join();
        Connect();
        PlatformManager.Get().SendPushToken(); // the sign-in does it
        _data.Host.StepUntil(() => _server.Received.Count == 1, "the address arrived");
        Assert.Equal("early", _server.Received[0].Get<UpdatePushToken>()!.pushToken);
    }

    private void Connect()
    {
        var network = new VirtualNetwork();
        _data.Host.Stepping += network.Step;
        network.Listen(1, () => _server);
        Client.Connector = network;
        new GameObject("scene").AddComponent<Pump>();
        WorldClient.Get().Connect("server", 1);
        _data.Host.StepUntil(() => WorldClient.Get().connected, "the client connected");
    }

    private sealed class Wallet : IWallet
    {
        public Action? Opened { get; private set; }
        public Action<string?>? Answer { get; private set; }
        public bool IsGivenUp { get; private set; }

        public void Connect(Action opened, Action<string?> answered) => (Opened, Answer) = (opened, answered);

        public void Disconnect() => IsGivenUp = true;
    }

    /// <summary>Every video is watched to its end at once.</summary>
    internal sealed class Videos : IRewardedAds
    {
        public void Load(IReadOnlyList<string> units) { }

        public bool IsReady(string unit) => true;

        public void Show(string unit, Action<bool> ended) => ended(true);
    }

    private sealed class Push : IPushMessages
    {
        public Action<string>? Received { get; private set; }

        public void Start(Action<string> tokenReceived) => Received = tokenReceived;
    }
}
