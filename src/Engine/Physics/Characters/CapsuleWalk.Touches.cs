using Hubbub.Engine.Physics.Geometry;

namespace Hubbub.Engine.Physics;

// What the capsule ran into, and whom it tells.
internal sealed partial class CapsuleWalk
{
    private readonly List<ControllerHit> _hits = [];
    private int _firstHit;

    /// <summary>Tells the listeners once the move is over; they may move the character again.</summary>
    public void Tell()
    {
        var (owner, first, end) = (_owner, _firstHit, _hits.Count);
        for (var i = first; i < end; i++)
            foreach (var listener in new Audience<IControllerListener>(owner))
                try
                {
                    listener.OnControllerHit(_hits[i]);
                }
                catch (Exception exception)
                {
                    Log.Error($"{listener} failed to hear what {owner} ran into.", exception);
                }
        _hits.RemoveRange(first, end - first);
    }

    /// <summary>Notes whatever the capsule rests against, as far as it is in the way of that direction.</summary>
    private void NoteTouches(Vector3 direction)
    {
        var whole = _core.Bounds.Grown(Skin * 2);
        foreach (var solid in _near)
        {
            if (!solid.Bounds.Overlaps(whole))
                continue;
            var proximity = Proximity.Of(_core, solid.Shape);
            if (proximity.Gap > Skin * 1.5f)
                continue;
            if (direction == default || Vector3.Dot(proximity.Normal, direction) < -0.01f)
                Note(new Touch(solid, proximity), direction);
        }
    }

    private void Note(in Touch touch, Vector3 direction)
    {
        var normal = SurfaceOf(touch, direction);
        Touched |=
            normal.Y > 0.01f && direction.Y <= 0 ? TouchedSides.Below
            : touch.Proximity.Normal.Y < -FlattestCeiling ? TouchedSides.Above
            : TouchedSides.Sides;
        if (touch.Solid.Collider.Body is { Solver: not null } body)
            Push(body, direction);

        // Of the parts of one collider, the surface that stands most against the way counts.
        var hit = new ControllerHit(_owner, touch.Solid.Collider, touch.Proximity.Point, normal, direction);
        for (var i = _firstHit; i < _hits.Count; i++)
        {
            if (_hits[i].Collider != hit.Collider || _hits[i].Direction != direction)
                continue;
            if (Vector3.Dot(normal, direction) < Vector3.Dot(_hits[i].Normal, direction))
                _hits[i] = hit;
            return;
        }
        _hits.Add(hit);
    }

    /// <summary>
    /// The round end of a capsule touches an edge at a slant, yet who stands on a rim stands on the surface behind it. That
    /// holds while the rim is no higher than a step; deeper down it is a wall to slide off.
    /// </summary>
    private Vector3 SurfaceOf(in Touch touch, Vector3 direction)
    {
        var (_, normal, point) = touch.Proximity;
        return direction.Y < 0 && point.Y - Foot > _stepOffset ? normal : touch.Solid.Shape.FaceAt(point, normal, direction);
    }

    /// <summary>Brings a body up to the character's own speed, as fast as its strength allows.</summary>
    private void Push(Rigidbody body, Vector3 direction)
    {
        direction = Directions.Unit(Directions.Flat(direction));
        var lag = _speed - Vector3.Dot(body.Velocity, direction);
        if (direction != default && lag > 0)
            body.AddForce(direction * MathF.Min(lag * body.Mass, _owner.PushForce * Time.Delta), Physics.Push.Impulse);
    }
}
