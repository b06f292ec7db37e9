/*
 * Fills one row of a premium table; a row without a second text ignores that value.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>A premium tier, and what a table says about it.</summary>
public sealed class Cell_PremiumTier : UICell
{
    public Image imgIcon = null!;
    public Text txtName = null!,
        txtFirst = null!;
    public Text? txtSecond;

    public void Show(int tier, string first, string second = "")
    {
        PremiumTier.ShowSign(tier, imgIcon, txtName);
        // Replaces the name that ShowSign has just written, so it must follow.
        txtName.Text = LocalizerUtility.L($"RedSoul_Premium_{tier}");
        txtFirst.Text = first;
        txtSecond?.Text = second;
    }
}
