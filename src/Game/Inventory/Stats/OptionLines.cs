namespace Hubbub.Game.Inventory;

/// <summary>As many lines as something has good qualities. The first one comes from the layout, the others are its copies.</summary>
internal sealed class OptionLines(OptionUI first)
{
    private readonly List<OptionUI> _lines = [first];
    private int _count;

    public OptionUI Add()
    {
        if (_count == _lines.Count)
            _lines.Add(first.Clone(first.Transform.Parent, active: true));
        var line = _lines[_count++];
        line.SetActive(true);
        return line;
    }

    public void Clear()
    {
        _count = 0;
        foreach (var line in _lines)
            line.SetActive(false);
    }
}
