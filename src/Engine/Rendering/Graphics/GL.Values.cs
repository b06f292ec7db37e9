/*
 * Gives calls to OpenGL typed names for the plain numbers that they pass on. The driver sees just
 * the number, so a changed value asks for something else or raises an OpenGL error, whatever the
 * name says. An enum stands for one kind of parameter, which is why numbers recur: 0x0203 is
 * Lequal both as a depth test and as a texture setting.
 */
namespace Hubbub.Engine.Rendering.Graphics;

// What the functions of OpenGL take, by the names and numbers of its registry.

internal enum BlendEquation
{
    FuncAdd = 0x8006,
}

internal enum BlendingFactor
{
    One = 0x0001,
    /// <summary>
    /// With One for the source, this suits colours already multiplied by their alpha: at alpha 0.25
    /// the source is added to three quarters of the target.
    /// </summary>
    OneMinusSrcAlpha = 0x0303,
}

internal enum BlitFramebufferFilter
{
    Nearest = 0x2600,
}

internal enum BufferTarget
{
    ArrayBuffer = 0x8892,
    ElementArrayBuffer = 0x8893,
    UniformBuffer = 0x8A11,
}

internal enum BufferUsage
{
    StreamDraw = 0x88E0,
    StaticDraw = 0x88E4,
}

/// <summary>
/// Single bits, so that one call can name several buffers: colour and depth together are 0x4000 |
/// 0x0100 = 0x4100.
/// </summary>
[Flags]
internal enum ClearBufferMask
{
    DepthBufferBit = 0x0100,
    StencilBufferBit = 0x0400,
    ColorBufferBit = 0x4000,
}

internal enum DepthFunction
{
    Lequal = 0x0203,
    Greater = 0x0204,
    Notequal = 0x0205,
    Always = 0x0207,
}

internal enum DrawBufferMode
{
    None = 0x0000,
}

internal enum DrawElementsType
{
    UnsignedInt = 0x1405,
}

internal enum EnableCap
{
    ClipDistance0 = 0x3000,
    ClipDistance1 = 0x3001,
    CullFace = 0x0B44,
    DepthTest = 0x0B71,
    StencilTest = 0x0B90,
    Blend = 0x0BE2,
    ScissorTest = 0x0C11,
    PolygonOffsetFill = 0x8037,
    SampleAlphaToCoverage = 0x809E,
    SampleAlphaToOne = 0x809F,
}

internal enum FramebufferAttachment
{
    ColorAttachment0 = 0x8CE0,
    DepthAttachment = 0x8D00,
    DepthStencilAttachment = 0x821A,
}

internal enum FramebufferTarget
{
    ReadFramebuffer = 0x8CA8,
    DrawFramebuffer = 0x8CA9,
    Framebuffer = 0x8D40,
}

internal enum FrontFaceDirection
{
    CW = 0x0900,
}

internal enum InternalFormat
{
    Rgba8 = 0x8058,
    DepthComponent16 = 0x81A5,
    Depth24Stencil8 = 0x88F0,
}

internal enum Limit
{
    MaxSamples = 0x8D57,
}

internal enum PixelFormat
{
    DepthComponent = 0x1902,
    Rgba = 0x1908,
}

internal enum PixelStoreParameter
{
    /// <summary>
    /// Counted in pixels, not bytes; 0 means that rows are as long as the picture is wide.
    /// </summary>
    UnpackRowLength = 0x0CF2,
    PackRowLength = 0x0D02,
}

internal enum PixelType
{
    UnsignedByte = 0x1401,
    UnsignedInt = 0x1405,
}

internal enum PrimitiveType
{
    Triangles = 0x0004,
}

internal enum ProgramProperty
{
    LinkStatus = 0x8B82,
    ActiveUniforms = 0x8B86,
}

internal enum ReadBufferMode
{
    None = 0x0000,
}

internal enum RenderbufferTarget
{
    Renderbuffer = 0x8D41,
}

internal enum ShaderParameterName
{
    CompileStatus = 0x8B81,
}

internal enum ShaderType
{
    FragmentShader = 0x8B30,
    VertexShader = 0x8B31,
}

internal enum StencilFunction
{
    /// <summary>
    /// The reference stands on the left: 2 passes over a stored 1, but 1 fails over a stored 2.
    /// </summary>
    Gequal = 0x0206,
}

internal enum StencilOperation
{
    Keep = 0x1E00,
    Replace = 0x1E01,
}

internal enum StringName
{
    Renderer = 0x1F01,
    Version = 0x1F02,
}

internal enum TextureParameterName
{
    TextureBorderColor = 0x1004,
    TextureMagFilter = 0x2800,
    TextureMinFilter = 0x2801,
    TextureWrapS = 0x2802,
    TextureWrapT = 0x2803,
    TextureWrapR = 0x8072,
    TextureCompareMode = 0x884C,
    TextureCompareFunc = 0x884D,
}

internal enum TextureSetting
{
    Lequal = 0x0203,
    Nearest = 0x2600,
    Linear = 0x2601,
    /// <summary>
    /// Valid for TextureMinFilter but not for TextureMagFilter, since magnifying reads no smaller
    /// levels.
    /// </summary>
    LinearMipmapLinear = 0x2703,
    ClampToBorder = 0x812D,
    ClampToEdge = 0x812F,
    /// <summary>
    /// Goes with TextureCompareMode; a Sampler2DShadow then yields the outcome of the comparison
    /// set by TextureCompareFunc, not the stored depth.
    /// </summary>
    CompareRefToTexture = 0x884E,
}

internal enum TextureTarget
{
    Texture2D = 0x0DE1,
    Texture3D = 0x806F,
}

internal enum TriangleFace
{
    Front = 0x0404,
    Back = 0x0405,
}

internal enum UniformType
{
    Float = 0x1406,
    FloatVec2 = 0x8B50,
    FloatVec3 = 0x8B51,
    FloatVec4 = 0x8B52,
    Sampler2D = 0x8B5E,
    Sampler3D = 0x8B5F,
    Sampler2DShadow = 0x8B62,
}
