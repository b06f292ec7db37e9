using Hubbub.Engine.Physics;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Units;

/// <summary>What is heard and seen when its object bumps into something.</summary>
public sealed class BoundFX : Component, ICollisionListener
{
    /// <summary>Who only rolls along makes no noise.</summary>
    private const float SlowestBump = 1.5f;

    /// <summary>One of them by chance.</summary>
    public List<string> sounds = [];

    public Template? effect;

    void ICollisionListener.OnCollisionEnter(in Collision collision)
    {
        if (MathF.Abs(Vector3.Dot(collision.Velocity, collision.Normal)) < SlowestBump)
            return;
        if (sounds.Count > 0)
            GameManager.Get().PlayFX(sounds[Random.Shared.Next(sounds.Count)], Transform);
        if (effect != null)
            GameEffectManager.AddEffect(effect, collision.Point);
    }
}
