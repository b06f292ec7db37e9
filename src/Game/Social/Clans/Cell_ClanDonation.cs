/*
 * Shows one donation from the parallel lists of a history, which are joined by index.
 */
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
        var (gold, createdAt) = (history.gameMoney.GetSafe(index), history.createdAt.GetSafe(index));
        var date = Utility.FromSeconds(createdAt).ToLocalTime().ToString("MM/dd", CultureInfo.InvariantCulture);
        txtDate.Text = createdAt == 0 ? "" : date;
        // Read without GetSafe, so index must lie within playerNames.
        txtName.Text = history.playerNames[index];
        // Gold decides the kind: 500 gold shows 500 as gold, while 0 gold and 20 cash show 20 as
        // souls.
        txtAmount.Text = $"{(gold >= 1 ? gold : history.cashMoney.GetSafe(index))}";
        objGold.SetActive(gold >= 1);
        objSouls.SetActive(gold < 1);
    }
}
