using Silk.NET.OpenGL;

namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>A compiled pair of shaders.</summary>
internal sealed class ShaderProgram
{
    private const string Header = "#version 330 core\n";

    private readonly GraphicsDevice _device;
    private readonly Dictionary<string, int> _uniforms = [];

    /// <exception cref="ShaderException">The driver refuses the text; the message carries its reasons.</exception>
    public ShaderProgram(GraphicsDevice device, string vertex, string fragment)
    {
        _device = device;
        var gl = device.Gl;
        var stages = (Compile(gl, ShaderType.VertexShader, vertex), Compile(gl, ShaderType.FragmentShader, fragment));
        Id = gl.CreateProgram();
        gl.AttachShader(Id, stages.Item1);
        gl.AttachShader(Id, stages.Item2);
        gl.LinkProgram(Id);
        gl.DeleteShader(stages.Item1);
        gl.DeleteShader(stages.Item2);
        if (gl.GetProgram(Id, ProgramPropertyARB.LinkStatus) == 0) throw new ShaderException(gl.GetProgramInfoLog(Id));
    }

    ~ShaderProgram() => _device.Drop(GpuObject.Program, Id);

    public uint Id { get; }

    /// <summary>The place of a uniform, -1 when the shader does not use it.</summary>
    public int Find(string uniform)
    {
        if (!_uniforms.TryGetValue(uniform, out var location)) _uniforms[uniform] = location = _device.Gl.GetUniformLocation(Id, uniform);
        return location;
    }

    private static uint Compile(GL gl, ShaderType type, string source)
    {
        var shader = gl.CreateShader(type);
        gl.ShaderSource(shader, Header + source);
        gl.CompileShader(shader);
        if (gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0) throw new ShaderException(gl.GetShaderInfoLog(shader));
        return shader;
    }
}

internal sealed class ShaderException(string message) : Exception(message);
