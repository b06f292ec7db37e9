namespace Hubbub.Game.Shop;

/// <summary>A screen that shows achievements, and on which their rewards are claimed.</summary>
public abstract class AchievementPopup : UIPopup
{
    private protected RewardClaim Rewards => field ??= new RewardClaim(this, HandleClaimed);

    public override void HandleEvent(GameEvent e)
    {
        // A season's pieces and some prizes are things in the bag.
        if (e.type is GameEventType.MY_ACHIEVEMENT_UPDATED or GameEventType.MY_PLAYER_UPDATED or GameEventType.CHANGE_DAY)
            Refresh();
    }

    public void GetAchievementReward(int id) => Rewards.Request(id);

    protected void Claim(ResourceAchievement row) => Rewards.Claim(row);

    protected virtual void HandleClaimed() => Refresh();

    protected override void OnApplicationPause(bool paused) => Rewards.HandlePause(paused);
}
