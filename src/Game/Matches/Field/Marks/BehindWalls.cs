using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Matches;

/// <summary>This model shows only where something hides it, so that a place to go to is never lost behind a wall.</summary>
public sealed class BehindWalls : Component
{
    protected override void OnCreate()
    {
        var material = GetComponent<BlockModel>()!.OwnMaterial;
        (material.DepthTest, material.Order) = (DepthTest.Greater, 1);
    }
}
