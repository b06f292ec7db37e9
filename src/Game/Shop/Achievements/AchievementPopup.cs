namespace Hubbub.Game.Shop;

/// <summary>A screen that shows achievements, and on which their rewards are claimed.</summary>
public abstract class AchievementPopup : UIPopup
{
    private WebTask WebTask => field ??= new WebTask(GetAchievementReward);

    public override void HandleEvent(GameEvent e)
    {
        // A season's pieces and some prizes are things in the bag.
        if (e.type is GameEventType.MY_ACHIEVEMENT_UPDATED or GameEventType.MY_PLAYER_UPDATED or GameEventType.CHANGE_DAY)
            Refresh();
    }

    public void GetAchievementReward(int id) => RequestReward(id, HandleClaimed);

    protected void Claim(ResourceAchievement row) => WebTask.Claim(row);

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
                onEnd: WebTask.Forget
            );

    protected virtual void HandleClaimed() => Refresh();

    protected override void OnApplicationPause(bool paused) => WebTask.HandlePause(paused);
}
