using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>Holds a value of its model's surface, whatever else changes it: a number, a colour or several numbers.</summary>
public sealed class MaterialFloatArrayKeeper : Component
{
    /// <summary>As the shader calls it.</summary>
    public string property = "";

    public float[] floatArray = [];

    private Material _material = null!;

    protected override void OnStart() => _material = GetComponent<BlockModel>()!.OwnMaterial;

    protected override void OnLateUpdate() => _material.Set(property, floatArray);
}
