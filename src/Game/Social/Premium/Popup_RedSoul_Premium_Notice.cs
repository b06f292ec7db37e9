/*
 * Shows the player's tier and spending together with the table of benefits. Opening requests the
 * premium data with ShowTier as callback, and later update events run ShowTier again while the
 * popup is open.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>The player's premium tier, and what each tier brings.</summary>
public sealed class Popup_RedSoul_Premium_Notice : UIPopup_Base
{
    public Image imgIcon = null!;
    public Text imgText = null!,
        txtRedSoulUsage = null!;
    public RedSoul_Premium_Benefit_Creator? benefitCreator;

    public override void Initialize()
    {
        base.Initialize();
        MyPlayer.Get()?.RequestPremiumServiceInfo(ShowTier, withLoading: true);
        MyPlayer.Get()?.UpdatePremiumTier();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (PremiumTier.HasChanged(e, this))
            ShowTier();
    }

    private void ShowTier()
    {
        // As a callback, this may run when the popup no longer exists.
        if (!IsAlive || MyPlayer.Get() is not { } player)
            return;
        PremiumTier.ShowSign(player.premiumLevel, imgIcon, imgText);
        txtRedSoulUsage.Text = PremiumTier.UsageText(player.premiumScore, (decimal)player.premiumRate);
        // Running it again refills the rows, because the creator keeps them by tier.
        benefitCreator?.Initialize();
    }
}
