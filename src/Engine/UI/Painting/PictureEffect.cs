using Hubbub.Engine.Rendering;
using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>
/// A small shader for pictures in the interface. Its text has a function <c>half4 main(float2 at)</c>, with <c>at</c> in pixels of the
/// picture; <c>picture.eval(at)</c> is what would be painted without it. Its <c>uniform</c>s are set by name.
/// </summary>
public sealed class PictureEffect : IDisposable
{
    private const string Head = "uniform shader picture; uniform float2 size;\n";

    private readonly SKRuntimeEffect _effect;
    private readonly SKRuntimeShaderBuilder _builder;

    public PictureEffect(string text)
    {
        _effect = SKRuntimeEffect.CreateShader(Head + text, out var errors) ?? throw new ArgumentException(errors, nameof(text));
        _builder = new SKRuntimeShaderBuilder(_effect);
    }

    /// <summary>A value changed; the widget that shows the effect paints itself again.</summary>
    internal event Action? Changed;

    public void Set(string name, float value) => Set(name, (SKRuntimeEffectUniform)value);

    public void Set(string name, ReadOnlySpan<float> values) => Set(name, (SKRuntimeEffectUniform)values);

    public void Set(string name, Color value) => Set(name, (SKRuntimeEffectUniform)new[] { value.R, value.G, value.B, value.A });

    /// <summary>Another picture that the text names as a <c>uniform shader</c>.</summary>
    public void Set(string name, Texture texture)
    {
        texture.Complete();
        _builder.Children[name] = texture.Image?.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, SKSamplingOptions.Default);
        Changed?.Invoke();
    }

    internal SKShader Build(SKShader picture, SKMatrix place, Vector2 size)
    {
        _builder.Children["picture"] = picture;
        _builder.Uniforms["size"] = new[] { size.X, size.Y };
        return _builder.Build(place);
    }

    public void Dispose()
    {
        _builder.Dispose();
        _effect.Dispose();
    }

    private void Set(string name, SKRuntimeEffectUniform value)
    {
        _builder.Uniforms[name] = value;
        Changed?.Invoke();
    }
}
