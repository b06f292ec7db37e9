using System.Globalization;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>A gift to the clan, in gold or in souls.</summary>
public sealed class Cell_ClanDonation : UICell
{
    public Text txtDate = null!,
        txtName = null!,
        txtAmount = null!;
    public GameObject objGold = null!,
        objSouls = null!;

    public void Show(ClanDonateHistory history, int index)
    {
        var gold = history.gameMoney[index];
        txtDate.Text = Utility.FromSeconds(history.createdAt[index]).ToLocalTime().ToString("MM/dd", CultureInfo.InvariantCulture);
        txtName.Text = history.playerNames[index];
        txtAmount.Text = $"{(gold >= 1 ? gold : history.cashMoney[index])}";
        objGold.SetActive(gold >= 1);
        objSouls.SetActive(gold < 1);
    }
}
