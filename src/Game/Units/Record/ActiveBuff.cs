using Hubbub.Engine.Templates;

namespace Hubbub.Game.Units;

/// <summary>A buff that a unit has, and what is seen of it.</summary>
internal sealed class ActiveBuff(ResourceBuff row, TBuff record)
{
    private Template? _shown;
    private GameObject? _effect;

    public ResourceBuff Row => row;
    public TBuff Record { get; set; } = record;

    /// <param name="isAlly">None for somebody who is neither friend nor foe: only what everybody sees is shown.</param>
    public void ShowEffect(MovableUnit unit, bool? isAlly)
    {
        var template = row.prefab.Get()
            ?? (
                isAlly switch
                {
                    true => row.allyPrefab,
                    false => row.enemyPrefab,
                    null => null,
                }
            )?.Get();
        if (template == _shown)
            return;
        HideEffect();
        if (template == null)
            return;
        _shown = template;
        _effect = ObjectPoolManager.LoadGameObject(template, unit.Transform);
        if (row.ContainsTag(Tag.COLLIDER_OBJECT))
            _effect!.Transform.Position = unit.center;
    }

    public void HideEffect()
    {
        GameObjectManager.Instance.Dismiss(_effect);
        (_shown, _effect) = (null, null);
    }
}
