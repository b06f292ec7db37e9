using Hubbub.Engine.Services;

namespace Hubbub.Game.Session;

/// <summary>Waits for the player's wallet app. If none opens, the player has none, and sees where to get it.</summary>
public sealed class WalletLink : Component
{
    private const float PatienceSeconds = 5;

    private Routine? _check;

    public void Connect()
    {
        if (OutsideServices.Wallet is not { } wallet)
        {
            GameFront.Current?.DispatchEvent(GameEventType.ETH_ADDRESS_CONNECT_FAILED);
            return;
        }
        GameFront.Current?.ShowLoading();
        StopCheck();
        _check = Run(CheckConnection(wallet));
        wallet.Connect(StopCheck, End);
    }

    private IEnumerator<Wait?> CheckConnection(IWallet wallet)
    {
        yield return Wait.RealSeconds(PatienceSeconds);
        wallet.Disconnect();
        Device.Browse(LocalizerUtility.L("MetaMaskMarketURL_Android"));
        End(null);
    }

    private void End(string? address)
    {
        StopCheck();
        GameFront.Current?.HideLoading();
        if (address != null)
            PlatformManager.Get().SetEthAddress(address);
        else
            GameFront.Current?.DispatchEvent(GameEventType.ETH_ADDRESS_CONNECT_FAILED);
    }

    private void StopCheck() => _check?.Stop();
}
