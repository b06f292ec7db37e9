namespace Hubbub.Game.Core;

/// <summary>A list of fixed sections, each with a template of its own, and perhaps a header above them.</summary>
public sealed class UIMultiSectionTableView : SectionedListView
{
    /// <summary>One for each section. A section without one stays empty.</summary>
    public GameObject?[] sectionPrefabs = [];

    /// <summary>Lies above the rows and scrolls with them. It needs a height, and takes no room while it is hidden.</summary>
    public GameObject? headerCell;

    private RowCountDelegate? _rowCount;
    private ItemDelegate? _item;
    private OnClickDelegate? _onClick;
    private OnLayoutDelegate? _onLayout;

    public delegate int RowCountDelegate(int section);
    public delegate void ItemDelegate(int section, int row, GameObject cell);
    public delegate void OnClickDelegate(int section, int row);

    /// <returns>How long the row wants to be.</returns>
    public delegate int OnLayoutDelegate(int section, int row);

    protected override IReadOnlyList<GameObject?> Templates => sectionPrefabs;
    protected override float Head => paddingTop + (headerCell is { ActiveSelf: true } ? OwnLength(headerCell) : 0);

    public void Initialize(RowCountDelegate rowCount, ItemDelegate item, OnClickDelegate? onClick = null, OnLayoutDelegate? onLayout = null)
    {
        (_rowCount, _item, _onClick, _onLayout) = (rowCount, item, onClick, onLayout);
        ReloadData();
    }

    protected override void SetUp()
    {
        base.SetUp();
        if (headerCell?.Rectangle is { } header)
            Hang(header, paddingTop);
    }

    protected override int CountSections() => _rowCount == null ? 0 : sectionPrefabs.Length;

    protected override int CountRows(int section) => sectionPrefabs[section] == null ? 0 : _rowCount!(section);

    protected override int KindOf(int section, int row) => section;

    protected override float LengthOf(int section, int row) => _onLayout?.Invoke(section, row) ?? 0;

    protected override void Fill(int section, int row, GameObject cell) => _item!(section, row, cell);

    protected override void OnClicked(int section, int row) => _onClick?.Invoke(section, row);
}
