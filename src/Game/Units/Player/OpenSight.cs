using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Game.Voxel;

namespace Hubbub.Game.Units;

/// <summary>Beside a camera that follows a unit: of what hides it only the lowest part is drawn. From above nothing hides anybody.</summary>
public sealed class OpenSight : Component
{
    // In blocks
    private const float HeightOfChest = 1,
        HeightOfHead = 1.7f,
        HalfWidth = 0.2f,
        MinFoot = 0.05f; // more would hide who lies on the ground

    /// <summary>In blocks. One sees where walls are, and nobody runs against nothing.</summary>
    public float foot = 0.65f;

    private readonly Collider[] _found = new Collider[64];

    protected override void OnLateUpdate()
    {
        var camera = GetComponent<Camera>()!;
        camera.Followed = null;
        var own = GetComponent<bl_LocalOrbitCamera>();
        if (
            own is { enableTopView: true }
            || (own ?? Match.Scene?.observeCamera) is not { IsFrezeMove: false, target: { } unit } follower
            || !unit.IsAlive()
        )
            return;
        var feet = unit.Position + follower.HeightAboveFall * Vector3.UnitY;
        var isDown = unit.GetComponent<MovableUnit>() is { tunit.dead: true };
        var chest = feet + HeightOfChest * Vector3.UnitY;
        camera.Followed = new Vector4(chest, feet.Y + (isDown ? MinFoot : foot));
        camera.IsBehindBlocks = IsBehindBlocks(chest) || !isDown && IsBehindBlocks(feet + HeightOfHead * Vector3.UnitY);
    }

    private bool IsBehindBlocks(Vector3 part)
    {
        var count = PhysicsWorld.Current.OverlapCapsule(Transform.Position, part, HalfWidth, _found, GameLayers.Ground);
        foreach (var thing in _found.AsSpan(0, count))
            if (thing.GetComponent<ChunkRenderer>() != null)
                return true;
        return false;
    }

    protected override void OnDisable() => GetComponent<Camera>()?.Followed = null;
}
