using Hubbub.Engine.Physics;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Units;

/// <summary>What is heard and seen when its object bumps into something.</summary>
public sealed class BoundFX : Component, ICollisionListener
{
    /// <summary>What only rolls along raises no dust.</summary>
    private const float SlowestBump = 1.5f;

    /// <summary>One of them by chance.</summary>
    public List<string> Sounds = [];

    public Template? effect;

    void ICollisionListener.OnCollisionEnter(in Collision collision)
    {
        Sounds.PlayOne(Transform);
        if (effect != null && MathF.Abs(Vector3.Dot(collision.Velocity, collision.Normal)) >= SlowestBump)
            GameEffectManager.AddEffect(effect, collision.Point);
    }
}
