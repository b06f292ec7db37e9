/*
 * Sums the light of the scene's lamps into a grid on the processor and keeps it as a 3D texture.
 * Update gathers the lamps and, only when they differ from those used last, lets Build lay a box
 * around them, add each one through Shine, squeeze the sums into bytes and Upload them. Start and
 * Scale lead from a place in the world to one in the texture that Bind selects, so they are to be
 * read after Update.
 */
namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>
/// The light of all lamps together, worked out once for a grid of places around them: a pixel only looks it up, however many lamps there
/// are. <c>Block.glsl</c> reads it.
/// </summary>
internal sealed unsafe class LampField(GraphicsDevice device)
{
    /// <summary>
    /// ShaderProgram points sampler3D uniforms at this unit, so Bind need not set one.
    /// </summary>
    public const int TextureUnit = 6;

    private const float SmallestCell = 0.5f;
    private const int MaxCells = 192;

    /// <summary>What a full pixel stands for. They hold roots, which are exact where it is dark.</summary>
    private const float Brightest = 2.5f;

    private readonly List<Lamp> _lamps = [],
        _found = [];
    private uint _texture;

    /// <summary>Its lowest corner; w counts up with each change and is 0 without lamps.</summary>
    public Vector4 Start { get; private set; }

    /// <summary>One over its size.</summary>
    public Vector4 Scale { get; private set; }

    public void Update(RenderScene scene)
    {
        _found.Clear();
        if (scene.Atmosphere is { LampStrength: > 0 } air)
            foreach (var lamp in scene.Lamps)
                _found.Add(
                    new Lamp(lamp.World.Translation, lamp.Color.ToLinear().AsVector3() * lamp.Strength * air.LampStrength, lamp.Radius)
                );
        // Records compare by value, so a lamp that moves, changes or takes another turn in the
        // list leads to a rebuild. So does the atmosphere's strength, which is already multiplied
        // in.
        if (_found.SequenceEqual(_lamps))
            return;
        _lamps.Clear();
        _lamps.AddRange(_found);
        if (_lamps.Count == 0)
            Start = default;
        else
            Build();
    }

    public void Bind(GL gl)
    {
        gl.ActiveTexture(TextureUnit);
        gl.BindTexture(TextureTarget.Texture3D, _texture);
    }

    private void Build()
    {
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var lamp in _lamps)
            (low, high) = (
                Vector3.Min(low, lamp.Place - new Vector3(lamp.Radius)),
                Vector3.Max(high, lamp.Place + new Vector3(lamp.Radius))
            );
        var size = high - low;
        // Cells measure half a unit until the longest side passes 96 units; from there they grow,
        // which bounds memory and work.
        var cell = Math.Max(SmallestCell, Math.Max(size.X, Math.Max(size.Y, size.Z)) / MaxCells);
        // One lamp of radius 4 has a side of 8, so 8 / 0.5 + 2 = 18 points. The last point lies
        // beyond the box, where no lamp reaches, so the clamped edge stays dark.
        var (width, height, depth) = ((int)(size.X / cell) + 2, (int)(size.Y / cell) + 2, (int)(size.Z / cell) + 2);
        var light = new Vector3[width * height * depth];
        foreach (var lamp in _lamps)
            Shine(lamp, light, low, cell, width, height);

        var pixels = new byte[light.Length * 4];
        for (var i = 0; i < light.Length; i++)
        {
            // Pools with an edge, in which no wall turns white
            var most = Math.Max(light[i].X, Math.Max(light[i].Y, light[i].Z));
            // The strongest channel only nears Brightest, as 1 / 0.4 = 2.5, so it fits a byte.
            // Grey light of 1 gives 1 / 1.12 / 1.4 / 2.5 = 0.255, with the root 0.505, stored as
            // 128.
            var root = Vector3.SquareRoot(light[i] * (most / (most + 0.12f) / (1 + most * 0.4f) / Brightest)) * 255;
            (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 2]) = ((byte)root.X, (byte)root.Y, (byte)root.Z);
        }
        Upload(pixels, (uint)width, (uint)height, (uint)depth);
        // Half a cell lower, because a texel's value sits at its centre: the point at low has to
        // be looked up at 0.5 / width, not at 0.
        Start = new Vector4(low - new Vector3(cell / 2), Start.W + 1);
        Scale = new Vector4(1 / (width * cell), 1 / (height * cell), 1 / (depth * cell), 0);
    }

    private static void Shine(in Lamp lamp, Vector3[] light, Vector3 low, float cell, int width, int height)
    {
        var (from, to) = ((lamp.Place - new Vector3(lamp.Radius) - low) / cell, (lamp.Place + new Vector3(lamp.Radius) - low) / cell);
        for (var z = (int)MathF.Ceiling(from.Z); z <= to.Z; z++)
        for (var y = (int)MathF.Ceiling(from.Y); y <= to.Y; y++)
        for (var x = (int)MathF.Ceiling(from.X); x <= to.X; x++)
        {
            var towards = lamp.Place - (low + new Vector3(x, y, z) * cell);
            var distance = towards.LengthSquared();
            var end = Math.Max(1 - distance / (lamp.Radius * lamp.Radius), 0);
            // This is 0 at the lamp's height and above. Two units straight below it is 4 / 4.5 =
            // 0.89, which lifts the factor from 0.7 to 2.48.
            var below = Math.Max(towards.Y, 0) * towards.Y / (distance + 0.5f); // lamps have a roof
            light[(z * height + y) * width + x] += lamp.Light * (end * end * (0.7f + 2 * below) / (1 + distance * 0.2f));
        }
    }

    private void Upload(byte[] pixels, uint width, uint height, uint depth)
    {
        var gl = device.Gl;
        if (_texture == 0)
            _texture = gl.GenTexture();
        Bind(gl);
        // This setting outlives a call: a row length left by other code would skew the rows.
        gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
        gl.TexImage3D(
            TextureTarget.Texture3D,
            InternalFormat.Rgba8,
            width,
            height,
            depth,
            PixelFormat.Rgba,
            PixelType.UnsignedByte,
            pixels
        );
        // There are no smaller copies, and the default filter would need them to show anything.
        gl.TexParameter(TextureTarget.Texture3D, TextureParameterName.TextureMinFilter, TextureSetting.Linear);
        gl.TexParameter(TextureTarget.Texture3D, TextureParameterName.TextureMagFilter, TextureSetting.Linear);
        gl.TexParameter(TextureTarget.Texture3D, TextureParameterName.TextureWrapS, TextureSetting.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture3D, TextureParameterName.TextureWrapT, TextureSetting.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture3D, TextureParameterName.TextureWrapR, TextureSetting.ClampToEdge);
    }

    private readonly record struct Lamp(Vector3 Place, Vector3 Light, float Radius);
}
