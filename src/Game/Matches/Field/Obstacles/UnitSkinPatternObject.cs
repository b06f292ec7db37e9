using Hubbub.Engine.Physics;

namespace Hubbub.Game.Matches;

/// <summary>The look of a piece of a jump course. Pieces hang on each other by their four points.</summary>
public sealed class UnitSkinPatternObject : UnitSkin
{
    private const float HeightToJump = 5;

    // Around the piece, in order
    public Transform m_point0 = null!,
        m_point1 = null!,
        m_point2 = null!,
        m_point3 = null!;

    /// <summary>Degrees, as the course says it.</summary>
    public int rot;

    private ReadOnlySpan<Transform> Points => new[] { m_point0, m_point1, m_point2, m_point3 };

    public void SetRotation(int rot)
    {
        this.rot = rot;
        Transform.Rotation = Rotation.FromEuler(0, rot, 0);
    }

    public void SetFlip(bool flip) => Transform.LocalScale = new Vector3(flip ? -1 : 1, 1, 1);

    public void SetPosition(Vector3 pos) => Transform.Position = pos;

    /// <summary>Moves the piece so that one of its points lies there; without a point the piece itself.</summary>
    public void SetPoint(int posType, Vector3 pos) =>
        SetPosition(posType < 0 ? pos : pos + (Transform.Position - TypeToPoint(posType, flipState: false).Position));

    /// <summary>The point that lies on that side now.</summary>
    public Transform TypeToPoint(int type, bool flipState)
    {
        rot = rot switch
        {
            < -360 => 0,
            > 360 => 360,
            < 0 => rot + 360,
            _ => rot,
        };
        if (rot > 180)
            rot = 360 - rot;
        var index = type + rot / 90 + (flipState ? 2 : 0);
        return Points[(index % Points.Length + Points.Length) % Points.Length];
    }

    /// <summary>A zone around the piece that knows who is on it.</summary>
    public EnterTrigger CreateIndexEnterTrigger()
    {
        var (min, max) = (m_point0.Position, m_point0.Position);
        foreach (var point in Points)
            (min, max) = (Vector3.Min(min, point.Position), Vector3.Max(max, point.Position));
        var zone = new GameObject(EnterTrigger.CoursePiece) { Layer = GameLayers.PlatformsForSkill };
        zone.Transform.SetParent(Transform.Parent);
        zone.Transform.Position = (min + max) / 2;
        var box = zone.AddComponent<BoxCollider>();
        (box.IsTrigger, box.Size) = (true, max - min + new Vector3(0, HeightToJump, 0));
        var trigger = zone.AddComponent<EnterTrigger>();
        trigger.preserve = true;
        return trigger;
    }
}
