namespace Hubbub.Game.Shop;

/// <summary>A screen on which the rewards of achievements are claimed. Some ask for a visit to a web page first and are claimed on return.</summary>
public abstract class AchievementPopup : UIPopup
{
    /// <summary>The one whose web page the player is looking at.</summary>
    private ResourceAchievement? _lastAchievement;

    public void GetAchievementReward(int id) => RequestReward(id, HandleClaimed);

    protected void Claim(ResourceAchievement row)
    {
        if (row.webURL == "")
        {
            GetAchievementReward(row.id);
            return;
        }
        _lastAchievement = row;
        PlatformManager.OpenURL(row.webURL);
    }

    /// <param name="onSuccess">Runs after the received items were shown, if the screen is still there.</param>
    /// <param name="onRefusal">The same after the server's reason was shown.</param>
    protected void RequestReward(int id, Action onSuccess, Action? onRefusal = null) =>
        WorldClient
            .Get()
            .Ask<GetAchievementReward.Result>(
                new GetAchievementReward { achievementID = id },
                result =>
                {
                    if (result.addItems.Count > 0)
                        Popup_GotItems.Open(result.addItems);
                    if (this.IsAlive())
                        onSuccess();
                },
                withLoading: true,
                onRefusal: _ =>
                {
                    if (this.IsAlive())
                        onRefusal?.Invoke();
                },
                onEnd: () => _lastAchievement = null
            );

    protected virtual void HandleClaimed() => Refresh();

    protected override void OnApplicationFocus(bool hasFocus)
    {
        if (!hasFocus || _lastAchievement is not { } visited)
            return;
        _lastAchievement = null;
        GetAchievementReward(visited.id);
    }
}
