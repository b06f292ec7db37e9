using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>What the two weapon panels share. A weapon's count is that of its copies, which upgrades use up, so it may be 0.</summary>
internal static class Weapons
{
    /// <summary>Writes a stat at a weapon's level beside its value at the next one.</summary>
    public delegate string StatFormat(TItem titem, ConditionValue<float> stat);

    public static IEnumerable<ResourceItem> All =>
        ResourceManager.Get().GetItemsByType(ResourceItem.Type.WEAPON).Where(static row => row.category > 0);

    /// <summary>The player's copy, or a record that has only the data id.</summary>
    public static TItem Find(int dataID) => Workbench.Find(dataID) ?? new TItem { dataID = dataID };

    public static bool IsFullyGrown(TItem weapon) => weapon.GetData() is { } row && weapon.level >= row.maxLevel;

    /// <summary>A stat at the weapon's next level, or at its last one: the tables go on beyond it.</summary>
    public static float NextOf(TItem weapon, ConditionValue<float> stat) => stat.Get(weapon.level + (IsFullyGrown(weapon) ? 0 : 1), 0);

    public static string TitleOf(TItem weapon) => $"Lv.{weapon.level} {weapon.GetData()?.name}";

    public static bool HasSkill(ResourceItem row) => row.statDesc4 != "" && row.statDesc5 != "";

    /// <summary>Puts the five stats of a weapon into the placeholders of a text.</summary>
    public static string Format(TItem titem, ResourceItem data, string? text, StatFormat format) =>
        Utility.SFormat(
            text ?? "",
            format(titem, data.statParam1),
            format(titem, data.statParam2),
            format(titem, data.statParam3),
            format(titem, data.statParam4),
            format(titem, data.statParam5)
        );

    /// <summary>One copy of the template for each of the first three stats that has a text.</summary>
    public static void ShowStats(Cell_Stat template, TItem? titem, StatFormat format)
    {
        (string Text, ConditionValue<float> Stat)[] stats = titem?.GetData() is { } row
            ? [(row.statDesc1, row.statParam1), (row.statDesc2, row.statParam2), (row.statDesc3, row.statParam3)]
            : [];
        ItemWidgets.ShowCopies(template, stats.Where(static line => line.Text != ""), (cell, line) =>
            cell.Show(line.Text.Replace(":", "").Replace("{0}", "").Replace("{1}", "").Replace("{2}", "").Trim(), format(titem!, line.Stat))
        );
    }

    /// <summary>Asks the player, and then the server.</summary>
    /// <param name="onRead">Gets the status when the player has closed the server's message.</param>
    public static void AskToUpgrade(TItem weapon, Action onSuccess, Action<int>? onRead = null)
    {
        Prompts.Confirm(LocalizerUtility.L("Popup_Craft_Upgrade_Alert_F", TitleOf(weapon)), () =>
            WorldClient.Get().Ask<UpgradeItem.Result>(new UpgradeItem { id = weapon.id }, Celebrate, withLoading: true, onRead: onRead)
        );

        void Celebrate(UpgradeItem.Result _)
        {
            GameManager.Get().PlayFX("SFX_UI_Upgrade");
            onSuccess();
            TellEdge();
        }
    }

    /// <summary>The edge server reads weapons only at a login, and the shop or a match may take the window's place without one.</summary>
    public static void TellEdge() => GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE);
}
