namespace Hubbub.Game.Session;

// How the player stands among those who use red souls.
public sealed partial class MyPlayer
{
    private GetPremiumServiceInfo.Result _premium = new() { premiumRate = 10_000 };

    public int premiumLevel => _premium.premiumLevel;

    /// <summary>He is among the so many percent of the players who use the most.</summary>
    public float premiumRate => _premium.premiumRate / 100f;

    /// <summary>What he has used.</summary>
    public long premiumScore => _premium.premiumScore;

    /// <summary>What he got back today.</summary>
    public long todayBonusReward => _premium.todayBonusReward;

    public float premiumRewardRate => 1;

    /// <summary>Asks the server. Without an answer everything stays as it was.</summary>
    public void RequestPremiumServiceInfo(Action? onSuccess = null, bool withLoading = false) =>
        WorldClient
            .Get()
            .SendPacket(
                new GetPremiumServiceInfo(),
                reply =>
                {
                    if (reply?.Get<GetPremiumServiceInfo.Result>() is not { } info || !StatusCode.IsSuccess(info.status))
                        return;
                    _premium = info;
                    GameManager.Get().DispatchEvent(GameEventType.MY_PREMIUM_INFO_UPDATED);
                    onSuccess?.Invoke();
                },
                withLoading: withLoading
            );
}
