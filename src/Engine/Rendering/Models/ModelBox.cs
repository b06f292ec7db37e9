namespace Hubbub.Engine.Rendering.Models;

/// <summary>A box of a model.</summary>
[TemplateData]
public sealed class ModelBox
{
    public Color Color { get; set; } = Color.White;

    /// <summary>Width, height and depth.</summary>
    public Vector3 Size { get; set; } = Vector3.One;

    /// <summary>The middle of its underside.</summary>
    public Vector3 At { get; set; }

    /// <summary>The radius of its edges; 0 leaves them sharp, none takes a narrow one that suits the box.</summary>
    public float? Round { get; set; }

    /// <summary>Shines by itself, in the light of day and at night.</summary>
    public bool Glow { get; set; }

    /// <summary>1 to 3: tinted by that colour of the material.</summary>
    public int Dye { get; set; }
}

/// <summary>Parts of a model that are moved, turned and scaled together.</summary>
[TemplateData]
public sealed class ModelGroup
{
    public Vector3 At { get; set; }

    /// <summary>Degrees about the three axes.</summary>
    public Vector3 Turn { get; set; }

    public float Scale { get; set; } = 1;

    public List<ModelBox> Boxes { get; set; } = [];
    public List<ModelGroup> Groups { get; set; } = [];

    /// <summary>From its space into that of what it belongs to.</summary>
    public Matrix4x4 ToMatrix() =>
        Matrix4x4.CreateScale(Scale) * Matrix4x4.CreateFromQuaternion(Rotation.FromEuler(Turn)) * Matrix4x4.CreateTranslation(At);
}
