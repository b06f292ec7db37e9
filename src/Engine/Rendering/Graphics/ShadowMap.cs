namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>How far the sun's light reaches, seen from the sun.</summary>
internal sealed unsafe class ShadowMap
{
    public const int TextureUnit = 7;

    /// <summary>Pixels a side. <c>World.glsl</c> knows the one for soft shadows, too.</summary>
    private const int SoftResolution = 2048,
        HardResolution = 1024;

    /// <summary>How far before and behind the middle something may stand and still cast a shadow into it.</summary>
    private const float Depth = 48;

    private readonly GraphicsDevice _device;
    private readonly uint _texture,
        _framebuffer;

    public ShadowMap(GraphicsDevice device, bool isSoft)
    {
        (_device, IsSoft) = (device, isSoft);
        var gl = device.Gl;
        _texture = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, _texture);
        gl.TexImage2D(
            TextureTarget.Texture2D,
            InternalFormat.DepthComponent16,
            (uint)Resolution,
            (uint)Resolution,
            PixelFormat.DepthComponent,
            PixelType.UnsignedInt,
            null
        );
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, TextureSetting.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, TextureSetting.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareMode, TextureSetting.CompareRefToTexture);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareFunc, TextureSetting.Lequal);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, TextureSetting.ClampToBorder);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, TextureSetting.ClampToBorder);
        // Beyond the map the sun shines
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureBorderColor, Vector4.One);

        _framebuffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _framebuffer);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, _texture, 0);
        gl.DrawBuffer(DrawBufferMode.None);
        gl.ReadBuffer(ReadBufferMode.None);
    }

    public bool IsSoft { get; }
    public int Resolution => ResolutionFor(IsSoft);

    /// <summary>Leads from the world to a cube of -1 to 1 around what the camera looks at.</summary>
    public static Matrix4x4 Around(Vector3 eye, Vector3 ahead, Quaternion light, float width, bool isSoft)
    {
        var flat = ahead with { Y = 0 };
        var center = flat.LengthSquared() < 1e-6f ? eye : eye + Vector3.Normalize(flat) * width * 0.45f;
        var toLight = Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(light));

        // In steps of whole pixels, or the edges of shadows would crawl as the camera moves.
        var pixel = width / ResolutionFor(isSoft);
        var middle = Vector3.Transform(center with { Y = 0 }, toLight);
        middle = new Vector3(MathF.Round(middle.X / pixel) * pixel, MathF.Round(middle.Y / pixel) * pixel, middle.Z);
        return toLight * Matrix4x4.CreateTranslation(-middle) * Matrix4x4.CreateScale(2 / width, 2 / width, 1 / Depth);
    }

    public void BeginDrawing(GL gl, in Region part)
    {
        var (x, y, width, height) = part.In(new Rect(0, 0, Resolution, Resolution));
        gl.Scissor(x, y, width, height);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _framebuffer);
        gl.Viewport(0, 0, (uint)Resolution, (uint)Resolution);
        gl.Clear(ClearBufferMask.DepthBufferBit);
    }

    public void Drop()
    {
        _device.Drop(GpuObject.Framebuffer, _framebuffer);
        _device.Drop(GpuObject.Texture, _texture);
    }

    public void Bind(GL gl)
    {
        gl.ActiveTexture(TextureUnit);
        gl.BindTexture(TextureTarget.Texture2D, _texture);
    }

    private static int ResolutionFor(bool isSoft) => isSoft ? SoftResolution : HardResolution;
}
