using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>The arm that players see out of their unit's eyes. It has the hand and the sleeve of their figure.</summary>
public sealed class OwnArm : Component
{
    private UnitSkin? _figure;

    protected override void OnUpdate()
    {
        var figure = GetComponentInParent<CharacterMotor>()?.GetComponentInChildren<UnitSkin>(includeInactive: true);
        if (figure == _figure || figure?.ArmColors is not var (hand, sleeve))
            return;
        _figure = figure;
        var material = GetComponent<BlockModel>()!.OwnMaterial;
        material.Set("_Color1", hand);
        material.Set("_Color2", sleeve);
    }
}
