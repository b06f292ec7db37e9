/*
 * Looks up native function addresses once, when the object is built, and calls them through typed
 * function pointers, so no call needs a search or a delegate. Most methods pass their arguments
 * straight on; the rest turn strings, spans, flags and single ids into the pointers, counts and
 * bytes that OpenGL expects. Private helpers at the end serve the create, delete, log and text
 * calls. The driver keeps nearly all state in the current context: bind calls choose the object
 * that later calls act on, so the order of calls matters and the context must be current on the
 * calling thread.
 */
using System.Runtime.InteropServices;
using System.Text;

namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>
/// The functions of OpenGL 3.3 that the renderer calls, by their own names. A general wrapper has thousands, which a waiting game would
/// hold in memory.
/// </summary>
/// <param name="find">Gives a function's address in the current context.</param>
internal sealed unsafe class GL(Func<string, nint> find)
{
    /// <summary>
    /// The first is added to a unit's number, so unit 3 is sent as 0x84C3. The second is a count of
    /// bytes with the closing zero included, which leaves 255 for a uniform's name.
    /// </summary>
    private const int FirstTextureUnit = 0x84C0,
        LongestName = 256;

    /// <summary>
    /// Tells VertexAttribPointer's native function that the buffer's components are 32-bit floats.
    /// </summary>
    private const uint Float = 0x1406;

    /// <summary>
    /// Filled as the object is built, so the context must be current by then. An address carries no
    /// signature: the cast in each method is the only statement of its parameters, and the compiler
    /// cannot check their order or width against the driver. A few names differ from the native
    /// ones, such as _getInteger for glGetIntegerv.
    /// </summary>
    private readonly nint _activeTexture = find("glActiveTexture"),
        _attachShader = find("glAttachShader"),
        _bindAttribLocation = find("glBindAttribLocation"),
        _bindBuffer = find("glBindBuffer"),
        _bindBufferBase = find("glBindBufferBase"),
        _bindFramebuffer = find("glBindFramebuffer"),
        _bindRenderbuffer = find("glBindRenderbuffer"),
        _bindSampler = find("glBindSampler"),
        _bindTexture = find("glBindTexture"),
        _bindVertexArray = find("glBindVertexArray"),
        _blendEquation = find("glBlendEquation"),
        _blendFunc = find("glBlendFunc"),
        _blitFramebuffer = find("glBlitFramebuffer"),
        _bufferData = find("glBufferData"),
        _bufferSubData = find("glBufferSubData"),
        _clear = find("glClear"),
        _clearColor = find("glClearColor"),
        _colorMask = find("glColorMask"),
        _compileShader = find("glCompileShader"),
        _createProgram = find("glCreateProgram"),
        _createShader = find("glCreateShader"),
        _cullFace = find("glCullFace"),
        _deleteBuffers = find("glDeleteBuffers"),
        _deleteFramebuffers = find("glDeleteFramebuffers"),
        _deleteProgram = find("glDeleteProgram"),
        _deleteRenderbuffers = find("glDeleteRenderbuffers"),
        _deleteShader = find("glDeleteShader"),
        _deleteTextures = find("glDeleteTextures"),
        _deleteVertexArrays = find("glDeleteVertexArrays"),
        _depthFunc = find("glDepthFunc"),
        _depthMask = find("glDepthMask"),
        _disable = find("glDisable"),
        _disableVertexAttribArray = find("glDisableVertexAttribArray"),
        _drawArrays = find("glDrawArrays"),
        _drawBuffer = find("glDrawBuffer"),
        _drawElements = find("glDrawElements"),
        _enable = find("glEnable"),
        _enableVertexAttribArray = find("glEnableVertexAttribArray"),
        _finish = find("glFinish"),
        _flush = find("glFlush"),
        _framebufferRenderbuffer = find("glFramebufferRenderbuffer"),
        _framebufferTexture2D = find("glFramebufferTexture2D"),
        _frontFace = find("glFrontFace"),
        _genBuffers = find("glGenBuffers"),
        _genFramebuffers = find("glGenFramebuffers"),
        _genRenderbuffers = find("glGenRenderbuffers"),
        _genTextures = find("glGenTextures"),
        _genVertexArrays = find("glGenVertexArrays"),
        _generateMipmap = find("glGenerateMipmap"),
        _getActiveUniform = find("glGetActiveUniform"),
        _getInteger = find("glGetIntegerv"),
        _getProgram = find("glGetProgramiv"),
        _getProgramInfoLog = find("glGetProgramInfoLog"),
        _getShader = find("glGetShaderiv"),
        _getShaderInfoLog = find("glGetShaderInfoLog"),
        _getString = find("glGetString"),
        _getUniform = find("glGetUniformfv"),
        _getUniformBlockIndex = find("glGetUniformBlockIndex"),
        _getUniformLocation = find("glGetUniformLocation"),
        _linkProgram = find("glLinkProgram"),
        _pixelStore = find("glPixelStorei"),
        _polygonOffset = find("glPolygonOffset"),
        _readBuffer = find("glReadBuffer"),
        _readPixels = find("glReadPixels"),
        _releaseShaderCompiler = find("glReleaseShaderCompiler"),
        _renderbufferStorage = find("glRenderbufferStorage"),
        _renderbufferStorageMultisample = find("glRenderbufferStorageMultisample"),
        _scissor = find("glScissor"),
        _shaderSource = find("glShaderSource"),
        _stencilFunc = find("glStencilFunc"),
        _stencilOp = find("glStencilOp"),
        _texImage2D = find("glTexImage2D"),
        _texImage3D = find("glTexImage3D"),
        _texParameter = find("glTexParameteri"),
        _texParameterColor = find("glTexParameterfv"),
        _uniform1 = find("glUniform1i"),
        _uniform1fv = find("glUniform1fv"),
        _uniform2 = find("glUniform2f"),
        _uniform2fv = find("glUniform2fv"),
        _uniform3fv = find("glUniform3fv"),
        _uniform4fv = find("glUniform4fv"),
        _uniformBlockBinding = find("glUniformBlockBinding"),
        _uniformMatrix4 = find("glUniformMatrix4fv"),
        _useProgram = find("glUseProgram"),
        _vertexAttrib1 = find("glVertexAttrib1f"),
        _vertexAttrib3 = find("glVertexAttrib3f"),
        _vertexAttrib4 = find("glVertexAttrib4f"),
        _vertexAttribPointer = find("glVertexAttribPointer"),
        _viewport = find("glViewport");

