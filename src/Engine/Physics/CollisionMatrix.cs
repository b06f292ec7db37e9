/*
 * Holds one 32-bit mask for each layer and combines it with the colliders' own list of ignored
 * partners.
 */
namespace Hubbub.Engine.Physics;

/// <summary>Which of the 32 layers collide; at first all do. Trigger zones follow it, too.</summary>
public sealed class CollisionMatrix
{
    /// <summary>
    /// -1 has all 32 bits set.
    /// </summary>
    private readonly int[] _masks = Enumerable.Repeat(-1, 32).ToArray();

    public bool Collide(int layer, int other) => (_masks[layer] >> other & 1) != 0;

    public void Set(int layer, int other, bool collide)
    {
        if (collide)
        {
            // Both masks change together, so Collide answers the same whichever layer comes first.
            _masks[layer] |= 1 << other;
            _masks[other] |= 1 << layer;
        }
        else
        {
            _masks[layer] &= ~(1 << other);
            _masks[other] &= ~(1 << layer);
        }
    }

    internal bool Collide(Collider one, Collider other) => Collide(one.GameObject.Layer, other.GameObject.Layer) && !one.Ignores(other);
}
