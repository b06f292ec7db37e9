/*
 * Holds helpers without state of their own for filling shop tables and marking cells. A page asks
 * ColumnsOf how many cells fit side by side, then must use that same number in RowsOf and FillRow,
 * or rows would go missing or stay empty.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>What the pages of the shop tab lay out alike: grids of cells, bars of sub-tabs and grade frames.</summary>
internal static class ShopLayout
{
    private const int CellWidth = 171,
        MinColumns = 2;

    public static int ColumnsOf(UIMultiSectionTableView list, int maxColumns)
    {
        var box = list.GameObject.Rectangle!;
        // Brings the layout up to date before its width is read. A width of 800 gives 800 / 171,
        // cut to 4 columns; the minimum of 2 wins even over a smaller maxColumns.
        box.LayoutNow();
        var columns = (int)(box.Size.X / CellWidth);
        return columns < MinColumns ? MinColumns : Math.Min(columns, maxColumns);
    }

    /// <summary>
    /// Rounds up, so 9 items in 4 columns take (9 + 3) / 4 = 3 rows and none take 0. The columns
    /// must not be 0.
    /// </summary>
    public static int RowsOf(int items, int columns) => (items + columns - 1) / columns;

    public static void FillRow(GameObject grid, int row, int columns, List<ResourceItem> items, Action<GameObject, ResourceItem> fill)
    {
        // The Grid may be missing, the GridLine may not.
        grid.GetComponent<Grid>()?.Columns = columns;
        grid.GetComponent<GridLine>()!.Show(items, row, columns, fill);
    }

    /// <summary>Gives the bar a copy of the template for each label.</summary>
    public static void CreateSubTabs(UITabBar bar, Toggle template, IEnumerable<string> labels, Action onChanged)
    {
        template.SetActive(false);
        bar.buttons = [.. labels.Select(AddTab)];
        // Meant for one call per bar, since each call adds the handler again.
        bar.onChanged.Add(onChanged);

        Toggle AddTab(string label)
        {
            var tab = template.Clone(template.Transform.Parent, active: true);
            tab.Label = label;
            return tab;
        }
    }

    public static bool IsClothes(ResourceItem row) => row.type is ResourceItem.Type.AVATAR or ResourceItem.Type.ZOMBIE_AVATAR;

    public static void ShowGrade(ResourceItem row, Graphic? border, Image? grade)
    {
        var isGraded = IsClothes(row) || ResourceItem.IsAccessory(row.type, includeTrail: false);
        border?.Enabled = isGraded;
        border?.Color = GlobalData.Get().colorGrades.GetSafe(row.grade);
        grade?.Sprite = isGraded ? GlobalData.Get().spriteGrades.GetSafe(row.grade) : null;
        // Without a sprite, for want of a grade or of a picture for it, the image is turned off.
        grade?.Enabled = grade.Sprite != null;
    }
}
