using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Matches;

/// <summary>
/// A round wall of fog about what is left of a field. Players outside see nothing else. It counts only while it is shown.
/// </summary>
public sealed class CapsuleFog : Component
{
    /// <summary>From this near on one is as good as outside, squared.</summary>
    private const float Edge = 100;

    private const float AlphaOfFog = 0.5f,
        SizeAroundEye = 30;

    /// <summary>Of its picture. The two sides differ, so that it never seems to repeat.</summary>
    private static readonly Vector2 DriftPerSecond = new(1f / 50, 1f / 30);

    public float height = 1500;

    private Material _material = null!;
    private Vector3 _worldPos;
    private Vector2 _drift;

    [RuntimeState]
    public float radius { get; private set; } = 1;

    public Color color
    {
        set => _material.Set("_Color", value);
    }

    public void Reset(Vector3 worldPos, float radius)
    {
        (_worldPos, this.radius) = (worldPos, radius);
        Place(worldPos, 2 * radius, height);
    }

    /// <summary>How high somebody is does not matter.</summary>
    public bool IsOutside(Vector3 position) =>
        IsActiveAndEnabled && new Vector2(position.X - _worldPos.X, position.Z - _worldPos.Z).LengthSquared() >= radius * radius - Edge;

    protected override void OnCreate()
    {
        _material = GetComponent<BlockModel>()!.OwnMaterial;
        (_material.Blend, _material.Faces) = (BlendMode.Alpha, Faces.Both);
        _material.Set("_Alpha", AlphaOfFog);
    }

    /// <summary>Outside, the fog goes along with the eye.</summary>
    protected override void OnUpdate()
    {
        _drift += DriftPerSecond * Time.Delta;
        _material.SetOffset("_MainTex", _drift, Vector2.One);
        if (Camera.Main is { } camera && IsOutside(camera.Transform.Position))
        {
            _material.DepthTest = DepthTest.NotEqual; // it covers what is nearer, too
            Place(camera.Transform.Position, SizeAroundEye, SizeAroundEye);
        }
        else
        {
            _material.DepthTest = DepthTest.LessOrEqual;
            Place(_worldPos, 2 * radius, height);
        }
    }

    private void Place(Vector3 middle, float width, float height) =>
        (Transform.Position, Transform.LocalScale) = (middle, new Vector3(width, height, width));
}
