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
    private const float MostToSide = 1.1f,
        LeastToSide = 0.75f,
        Edge = 0.25f, // is hardly open
        Middle = 1,
        GapBeforeUnit = 0.3f; // no wall is nearer to it

    /// <summary>Heights of the unit that are never hidden. A low step may hide the feet of who stands.</summary>
    private static readonly float[] Standing = [0.6f, 1.7f],
        Lying = [0.3f];

    public WorldTerrain blocks = null!;

    private readonly CastHit[] _hits = new CastHit[16];
    private Material[] _materials = [];
    private float _halfWidth;

    protected override void OnStart() =>
        _materials = [
            .. blocks.blockSet.atlases.Where(static atlas => atlas.surface == Surface.Solid).Select(static atlas => atlas.material),
        ];

    protected override void OnLateUpdate()
    {
        if (blocks.map.chunks.list.Length == 0 || GetComponent<bl_LocalOrbitCamera>() is not { IsFrezeMove: false, target: { } unit })
            Open(default, halfWidth: 0);
        else if (unit.IsAlive())
        {
            var wish = IsHidden(unit) ? FindRoomBeside(unit) : 0;
            var step = MostToSide * Time.UnscaledDelta;
            Open(unit.Position, Math.Clamp(wish, _halfWidth - step / SecondsToClose, _halfWidth + step / SecondsToOpen));
        }
    }

    protected override void OnDisable() => Open(default, halfWidth: 0);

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

    /// <summary>Through a wider opening one would look into the walls of a lane, which have no inside.</summary>
    private float FindRoomBeside(Transform unit)
    {
        var room = MostToSide - Edge;
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            if (
                PhysicsWorld.Current.Raycast(
                    unit.Position + Middle * Vector3.UnitY,
                    side * Transform.Right,
                    room,
                    out var wall,
                    1 << blocks.GameObject.Layer
                )
            )
                room = wall.Distance;
        return Math.Max(LeastToSide, room + Edge);
    }

    private void Open(Vector3 feet, float halfWidth)
    {
        _halfWidth = halfWidth;
        Cut? cut = null;
        if (halfWidth > 0)
        {
            var level = Vector3.Normalize(Transform.Forward with { Y = 0 });
            var plane = new Plane(level, GapBeforeUnit - Vector3.Dot(feet, level));
            cut = new Cut(plane, Matrix4x4.Identity, new Vector4(feet + Middle * Vector3.UnitY, halfWidth));
        }
        foreach (var material in _materials)
            if (material.Cut != cut)
            {
                material.Cut = cut;
                material.Set("_Floor", feet.Y);
            }
    }
}
