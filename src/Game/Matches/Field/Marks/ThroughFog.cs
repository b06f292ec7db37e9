using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Matches;

/// <summary>Fog only dims this model, so that a place to go to is not lost in it.</summary>
public sealed class ThroughFog : Component
{
    private const float MaxFog = 0.6f;

    protected override void OnCreate() => GetComponent<BlockModel>()!.OwnMaterial.Set("_MaxFog", MaxFog);
}
