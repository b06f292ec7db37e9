/*
 * Shows the player's own tier and a list of the tiers. The rows come from a table in the game data
 * and are filled on opening, while the player's part waits for premium data: ShowTier runs as the
 * callback of the request and again when an update event arrives. Rows are kept by tier, so
 * filling the list again reuses them instead of adding more.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>The premium tiers, which rank players by the red souls they have spent, and where the player stands.</summary>
public sealed class Popup_RedSoul_PremiumInfo : UIPopup_Base
{
    public Image imgIcon = null!;
    public Text imgText = null!,
        txtRemainPercent = null!,
        txtRedSoulAddBonus = null!,
        txtRedSoulUsage = null!,
        txtRedSoulChangeLimite = null!;
    public RectTransform cellContents = null!;
    public Cell_PremiumTier? cellPrefab;

    private readonly Dictionary<int, Cell_PremiumTier> cells = [];

    public override void Initialize()
    {
        base.Initialize();
        CreateCells();
        MyPlayer.Get()?.RequestPremiumServiceInfo(ShowTier, withLoading: true);
        MyPlayer.Get()?.UpdatePremiumTier();
    }

    public override void HandleEvent(GameEvent e)
    {
        // A change of day only makes HasChanged ask for new data and return false; the texts
        // follow with the later update event.
        if (PremiumTier.HasChanged(e, this))
            ShowTier();
    }

    /// <summary>A row for each tier, the highest first, with the share of players that it spans.</summary>
    public void CreateCells()
    {
        if (cellPrefab == null)
            return;
        var criteria = GameData.Get().GetIntArray("RedSoul_VIP_Criteria") ?? [];
        for (var tier = criteria.Length - 1; tier >= 0; tier--)
        {
            // With criteria 5000 and 1000, tier 0 shows the span from 10 to 50, and tier 1, with
            // no entry after it, shows only 10. Dividing by a decimal keeps fractions that integer
            // division would cut.
            var next = criteria.GetSafe(tier + 1) / 100m;
            var own = criteria[tier] / 100m;
            PremiumTier
                .RowOf(tier, cells, cellPrefab, cellContents)
                .Show(
                    tier,
                    next > 0
                        ? LocalizerUtility.L("Popup_RedSoul_PremiumInfo_8", next, own)
                        : LocalizerUtility.L("Popup_RedSoul_PremiumInfo_9", own)
                );
        }
    }

    public void OnClickToBenefit()
    {
        Play_Sub();
        GameManager.Get().SpawnPopup_Normal<Popup_RedSoul_PremiumInfo_Benefit>();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        cellPrefab?.SetActive(false);
    }

    private void ShowTier()
    {
        // The answer to the request may come after the popup or the player is gone.
        if (!IsAlive || MyPlayer.Get() is not { } player)
            return;
        var tier = player.premiumLevel;
        PremiumTier.ShowSign(tier, imgIcon, imgText);
        var remaining = GameData.Get().GetRedSoulVIPNextRemainPercent(tier, player.premiumRate);
        txtRemainPercent.Text = LocalizerUtility.L("Popup_RedSoul_PremiumInfo_5", Math.Round((double)remaining, 2));
        // A missing table hides it too, since null compared by > gives false.
        txtRemainPercent.SetActive(GameData.Get().GetIntArray("RedSoul_VIP_Criteria")?.Length > tier + 1); // the last tier has no next one
        txtRedSoulAddBonus.Text = PremiumTier.BonusText(tier);
        txtRedSoulUsage.Text = PremiumTier.UsageText(player.premiumScore, (decimal)player.premiumRate);
        var limit = GameData.Get().GetIntArray("RedSoul_VIP_Reward_Limit").GetSafe(tier);
        txtRedSoulChangeLimite.Text = $"{Utility.ToMoneyNum(player.todayBonusReward)} / {Utility.ToMoneyNum(limit)}";
    }
}
