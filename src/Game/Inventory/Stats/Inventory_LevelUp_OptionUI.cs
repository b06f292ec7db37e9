/*
 * Spawn loads a row under the given parent, and the Initialize with three arguments then fills it
 * with a level, a value and the look of a locked or an open bonus.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>A bonus of a character with the level that opens it.</summary>
[Rectangle]
public sealed class Inventory_LevelUp_OptionUI : GameObjectPool
{
    public GameObject lockObject = null!;
    public GameObject openObject = null!;
    public Color lockColor = Color.White;
    public Color openColor = Color.White;
    public Text textLevel = null!;
    public Text textValue = null!;

    public static Inventory_LevelUp_OptionUI Spawn(Transform parent) =>
        ObjectPoolManager.LoadGameObject("Popup/Inventory/Inventory_LevelUp_OptionUI", parent)!.GetComponent<Inventory_LevelUp_OptionUI>()!;

    public override void Initialize() { }

    public override void Release() { }

    /// <summary>
    /// Sets both objects, both texts and both colours on every call, so a row that is filled again
    /// keeps nothing of its former state.
    /// </summary>
    public void Initialize(bool isOpen, int level, string value)
    {
        lockObject.SetActive(!isOpen);
        openObject.SetActive(isOpen);
        textLevel.Text = LocalizerUtility.L("LV", level);
        textValue.Text = value;
        textLevel.Color = textValue.Color = isOpen ? openColor : lockColor;
    }
}
