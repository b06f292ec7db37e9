namespace Hubbub.Game.Core;

/// <summary>A list of rows of many kinds and lengths, which come from another object: chats, guest books.</summary>
public sealed class UIAdvancedTableView : SectionedListView
{
    /// <summary>One for each kind of row.</summary>
    public GameObject?[] prefabs = [];

    private UIAdvancedTableViewDelegate? _source;

    protected override IReadOnlyList<GameObject?> Templates => prefabs;

    public void Initialize(UIAdvancedTableViewDelegate source)
    {
        _source = source;
        ReloadData();
    }

    protected override int CountSections() => _source?.NumberOfSections() ?? 0;

    protected override int CountRows(int section) => _source!.NumberOfRowsInSection(section);

    protected override int KindOf(int section, int row) => _source!.PrefabIndexForRow(section, row);

    protected override float LengthOf(int section, int row) => _source!.GetHeightForRow(section, row);

    protected override void Fill(int section, int row, GameObject cell) => _source!.RefreshCellForRow(section, row, cell);

    protected override void OnClicked(int section, int row) => _source!.RowClicked(section, row);
}

/// <summary>Knows the rows of a list and fills them.</summary>
public interface UIAdvancedTableViewDelegate
{
    void RefreshCellForRow(int section, int row, GameObject cell);
    void RowClicked(int section, int row);
    int NumberOfSections();
    int NumberOfRowsInSection(int section);

    /// <summary>The kind of a row: a place among the list's templates.</summary>
    int PrefabIndexForRow(int section, int row);

    /// <summary>Asked once for each row at every reload.</summary>
    int GetHeightForRow(int section, int row);
}
