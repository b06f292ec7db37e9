using System.Text.RegularExpressions;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Data;

/// <summary>
/// An item's pictures are "Units/Items/item_7.png" unless its row names others. Where there is no such file, its icon or model is shown.
/// </summary>
internal static partial class ItemPictures
{
    public static string PathOf(int id) => $"Units/Items/item_{id}.png";

    public static Sprite? Find(string path)
    {
        if (
            ItemPath().Match(path) is not { Success: true } match
            || ResourceItem.Get(DataNumbers.Int(match.Groups[1].Value)) is not { } row
        )
            return null;
        // Two rows could name each other's picture.
        var other = row.sprite.Name is { } icon && !ItemPath().IsMatch(icon) ? icon : row.prefab.Name;
        return other == null || ItemPath().IsMatch(other) ? null : Utility.LoadResource<Sprite>(other);
    }

    [GeneratedRegex(@"^Units/Items/item_(-?[0-9]{1,9})\.png$")]
    private static partial Regex ItemPath();
}
