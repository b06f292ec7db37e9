using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>The player's place among those who use red souls, and what each place brings.</summary>
public sealed class Popup_RedSoul_Premium_Notice : UIPopup_Base
{
    public PremiumSign sign = null!;
    public Text txtRedSoulUsage = null!;
    public PremiumRows benefitCreator = null!;

    public override void Initialize()
    {
        base.Initialize();
        benefitCreator.ShowBenefits();
        Refresh();
        MyPlayer.Get()?.RequestPremiumServiceInfo(Refresh, withLoading: true);
        MyPlayer.Get()?.UpdatePremiumTier(() => this.OrNull()?.Refresh());
    }

    public override void Refresh()
    {
        if (MyPlayer.Get() is not { } player)
            return;
        sign.Show(player.premiumLevel);
        txtRedSoulUsage.Text = LocalizerUtility.L(
            "Popup_RedSoul_Premium_Notice_3",
            Utility.ToMoneyNum(player.premiumScore),
            player.premiumRate
        );
    }
}
