/*
 * Spawn gets an instance through the object pool, Initialize with a sprite fills it for one
 * reward, and InitCallback sets what a click does; Release drops that callback, so it has to be
 * set again for the next use.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

/// <summary>The pooled picture of a reward, with its name and number if there are any.</summary>
[Rectangle]
public sealed class ItemUI : GameObjectPool
{
    public Button button = null!;
    public Image imageIcon = null!;
    public Text textName = null!;
    public Panel textCount = null!;

    private Action? callback;

    /// <summary>What the picture says under a resting mouse.</summary>
    public string Hint
    {
        get => button.Hint;
        set => button.Hint = value;
    }

    public static ItemUI? Spawn(Transform parent) => ObjectPoolManager.LoadGameObject("Commons/ItemUI", parent)?.GetComponent<ItemUI>();

    public void Initialize(Sprite? sprite, string? name, int? count = null)
    {
        // Clears what an earlier reward left, so a caller sets its own Hint after this call.
        Hint = "";
        imageIcon.Sprite = sprite;
        imageIcon.SetActive(sprite != null);
        textName.Text = name ?? "";
        textName.SetActive(name != null);
        // Without a count this is a bare "×", which the next line hides; a count of 0 still shows
        // as "×0".
        textCount.Label = $"×{count}";
        textCount.SetActive(count != null);
    }

    public void InitCallback(Action callback) => this.callback = callback;

    public void OnClickToButton() => callback?.Invoke();

    public override void Initialize() { }

    public override void Release() => callback = null;
}
