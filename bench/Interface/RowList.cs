/*
 * Shows a long list with only as many row objects as the view needs. The constructor prepares all
 * texts, gives the content its full height and lets each move of the view call Refresh. Refresh
 * puts rows that left the view into _spare before it asks Fill for new ones, and Fill clones the
 * template only when no spare is left.
 */
using System.Numerics;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;

namespace Hubbub.Bench;

/// <summary>A list as the game's screens keep them: only rows in view have objects, and those that leave are filled anew.</summary>
internal sealed class RowList
{
    private readonly ScrollView _view;
    private readonly Row _template;
    private readonly float _height;
    private readonly Dictionary<int, (Row Row, Text Place, Text Name, Text Points)> _rows = [];
    private readonly Stack<(Row Row, Text Place, Text Name, Text Points)> _spare = [];
    private readonly string[] _names,
        _points,
        _places;

    public RowList(ScrollView view, Row template, int count)
    {
        (_view, _template, _height) = (view, template, template.GameObject.Rectangle!.Height + 12);
        _names = [.. Enumerable.Range(0, count).Select(i => i % 3 == 0 ? $"민아 {i}" : $"Player {i}")];
        _points = [.. Enumerable.Range(0, count).Select(i => (count * 7 - i).ToString("#,##0"))];
        _places = [.. Enumerable.Range(1, count).Select(i => i.ToString())];
        view.Content!.Height = count * _height;
        view.Moved.Add(_ => Refresh());
        Refresh();
    }

    private void Refresh()
    {
        // With rows of 116, a view of 1000 and an offset of 300, first is 2 and end is 12, so
        // places 2 to 11 are shown.
        var first = Math.Max(0, (int)(_view.Offset.Y / _height));
        var end = Math.Min(_names.Length, (int)((_view.Offset.Y + _view.GameObject.Rectangle!.Height) / _height) + 1);
        foreach (var (place, row) in _rows)
            if (place < first || place >= end)
            {
                // Removing while enumerating is allowed for a Dictionary in current .NET; adding
                // would break the loop.
                _rows.Remove(place);
                _spare.Push(row);
            }
        for (var place = first; place < end; place++)
            if (!_rows.ContainsKey(place))
                _rows[place] = Fill(place);
        // Hidden only now, so that a row reused above is not switched off and on again.
        foreach (var row in _spare)
            row.Row.GameObject.SetActive(false);
    }

    private (Row Row, Text Place, Text Name, Text Points) Fill(int place)
    {
        if (!_spare.TryPop(out var row))
        {
            var copy = _template.Clone(_view.Content, active: true);
            row = (copy, Find("place"), Find("name"), Find("points"));
            Text Find(string name) => copy.GameObject.Find(name)!.GetComponent<Text>()!;
        }
        row.Row.GameObject.SetActive(true);
        // Negative, because places count downwards while y grows upwards.
        row.Row.GameObject.Rectangle!.AnchoredPosition = new Vector2(0, -place * _height);
        (row.Place.Text, row.Name.Text, row.Points.Text) = (_places[place], _names[place], _points[place]);
        return row;
    }
}
