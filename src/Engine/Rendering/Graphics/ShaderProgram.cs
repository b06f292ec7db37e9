namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>A compiled pair of shaders, and what materials can set on it.</summary>
internal sealed class ShaderProgram
{
    private readonly GraphicsDevice _device;

    /// <exception cref="ShaderException">The driver refuses the text; the message carries its reasons.</exception>
    public ShaderProgram(GraphicsDevice device, string vertex, string fragment)
    {
        _device = device;
        var gl = device.Gl;
        var (first, second) = (Compile(gl, ShaderType.VertexShader, vertex), Compile(gl, ShaderType.FragmentShader, fragment));
        Id = gl.CreateProgram();
        gl.AttachShader(Id, first);
        gl.AttachShader(Id, second);
        foreach (var input in Enum.GetValues<VertexInput>())
            gl.BindAttribLocation(Id, (uint)input, input.ToString().ToLowerInvariant());
        gl.LinkProgram(Id);
        gl.DeleteShader(first);
        gl.DeleteShader(second);
        if (gl.GetProgram(Id, ProgramProperty.LinkStatus) == 0)
            throw new ShaderException(gl.GetProgramInfoLog(Id));

        World = gl.GetUniformLocation(Id, "world");
        (Kept, Share) = (gl.GetUniformLocation(Id, "kept"), gl.GetUniformLocation(Id, "share"));
        if (gl.GetUniformBlockIndex(Id, "View") is var view and not uint.MaxValue)
            gl.UniformBlockBinding(Id, view, ViewBlock.Binding);
        Properties = ListProperties(gl);
    }

    ~ShaderProgram() => _device.Drop(GpuObject.Program, Id);

    public uint Id { get; }

    /// <summary>The place of the matrix that leads from a mesh into the world.</summary>
    public int World { get; }

    /// <summary>The place of what is drawn of a model, in the open form.</summary>
    public int Kept { get; }

    /// <summary>The place of how many of its pixels are drawn.</summary>
    public int Share { get; }

    public ShaderProperty[] Properties { get; }

    private static uint Compile(GL gl, ShaderType type, string source)
    {
        var shader = gl.CreateShader(type);
        gl.ShaderSource(shader, source);
        gl.CompileShader(shader);
        if (gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0)
            throw new ShaderException(gl.GetShaderInfoLog(shader));
        return shader;
    }

    private ShaderProperty[] ListProperties(GL gl)
    {
        gl.UseProgram(Id);
        var properties = new List<ShaderProperty>();
        var textures = 0;
        for (uint i = 0; i < gl.GetProgram(Id, ProgramProperty.ActiveUniforms); i++)
        {
            var name = gl.GetActiveUniform(Id, i, out var size, out var type);
            var location = gl.GetUniformLocation(Id, name);
            if (location < 0 || location == World || location == Kept || location == Share)
                continue; // a uniform of the view has no place of its own

            if (type == UniformType.Sampler2DShadow)
                gl.Uniform1(location, ShadowMap.TextureUnit);
            else if (type == UniformType.Sampler3D)
                gl.Uniform1(location, LampField.TextureUnit);
            else if (type == UniformType.Sampler2D)
            {
                gl.Uniform1(location, textures);
                properties.Add(new ShaderProperty(name, location, 0, [], textures++));
            }
            else
                properties.Add(ShaderProperty.Read(gl, Id, name, location, type, size));
        }
        return [.. properties];
    }
}

internal sealed class ShaderException(string message) : Exception(message);
