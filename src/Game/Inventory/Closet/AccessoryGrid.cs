using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>What the grids of the closet and of its upgrade popup list, and how they write it.</summary>
internal static class AccessoryGrid
{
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

    public static string TierText(ResourceItem row) => $"EP.{row.tierID}";

    public static Sprite? GradeSprite(ResourceItem row) => GlobalData.Get().spriteGrades.GetSafe(row.grade);

    public static Color LockColor(TItem item) => item.locked ? LockedColor : Color.White;
}
