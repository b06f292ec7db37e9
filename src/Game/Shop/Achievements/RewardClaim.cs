namespace Hubbub.Game.Shop;

/// <summary>
/// Claims the rewards of achievements for a screen. Some achievements ask for a visit to a web page first; their reward is claimed when the
/// player is back.
/// </summary>
/// <param name="onSuccess">Runs after the received items were shown, if the screen is still there.</param>
internal sealed class RewardClaim(Component screen, Action onSuccess)
{
    /// <summary>The one whose web page the player is looking at.</summary>
    private ResourceAchievement? _lastAchievement;

    public void Claim(ResourceAchievement row)
    {
        if (row.webURL == "")
        {
            Request(row.id);
            return;
        }
        _lastAchievement = row;
        PlatformManager.OpenURL(row.webURL);
    }

    public void HandlePause(bool paused)
    {
        if (!paused && _lastAchievement is { } visited)
        {
            _lastAchievement = null;
            Request(visited.id);
        }
    }

    /// <param name="onRefusal">Runs after the server's reason was shown, if the screen is still there.</param>
    public void Request(int id, Action? onRefusal = null) =>
        WorldClient
            .Get()
            .Ask<GetAchievementReward.Result>(
                new GetAchievementReward { achievementID = id },
                result =>
                {
                    if (result.addItems.Count > 0)
                        Popup_GotItems.Open(result.addItems);
                    if (screen.IsAlive())
                        onSuccess();
                },
                withLoading: true,
                onRefusal: _ =>
                {
                    if (screen.IsAlive())
                        onRefusal?.Invoke();
                },
                onEnd: () => _lastAchievement = null
            );
}