    /// <param name="unit">Counted from 0.</param>
    public void ActiveTexture(int unit) => ((delegate* unmanaged<int, void>)_activeTexture)(FirstTextureUnit + unit);

    /// <summary>
    /// Has no effect on an already linked program until LinkProgram runs again.
    /// </summary>
    public void AttachShader(uint program, uint shader) => ((delegate* unmanaged<uint, uint, void>)_attachShader)(program, shader);

    /// <summary>
    /// Must come before LinkProgram, which is when the chosen number takes effect.
    /// </summary>
    public void BindAttribLocation(uint program, uint input, string name)
    {
        // Pinning keeps the collector from moving the bytes during the call. The driver copies the
        // name, so the array may go afterwards.
        fixed (byte* text = Terminate(name))
            ((delegate* unmanaged<uint, uint, byte*, void>)_bindAttribLocation)(program, input, text);
    }

    /// <summary>
    /// BufferData and BufferSubData write to the buffer that is bound here for the same target.
    /// Zero unbinds.
    /// </summary>
    public void BindBuffer(BufferTarget target, uint buffer) =>
        ((delegate* unmanaged<BufferTarget, uint, void>)_bindBuffer)(target, buffer);

    /// <summary>
    /// For uniform buffers, the index is the same number that UniformBlockBinding gives a block;
    /// that is how a block finds its buffer. The call also replaces what BindBuffer bound to the
    /// target.
    /// </summary>
    public void BindBufferBase(BufferTarget target, uint index, uint buffer) =>
        ((delegate* unmanaged<BufferTarget, uint, uint, void>)_bindBufferBase)(target, index, buffer);

    /// <summary>
    /// Zero selects the context's default framebuffer.
    /// </summary>
    public void BindFramebuffer(FramebufferTarget target, uint framebuffer) =>
        ((delegate* unmanaged<FramebufferTarget, uint, void>)_bindFramebuffer)(target, framebuffer);

