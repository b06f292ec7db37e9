namespace Hubbub.Game.Session;

/// <summary>
/// Services of others, which a build for a store may bring along. A desktop has none of them: each is null, and what needs it answers
/// that it is not available.
/// </summary>
public static class OutsideServices
{
    private static readonly HostLocal<Dictionary<LoginType, IAccounts>> CurrentAccounts = new(() => []);
    private static readonly HostLocal<IAttribution?> CurrentAttribution = new();
    private static readonly HostLocal<IAppServices?> CurrentAppServices = new();
    private static readonly HostLocal<IRewardedAds?> CurrentRewardedAds = new();
    private static readonly HostLocal<IStore?> CurrentStore = new();
    private static readonly HostLocal<IWallet?> CurrentWallet = new();

    /// <summary>Accounts elsewhere that players can sign in with, by their kind.</summary>
    public static Dictionary<LoginType, IAccounts> Accounts => CurrentAccounts.Value;

    /// <summary>Analytics, crash reports and push messages.</summary>
    public static IAppServices? AppServices
    {
        get => CurrentAppServices.Value;
        set => CurrentAppServices.Value = value;
    }

    /// <summary>Videos that players watch for a reward.</summary>
    public static IRewardedAds? RewardedAds
    {
        get => CurrentRewardedAds.Value;
        set => CurrentRewardedAds.Value = value;
    }

    /// <summary>The store that the game came from.</summary>
    public static IStore? Store
    {
        get => CurrentStore.Value;
        set => CurrentStore.Value = value;
    }

    /// <summary>The player's wallet app.</summary>
    public static IWallet? Wallet
    {
        get => CurrentWallet.Value;
        set => CurrentWallet.Value = value;
    }

    /// <summary>Learns what became of the players that an advertisement brought.</summary>
    public static IAttribution? Attribution
    {
        get => CurrentAttribution.Value;
        set => CurrentAttribution.Value = value;
    }

    /// <summary>Whether the service behind that kind of sign-in is there.</summary>
    public static bool CanSignInWith(LoginType kind) => kind == LoginType.ETH_ADDRESS ? Wallet != null : Accounts.ContainsKey(kind);
}

/// <summary>
/// Proves who the player is. The game's servers believe the id that they are sent, so it only ever comes from here, never from a text that
/// somebody typed.
/// </summary>
public interface IAccounts
{
    /// <summary>Who is signed in there already; empty for nobody.</summary>
    string UserID { get; }

    /// <summary>The start-up scene has begun: the service gets ready, or notes that the game is active.</summary>
    void Activate();

    void SignIn(Action<AccountAnswer> answered);

    void SignOut();
}

/// <param name="UserID">Empty when the player chose nothing, or after an error.</param>
public sealed record AccountAnswer(string UserID, string Error = "", string Email = "");

/// <summary>Its notices may come on any thread.</summary>
public interface IAppServices
{
    /// <summary>Brings the address for push messages to this device, at the start and whenever it changes.</summary>
    event EventHandler<string> TokenReceived;

    /// <summary>Brings the sender of a push message.</summary>
    event EventHandler<string> MessageReceived;

    /// <summary>Usable once the dependencies are there.</summary>
    IAnalytics Analytics { get; }

    /// <param name="finished">Gets what is wrong; none when all is there.</param>
    void CheckDependencies(Action<string?> finished);

    void ReportUncaughtExceptionsAsFatal();
}

public interface IAnalytics
{
    void Report(string name, string parameter, long value);
    void Report(string name, string parameter, string value);
    void SetUser(string id);
}

public interface IAttribution
{
    /// <summary>What the service calls this installation.</summary>
    string InstallID { get; }

    void Report(string name, string key, string? value);
    void SetUser(string id);
}

public interface IRewardedAds
{
    void Initialize(Action finished);

    /// <param name="finished">Gets the advert, or none and the reason.</param>
    void Load(string unitID, Action<RewardedAd?, string> finished);
}

/// <summary>A loaded video. It can be shown once.</summary>
public interface RewardedAd
{
    event Action Closed;
    event Action<string> FailedToOpen;

    /// <summary>What the service said when it delivered it.</summary>
    string Response { get; }

    bool CanShow { get; }

    void Show(Action rewarded);
    void Destroy();
}

public interface IStore
{
    /// <summary>What the player can do there for free souls.</summary>
    void ShowOffers();

    /// <param name="answered">Always hears whether the gift was paid and sent.</param>
    void SendGift(int itemID, string receiver, Action<bool> answered);
}

public enum WalletNotice
{
    WaitingForApp,
    AppConnected,
    Authorized,
    Unauthorized,
}

public interface IWallet
{
    /// <summary>There once the player has agreed.</summary>
    string SelectedAddress { get; }

    void Initialize(Action<WalletNotice> noticed);

    /// <summary>Hands over to the wallet app, where the player agrees or not.</summary>
    void Connect();

    /// <summary>Gives up waiting; no answer comes any more.</summary>
    void Disconnect();
}
