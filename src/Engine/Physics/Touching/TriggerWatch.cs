/*
 * Searches around each trigger zone once per step and reports overlapping colliders to a
 * TouchBook, which turns them into enter, stay and exit calls. Step runs Look for each zone, then
 * lets the book tell the listeners. Look fills two lists that are reused from zone to zone, so it
 * has to leave both empty.
 */
using Hubbub.Engine.Physics.Geometry;

namespace Hubbub.Engine.Physics;

/// <summary>Finds out once a step who is in which trigger zone.</summary>
internal sealed class TriggerWatch(PhysicsWorld physics)
{
    /// <summary>
    /// With false for unseen pairs, a pair that Look does not add again in this step ends with an
    /// exit.
    /// </summary>
    private readonly TouchBook<ITriggerListener> _touches = new(static (_, _) => false, Tell);
    private readonly List<Solid> _visitors = [],
        _parts = [];

    public void Step(List<Collider> zones)
    {
        foreach (var zone in zones)
            Look(zone);
        // Needed even without zones, since pairs from the step before still have to end.
        _touches.Tell();
    }

    private void Look(Collider zone)
    {
        var area = new Reach(zone.Leaf.Bounds);
        var filter = new VisitorFilter(zone, physics.Collisions);
        physics.Find(area, ref filter, _visitors);
        if (_visitors.Count == 0)
            return;

        zone.Collect(area, _parts);
        Collider? inside = null;
        foreach (var visitor in _visitors)
        {
            // Skipping parts of the collider just found saves distance tests; the book drops
            // repeated pairs within a step anyway.
            if (visitor.Collider == inside || !Overlaps(visitor.Shape))
                continue; // one part of it inside is enough
            inside = visitor.Collider;
            _touches.Add(new Collision(zone, inside, default, default, default));
        }
        _visitors.Clear();
        _parts.Clear();
    }

    private bool Overlaps(in Convex shape)
    {
        // A gap of exactly 0 counts, so touching surfaces are enough.
        foreach (var part in _parts)
            if (Proximity.Of(shape, part.Shape).Gap <= 0)
                return true;
        return false;
    }

    private static void Tell(ITriggerListener listener, TouchPhase phase, in Collision touch)
    {
        switch (phase)
        {
            case TouchPhase.Enter:
                listener.OnTriggerEnter(touch.Other);
                break;
            case TouchPhase.Stay:
                listener.OnTriggerStay(touch.Other);
                break;
            default:
                listener.OnTriggerExit(touch.Other);
                break;
        }
    }

    /// <summary>Somebody who moves has to be there: scenery standing in a zone is no news.</summary>
    private readonly struct VisitorFilter(Collider zone, CollisionMatrix collisions) : IColliderFilter
    {
        /// <summary>
        /// Of zones numbered 3 and 7, only the search of 3 accepts the other; the book tells both
        /// sides, so a second entry would tell each twice.
        /// </summary>
        public bool Accepts(Collider collider) =>
            collider != zone
            && (zone.IsMover || collider.IsMover)
            && (collider.Body == null || collider.Body != zone.Body)
            && (!collider.IsTrigger || collider.Number > zone.Number) // two zones meet once
            && collisions.Collide(zone, collider);
    }
}
