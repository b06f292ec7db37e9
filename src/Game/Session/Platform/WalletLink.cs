namespace Hubbub.Game.Session;

/// <summary>Turns what the player's wallet app says into events. If none opens, the player has none, and sees where to get it.</summary>
public sealed class WalletLink : ServiceComponent<WalletLink>
{
    private const float SecondsForAppToOpen = 5;

    private Routine? _check;

    public bool isInit { get; private set; }

    /// <summary>One of two events brings the answer, at once when there is no such service.</summary>
    public void Connect()
    {
        if (OutsideServices.Wallet is not { } wallet)
        {
            Fail();
            return;
        }
        Initialize();
        wallet.Connect();
    }

    protected override void OnStart() => Initialize();

    private static void Fail()
    {
        GameFront.Current?.HideLoading();
        GameFront.Current?.DispatchEvent(GameEventType.ETH_ADDRESS_CONNECT_FAILED);
    }

    private static IEnumerator<Wait?> CheckConnection(IWallet wallet)
    {
        yield return Wait.RealSeconds(SecondsForAppToOpen);
        wallet.Disconnect();
        PlatformManager.OpenURL(LocalizerUtility.L("MetaMaskMarketURL_Android"));
        Fail();
    }

    private void Initialize()
    {
        if (isInit || OutsideServices.Wallet is not { } wallet)
            return;
        wallet.Initialize(notice => HandleNotice(wallet, notice));
        isInit = true;
    }

    private void HandleNotice(IWallet wallet, WalletNotice notice)
    {
        Debug.Log($"Wallet: {notice}");
        _check?.Stop();
        _check = null;
        switch (notice)
        {
            case WalletNotice.WaitingForApp:
                _check = Run(CheckConnection(wallet));
                break;
            case WalletNotice.Authorized:
                GameFront.Current?.HideLoading();
                PlatformManager.Get().SetEthAddress(wallet.SelectedAddress);
                break;
            case WalletNotice.Unauthorized:
                Fail();
                break;
        }
    }
}
