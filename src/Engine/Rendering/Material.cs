using Hubbub.Engine.Rendering.Graphics;

namespace Hubbub.Engine.Rendering;

/// <summary>
/// How a surface looks: a shader from <c>content/Shaders</c> and values for what that declares as uniforms. Several renderers may
/// share one; <see cref="Copy"/> makes another that can be changed alone.
/// </summary>
public sealed class Material(string shader)
{
    public const int HighestRank = 3;

    private readonly Dictionary<string, float[]> _values = [];
    private readonly Dictionary<string, Texture?> _textures = [];
    private BlendMode _blend;
    private DepthTest _depthTest;
    private Faces _faces = Faces.Front;
    private int _order,
        _rank;

    public string Shader => shader;

    public BlendMode Blend
    {
        get => _blend;
        set => Change(ref _blend, value);
    }

    public DepthTest DepthTest
    {
        get => _depthTest;
        set => Change(ref _depthTest, value);
    }

    /// <summary>Higher ones are drawn later; among see-through surfaces of one order the far ones come first.</summary>
    public int Order
    {
        get => _order;
        set => Change(ref _order, value);
    }

    /// <summary>
    /// Of two solid surfaces that have one, the higher stays in sight, even behind the other. What has none hides both as usual.
    /// </summary>
    public int Rank
    {
        get => _rank;
        set => Change(ref _rank, value);
    }

    /// <summary>Which sides of a triangle are drawn.</summary>
    public Faces Faces
    {
        get => _faces;
        set => Change(ref _faces, value);
    }

    public Material Copy()
    {
        var copy = new Material(shader)
        {
            Blend = Blend,
            DepthTest = DepthTest,
            Order = Order,
            Rank = Rank,
            Faces = Faces,
        };
        foreach (var (name, value) in _values)
            copy._values[name] = [.. value];
        foreach (var (name, texture) in _textures)
            copy._textures[name] = texture;
        return copy;
    }

    public void Set(string property, float value) => Set(property, [value]);

    public void Set(string property, in Color color) => Set(property, [color.R, color.G, color.B, color.A]);

    public void Set(string property, Vector4 value) => Set(property, [value.X, value.Y, value.Z, value.W]);

    /// <summary>Fills a float, a vector or an array of floats.</summary>
    public void Set(string property, ReadOnlySpan<float> values)
    {
        if (_values.TryGetValue(property, out var known) && known.Length == values.Length)
        {
            if (values.SequenceEqual(known))
                return;
            values.CopyTo(known);
        }
        else
            _values[property] = values.ToArray();
        Changed();
    }

    public void Set(string property, Texture? texture)
    {
        if (_textures.GetValueOrDefault(property) == texture)
            return;
        texture?.Complete();
        _textures[property] = texture;
        Changed();
    }

    /// <summary>Moves and stretches a texture on the surface, for example to another cell of an atlas.</summary>
    public void SetOffset(string texture, Vector2 offset, Vector2 scale) =>
        Set(PlacementOf(texture), new Vector4(scale, offset.X, offset.Y));

    public bool Has(string property) => _values.ContainsKey(property);

    /// <param name="unset">What the shader takes as long as nobody set it.</param>
    public float GetFloat(string property, float unset = 0) => _values.TryGetValue(property, out var value) ? value[0] : unset;

    /// <summary>White as long as nobody set it.</summary>
    public Color GetColor(string property) =>
        _values.TryGetValue(property, out var value) && value.Length == 4 ? new Color(value[0], value[1], value[2], value[3]) : Color.White;

    public Texture? GetTexture(string property) => _textures.GetValueOrDefault(property);

    /// <summary>What draws the line around a surface; none without the property "_OutlineColor" or while that is transparent.</summary>
    internal Material? Outline
    {
        get
        {
            if (!_values.TryGetValue("_OutlineColor", out var color) || color is not [_, _, _, > 0])
                return null;
            field ??= new Material("Outline") { Faces = Faces.Back };
            field.Blend = IsSolid ? BlendMode.Opaque : BlendMode.Alpha; // after the insides, or it would fill what one sees through
            field.Rank = Rank;
            field.Set("_Alpha", GetFloat("_Alpha", unset: 1));
            field.Set("_OutlineColor", color);
            if (_values.TryGetValue("_OutlineWidth", out var width))
                field.Set("_OutlineWidth", width);
            return field;
        }
    }

    /// <summary>Hides what is behind it. Solid surfaces do; of see-through ones only those that are there for nothing else.</summary>
    internal bool WritesDepth
    {
        get => field || IsSolid;
        init;
    }

    /// <summary>No surface behind it shines through.</summary>
    internal bool IsSolid => _blend is BlendMode.Opaque or BlendMode.Cutout;

    /// <summary>Numbers a material, so that drawing can keep equal ones together.</summary>
    internal int Id { get; } = Host.Current.Renderer.NextMaterialId();

    internal void Apply(GraphicsDevice device, ShaderProgram program)
    {
        var gl = device.Gl;
        foreach (var uniform in program.Properties)
            if (uniform.TextureUnit >= 0)
            {
                gl.ActiveTexture(uniform.TextureUnit);
                gl.BindTexture(
                    TextureTarget.Texture2D,
                    _textures.GetValueOrDefault(uniform.Name)?.Id is > 0 and var id ? id : device.White
                );
            }
            else
                uniform.Upload(gl, _values.GetValueOrDefault(uniform.Name) ?? uniform.Default);
    }

    private const string PlacementEnding = "_ST";

    /// <summary>The usual textures may move in every frame, so their names are not put together each time.</summary>
    private static string PlacementOf(string texture) =>
        texture switch
        {
            "_MainTex" => "_MainTex" + PlacementEnding,
            "_Mask" => "_Mask" + PlacementEnding,
            _ => texture + PlacementEnding,
        };

    private static void Change<T>(ref T field, T value)
    {
        field = value;
        Changed();
    }

    private static void Changed() => Host.Current.Renderer.Touch();
}

/// <summary>
/// How a surface mixes with what is behind it. Shaders put out colours that are multiplied by their alpha; only for a cut-out, which is
/// solid or not there at all, alpha is how much of a pixel it covers, and the colour is the surface's own.
/// </summary>
public enum BlendMode
{
    Opaque,
    Alpha,
    Additive,
    Cutout,
}

public enum DepthTest
{
    LessOrEqual,
    NotEqual,
    Greater,
    Always,
}

public enum Faces
{
    Front,
    Back,
    Both,
}
