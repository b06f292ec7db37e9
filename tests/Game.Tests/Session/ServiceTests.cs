/*
 * Checks what the game does when outside services are present, refuse or are missing. A listener
 * on the front writes event types into a shared list, where ad results land too, so one comparison
 * covers both content and order. The constructor has to set the front before a test asks a manager
 * for anything, and it loads the market link that the missing wallet needs.
 */
using Hubbub.Engine.Services;
using Hubbub.Game.Tests.Core;
using Hubbub.Game.Tests.Data;
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Session;

public sealed class ServiceTests : IDisposable
{
    private readonly DataWorld _data = new();
    private readonly Front _front = new();
    private readonly List<string> _heard = [];

    public ServiceTests()
    {
        GameFront.Current = _front;
        _front.AddListener(new Listener(e => _heard.Add($"{e.type}")));
        _data.Strings("""<String Key="MetaMaskMarketURL_Android">https://example.org/wallet</String>""").Load();
    }

    public void Dispose() => _data.Dispose();

    [Fact]
    public void WithoutServicesEveryoneGetsAnAnswerAtOnce()
    {
        PlatformManager.Get().ConnectWalletAddress();
        AdvertisementManager.Get().Init();
        AdvertisementManager.Get().ShowRewardedAd(AdUnit.Character_Normal, earned => _heard.Add($"{earned}"));
        Assert.Equal(["ETH_ADDRESS_CONNECT_FAILED", "False"], _heard);
        Assert.False(_front.IsLoading);
    }

    [Fact]
    public void AWalletAnswersWithItsAddressOrARefusalOrIsMissing()
    {
        var wallet = new Wallet { IsSlow = true };
        var browsed = ((HeadlessDesktop)_data.Host.Host.Desktop).Browsed;
        OutsideServices.Wallet = wallet;
        // The refusal in the second round leaves the address of the first in place, so both rounds
        // end with 0xAB and differ only in the event.
        foreach (var address in new[] { "0xAB", null })
        {
            PlatformManager.Get().ConnectWalletAddress();
            wallet.Notice(WalletNotice.AppConnected);
            _data.Host.StepSeconds(6); // the player is in no hurry
            Assert.True(_front.IsLoading);
            wallet.Address = address;
            wallet.Answer();
            Assert.Equal((false, "0xAB"), (_front.IsLoading, PlatformManager.Get().GetEthAddress()));
        }
        Assert.Empty(browsed);

        PlatformManager.Get().ConnectWalletAddress(); // nothing opens
        // Without an AppConnected notice the same six seconds end in giving up, and one page is
        // opened.
        _data.Host.StepSeconds(6);
        Assert.Equal((false, true, 1), (_front.IsLoading, wallet.IsGivenUp, browsed.Count));
        Assert.Equal(["ETH_ADDRESS_CONNECTED", "ETH_ADDRESS_CONNECT_FAILED", "ETH_ADDRESS_CONNECT_FAILED"], _heard);
    }
}
