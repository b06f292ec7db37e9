namespace Hubbub.Game.Core;

/// <summary>A list whose rows come in sections and have lengths of their own, but are never shorter than their template.</summary>
public abstract class SectionedListView : ListView
{
    /// <summary>Between neighbours.</summary>
    public float spacing;

    /// <summary>The row that each section begins with, and at the end the number of all rows.</summary>
    private int[] _firstRows = [0];

    protected SectionedListView() => expandSize = true;

    public int totalRows => _firstRows[^1];

    protected sealed override int RowCount => totalRows;
    protected override float Between => spacing;

    protected abstract int CountSections();
    protected abstract int CountRows(int section);
    protected abstract int KindOf(int section, int row);
    protected abstract float LengthOf(int section, int row);
    protected abstract void Fill(int section, int row, GameObject cell);
    protected abstract void OnClicked(int section, int row);

    /// <summary>Asks for the rows and their lengths again and fills those in view.</summary>
    public void ReloadData()
    {
        _firstRows = new int[CountSections() + 1];
        for (var section = 1; section < _firstRows.Length; section++)
            _firstRows[section] = _firstRows[section - 1] + CountRows(section - 1);
        Reload();
    }

    /// <summary>Brings a row into the middle of the view, as far as the ends allow. One that does not exist changes nothing.</summary>
    public void ScrollsTo(int targetSection, int targetRow)
    {
        if (targetSection < 0 || targetSection >= _firstRows.Length - 1 || targetRow < 0)
            return;
        var row = _firstRows[targetSection] + targetRow;
        if (row < _firstRows[targetSection + 1])
            JumpToRow(row);
    }

    /// <summary>The section of a row that is counted across all sections; -1 when there is no such row.</summary>
    public int GetSectionByIndex(int index) => Find(index).Section;

    /// <summary>The number of such a row within its section; -1 when there is none.</summary>
    public int GetRowInSection(int index) => Find(index).Row;

    protected sealed override int KindOf(int row)
    {
        var (section, inside) = Find(row);
        return KindOf(section, inside);
    }

    protected sealed override float LengthOf(int row)
    {
        var (section, inside) = Find(row);
        var template = Templates[KindOf(section, inside)]
            ?? throw new InvalidOperationException($"{this} has no template for section {section}.");
        return Math.Max(LengthOf(section, inside), OwnLength(template));
    }

    protected sealed override void Fill(int row, GameObject cell)
    {
        var (section, inside) = Find(row);
        if (inside < CountRows(section))
            Fill(section, inside, cell);
        else
            ReloadData(); // what it lists has become shorter without a word
    }

    protected sealed override void OnClicked(int row)
    {
        var (section, inside) = Find(row);
        if (section >= 0 && inside < CountRows(section)) // what it lists may have become shorter since the cell was filled
            OnClicked(section, inside);
    }

    private (int Section, int Row) Find(int row)
    {
        if (row < 0 || row >= totalRows)
            return (-1, -1);
        var section = 0;
        while (row >= _firstRows[section + 1])
            section++;
        return (section, row - _firstRows[section]);
    }
}
