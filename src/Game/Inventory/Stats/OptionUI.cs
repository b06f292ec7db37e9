using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>A line that says what something is good for.</summary>
[Rectangle]
public sealed class OptionUI : Component
{
    public Icon icon = null!;
    public Text textName = null!;
    public Text textvalue = null!;

    /// <summary>"Health" and "+12".</summary>
    public void Show(ZimoStatType stat, float value) => Show(stat, Worth(stat, value));

    /// <summary>"Speed" and "+1% – +3%".</summary>
    public void Show(ZimoStatType stat, float from, float to) =>
        Show(stat, from == to ? Worth(stat, from) : $"{Worth(stat, from)} – {Worth(stat, to)}");

    public void Show(ZimoStatType stat, string value) => Show(IconOf(stat), LocalizerUtility.L($"Stat_{stat}"), value);

    /// <summary>It comes only later.</summary>
    public void Lock(string when) => (icon.Shape, textvalue.Text) = ("lock", $"{textvalue.Text}  ({when})");

    public void Show(string shape, string name, string value) => (icon.Shape, textName.Text, textvalue.Text) = (shape, name, value);

    // The long text is the name with the number behind it.
    private static string Worth(ZimoStatType stat, float value)
    {
        var (name, line) = (LocalizerUtility.L($"Stat_{stat}"), LocalizerUtility.L($"StatF_{stat}", $"{value:0.##}"));
        return line.StartsWith(name, StringComparison.Ordinal) ? line[name.Length..].TrimStart() : line;
    }

    private static string IconOf(ZimoStatType stat) =>
        stat switch
        {
            ZimoStatType.HP or ZimoStatType.ADD_HP_PERCENT or ZimoStatType.HP_REGEN => "heart",
            ZimoStatType.ATTACK or ZimoStatType.ADD_ATTACK_PERCENT => "hit",
            ZimoStatType.ADD_MOVE_SPEED_PERCENT or ZimoStatType.DEC_MOVE_SPEED_PERCENT or ZimoStatType.EVASION => "dash",
            ZimoStatType.DEC_ATTACK_COOL_PERCENT or ZimoStatType.ADD_ATTACK_COOL_PERCENT or ZimoStatType.DEC_SKILL_COOL_PERCENT => "clock",
            ZimoStatType.STONE_BIGGER_PERCENT or ZimoStatType.ATTACK_DISTANCE_PERCENT => "stone",
            ZimoStatType.GOLD_GETLUP => "coin",
            ZimoStatType.DAMAGE_REDUCTION => "shirt",
            _ => "star",
        };
}
