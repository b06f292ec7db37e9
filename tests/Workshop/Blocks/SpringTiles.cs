using Hubbub.Engine.Objects;
using Hubbub.Workshop.Playground;

namespace Hubbub.Workshop.Blocks;

/// <summary>Throws up units that step on a spring, also on one that was just built.</summary>
public sealed class SpringTiles : Component
{
    public TownMap town = null!;
    public Runner runner = null!;
    public float power = 13;

    protected override void OnUpdate()
    {
        var feet = runner.Transform.Position;
        if (!runner.IsGrounded || town.terrain.GetMapTile(new Vector3i((int)feet.X, (int)feet.Y, (int)feet.Z)) is not { } tile)
            return;
        if (tile.tileID == town.Tile("spring").id)
            runner.Throw(power);
    }
}
