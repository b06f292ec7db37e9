namespace Hubbub.LocalServer.Tables;

/// <summary>The price and the rewards of a season pass.</summary>
/// <param name="Price">In red souls, of all pieces and the second row of rewards.</param>
/// <param name="End">None when it stays.</param>
/// <param name="Free">A reward for each piece.</param>
/// <param name="Paid">Another one for each, for those who paid.</param>
internal sealed record Season(int Pieces, int Price, DateTime? End, IReadOnlyList<ItemAmount> Free, IReadOnlyList<ItemAmount> Paid);
