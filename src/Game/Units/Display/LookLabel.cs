using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Units;

/// <summary>A few words over what the player looks at. Its objects are made when it first shows.</summary>
internal sealed class LookLabel
{
    private WorldLabel? _label;

    /// <param name="owner">The label ends with it.</param>
    public void Show(Transform owner, Vector3 place, string text)
    {
        _label ??= Template.Create<WorldLabel>("Prefabs/Units/LookLabel", owner);
        _label.Offset = place - owner.Position;
        _label.Label = text;
        _label.SetActive(true);
    }

    public void Hide() => _label?.SetActive(false);
}
