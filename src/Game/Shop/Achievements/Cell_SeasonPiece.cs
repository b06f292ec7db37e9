using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>A piece of a season's picture with what it brings: above for everybody, below for those who have paid.</summary>
public sealed class Cell_SeasonPiece : UICell
{
    public Text txtNumber = null!;
    public Cell_SeasonReward free = null!,
        paid = null!;

    public void Show(int piece, TItem item, ResourceItem.AddItem? freeReward, ResourceItem.AddItem? paidReward)
    {
        var (isThere, isTaken) = (piece < item.exp, piece < item.param1);
        txtNumber.Text = LocalizerUtility.L("SeasonFrame_Piece_F", piece + 1);
        free.Show(freeReward, isTaken, isThere, isLocked: false);
        paid.Show(paidReward, isTaken && item.level >= 1, isThere, item.level < 1);
    }
}
