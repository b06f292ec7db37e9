/*
 * Set shows an item in one of three ways: as slots with their opening levels, as coloured gear
 * stats, or as a plain description. These paths switch the rows, the description or the whole
 * object on and off, so one view can serve items of different kinds in turn. PlayEffect is called
 * apart from Set and reads the same opening levels to find the slots that a rise in level has
 * opened.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The option slots of a costume or an accessory, the fixed stats of gear, or the description of any other item.</summary>
[Rectangle]
public sealed class Inventory_Options_item : Component
{
    /// <summary>The opening level of a slot that never opens.</summary>
    public const int DefaultLevel = -1;

    /// <summary>The rows, each with its text at the same place of <see cref="textOptions"/>.</summary>
    public GameObject[] textParents = [];

    public Text[] textOptions = [];
    public Text textDesc = null!;
    public Color baseTextColor = Color.White;
    public Color gearOptionPositiveColor = Color.White;
    public Color gearOptionNegativeColor = Color.White;

    /// <summary>
    /// The shorter array sets the limit, so an index below it is valid in both.
    /// </summary>
    private int RowCount => Math.Min(textParents.Length, textOptions.Length);

    public static bool IsAddOptionItems(ResourceItem resourceItem) =>
        resourceItem.type == ResourceItem.Type.AVATAR || OwnedItems.IsAccessory(resourceItem);

    public void Set(ResourceItem? resourceItem, TItem? data)
    {
        if (resourceItem == null || data == null)
            return;
        // An earlier item may have hidden the object, so it is shown first; the slot and gear
        // paths can hide it again.
        GameObject.SetActive(true);
        if (IsAddOptionItems(resourceItem))
            SetAddOptionList(resourceItem, data);
        else if (ResourceItem.IsGear(resourceItem.type))
            SetGear(resourceItem, data);
        else
            SetDesc(resourceItem);
    }

    /// <summary>Plays an effect on each slot that opened between the two levels.</summary>
    /// <returns>Whether there was one.</returns>
    public bool PlayEffect(ResourceItem resourceItem, int prevLevel, int currentLevel)
    {
        var levels = GameData.Get().GetItemOpenAddOptionLevelByGrade(resourceItem);
        var hasOpened = false;
        for (var i = 0; i < RowCount; i++)
        {
            var need = levels.GetSafe(i, DefaultLevel);
            // The old level is excluded and the new one included: going from 5 to 10 skips a slot
            // of level 5 and plays for one of level 10. DefaultLevel is skipped for a prevLevel of
            // 0 or more.
            if (need <= prevLevel || need > currentLevel)
                continue;
            GameEffectManager.AddEffect(E_GAME_EFFECT.LOBBY, "fx_itemaddoption", parent: textParents[i].Transform, isLocal: true);
            hasOpened = true;
        }
        return hasOpened;
    }

    private static string SlotText(TItem data, int slot, int need, bool isAccessory)
    {
        // The order of these checks matters. At level 7 a slot that needs 10 shows the level to
        // reach. At level 10 with one stored option, slot 0 shows its stat and slot 1 the text for
        // an available slot.
        if (need < 0 && !isAccessory)
            return "-";
        if (data.level < need)
            return LocalizerUtility.L("Panel_Inventory_Enhance_Socket", need);
        if (slot >= data.options.Count)
            return LocalizerUtility.L("Popup_Acceossory_Option_Available");
        return StatTexts.Line((ZimoStatType)data.options[slot].statID, data.options[slot].value);
    }

    private void SetAddOptionList(ResourceItem resourceItem, TItem data)
    {
        if (resourceItem.optionListID == 0)
        {
            GameObject.SetActive(false);
            return;
        }
        textDesc.SetActive(false);
        var levels = GameData.Get().GetItemOpenAddOptionLevelByGrade(resourceItem);
        for (var i = 0; i < RowCount; i++)
            SettAddOption(i, levels.GetSafe(i, DefaultLevel), OwnedItems.IsAccessory(resourceItem), data);
    }

    private void SettAddOption(int slot, int need, bool isAccessory, TItem data)
    {
        textOptions[slot].Color = baseTextColor;
        textOptions[slot].Text = SlotText(data, slot, need, isAccessory);
        // An accessory shows only slots with an opening level above 0, while a costume keeps a
        // slot that never opens in view, with a dash and a hint.
        textParents[slot].SetActive(!isAccessory || need > 0);
        textParents[slot].GetComponent<Panel>()!.Hint = need < 0 ? LocalizerUtility.L("Hint_NoOption") : "";
    }

    private void SetGear(ResourceItem resourceItem, TItem data)
    {
        var entries = Inventory_Status_Item.StatRowOf(data, resourceItem)?.FindAddStats(0, 0);
        // An empty list hides the whole object. A missing stat row gives null instead, which
        // leaves the object on with its rows hidden.
        GameObject.SetActive(entries is not { Count: 0 });
        textDesc.SetActive(false);
        for (var i = 0; i < RowCount; i++)
            SetGearOption(i, entries?.ElementAtOrDefault(i));
    }

    private void SetGearOption(int row, ResourceItem.AddStat? entry)
    {
        textParents[row].SetActive(entry != null);
        if (entry == null)
            return;
        // The colour follows the kind of stat, not the sign of its value; Inventory_Character_Stat
        // subtracts these same two.
        var isDrawback = entry.stat is ZimoStatType.ADD_ATTACK_COOL_PERCENT or ZimoStatType.DEC_MOVE_SPEED_PERCENT;
        textOptions[row].Color = isDrawback ? gearOptionNegativeColor : gearOptionPositiveColor;
        textOptions[row].Text = $"{StatTexts.Name(entry.stat)} {StatTexts.Signed(entry.stat, entry.value)}";
    }

    private void SetDesc(ResourceItem resourceItem)
    {
        foreach (var row in textParents)
            row.SetActive(false);
        textDesc.SetActive(true);
        textDesc.Text = resourceItem.desc;
    }
}
