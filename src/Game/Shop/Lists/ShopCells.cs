namespace Hubbub.Game.Shop;

/// <summary>Copies of a template, one for each item row of a list.</summary>
internal static class ShopCells
{
    public static T Add<T>(T template)
        where T : Component => template.Clone(template.Transform.Parent, active: true);

    /// <summary>Uses the cells that are there, makes those that are missing and hides the rest.</summary>
    public static void Reuse<T>(List<T> cells, T template, IReadOnlyList<ResourceItem> items, Action<T, ResourceItem> fill)
        where T : Component
    {
        while (cells.Count < items.Count)
            cells.Add(Add(template));
        foreach (var (i, cell) in cells.Index())
        {
            cell.SetActive(i < items.Count);
            if (i < items.Count)
                fill(cell, items[i]);
        }
    }
}
