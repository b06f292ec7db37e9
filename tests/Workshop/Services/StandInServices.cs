namespace Hubbub.Workshop;

/// <summary>Says at once who the player is; without an id the player has changed plans.</summary>
public sealed class Accounts(string? id = null) : IAccounts
{
    public string? Id { get; set; } = id;

    /// <summary>The service never answers.</summary>
    public bool IsSilent { get; set; }

    public string UserID => "";

    public void Activate() { }

    public void SignIn(Action<AccountAnswer> answered)
    {
        if (!IsSilent)
            answered(new AccountAnswer(Id ?? ""));
    }

    public void SignOut() { }
}

/// <summary>A wallet app that agrees at once, or refuses where it has no address.</summary>
public sealed class Wallet : IWallet
{
    public string? Address { get; set; }

    /// <summary>The wallet leaves the answer to <see cref="Notice"/>.</summary>
    public bool IsSlow { get; init; }

    public Action<WalletNotice> Notice { get; private set; } = null!;
    public bool IsGivenUp { get; private set; }
    public string SelectedAddress => Address ?? "";

    public void Initialize(Action<WalletNotice> noticed) => Notice = noticed;

    public void Connect()
    {
        Notice(WalletNotice.WaitingForApp);
        if (!IsSlow)
            Answer();
    }

    public void Answer() => Notice(Address == null ? WalletNotice.Unauthorized : WalletNotice.Authorized);

    public void Disconnect() => IsGivenUp = true;
}

/// <summary>Every video is watched to its end at once.</summary>
public sealed class Videos : IRewardedAds
{
    public List<string> Loaded { get; } = [];

    /// <summary>Makes them the client's service. The tables must be there.</summary>
    public static Videos Offer()
    {
        var videos = new Videos();
        OutsideServices.RewardedAds = videos;
        AdvertisementManager.Get().Init();
        return videos;
    }

    public void Initialize(Action finished) => finished();

    public void Load(string unitID, Action<RewardedAd?, string> finished)
    {
        Loaded.Add(unitID);
        finished(new Video(), "");
    }

    private sealed class Video : RewardedAd
    {
        public event Action? Closed;

        public event Action<string> FailedToOpen
        {
            add { }
            remove { }
        }

        public string Response => "";
        public bool CanShow { get; private set; } = true;

        public void Show(Action rewarded)
        {
            CanShow = false;
            rewarded();
            Closed?.Invoke();
        }

        public void Destroy() { }
    }
}

/// <summary>Analytics, attribution and push messages in one. It writes down what it is told.</summary>
public sealed class AppServices : IAppServices, IAnalytics, IAttribution
{
    public event EventHandler<string>? TokenReceived;

    public event EventHandler<string> MessageReceived
    {
        add { }
        remove { }
    }

    public List<string> Lines { get; } = [];
    public IAnalytics Analytics => this;
    public string InstallID => "install-1";

    public void BringToken(string token) => TokenReceived!(this, token);

    public void CheckDependencies(Action<string?> finished) => finished(null);

    public void ReportUncaughtExceptionsAsFatal() { }

    public void Report(string name, string parameter, long value) => Lines.Add($"{name} {parameter} {value}");

    public void Report(string name, string parameter, string? value) => Lines.Add($"{name} {parameter} {value}");

    public void SetUser(string id) => Lines.Add(id);
}
