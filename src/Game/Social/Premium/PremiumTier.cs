using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>What all screens that show a premium tier have in common.</summary>
internal static class PremiumTier
{
    /// <summary>A tier beyond the sprite table has no icon.</summary>
    public static void ShowSign(int tier, Image icon, Text name)
    {
        var sign = GlobalData.Get().GetRedSoulPremiumSprite(tier);
        icon.Sprite = sign.Icon;
        icon.SetActive(sign.Icon != null);
        name.Text = sign.Text ?? "";
    }

    /// <summary>For an open screen that shows the player's tier: what it brings is counted by the day, so it is asked for again.</summary>
    public static bool HasChanged(GameEvent e, UIPopup_Base screen)
    {
        if (!GameManager.Get().IsOpen(screen))
            return false;
        if (e.type == GameEventType.CHANGE_DAY)
            MyPlayer.Get()?.UpdatePremiumTier();
        return e.type == GameEventType.MY_PREMIUM_INFO_UPDATED;
    }

    public static string BonusText(int tier) =>
        LocalizerUtility.L("RedSoul_Premium_Additional_Reward", GameData.Get().GetRedSoulVIPAdditionalBonus(tier));

    public static string UsageText(long score, decimal percent) =>
        LocalizerUtility.L("Popup_RedSoul_Premium_Notice_3", Utility.ToMoneyNum(score), percent);

    /// <summary>The row of a tier, made on first use.</summary>
    public static Cell_PremiumTier RowOf(int tier, Dictionary<int, Cell_PremiumTier> rows, Cell_PremiumTier template, Transform parent)
    {
        if (!rows.TryGetValue(tier, out var row))
            row = rows[tier] = template.Clone(parent, active: true);
        return row;
    }
}
