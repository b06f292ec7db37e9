using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>Lets the picture on a surface flow, like water.</summary>
public sealed class ParticleUVAnimator : Component
{
    /// <summary>Widths and heights of the picture a second.</summary>
    public Vector2 speed = Vector2.One;

    private Material _material = null!;
    private Vector2 _offset;

    protected override void OnStart() => _material = GetComponent<MeshRenderer>()!.OwnMaterial;

    protected override void OnUpdate()
    {
        _offset += speed * Time.Delta;
        _offset -= new Vector2(MathF.Floor(_offset.X), MathF.Floor(_offset.Y)); // large numbers would make it jerk
        _material.SetOffset("_MainTex", _offset, Vector2.One);
    }
}
