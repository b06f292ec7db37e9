using Hubbub.Engine.Templates;

namespace Hubbub.Game.Core;

/// <summary>A few cells beside each other: as many copies of a template as there are things to show.</summary>
[Rectangle]
public sealed class CellRow : Component
{
    public GameObject prefab = null!;

    private readonly List<GameObject> _cells = [];

    /// <param name="fill">Cells are used again, so it says everything that differs between things.</param>
    public void Show<T>(IReadOnlyList<T> things, Action<GameObject, T> fill)
    {
        prefab.SetActive(false);
        while (_cells.Count < things.Count)
            _cells.Add(prefab.Clone(prefab.Transform.Parent, active: true));
        foreach (var (i, cell) in _cells.Index())
        {
            cell.SetActive(i < things.Count);
            if (i < things.Count)
                fill(cell, things[i]);
        }
    }
}