    public void BindRenderbuffer(RenderbufferTarget target, uint renderbuffer) =>
        ((delegate* unmanaged<RenderbufferTarget, uint, void>)_bindRenderbuffer)(target, renderbuffer);

    /// <summary>
    /// Takes the unit's plain number, without the base that ActiveTexture adds. Sampler 0 lets the
    /// texture's own parameters count again.
    /// </summary>
    public void BindSampler(uint unit, uint sampler) => ((delegate* unmanaged<uint, uint, void>)_bindSampler)(unit, sampler);

    /// <summary>
    /// Binds on the unit last chosen with ActiveTexture. TexImage2D, TexParameter and
    /// GenerateMipmap then work on this texture.
    /// </summary>
    public void BindTexture(TextureTarget target, uint texture) =>
        ((delegate* unmanaged<TextureTarget, uint, void>)_bindTexture)(target, texture);

    /// <summary>
    /// Later VertexAttribPointer, EnableVertexAttribArray and element buffer bindings are recorded
    /// in this object, so bind it before setting them.
    /// </summary>
    public void BindVertexArray(uint vertexArray) => ((delegate* unmanaged<uint, void>)_bindVertexArray)(vertexArray);

    public void BlendEquation(BlendEquation equation) => ((delegate* unmanaged<BlendEquation, void>)_blendEquation)(equation);

    /// <summary>
    /// The same two factors serve colour and alpha. With FuncAdd the result is new × source +
    /// existing × target.
    /// </summary>
    public void BlendFunc(BlendingFactor source, BlendingFactor target) =>
        ((delegate* unmanaged<BlendingFactor, BlendingFactor, void>)_blendFunc)(source, target);

    /// <summary>Copies a rectangle from the lower left corner to the same place.</summary>
    public void BlitFramebuffer(int width, int height, ClearBufferMask buffers, BlitFramebufferFilter filter) =>
        ((delegate* unmanaged<int, int, int, int, int, int, int, int, ClearBufferMask, BlitFramebufferFilter, void>)_blitFramebuffer)(
            0,
            0,
            width,
            height,
            0,
            0,
            width,
            height,
            buffers,
            filter
        );

    /// <summary>
    /// The size is in bytes. Replaces the buffer's whole storage; null data reserves the space and
    /// leaves its contents undefined.
    /// </summary>
    public void BufferData(BufferTarget target, nint size, void* data, BufferUsage usage) =>
        ((delegate* unmanaged<BufferTarget, nint, void*, BufferUsage, void>)_bufferData)(target, size, data, usage);

    public void BufferData<T>(BufferTarget target, ReadOnlySpan<T> values, BufferUsage usage)
        where T : unmanaged
    {
        // The length is widened to nint before it is multiplied, so in a 64-bit process a large
        // span does not overflow an int. Three floats give 4 × 3 = 12 bytes. An empty span pins as
        // null with size 0.
        fixed (T* data = values)
            BufferData(target, sizeof(T) * (nint)values.Length, data, usage);
    }

    /// <summary>
    /// Overwrites part of the storage that BufferData made. The offset is in bytes, not elements,
    /// and offset plus data must fit inside that storage, or the driver reports an error and writes
    /// nothing.
    /// </summary>
    public void BufferSubData<T>(BufferTarget target, nint offset, ReadOnlySpan<T> values)
        where T : unmanaged
    {
        fixed (T* data = values)
            ((delegate* unmanaged<BufferTarget, nint, nint, void*, void>)_bufferSubData)(
                target,
                offset,
                sizeof(T) * (nint)values.Length,
                data
            );
    }

    /// <summary>
    /// Obeys the scissor rectangle and the colour and depth masks: after DepthMask(false), the
    /// depth buffer keeps its old values.
    /// </summary>
    public void Clear(ClearBufferMask buffers) => ((delegate* unmanaged<ClearBufferMask, void>)_clear)(buffers);

    public void ClearColor(float red, float green, float blue, float alpha) =>
        ((delegate* unmanaged<float, float, float, float, void>)_clearColor)(red, green, blue, alpha);

