namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>A uniform that materials set.</summary>
/// <param name="Floats">How many belong together: 1 to 4.</param>
/// <param name="Default">What the shader's text gives it, for materials that say nothing.</param>
/// <param name="TextureUnit">-1 for numbers.</param>
internal sealed record ShaderProperty(string Name, int Location, int Floats, float[] Default, int TextureUnit = -1)
{
    public static ShaderProperty Read(GL gl, uint program, string name, int location, UniformType type, int count)
    {
        var floats = type switch
        {
            UniformType.Float => 1,
            UniformType.FloatVec2 => 2,
            UniformType.FloatVec3 => 3,
            UniformType.FloatVec4 => 4,
            _ => throw new ShaderException($"'{name}' is a {type}; materials can set floats, vectors of floats and sampler2D."),
        };
        if (count > 1)
            name = name[..name.IndexOf('[')];
        var initial = new float[floats * count];
        for (var i = 0; i < count; i++)
            gl.GetUniform(program, count == 1 ? location : gl.GetUniformLocation(program, $"{name}[{i}]"), initial.AsSpan(i * floats));
        return new ShaderProperty(name, location, floats, initial);
    }

    public void Upload(GL gl, ReadOnlySpan<float> values)
    {
        // A value of another length than the shader's is taken as far as it goes.
        var count = (uint)(Math.Min(values.Length, Default.Length) / Floats);
        if (count > 0)
            gl.Uniform(Location, Floats, count, values);
    }
}
