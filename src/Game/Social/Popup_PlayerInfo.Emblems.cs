using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

// The emblem grid. It always shows the local player's emblems, whichever profile is open.
public sealed partial class Popup_PlayerInfo
{
    private const int EmblemColumns = 5,
        MinEmblemRows = 3;

    public UITableView tableEmblems = null!;

    private List<ResourceItem> _emblems = [];

    private void InitEmblems()
    {
        _emblems = [.. ResourceManager.Get().GetItemsByType(ResourceItem.Type.EMBLEM).Where(static row => row.visible)];
        var filledRows = (_emblems.Count + EmblemColumns - 1) / EmblemColumns;
        var rows = Math.Max(MinEmblemRows, filledRows);
        tableEmblems.paddingHeight = (filledRows - rows) * tableEmblems.rowHeight; // nobody scrolls on to empty frames
        tableEmblems.Initialize(rows, FillEmblemRow);
    }

    private void FillEmblemRow(int row, GameObject cell)
    {
        cell.SetActive(row * EmblemColumns < _emblems.Count); // a row of empty frames, cut off below, would promise more
        foreach (var (column, place) in cell.GetComponentsInChildren<Cell_Emblem>(includeInactive: true).Index())
            place.Show(_emblems.GetSafe(row * EmblemColumns + column));
    }
}
