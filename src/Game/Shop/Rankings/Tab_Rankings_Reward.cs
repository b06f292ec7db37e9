using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>What a place of a board brings: the thing itself, or all that is in the box.</summary>
[Rectangle]
public sealed class Tab_Rankings_Reward : Component
{
    public Image cell = null!;
    public Button button = null!;

    [RuntimeState]
    private readonly List<Image> clones = [];

    public void Initialize(ResourceItem? reward)
    {
        foreach (var clone in clones)
            clone.GameObject.Destroy();
        clones.Clear();
        button.GetComponentInChildren<ScrollView>()?.Rewind(); // the row may have shown another rank
        button.SetActive(reward != null);
        if (reward == null)
            return;
        foreach (
            var content in reward.addItems.Count == 0
                ? [reward]
                : reward.addItems.Select(item => ResourceItem.Get(item.id)).OfType<ResourceItem>()
        )
        {
            var clone = cell.Clone(cell.Transform.Parent, active: true);
            clone.Sprite = content.sprite;
            clones.Add(clone);
        }
        button.SetOnClick(() => GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, reward.name));
    }

    protected override void OnCreate() => cell.SetActive(false);
}
