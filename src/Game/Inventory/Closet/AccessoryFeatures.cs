/*
 * Turns an item's level into the text for its option slots and its dye. A level that is too low
 * gives the text of the closed feature; otherwise the line tells what is there or that it is
 * available.
 */
namespace Hubbub.Game.Inventory;

/// <summary>What the levels of an accessory open, as the closet and its upgrade popup write it.</summary>
internal static class AccessoryFeatures
{
    private const int DyeLevel = 3;

    private static readonly (int Level, string ClosedKey)[] OptionSlots =
    [
        (2, "Popup_Acceossory_Enhance_Socket_1"),
        (4, "Popup_Acceossory_Enhance_Socket_3"),
        (5, "Popup_Acceossory_Enhance_Socket_4"),
    ];

    public static string OptionLine(TItem item, int slot)
    {
        // At level 3, slot 0 is open (needs 2) and slot 1 is closed (needs 4). Slots past the
        // table have no level to reach.
        if (slot < OptionSlots.Length && item.level < OptionSlots[slot].Level)
            return LocalizerUtility.L(OptionSlots[slot].ClosedKey);
        return item.options.GetSafe(slot) is { } option
            ? StatTexts.Line((ZimoStatType)option.statID, option.value)
            : LocalizerUtility.L("Popup_Acceossory_Option_Available");
    }

    public static string DyeLine(TItem item)
    {
        // A null list fails this pattern just as an empty one does.
        if (item.GetData()?.dyeColors1 is not [_, ..])
            return LocalizerUtility.L("Popup_Acceossory_Colorize_None");
        return LocalizerUtility.L(item.level < DyeLevel ? "Popup_Acceossory_Enhance_Socket_2" : "Popup_Acceossory_Colorize_Available");
    }
}
