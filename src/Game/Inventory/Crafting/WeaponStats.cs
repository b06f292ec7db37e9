/*
 * Fills in a weapon's description, its stat lines and its skill block from its data row. Show
 * first turns the five stats into texts, and all the parts then draw on that one array, where
 * index 0 is statParam1.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>What a weapon is good for, now and after one more level.</summary>
[Rectangle]
public sealed class WeaponStats : Component
{
    private static readonly string[] Icons = ["hit", "clock", "dash"];

    public Text txtSelectedDesc = null!;
    public OptionUI cellSelectedStat = null!;

    /// <summary>What only few weapons can do.</summary>
    public GameObject objSkill = null!;

    public Text txtSkillLevel = null!,
        txtSkillDesc = null!;

    private OptionLines? _lines;

    public void Show(TItem weapon)
    {
        // Without a data row, whatever was shown before stays.
        if (weapon.GetData() is not { } row)
            return;
        var numbers = new[] { row.statParam1, row.statParam2, row.statParam3, row.statParam4, row.statParam5 }.Select(TextFor).ToArray();
        txtSelectedDesc.Text = Utility.SFormat(row.desc, numbers);

        (_lines ??= new OptionLines(cellSelectedStat)).Clear();
        // The index counts empty texts too: if only the second is empty, the third still gets
        // "dash" and numbers[2].
        foreach (var (i, text) in new[] { row.statDesc1, row.statDesc2, row.statDesc3 }.Index())
            if (text != "")
                _lines.Add().Show(Icons[i], NameIn(text), numbers[i]);

        objSkill.SetActive(row.statDesc4 != "" && row.statDesc5 != "");
        txtSkillLevel.Text = Utility.SFormat(row.statDesc4, numbers);
        txtSkillDesc.Text = Utility.SFormat(row.statDesc5, numbers);

        string TextFor(ConditionValue<float> stat)
        {
            var (now, next) = (stat.Get(weapon.level, 0), stat.Get(weapon.level + 1, 0));
            // A stat that grows from 10 to 12.5 reads "10 → 12.5"; at the last level, or without a
            // change, just "10".
            return next == now || weapon.level >= row.maxLevel ? $"{now:0.##}" : $"{now:0.##} → {next:0.##}";
        }
    }

    /// <summary>"Attack" of "Attack: {0}".</summary>
    private static string NameIn(string text) => Utility.SFormat(text.Replace(":", ""), "", "", "").Trim();
}
