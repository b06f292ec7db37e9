using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Game.Voxel;

namespace Hubbub.Game.Units;

/// <summary>Beside a camera that follows a unit: of what hides it, only the lowest part is drawn.</summary>
public sealed class OpenSight : Component
{
    // In blocks
    private const float HeightOfBody = 0.7f,
        HeightOfHead = 1.7f,
        HeightOfLow = 0.25f,
        HalfWidth = 0.2f,
        MinFoot = 0.05f; // more would hide who lies on the ground, or is a small thing

    /// <summary>In blocks. One sees where walls are, and nobody runs against nothing.</summary>
    public float foot = 0.4f;

    private readonly Collider[] _found = new Collider[64];

    protected override void OnLateUpdate()
    {
        var camera = GetComponent<Camera>()!;
        camera.Followed = null;
        camera.Shown.Clear();
        var follower = GetComponent<bl_LocalOrbitCamera>() ?? Match.Scene?.observeCamera;
        if (follower is not { IsFrezeMove: false, target: { } unit } || !unit.IsAlive())
            return;
        var ahead = Transform.Forward with { Y = 0 };
        var feet = unit.Position + follower.HeightAboveFall * Vector3.UnitY - HalfWidth * ahead; // what he stands before hides nothing
        var isLow = unit.GetComponent<MovableUnit>() is { tunit.dead: true } or { isThing: true };
        var ground = feet.Y - GroundContact.DepthBelow(unit.Position); // or what is cut would jump with him
        camera.Followed = new Vector4(feet with { Y = ground }, isLow ? MinFoot : foot);
        camera.Shown.Add(feet + (isLow ? HeightOfLow : HeightOfBody) * Vector3.UnitY);
        camera.Shown.Add(feet + HeightOfHead * Vector3.UnitY); // also of who has fallen, or a tree's crown would come back over him
        camera.IsBehindBlocks = camera.Shown.Exists(IsBehindBlocks);
    }

    private bool IsBehindBlocks(Vector3 point)
    {
        var count = PhysicsWorld.Current.OverlapCapsule(Transform.Position, point, HalfWidth, _found, GameLayers.Ground);
        foreach (var thing in _found.AsSpan(0, count))
            if (thing.GetComponent<ChunkRenderer>() != null)
                return true;
        return false;
    }

    protected override void OnDisable()
    {
        if (GetComponent<Camera>() is not { } camera)
            return;
        camera.Followed = null;
        camera.Shown.Clear();
    }
}