    public void ColorMask(bool red, bool green, bool blue, bool alpha) =>
        ((delegate* unmanaged<byte, byte, byte, byte, void>)_colorMask)(Flag(red), Flag(green), Flag(blue), Flag(alpha));

    /// <summary>
    /// A failed compile raises nothing here. The result has to be asked for with GetShader, and the
    /// reason with GetShaderInfoLog.
    /// </summary>
    public void CompileShader(uint shader) => ((delegate* unmanaged<uint, void>)_compileShader)(shader);

    public uint CreateProgram() => ((delegate* unmanaged<uint>)_createProgram)();

    public uint CreateShader(ShaderType type) => ((delegate* unmanaged<ShaderType, uint>)_createShader)(type);

    public void CullFace(TriangleFace face) => ((delegate* unmanaged<TriangleFace, void>)_cullFace)(face);

    public void DeleteBuffer(uint buffer) => Delete(_deleteBuffers, buffer);

    public void DeleteFramebuffer(uint framebuffer) => Delete(_deleteFramebuffers, framebuffer);

    /// <summary>
    /// Programs and shaders are deleted by a plain id, whereas the other kinds go through Delete
    /// with a count and an address. A program in use lives on until another replaces it.
    /// </summary>
    public void DeleteProgram(uint program) => ((delegate* unmanaged<uint, void>)_deleteProgram)(program);

    public void DeleteRenderbuffer(uint renderbuffer) => Delete(_deleteRenderbuffers, renderbuffer);

    /// <summary>
    /// A shader still attached to a program is only marked, and goes when it is no longer attached,
    /// so this may directly follow linking.
    /// </summary>
    public void DeleteShader(uint shader) => ((delegate* unmanaged<uint, void>)_deleteShader)(shader);

    public void DeleteTexture(uint texture) => Delete(_deleteTextures, texture);

    public void DeleteVertexArray(uint vertexArray) => Delete(_deleteVertexArrays, vertexArray);

    public void DepthFunc(DepthFunction function) => ((delegate* unmanaged<DepthFunction, void>)_depthFunc)(function);

    public void DepthMask(bool isWritten) => ((delegate* unmanaged<byte, void>)_depthMask)(Flag(isWritten));

    public void Disable(EnableCap step) => ((delegate* unmanaged<EnableCap, void>)_disable)(step);

    public void DisableVertexAttribArray(uint input) => ((delegate* unmanaged<uint, void>)_disableVertexAttribArray)(input);

    /// <summary>
    /// First and count are in vertices, not triangles or bytes.
    /// </summary>
    public void DrawArrays(PrimitiveType type, int first, uint count) =>
        ((delegate* unmanaged<PrimitiveType, int, uint, void>)_drawArrays)(type, first, count);

    public void DrawBuffer(DrawBufferMode buffer) => ((delegate* unmanaged<DrawBufferMode, void>)_drawBuffer)(buffer);

    /// <summary>
    /// With an element buffer bound, the offset is no real address but a count of bytes into that
    /// buffer: starting at the sixth 16-bit index after the first means 6 × 2 = 12. The count is in
    /// indices.
    /// </summary>
    public void DrawElements(PrimitiveType type, uint count, DrawElementsType indexType, void* offset) =>
        ((delegate* unmanaged<PrimitiveType, uint, DrawElementsType, void*, void>)_drawElements)(type, count, indexType, offset);

    public void Enable(EnableCap step) => ((delegate* unmanaged<EnableCap, void>)_enable)(step);

    public void EnableVertexAttribArray(uint input) => ((delegate* unmanaged<uint, void>)_enableVertexAttribArray)(input);

    /// <summary>
    /// Blocks until the driver has completed all earlier commands, unlike Flush, which only sees
    /// that they get started.
    /// </summary>
    public void Finish() => ((delegate* unmanaged<void>)_finish)();

    public void Flush() => ((delegate* unmanaged<void>)_flush)();

