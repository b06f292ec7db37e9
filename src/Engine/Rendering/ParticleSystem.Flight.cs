/*
 * Ages, moves, throws and draws the particles held in `_particles`. OnLateUpdate calls Move and
 * then Emit with the same seconds, so a new particle first moves in the next update. Emit turns
 * elapsed time into a count in `_owed`, and Throw adds one particle for each whole unit of it.
 * Positions are in the object's space when Follows is set and in the world's otherwise; Throw,
 * Measure and Collect must agree on that.
 */
using Hubbub.Engine.Rendering.Graphics;

namespace Hubbub.Engine.Rendering;

// The particles in the air.
public sealed partial class ParticleSystem
{
    private void Move(float seconds)
    {
        // Backwards, because a dead particle is replaced by the last one, which has already been
        // moved in this pass: none is skipped or moved twice.
        for (var i = _particles.Count - 1; i >= 0; i--)
        {
            // A copy of a struct, so changes count only once it is written back below.
            var particle = _particles[i];
            particle.Age += seconds;
            if (particle.Age >= particle.Lifetime)
            {
                _particles[i] = _particles[^1];
                _particles.RemoveAt(_particles.Count - 1);
                continue;
            }
            // The floor of 0 keeps strong drag in a long frame from turning the flight around:
            // Drag 2 over 0.6 s would give a factor of -0.2.
            particle.Velocity = (particle.Velocity - Vector3.UnitY * Gravity * seconds) * MathF.Max(0, 1 - Drag * seconds);
            particle.Position += particle.Velocity * seconds;
            particle.Rotation += particle.Spin * seconds;
            _particles[i] = particle;
        }
    }

    private void Emit(float seconds)
    {
        _time += seconds;
        // Play sets the time to minus StartDelay, so it is negative until the delay is over.
        if (_time < 0)
            return;
        if (!_hasBurst)
        {
            _hasBurst = true;
            _owed += Burst;
        }
        // Fractions carry over: 10 a second at 60 frames a second adds about 0.17, one particle in
        // roughly six frames.
        _owed += PerSecond * seconds;
        for (; _owed >= 1; _owed--)
            Throw();

        if (_time < Duration)
            return;
        // The overshoot goes into the next round: at 1.02 with a Duration of 1, it begins at 0.02.
        if (Loops)
            (_time, _hasBurst) = (_time - Duration, false);
        else
            IsEmitting = false;
    }

    private void Throw()
    {
        // Shared by the renderer and seeded, so adding or reordering draws here changes the
        // pictures that follow.
        var random = Host.Current.Renderer.Random;
        var (from, direction) = Start(random);
        if (!Follows)
        {
            from = Transform.TransformPoint(from);
            direction = Transform.TransformDirection(direction);
        }
        // Lifetime stays above zero because SizeNow and ColorNow divide by it.
        _particles.Add(
            new Particle
            {
                Position = from,
                Velocity = direction * Pick(Speed),
                Lifetime = Math.Max(Pick(Lifetime), 1e-3f),
                Size = Pick(Size),
                Color = Colors.Length > 0 ? Colors[random.Next(Colors.Length)] : Color.White,
                Rotation = Pick(Rotation),
                Spin = Pick(Spin),
            }
        );

        float Pick(Vector2 range) => float.Lerp(range.X, range.Y, random.NextSingle());
    }

    private (Vector3 From, Vector3 Direction) Start(Random random)
    {
        var (turn, share) = (random.NextSingle() * MathF.Tau, random.NextSingle());
        switch (Shape)
        {
            case EmissionShape.Ball:
                var height = random.NextSingle() * 2 - 1;
                var flat = MathF.Sqrt(1 - height * height);
                var outwards = new Vector3(flat * MathF.Sin(turn), height, flat * MathF.Cos(turn));
                // The cube root spreads particles evenly through the volume: a share of 0.125
                // lands at half the radius.
                return (outwards * Radius * MathF.Cbrt(share), outwards);
            case EmissionShape.Box:
                return (new Vector3(random.NextSingle() - 0.5f, 0, random.NextSingle() - 0.5f) * Radius * 2, Vector3.UnitY);
            default:
                // One share sets both lean and distance from the axis, so outer particles lean
                // most: 0.25 with an Angle of 25 gives 12.5 degrees at half the radius.
                var lean = Angle * MathF.PI / 180 * MathF.Sqrt(share);
                var side = new Vector3(MathF.Sin(turn), 0, MathF.Cos(turn));
                return (side * Radius * MathF.Sqrt(share), side * MathF.Sin(lean) + Vector3.UnitY * MathF.Cos(lean));
        }
    }

    private protected override Ball Measure()
    {
        if (_particles.Count == 0)
            return new Ball(World.Translation, 0);
        var (min, max) = (_particles[0].Position, _particles[0].Position);
        foreach (var particle in _particles)
            (min, max) = (Vector3.Min(min, particle.Position), Vector3.Max(max, particle.Position));
        var center = (min + max) / 2;
        // Particles that don't follow are already in world units.
        var scale = Follows ? World.LargestScale() : 1;
        return new Ball(
            Follows ? Vector3.Transform(center, World) : center,
            (Vector3.Distance(min, max) / 2 + Math.Max(Size.X, Size.Y)) * scale
        );
    }

    internal override void Collect(DrawList list)
    {
        // Without a sprite the comparison is null == false, which is false, so plain squares are
        // still drawn.
        if (_particles.Count == 0 || GameObject.Rectangle != null || Sprite?.Texture.Request() == false)
            return;
        var first = list.Quads.Count;
        var scale = Vector3.TransformNormal(Vector3.UnitY, World).Length();
        var uv = Sprite?.Uv ?? new Rect(0, 0, 1, 1);
        foreach (var particle in _particles)
        {
            var (sin, cos) = MathF.SinCos(particle.Rotation * MathF.PI / 180);
            var half = particle.SizeNow(EndSize) * scale / 2;
            var (right, up) = ((list.Right * cos + list.Up * sin) * half, (list.Up * cos - list.Right * sin) * half);
            var at = Follows ? Vector3.Transform(particle.Position, World) : particle.Position;
            var color = particle.ColorNow(EndColor);
            // Invisible up to a distance of half its size, full from twice that: with half 0.5, a
            // distance of 0.75 leaves 50% of the alpha.
            color = color with { A = color.A * Clearance(at, half, list.Eye) };
            list.Quads.Add(at - right - up, at - right + up, at + right + up, at + right - up, uv, color);
        }
        list.AddQuads(first, Host.Current.Renderer.FlatMaterials.For(Sprite?.Texture, Glows), Reach.Center);
    }

    /// <summary>What is so near that it would fill the picture fades away.</summary>
    private static float Clearance(Vector3 place, float half, Vector3 eye) =>
        Math.Clamp(Vector3.Distance(place, eye) / Math.Max(half, 1e-3f) - 1, 0, 1);
}
