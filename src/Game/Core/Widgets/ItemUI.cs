using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

/// <summary>The pooled picture of a reward, with its name and number if there are any.</summary>
[Rectangle]
public sealed class ItemUI : GameObjectPool
{
    public Image imageIcon = null!;
    public Text textName = null!;
    public Panel textCount = null!;

    private Action? callback;

    public static ItemUI? Spawn(Transform parent) => ObjectPoolManager.LoadGameObject("Commons/ItemUI", parent)?.GetComponent<ItemUI>();

    public void Initialize(Sprite? sprite, string? name, int? count = null)
    {
        imageIcon.Sprite = sprite;
        imageIcon.SetActive(sprite != null);
        textName.Text = name ?? "";
        textName.SetActive(name != null);
        textCount.Label = $"×{count}";
        textCount.SetActive(count != null);
    }

    public void InitCallback(Action callback) => this.callback = callback;

    public void OnClickToButton() => callback?.Invoke();

    public override void Initialize() { }

    public override void Release() => callback = null;
}