    /// <summary>
    /// Changes the framebuffer currently bound to the target, so BindFramebuffer comes first.
    /// Renderbuffer 0 detaches what was there.
    /// </summary>
    public void FramebufferRenderbuffer(
        FramebufferTarget target,
        FramebufferAttachment place,
        RenderbufferTarget type,
        uint renderbuffer
    ) =>
        ((delegate* unmanaged<FramebufferTarget, FramebufferAttachment, RenderbufferTarget, uint, void>)_framebufferRenderbuffer)(
            target,
            place,
            type,
            renderbuffer
        );

    public void FramebufferTexture2D(FramebufferTarget target, FramebufferAttachment place, TextureTarget type, uint texture, int level) =>
        ((delegate* unmanaged<FramebufferTarget, FramebufferAttachment, TextureTarget, uint, int, void>)_framebufferTexture2D)(
            target,
            place,
            type,
            texture,
            level
        );

    public void FrontFace(FrontFaceDirection direction) => ((delegate* unmanaged<FrontFaceDirection, void>)_frontFace)(direction);

    /// <summary>
    /// Only reserves an id. The object itself comes into being when the id is first bound.
    /// </summary>
    public uint GenBuffer() => Generate(_genBuffers);

    public uint GenFramebuffer() => Generate(_genFramebuffers);

    public uint GenRenderbuffer() => Generate(_genRenderbuffers);

    public uint GenTexture() => Generate(_genTextures);

    public uint GenVertexArray() => Generate(_genVertexArrays);

    /// <summary>
    /// Computes the smaller levels from the bound texture's base level, so it must follow the
    /// upload and be repeated when the pixels change.
    /// </summary>
    public void GenerateMipmap(TextureTarget target) => ((delegate* unmanaged<TextureTarget, void>)_generateMipmap)(target);

    /// <summary>
    /// The index runs from 0 to the program's number of active uniforms less one and is not a
    /// location; GetUniformLocation turns the returned name into one. Size counts array elements,
    /// so it is 1 for a plain uniform, and an array's name ends in [0].
    /// </summary>
    public string GetActiveUniform(uint program, uint index, out int size, out UniformType type)
    {
        Span<byte> name = stackalloc byte[LongestName];
        int length;
        // The out variables may be fields of objects on the heap, so they are pinned. The length
        // is a local on the stack, whose address can be taken directly.
        fixed (byte* text = name)
        fixed (int* sizeAt = &size)
        fixed (UniformType* typeAt = &type)
            ((delegate* unmanaged<uint, uint, int, int*, int*, UniformType*, byte*, void>)_getActiveUniform)(
                program,
                index,
                name.Length,
                &length,
                sizeAt,
                typeAt,
                text
            );
        // The reported length leaves out the closing zero: for a name of 5 letters the driver
        // writes 6 bytes and reports 5. Cutting there also drops the unused rest of the buffer.
        return Encoding.UTF8.GetString(name[..length]);
    }

    /// <summary>
    /// There is room for one int, so a limit must be a setting that answers with a single number.
    /// </summary>
    public int GetInteger(Limit limit)
    {
        int value;
        ((delegate* unmanaged<Limit, int*, void>)_getInteger)(limit, &value);
        return value;
    }

    /// <summary>
    /// Yes-or-no properties, such as whether linking succeeded, come back as 1 or 0.
    /// </summary>
    public int GetProgram(uint program, ProgramProperty property)
    {
        int value;
        ((delegate* unmanaged<uint, ProgramProperty, int*, void>)_getProgram)(program, property, &value);
        return value;
    }

    public string GetProgramInfoLog(uint program) => ReadLog(_getProgramInfoLog, program);

    public int GetShader(uint shader, ShaderParameterName property)
    {
        int value;
        ((delegate* unmanaged<uint, ShaderParameterName, int*, void>)_getShader)(shader, property, &value);
        return value;
    }

    public string GetShaderInfoLog(uint shader) => ReadLog(_getShaderInfoLog, shader);

    /// <summary>
    /// The driver owns the returned text, so it is copied into a managed string and not freed. A
    /// null answer becomes an empty string.
    /// </summary>
    public string GetString(StringName name) => Marshal.PtrToStringUTF8(((delegate* unmanaged<StringName, nint>)_getString)(name)) ?? "";

