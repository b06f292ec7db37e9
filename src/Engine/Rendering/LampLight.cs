using Hubbub.Engine.Rendering.Graphics;

namespace Hubbub.Engine.Rendering;

/// <summary>
/// What a lamp throws on everything around it, and the glow that one sees around the lamp itself. It burns where the scene's
/// <see cref="Atmosphere.LampStrength"/> says so: by day it costs nothing.
/// </summary>
public sealed class LampLight : Visual
{
    /// <summary>From how near on the glow fades, so that it never covers the view.</summary>
    private const float Near = 2,
        Far = 7;

    /// <summary>The glow hangs before its lamp, or the lamp would cut it in two.</summary>
    private const float Before = 0.45f;

    public LampLight() => CastsShadow = false;

    public Color Color
    {
        get;
        set
        {
            field = value;
            Touch();
        }
    } = Color.Parse("#FFD878");

    public float Strength
    {
        get;
        set
        {
            field = value;
            Touch();
        }
    } = 1;

    /// <summary>Nothing further away is lit.</summary>
    public float Radius
    {
        get;
        set
        {
            field = value;
            Touch();
        }
    } = 6;

    /// <summary>How wide the glow is; 0 for a light that nobody sees, like that of a whole shop.</summary>
    public float Glow
    {
        get;
        set
        {
            field = value;
            Touch();
        }
    } = 3.2f;

    protected internal override void OnEnable()
    {
        base.OnEnable();
        Host.Current.Renderer.Scene.Lamps.Add(this);
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        Host.Current.Renderer.Scene.Lamps.Remove(this);
    }

    private protected override Ball Measure() => new(World.Translation, Glow);

    internal override void Collect(DrawList list)
    {
        if (Glow <= 0 || !list.HasLamps || Host.Current.Renderer.Scene.Atmosphere is not { } air)
            return;
        var towardsEye = list.Eye - World.Translation;
        var distance = towardsEye.Length();
        var strength =
            Math.Min(air.LampStrength * Strength, 1) * Math.Clamp((distance - Near) / (Far - Near), 0, 1) * 0.7f * list.ShareOf(this);
        if (strength <= 0)
            return;
        var middle = World.Translation + towardsEye / distance * Before;
        list.AddCard(
            Host.Current.Renderer.FlatMaterials.Glow,
            middle,
            list.Right * Glow / 2,
            list.Up * Glow / 2,
            Color.WithAlpha(strength)
        );
    }
}
