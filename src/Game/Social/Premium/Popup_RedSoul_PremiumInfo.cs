using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>Who uses many red souls gets some back each day: how the player stands, and what the other places ask for.</summary>
public sealed class Popup_RedSoul_PremiumInfo : UIPopup_Base
{
    public PremiumSign sign = null!;
    public Text txtRemainPercent = null!,
        txtRedSoulAddBonus = null!,
        txtRedSoulUsage = null!,
        txtRedSoulChangeLimite = null!;

    /// <summary>Has a row for each place, the highest first.</summary>
    public PremiumRows rows = null!;

    public override void Initialize()
    {
        base.Initialize();
        ShowPlaces();
        Refresh();
        MyPlayer.Get()?.RequestPremiumServiceInfo(Refresh, withLoading: true);
        MyPlayer.Get()?.UpdatePremiumTier(() => this.OrNull()?.Refresh());
    }

    public override void Refresh()
    {
        if (MyPlayer.Get() is not { } player)
            return;
        var (data, level) = (GameData.Get(), player.premiumLevel);
        sign.Show(level);
        txtRemainPercent.Text = LocalizerUtility.L(
            "Popup_RedSoul_PremiumInfo_5",
            data.GetRedSoulVIPNextRemainPercent(level, player.premiumRate)
        );
        txtRedSoulAddBonus.Text = LocalizerUtility.L("RedSoul_Premium_Additional_Reward", data.GetRedSoulVIPAdditionalBonus(level));
        txtRedSoulUsage.Text = LocalizerUtility.L(
            "Popup_RedSoul_Premium_Notice_3",
            Utility.ToMoneyNum(player.premiumScore),
            player.premiumRate
        );
        var limit = data.GetIntArray("RedSoul_VIP_Reward_Limit").GetSafe(level);
        txtRedSoulChangeLimite.Text = $"{Utility.ToMoneyNum(player.todayBonusReward)} / {Utility.ToMoneyNum(limit)}";
    }

    public void OnClickToBenefit()
    {
        GameManager.Get().Play_Sub();
        GameManager.Get().SpawnPopup_Normal<Popup_RedSoul_PremiumInfo_Benefit>();
    }

    /// <summary>Each place lies between its own share of the players and that of the next; the highest has nothing above it.</summary>
    private void ShowPlaces()
    {
        var criteria = GameData.Get().GetIntArray("RedSoul_VIP_Criteria") ?? [];
        for (var level = criteria.Length - 1; level >= 0; level--)
        {
            var (from, to) = (criteria.GetSafe(level + 1) / 100m, criteria[level] / 100m);
            rows.Show(
                level,
                from > 0
                    ? LocalizerUtility.L("Popup_RedSoul_PremiumInfo_8", from, to)
                    : LocalizerUtility.L("Popup_RedSoul_PremiumInfo_9", to)
            );
        }
    }
}

/// <summary>What each place brings.</summary>
public sealed class Popup_RedSoul_PremiumInfo_Benefit : UIPopup_Base
{
    public PremiumRows benefitCreator = null!;

    public override void Initialize()
    {
        base.Initialize();
        benefitCreator.ShowBenefits();
    }

    public override void OnClickToCancel()
    {
        GameManager.Get().Play_Close();
        Hide();
    }
}