    /// <summary>
    /// The driver is not told the span's length, so the span must hold the whole uniform: 16 floats
    /// for a 4×4 matrix. The program must be linked.
    /// </summary>
    public void GetUniform(uint program, int location, Span<float> values)
    {
        fixed (float* data = values)
            ((delegate* unmanaged<uint, int, float*, void>)_getUniform)(program, location, data);
    }

    /// <returns>The highest number when there is none of that name.</returns>
    public uint GetUniformBlockIndex(uint program, string name)
    {
        fixed (byte* text = Terminate(name))
            return ((delegate* unmanaged<uint, byte*, uint>)_getUniformBlockIndex)(program, text);
    }

    /// <summary>
    /// Ask after linking. The answer is -1 when the program has no active uniform of that name,
    /// which includes one the compiler removed as unused; the Uniform methods silently ignore -1.
    /// </summary>
    public int GetUniformLocation(uint program, string name)
    {
        fixed (byte* text = Terminate(name))
            return ((delegate* unmanaged<uint, byte*, int>)_getUniformLocation)(program, text);
    }

    /// <summary>
    /// Fixes input numbers and uniform locations. Linking again resets uniform values and may move
    /// locations, so both must be set up anew. Success is read through GetProgram.
    /// </summary>
    public void LinkProgram(uint program) => ((delegate* unmanaged<uint, void>)_linkProgram)(program);

    /// <summary>
    /// Stays in force for every later upload or read in the context, including those made by other
    /// code that shares it.
    /// </summary>
    public void PixelStore(PixelStoreParameter name, int value) =>
        ((delegate* unmanaged<PixelStoreParameter, int, void>)_pixelStore)(name, value);

    /// <summary>
    /// Shifts depth by factor × slope + units × the smallest depth step, and only while the
    /// matching offset step is enabled.
    /// </summary>
    public void PolygonOffset(float factor, float units) => ((delegate* unmanaged<float, float, void>)_polygonOffset)(factor, units);

    public void ReadBuffer(ReadBufferMode buffer) => ((delegate* unmanaged<ReadBufferMode, void>)_readBuffer)(buffer);

    /// <summary>
    /// Reads from the framebuffer bound for reading, counting from the lower left. The memory must
    /// hold every row with its padding: at the default alignment of 4, three RGB pixels of 9 bytes
    /// take 12 in each row but the last.
    /// </summary>
    public void ReadPixels(int x, int y, uint width, uint height, PixelFormat format, PixelType type, void* pixels) =>
        ((delegate* unmanaged<int, int, uint, uint, PixelFormat, PixelType, void*, void>)_readPixels)(
            x,
            y,
            width,
            height,
            format,
            type,
            pixels
        );

    /// <summary>Newer than the rest: some drivers do not have it.</summary>
    public void ReleaseShaderCompiler()
    {
        // A zero address means that the driver has no such function. Skipping the call loses
        // nothing but the memory it would free, as it is only a hint.
        if (_releaseShaderCompiler != 0)
            ((delegate* unmanaged<void>)_releaseShaderCompiler)();
    }

    public void RenderbufferStorage(RenderbufferTarget target, InternalFormat format, uint width, uint height) =>
        ((delegate* unmanaged<RenderbufferTarget, InternalFormat, uint, uint, void>)_renderbufferStorage)(target, format, width, height);

    /// <summary>
    /// More samples than the driver's limit is an error. Attachments of one framebuffer must agree
    /// in their number of samples, or it is incomplete.
    /// </summary>
    public void RenderbufferStorageMultisample(RenderbufferTarget target, uint samples, InternalFormat format, uint width, uint height) =>
        ((delegate* unmanaged<RenderbufferTarget, uint, InternalFormat, uint, uint, void>)_renderbufferStorageMultisample)(
            target,
            samples,
            format,
            width,
            height
        );

    public void Scissor(int x, int y, uint width, uint height) =>
        ((delegate* unmanaged<int, int, uint, uint, void>)_scissor)(x, y, width, height);

    public void ShaderSource(uint shader, string source)
    {
        // Passes an array of one string, hence the address of the pointer. With null for the
        // lengths, the driver reads up to the zero byte that Terminate adds. It copies the source
        // before returning.
        fixed (byte* text = Terminate(source))
            ((delegate* unmanaged<uint, int, byte**, int*, void>)_shaderSource)(shader, 1, &text, null);
    }

