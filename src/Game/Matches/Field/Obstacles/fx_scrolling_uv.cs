using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Matches;

/// <summary>Lets the texture of a surface flow, like that of a brook or a conveyor belt. It begins anew each time it is shown.</summary>
public sealed class fx_scrolling_uv : Component
{
    private const string MainTexture = "_MainTex",
        MaskTexture = "_Mask";

    public Vector2 m_mainTiling = Vector2.One,
        m_mainOffset,
        m_mainScrollSpeed = Vector2.UnitX;

    /// <summary>Only for shaders that have a mask.</summary>
    public Vector2 m_maskTiling = Vector2.One,
        m_maskOffset,
        m_maskScrollSpeed;

    /// <summary>Seconds until the surface appears. Beside particles it waits as long as they do.</summary>
    public float m_delayTime;

    private MeshRenderer? m_Renderer;
    private Vector2 _mainStartOffset,
        _maskStartOffset;
    private Routine? _scrolling;

    protected override void OnCreate()
    {
        _mainStartOffset = m_mainOffset;
        _maskStartOffset = m_maskOffset;
        m_delayTime = GetComponent<ParticleSystem>()?.StartDelay ?? m_delayTime;
        m_Renderer = GetComponent<MeshRenderer>();
    }

    protected override void OnEnable()
    {
        if (m_Renderer.IsAlive())
            _scrolling = Run(Scroll(m_Renderer));
    }

    protected override void OnDisable()
    {
        _scrolling?.Stop();
        if (m_Renderer.OrNull() is { Material: not null } surface)
            surface.OwnMaterial.SetOffset(MainTexture, Vector2.Zero, m_mainTiling);
        m_mainOffset = _mainStartOffset;
        m_maskOffset = _maskStartOffset;
    }

    private static Vector2 Step(Vector2 speed) => new Vector2(-speed.X, speed.Y) * Time.Delta;

    private IEnumerator<Wait?> Scroll(MeshRenderer surface)
    {
        surface.Enabled = false;
        yield return Wait.Seconds(m_delayTime);
        surface.Enabled = true;
        var hasMask = surface.Material?.Shader is "VFX/FX_Mask" or "VFX/FX_Distort" or "VFX/FX_Discard";
        while (surface.IsAlive && surface.Material?.GetTexture(MainTexture) != null)
        {
            m_mainOffset += Step(m_mainScrollSpeed);
            surface.OwnMaterial.SetOffset(MainTexture, m_mainOffset, m_mainTiling);
            if (hasMask)
            {
                m_maskOffset += Step(m_maskScrollSpeed);
                surface.OwnMaterial.SetOffset(MaskTexture, m_maskOffset, m_maskTiling);
            }
            yield return null;
        }
    }
}
