using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Data;

/// <summary>What a player reads of an item that somebody owns.</summary>
public static class ResourceItemExtensions
{
    public static ResourceItem? GetData(this TItem titem) => ResourceItem.Get(titem.dataID);

    /// <summary>Its picture. What was dyed has its own colour there, too.</summary>
    public static Sprite? GetSprite(this TItem titem)
    {
        if (titem.GetData() is not { } row)
            return null;
        var dyed =
            titem.color1 != 0 && row.ContainsTag(Tag.COLORLIZE) && row.sprite.Name is { } model
                ? Host.Current.Renderer.Pictures.Get(model, Utility.ColorFrom(titem.color1))
                : null;
        return dyed ?? row.sprite;
    }

    public static string GetGradeText(this TItem titem) => Constants.GetGradeText(titem.grade);

    /// <summary>The name, with the number of pieces or the days that it is rented for.</summary>
    public static string GetName(this TItem titem)
    {
        if (titem.GetData() is not { } row)
            return "";
        if (IsCounted(row, titem))
            return titem.count > 1 ? $"{row.name} x{titem.count}" : row.name;
        return titem.days switch
        {
            0 => row.name,
            < 0 => $"{row.name}\n{LocalizerUtility.L("Price_Infinite")}",
            _ => $"{row.name}\n{LocalizerUtility.L("Day_F", titem.days)}",
        };
    }

    /// <summary>How long it is still rented; the hours are negative once that is over.</summary>
    public static string GetTimeLeftText(this TItem titem)
    {
        var days = (titem.untilAt - WorldClient.Get().serverTime) / TimeSpan.SecondsPerDay;
        return days >= 1 ? LocalizerUtility.L("DayLeft_F", (int)days) : LocalizerUtility.L("HourLeft_F", (int)(24 * days));
    }

    private static bool IsCounted(ResourceItem row, TItem titem) =>
        row.type is not (ResourceItem.Type.AVATAR or ResourceItem.Type.ZOMBIE_AVATAR)
        && (
            titem.count > 1
            || row.countable
            || row.optionListID > 0
            || row.type
                is ResourceItem.Type.WEAPON
                    or ResourceItem.Type.STONE_AVATAR
                    or ResourceItem.Type.ITEM
                    or ResourceItem.Type.MATERIAL
        );
}