    /// <summary>
    /// Both the reference and the stored value are combined with the mask before they are compared.
    /// </summary>
    public void StencilFunc(StencilFunction function, int reference, uint mask) =>
        ((delegate* unmanaged<StencilFunction, int, uint, void>)_stencilFunc)(function, reference, mask);

    /// <summary>
    /// In order: what happens to the stored value when the stencil test fails, when only the depth
    /// test fails, and when both pass.
    /// </summary>
    public void StencilOp(StencilOperation hidden, StencilOperation behind, StencilOperation seen) =>
        ((delegate* unmanaged<StencilOperation, StencilOperation, StencilOperation, void>)_stencilOp)(hidden, behind, seen);

    /// <summary>
    /// Fills level 0 of the bound texture, with the other 0 for the border, which must be zero.
    /// Null pixels reserve the space without defined contents. Rows are read with the padding and
    /// row length set through PixelStore.
    /// </summary>
    public void TexImage2D(
        TextureTarget target,
        InternalFormat kept,
        uint width,
        uint height,
        PixelFormat format,
        PixelType type,
        void* pixels
    ) =>
        ((delegate* unmanaged<TextureTarget, int, InternalFormat, uint, uint, int, PixelFormat, PixelType, void*, void>)_texImage2D)(
            target,
            0,
            kept,
            width,
            height,
            0,
            format,
            type,
            pixels
        );

    public void TexImage3D(
        TextureTarget target,
        InternalFormat kept,
        uint width,
        uint height,
        uint depth,
        PixelFormat format,
        PixelType type,
        byte[] pixels
    )
    {
        // A null or empty array pins as a null pointer, which only reserves the space. Otherwise
        // the array must cover width × height × depth pixels and any row padding, since its length
        // is not passed on.
        fixed (byte* data = pixels)
            (
                (delegate* unmanaged<
                    TextureTarget,
                    int,
                    InternalFormat,
                    uint,
                    uint,
                    uint,
                    int,
                    PixelFormat,
                    PixelType,
                    void*,
                    void>)_texImage3D
            )(target, 0, kept, width, height, depth, 0, format, type, data);
    }

    public void TexParameter(TextureTarget target, TextureParameterName name, TextureSetting value) =>
        ((delegate* unmanaged<TextureTarget, TextureParameterName, TextureSetting, void>)_texParameter)(target, name, value);

    /// <summary>
    /// The colour is a parameter by value and so lies on the stack, where its address can be taken
    /// without pinning. The driver reads its four floats in order.
    /// </summary>
    public void TexParameter(TextureTarget target, TextureParameterName name, Vector4 color) =>
        ((delegate* unmanaged<TextureTarget, TextureParameterName, Vector4*, void>)_texParameterColor)(target, name, &color);

    /// <param name="floats">How many each value has: 1 to 4.</param>
    public void Uniform(int location, int floats, uint count, ReadOnlySpan<float> values)
    {
        // Picks the native function by the width of one value. The count passed below is in
        // values, not floats: floats 3 and count 8 read 24 floats from the span.
        var function = floats switch
        {
            1 => _uniform1fv,
            2 => _uniform2fv,
            3 => _uniform3fv,
            _ => _uniform4fv,
        };
        fixed (float* data = values)
            ((delegate* unmanaged<int, uint, float*, void>)function)(location, count, data);
    }

    /// <summary>
    /// Also sets a sampler uniform, where the value is the unit's number from 0, without the base
    /// that ActiveTexture adds.
    /// </summary>
    public void Uniform1(int location, int value) => ((delegate* unmanaged<int, int, void>)_uniform1)(location, value);

    public void Uniform2(int location, float x, float y) => ((delegate* unmanaged<int, float, float, void>)_uniform2)(location, x, y);

    /// <summary>
    /// Connects a block, as numbered by GetUniformBlockIndex, with a binding point filled by
    /// BindBufferBase. Linking again resets the connection.
    /// </summary>
    public void UniformBlockBinding(uint program, uint block, uint binding) =>
        ((delegate* unmanaged<uint, uint, uint, void>)_uniformBlockBinding)(program, block, binding);

