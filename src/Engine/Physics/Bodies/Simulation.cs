using Hubbub.Engine.Physics.Geometry;
using Jitter2;
using JitterBody = Jitter2.Dynamics.RigidBody;

namespace Hubbub.Engine.Physics;

/// <summary>
/// Moves the bodies of a world. The solver only knows weights and contacts; which surfaces touch is worked out here, from the same
/// colliders that everything else sees. It runs on the host's thread and gives the same result every time.
/// </summary>
internal sealed class Simulation : IDisposable
{
    private readonly PhysicsWorld _physics;
    private readonly List<Rigidbody> _bodies = [];
    private readonly List<Obstacle> _obstacles = [];
    private readonly List<Solid> _sleepers = [];
    private readonly ContactFinder _contacts;
    private World? _solver;

    public Simulation(PhysicsWorld physics)
    {
        _physics = physics;
        _contacts = new ContactFinder(physics, this);
    }

    /// <summary>Made when it is first needed: most screens have nothing that falls.</summary>
    public World Solver => _solver ??= new World { SolveMode = SolveMode.Deterministic };

    public JitterBody Add(Rigidbody body)
    {
        _bodies.Add(body);
        return Solver.CreateRigidBody();
    }

    public void Remove(Rigidbody body, JitterBody solverBody)
    {
        _bodies.Remove(body);
        Solver.Remove(solverBody);
    }

    public void Step(float seconds)
    {
        if (_bodies.Count == 0)
            return;
        foreach (var obstacle in _obstacles)
            obstacle.Follow(seconds);
        foreach (var body in _bodies)
            body.Prepare(seconds);
        foreach (var body in _bodies)
            if (!body.IsAsleep)
                body.GoAhead(_contacts.FreeWay(body, body.Velocity * seconds), seconds);
        foreach (var body in _bodies)
            if (!body.IsAsleep)
                _contacts.Find(body);

        Solver.Gravity = _physics.Gravity.ToJitter();
        Solver.Step(seconds, multiThread: false);
        foreach (var body in _bodies)
            if (!body.IsAsleep)
                body.Follow();
    }

    public void TellTouches() => _contacts.Touches.Tell();

    /// <summary>What a collider is to the solver when no body carries it.</summary>
    public Obstacle ObstacleOf(Collider collider)
    {
        if (collider.Obstacle == null)
        {
            collider.Obstacle = new Obstacle(collider, Solver);
            _obstacles.Add(collider.Obstacle);
        }
        return collider.Obstacle;
    }

    public void Forget(Collider collider)
    {
        if (collider.Obstacle is not { } obstacle)
            return;
        collider.Obstacle = null;
        _obstacles.Remove(obstacle);
        Solver.Remove(obstacle.Body);
    }

    /// <summary>Something there came, left or changed: sleepers look whether they still lie well.</summary>
    public void WakeAround(in Bounds place)
    {
        if (_bodies.Count == 0)
            return;
        var filter = new SleeperFilter();
        _physics.Find(new Reach(place.Grown(0.05f)), ref filter, _sleepers);
        foreach (var sleeper in _sleepers)
            sleeper.Collider.Body!.WakeUp();
        _sleepers.Clear();
    }

    public void Dispose() => _solver?.Dispose();

    private readonly struct SleeperFilter : IColliderFilter
    {
        public bool Accepts(Collider collider) => collider.Body is { IsAsleep: true };
    }
}
