namespace Hubbub.Game.Session;

/// <summary>
/// Services of others, which a build for a store may bring along. A desktop has none of them: each is null, and what needs it answers
/// that it is not available.
/// </summary>
public static class OutsideServices
{
    private static readonly HostLocal<IAccounts?> CurrentAccounts = new();
    private static readonly HostLocal<IAnalytics?> CurrentAnalytics = new();
    private static readonly HostLocal<IAttribution?> CurrentAttribution = new();
    private static readonly HostLocal<IPushMessages?> CurrentPushMessages = new();
    private static readonly HostLocal<IRewardedAds?> CurrentRewardedAds = new();
    private static readonly HostLocal<IStore?> CurrentStore = new();
    private static readonly HostLocal<IWallet?> CurrentWallet = new();

    /// <summary>Accounts elsewhere that players can sign in with.</summary>
    public static IAccounts? Accounts
    {
        get => CurrentAccounts.Value;
        set => CurrentAccounts.Value = value;
    }

    /// <summary>Counts how the game is used. A build for development leaves it out, so that it counts only players.</summary>
    public static IAnalytics? Analytics
    {
        get => CurrentAnalytics.Value;
        set => CurrentAnalytics.Value = value;
    }

    /// <summary>Receives push messages and reports crashes.</summary>
    public static IPushMessages? PushMessages
    {
        get => CurrentPushMessages.Value;
        set => CurrentPushMessages.Value = value;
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
}

/// <summary>
/// Proves who the player is. The game's servers believe the id that they are sent, so it only ever comes from here, never from a text that
/// somebody typed.
/// </summary>
public interface IAccounts
{
    /// <summary>The kind that these accounts are for the servers.</summary>
    LoginType Kind { get; }

    /// <param name="answered">Gets the player's id there; none when he changed his mind, or when something went wrong, which the text says.</param>
    void SignIn(Action<string?, string> answered);

    void SignOut();
}

public interface IAnalytics
{
    void Report(string name, string parameter, long value);
    void Report(string name, string parameter, string value);
    void SetUser(string id);
}

public interface IAttribution
{
    void Report(string name, string key, string? value);
    void SetUser(string id);
}

public interface IPushMessages
{
    /// <param name="tokenReceived">Gets the address of this device at the start and whenever it changes, on any thread.</param>
    void Start(Action<string> tokenReceived);
}

public interface IRewardedAds
{
    /// <summary>Begins to load a video for each unit, and later the next one when it was shown.</summary>
    void Load(IReadOnlyList<string> units);

    bool IsReady(string unit);

    /// <param name="ended">Hears whether the player earned the reward.</param>
    void Show(string unit, Action<bool> ended);
}

public interface IStore
{
    /// <summary>What the player can do there for free souls.</summary>
    void ShowOffers();

    /// <param name="answered">Always hears whether the gift was paid and sent.</param>
    void SendGift(int itemID, string receiver, Action<bool> answered);
}

public interface IWallet
{
    /// <param name="opened">Hears that the wallet app is there; from then on everything waits for the player.</param>
    /// <param name="answered">Gets the address; none when the player refused.</param>
    void Connect(Action opened, Action<string?> answered);

    /// <summary>Gives up waiting; no answer comes any more.</summary>
    void Disconnect();
}
