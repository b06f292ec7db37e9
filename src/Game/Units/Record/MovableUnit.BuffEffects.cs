using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Units;

// What is seen of its buffs. Friends and foes may see different things of one buff.
public abstract partial class MovableUnit
{
    private const float TintCheckSeconds = 0.2f;

    private readonly BuffEffects _buffObjects = new();
    private readonly BuffEffects _allyBuffObjects = new();
    private readonly BuffEffects _enemyBuffObjects = new();

    /// <summary>When the tint ends.</summary>
    private double _untilAt;

    /// <summary>Of a unit that is too near to the camera to be drawn, stars and shells would still fill the picture.</summary>
    public void LetBuffsBeSeen(bool areSeen) =>
        (_buffObjects.AreSeen, _allyBuffObjects.AreSeen, _enemyBuffObjects.AreSeen) = (areSeen, areSeen, areSeen);

    /// <summary>Everybody's friend is nobody's in particular.</summary>
    private bool isNeutral => tunit.teamTag == Constants.TeamTag.NETURAL;

    /// <summary>Colours the model and its remains for so many seconds, or until a longer tint ends.</summary>
    public void Tint(Color color, float time)
    {
        _untilAt = Math.Max(_untilAt, Time.Now + time);
        Run(Steps());

        IEnumerator<Wait?> Steps()
        {
            Paint(color);
            while (Time.Now < _untilAt)
                yield return Wait.Seconds(TintCheckSeconds);
            Paint(Color.White);
        }
    }

    public void CancelTint() => _untilAt = -1;

    private void Paint(Color color)
    {
        unitSkin.OrNull()?.Tint(color);
        foreach (var model in _deadRenderers)
            model.OrNull()?.OwnMaterial.Set("_Color", color);
    }

    private void ShowBuffEffect(ResourceBuff row)
    {
        if (row.prefab.Get() is { } common)
            ShowBuffEffect(_buffObjects, row, common);
        else if (!isNeutral && TeamTemplateOf(row) is { } template)
            ShowBuffEffect(isMyAlly ? _allyBuffObjects : _enemyBuffObjects, row, template);
    }

    /// <summary>Those that hang on the model went with the old one.</summary>
    private void RestoreBuffEffects()
    {
        foreach (var row in _resBuffs)
            if (row.ContainsTag(Tag.COLLIDER_OBJECT) || row.ContainsTag(Tag.FOLLOW_TARGET))
                ShowBuffEffect(row);
    }

    private Template? TeamTemplateOf(ResourceBuff row) => (isMyAlly ? row.allyPrefab : row.enemyPrefab).Get();

    private void ShowBuffEffect(BuffEffects effects, ResourceBuff row, Template template)
    {
        if (row.ContainsTag(Tag.SHADOW))
            effects.Show(row.id, template, starter.shadow.Transform);
        else if (row.ContainsTag(Tag.COLLIDER_OBJECT) && unitSkin?.collider is { } body)
            effects.Show(row.id, template, body.Transform).Transform.LocalPosition = body.Bounds.Center - body.Transform.Position;
        else if (row.ContainsTag(Tag.FOLLOW_TARGET) && GetComponentInChildren<BuffTarget>() is { } target)
            effects.Show(row.id, template, target.Transform);
        else if (effects.Show(row.id, template, Transform).GetComponentInChildren<WorldLabel>(includeInactive: true) is { } hearts)
            hearts.Offset = starter.label.Offset;
    }

    private void HideBuffEffect(int id)
    {
        _buffObjects.Hide(id);
        _allyBuffObjects.Hide(id);
        _enemyBuffObjects.Hide(id);
    }

    private void RefreshTeamBuff()
    {
        if (isNeutral)
        {
            _allyBuffObjects.Clear();
            _enemyBuffObjects.Clear();
            return;
        }
        var wanted = isMyAlly ? _allyBuffObjects : _enemyBuffObjects;
        var other = isMyAlly ? _enemyBuffObjects : _allyBuffObjects;
        foreach (var row in _resBuffs)
        {
            if (row.prefab.Get() != null || wanted.Has(row.id) || TeamTemplateOf(row) is not { } template)
                continue;
            ShowBuffEffect(wanted, row, template);
            other.Hide(row.id);
        }
    }
}