    /// <summary>
    /// The 0 means no transposing. Matrix4x4 stores rows and suits vectors multiplied from the
    /// left, while OpenGL reads columns, so each row arrives as a column. That is just what a
    /// shader's matrix × vector needs: the translation in M41 to M43 lands in the fourth column.
    /// </summary>
    public void UniformMatrix4(int location, in Matrix4x4 value)
    {
        fixed (Matrix4x4* data = &value)
            ((delegate* unmanaged<int, int, byte, Matrix4x4*, void>)_uniformMatrix4)(location, 1, 0, data);
    }

    /// <summary>
    /// The Uniform methods write to the program chosen here, so it must be in use before they are
    /// called.
    /// </summary>
    public void UseProgram(uint program) => ((delegate* unmanaged<uint, void>)_useProgram)(program);

    /// <summary>
    /// Sets the constant that vertices get while this input's array is disabled. Missing components
    /// become 0 for y and z and 1 for w. The constant belongs to the context, not to the vertex
    /// array.
    /// </summary>
    public void VertexAttrib1(uint input, float x) => ((delegate* unmanaged<uint, float, void>)_vertexAttrib1)(input, x);

    public void VertexAttrib3(uint input, float x, float y, float z) =>
        ((delegate* unmanaged<uint, float, float, float, void>)_vertexAttrib3)(input, x, y, z);

    public void VertexAttrib4(uint input, float x, float y, float z, float w) =>
        ((delegate* unmanaged<uint, float, float, float, float, void>)_vertexAttrib4)(input, x, y, z, w);

    /// <summary>
    /// Remembers the buffer bound at this moment, so bind that first. Stride and offset are in
    /// bytes: with a position and a normal of 3 floats each, the stride is 24 and the normal's
    /// offset 12. A stride of 0 means tightly packed.
    /// </summary>
    public void VertexAttribPointer(uint input, int floats, uint stride, nint offset) =>
        ((delegate* unmanaged<uint, int, uint, byte, uint, nint, void>)_vertexAttribPointer)(input, floats, Float, 0, stride, offset);

    public void Viewport(int x, int y, uint width, uint height) =>
        ((delegate* unmanaged<int, int, uint, uint, void>)_viewport)(x, y, width, height);

    /// <summary>
    /// OpenGL's boolean is one byte, so flags are sent as 1 or 0 of that width.
    /// </summary>
    private static byte Flag(bool isOn) => isOn ? (byte)1 : (byte)0;

    /// <summary>
    /// The driver finds a text's end by its zero byte, which .NET's encoding does not add. "ab"
    /// becomes the bytes 97, 98, 0. Even an empty text yields one byte, so pinning the result never
    /// gives null.
    /// </summary>
    private static byte[] Terminate(string text) => Encoding.UTF8.GetBytes(text + '\0');

    /// <summary>
    /// The native functions for creating ids share one signature, a count and an array to fill. A
    /// count of 1 makes the address of a single local serve as the array.
    /// </summary>
    private static uint Generate(nint function)
    {
        uint id;
        ((delegate* unmanaged<int, uint*, void>)function)(1, &id);
        return id;
    }

    /// <summary>
    /// The parameter is a copy on the stack, so its address serves as an array of one. OpenGL
    /// ignores an id of 0 here.
    /// </summary>
    private static void Delete(nint function, uint id) => ((delegate* unmanaged<int, uint*, void>)function)(1, &id);

    /// <summary>
    /// Shader and program logs are fetched by functions of the same shape, so one reader serves
    /// both. The driver cuts a log longer than 4095 bytes, as the closing zero takes the last of
    /// the 4096.
    /// </summary>
    private static string ReadLog(nint function, uint id)
    {
        var text = new byte[4096];
        int length;
        fixed (byte* start = text)
            ((delegate* unmanaged<uint, int, int*, byte*, void>)function)(id, text.Length, &length, start);
        // The length leaves out the closing zero, so an empty log has length 0 and gives an empty
        // string.
        return Encoding.UTF8.GetString(text, 0, length);
    }
}
