using Hubbub.Engine.Templates;

namespace Hubbub.Game.Core;

/// <summary>One row of a list that shows a grid: the cells side by side.</summary>
[Rectangle]
public sealed class GridLine : Component
{
    public GameObject[] cells = [];

    /// <summary>Fills the cells with the things of one row of the grid, and hides those left over.</summary>
    /// <param name="columns">Not more than there are cells.</param>
    public void Show<T>(IReadOnlyList<T> things, int row, int columns, Action<GameObject, T> fill)
    {
        foreach (var (column, cell) in cells.Index())
        {
            var place = row * columns + column;
            var isTaken = column < columns && place < things.Count;
            cell.SetActive(isTaken);
            if (isTaken)
                fill(cell, things[place]);
        }
    }
}
