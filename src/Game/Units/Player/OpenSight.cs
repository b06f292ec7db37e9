using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>Beside a camera that follows a unit: of what is nearer only the lowest part is drawn. From above nothing hides anybody.</summary>
public sealed class OpenSight : Component
{
    private const float HeightOfChest = 1;

    /// <summary>In blocks. More would hide who lies on the ground.</summary>
    private const float LeastFoot = 0.05f;

    /// <summary>In blocks. One sees where walls are, and nobody runs against nothing.</summary>
    public float foot = 0.65f;

    protected override void OnLateUpdate()
    {
        var camera = GetComponent<Camera>()!;
        camera.Followed = null;
        if (
            GetComponent<bl_LocalOrbitCamera>()?.enableTopView == true
            || Match.Scene?.observeCamera is not { IsFrezeMove: false, target: { } unit } follower
            || !unit.IsAlive()
        )
            return;
        var feet = unit.Position + follower.HeightAboveFall * Vector3.UnitY;
        var isDown = unit.GetComponent<MovableUnit>() is { tunit.dead: true };
        camera.Followed = new Vector4(feet + HeightOfChest * Vector3.UnitY, feet.Y + (isDown ? LeastFoot : foot));
    }

    protected override void OnDisable() => GetComponent<Camera>()?.Followed = null;
}
