/*
 * Builds the benefit table from two arrays of the game data that share the tier as index, one for
 * the bonus and one for its limit. Initialize may run repeatedly: the first run clones a row per
 * tier from the hidden template, and later ones refill those rows.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>The table of what each premium tier brings, the highest first. The lowest brings nothing and has no row.</summary>
[Rectangle]
public sealed class RedSoul_Premium_Benefit_Creator : Component
{
    public Cell_PremiumTier? cellPrefab;

    private readonly Dictionary<int, Cell_PremiumTier> cells = [];

    public void Initialize()
    {
        if (cellPrefab == null)
            return;
        var rewards = GameData.Get().GetIntArray("RedSoul_VIP_Additional_Reward") ?? [];
        var limits = GameData.Get().GetIntArray("RedSoul_VIP_Reward_Limit");
        // Stops before index 0: four rewards give rows 3, 2 and 1.
        for (var tier = rewards.Length - 1; tier > 0; tier--)
        {
            PremiumTier
                .RowOf(tier, cells, cellPrefab, Transform)
                .Show(
                    tier,
                    LocalizerUtility.L("RedSoul_Premium_Additional_Reward", Utility.ToMoneyNum(rewards[tier])),
                    LocalizerUtility.L("PlayerInfo_RedSoul_Bonus_Max", Utility.ToMoneyNum(limits.GetSafe(tier)))
                );
        }
    }

    protected override void OnCreate() => cellPrefab?.SetActive(false);
}
