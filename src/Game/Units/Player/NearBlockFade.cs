using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Game.Voxel;

namespace Hubbub.Game.Units;

/// <summary>
/// Beside a camera that follows a unit: blocks between the two have a round opening, through which one sees the unit. What it stands on
/// stays, and so does what is beside and behind it.
/// </summary>
public sealed class NearBlockFade : Component
{
    /// <summary>It closes more slowly than it opens, or it would blink for who runs past a row of posts.</summary>
    private const float SecondsToOpen = 0.2f,
        SecondsToClose = 0.6f;

    // In blocks
    private const float HalfWidth = 1.1f,
        Middle = 1,
        GapBeforeUnit = 0.3f; // no wall is nearer to it

    /// <summary>Heights of the unit that are never hidden. Low walls may hide the feet of who stands.</summary>
    private static readonly float[] Standing = [1, 1.7f],
        Lying = [0.3f];

    public WorldTerrain blocks = null!;

    private readonly CastHit[] _hits = new CastHit[16];
    private Material[] _materials = [];
    private float _open;

    protected override void OnStart() =>
        _materials = [
            .. blocks.blockSet.atlases.Where(static atlas => atlas.surface == Surface.Solid).Select(static atlas => atlas.material),
        ];

    protected override void OnLateUpdate()
    {
        var unit = GetComponent<bl_LocalOrbitCamera>() is { IsFrezeMove: false, target: { } target } && target.IsAlive() ? target : null;
        var isHidden = unit != null && blocks.map.chunks.list.Length > 0 && IsHidden(unit);
        _open = Math.Clamp(_open + Time.UnscaledDelta / (isHidden ? SecondsToOpen : -SecondsToClose), 0, 1);
        Open(unit == null ? 0 : _open, unit?.Position ?? default);
    }

    protected override void OnDisable() => Open(_open = 0, default);

    private bool IsHidden(Transform unit)
    {
        var eye = Transform.Position;
        foreach (var height in unit.GetComponent<MovableUnit>() is { tunit.dead: true } ? Lying : Standing)
        {
            var way = unit.Position + height * Vector3.UnitY - eye;
            var length = way.Length() - GapBeforeUnit;
            var count = PhysicsWorld.Current.RaycastAll(eye, way, length, _hits, 1 << blocks.GameObject.Layer);
            foreach (var hit in _hits.AsSpan(0, count))
                if (hit.Collider.GetComponent<ChunkRenderer>() != null)
                    return true;
        }
        return false;
    }

    private void Open(float share, Vector3 feet)
    {
        Cut? cut = null;
        if (share > 0)
        {
            var (eye, level) = (Transform.Position, Vector3.Normalize(Transform.Forward with { Y = 0 }));
            var plane = new Plane(level, GapBeforeUnit - Vector3.Dot(feet, level));
            cut = new Cut(plane, Matrix4x4.Identity, new Vector4(feet + Middle * Vector3.UnitY, share * HalfWidth));
        }
        foreach (var material in _materials)
            if (material.Cut != cut)
            {
                material.Cut = cut;
                material.Set("_Floor", feet.Y);
            }
    }
}
