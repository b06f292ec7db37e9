/*
 * Draws one reward slot from flags that its caller has worked out. Without a reward the picture,
 * text and marks are cleared, but Disabled still follows the piece.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>A reward of a season's picture.</summary>
public sealed class Cell_SeasonReward : UICell
{
    public Image Icon = null!;
    public Text Count = null!;
    public GameObject GotReward = null!,
        Locked = null!,
        Disabled = null!;

    /// <param name="isThere">Its piece was collected.</param>
    public void Show(ResourceItem.AddItem? reward, bool isTaken, bool isThere, bool isLocked)
    {
        var row = reward == null ? null : ResourceItem.Get(reward.id);
        Icon.Sprite = row?.sprite;
        Count.Text = reward == null ? "" : AmountOf(reward, row);
        GotReward.SetActive(reward != null && isTaken);
        Locked.SetActive(reward != null && isLocked);
        Disabled.SetActive(!isThere);
    }

    private static string AmountOf(ResourceItem.AddItem reward, ResourceItem? row)
    {
        // Days go before the count: 7 days with a count of 1 shows the days.
        if (reward.days >= 1)
            return LocalizerUtility.L("Days_F", reward.days);
        // A single thing that is not countable shows the Price_Infinite text; a countable one
        // shows its count.
        return row?.countable == true || reward.count > 1 ? Utility.ToMoneyNum(reward.count) : LocalizerUtility.L("Price_Infinite");
    }
}
