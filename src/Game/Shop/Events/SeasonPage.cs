namespace Hubbub.Game.Shop;

/// <summary>A page of an event window with the achievements of one season.</summary>
public abstract class SeasonPage : AchievementPopup
{
    protected const int ChristmasFinalID = 6030,
        HalloweenFinalID = 5007;

    /// <summary>The achievement that <see cref="RewardItem"/> claims.</summary>
    protected abstract int FinalID { get; }

    /// <summary>Claims the final reward, and redraws also after a refusal.</summary>
    public void RewardItem() => Rewards.Request(FinalID, onRefusal: Refresh);

    /// <summary>Escape reaches the page first, and closes the window that holds it.</summary>
    public override void OnCancel()
    {
        if (Transform.Parent?.GameObject.GetComponentInParent<UIPopup>() is { } window)
            window.OnCancel();
        else
            base.OnCancel();
    }
}
