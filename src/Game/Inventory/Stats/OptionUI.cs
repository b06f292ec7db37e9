/*
 * Fills one row with an icon, a name and a value. Spawn takes a row from the pool and puts it
 * under a parent; after that the two short forms, one for plain text and one for a stat, both end
 * in the Show with three strings, which does the writing to the widgets.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>A row with the name of an option and its value. It comes from the pool or stands in a layout.</summary>
[Rectangle]
public sealed class OptionUI : GameObjectPool
{
    public Text textName = null!;
    public Text textvalue = null!;
    public Icon icon = null!;

    public static OptionUI Spawn(Transform parent) =>
        ObjectPoolManager.LoadGameObject("Commons/OptionUI", parent)!.GetComponent<OptionUI>()!;

    /// <summary>
    /// Neither pool hook touches the widgets, so a reused row holds its former content until Show
    /// or the other Initialize fills it.
    /// </summary>
    public override void Initialize() { }

    public override void Release() { }

    public void Initialize(string name, string value) => Show("", name, value);

    public void Show(ZimoStatType stat, string value) => Show(IconOf(stat), StatTexts.Name(stat), value);

    /// <param name="shape">The icon in front; empty for none.</param>
    public void Show(string shape, string name, string value)
    {
        icon.Shape = shape;
        // A row without a shape hides its icon, so a reused row must turn it on again here.
        icon.SetActive(shape != "");
        textName.Text = name;
        textvalue.Text = value;
    }

    /// <summary>
    /// Stats of one theme share a shape, and a stat that no arm names gets the star.
    /// </summary>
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
