namespace Hubbub.Game.Session;

// The player's premium tier, which follows from the red souls spent.
public sealed partial class MyPlayer
{
    private GetPremiumServiceInfo.Result _premium = new();

    public int premiumLevel => _premium.premiumLevel;

    /// <summary>The player is among the so many percent who use the most.</summary>
    public float premiumRate => PercentOf(_premium.premiumRate, _premium.premiumLevel);

    /// <summary>What the player has used.</summary>
    public long premiumScore => _premium.premiumScore;

    /// <summary>What the player got back today.</summary>
    public long todayBonusReward => _premium.todayBonusReward;

    public float premiumRewardRate => 1;

    /// <param name="rate">In hundredths of a percent. Without a tier, 0 is not the very top: the server does not know it.</param>
    public static float PercentOf(int rate, int tier) => (rate, tier) == (0, 0) ? 100 : rate / 100f;

    /// <summary>The values are always at hand: nothing is sent and nothing waited for.</summary>
    public void RequestPremiumServiceInfo(Action? onSuccess = null, bool withLoading = false) => onSuccess?.Invoke();

    /// <summary>
    /// Asks the server, at each sign-in and when red souls come or go. It need not answer; then everything stays as it was.
    /// </summary>
    public void UpdatePremiumTier() =>
        WorldClient
            .Get()
            .Ask<GetPremiumServiceInfo.Result>(
                new GetPremiumServiceInfo(),
                info =>
                {
                    _premium = info;
                    GameManager.Get().DispatchEvent(GameEventType.MY_PREMIUM_INFO_UPDATED);
                },
                judge: Judge.Quiet
            );
}
