using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The grids of the closet, its upgrade popup and the catalogue, whose rows hold cells named "0", "1" and so on.</summary>
internal static class AccessoryGrid
{
    /// <summary>Cells in a row of owned items.</summary>
    public const int Columns = 4;

    private const int Stars = 5;

    private static readonly Color LockedColor = new(0, 183 / 255f, 1 / 255f, 1);

    public static string[] OrderLabels() => [.. ItemWidgets.OrderLabels(), LocalizerUtility.L("Filter_EP")];

    /// <summary>The listed items of one kind, from the largest key down; equal ones keep their order in the bag.</summary>
    /// <param name="order">0 the newest, 1 the level, 2 the grade, 3 the tier.</param>
    public static IEnumerable<TItem> ItemsOf(ResourceItem.Type kind, int order) =>
        (MyPlayer.Get()?.bag ?? [])
            .Where(item => OwnedItems.IsListed(item) && item.GetData()!.type == kind)
            .OrderByDescending(item =>
                order switch
                {
                    0 => item.id,
                    1 => item.level,
                    2 => item.GetData()!.grade,
                    3 => item.GetData()!.tierID,
                    _ => 0,
                }
            );

    /// <param name="fill">Called for the cells that have an entry; the others are hidden.</param>
    public static void ShowGrid<T>(this UITableView table, IReadOnlyList<T> entries, int columns, Action<GameObject, T> fill) =>
        table.Initialize((entries.Count + columns - 1) / columns, (row, line) =>
        {
            for (var column = 0; column < columns; column++)
            {
                var cell = line.Get($"{column}")!;
                var place = row * columns + column;
                cell.SetActive(place < entries.Count);
                if (place < entries.Count)
                    fill(cell, entries[place]);
            }
        });

    public static void FillCell(GameObject cell, TItem item, bool isSelected, Action onClick)
    {
        var row = item.GetData()!;
        cell.Get<Text>("Name")!.Text = row.name;
        cell.Get<Image>("Icon")!.Sprite = row.sprite;
        cell.Get<Text>("Tier")!.Text = TierText(row);
        cell.Get<Image>("Grade")!.Sprite = GradeSprite(row);
        cell.Get("Selected")!.SetActive(isSelected);
        for (var i = 0; i < Stars; i++)
            cell.Get($"Star_{i}")!.SetActive(i < item.level);

        var dye = cell.Get<Panel>("Colorized")!;
        dye.SetActive(item.color1 != 0);
        dye.Color = Utility.ColorFrom(item.color1);

        var padlock = cell.Get<Icon>("Locked")!;
        padlock.SetActive(item.locked);
        padlock.Color = LockColor(item);
        cell.Get<Button>()!.SetOnClick(onClick);
    }

    public static string TierText(ResourceItem row) => $"EP.{row.tierID}";

    public static Sprite? GradeSprite(ResourceItem row) => GlobalData.Get().spriteGrades.GetSafe(row.grade);

    public static Color LockColor(TItem item) => item.locked ? LockedColor : Color.White;
}
