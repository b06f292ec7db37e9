namespace Hubbub.Game.Session;

// The address of the player's wallet. It is public: it says who somebody claims to be, and proves nothing.
public sealed partial class PlatformManager
{
    private string _ethAddress = "";

    /// <summary>The connected address, empty before; it is not kept for the next time.</summary>
    public string GetEthAddress() => _ethAddress;

    /// <summary>Asks the player's wallet app. One of two events brings the answer.</summary>
    public void ConnectWalletAddress()
    {
        GameFront.Current?.ShowLoading();
        WalletLink.Instance.Connect();
    }

    public void SetEthAddress(string ethAddress)
    {
        _ethAddress = ethAddress;
        if (MyPlayer.Get()?.tplayer.@private is { } account)
            account.walletAddress = ethAddress;
        GameFront.Current?.DispatchEvent(GameEventType.ETH_ADDRESS_CONNECTED);
    }
}
