namespace Hubbub.Game.Session;

// The address of the player's wallet. It is public: it says who somebody claims to be, and proves nothing.
public sealed partial class PlatformManager
{
    /// <summary>The connected address, empty before; it is not kept for the next time.</summary>
    public string ethAddress { get; private set; } = "";

    /// <summary>Asks the player's wallet app. One of two events brings the answer, at once when there is no such service.</summary>
    public void ConnectWalletAddress() => (GetComponent<WalletLink>() ?? GameObject.AddComponent<WalletLink>()).Connect();

    public void SetEthAddress(string address)
    {
        ethAddress = address;
        if (MyPlayer.Get()?.tplayer.@private is { } account)
            account.walletAddress = address;
        GameFront.Current?.DispatchEvent(GameEventType.ETH_ADDRESS_CONNECTED);
    }
}
