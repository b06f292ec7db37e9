namespace Hubbub.Game.Social;

/// <summary>What each premium tier brings.</summary>
public sealed class Popup_RedSoul_PremiumInfo_Benefit : UIPopup_Base
{
    public RedSoul_Premium_Benefit_Creator? benefitCreator;

    // It does not register as an open popup; its layout takes Escape itself
    public override void Initialize() => RefreshBenefitCreator();

    public override void Refresh() => RefreshBenefitCreator();

    public void RefreshBenefitCreator() => benefitCreator?.Initialize();

    public override void OnClickToCancel()
    {
        Play_Close();
        Hide();
    }
}
