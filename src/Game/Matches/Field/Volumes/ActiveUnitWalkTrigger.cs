namespace Hubbub.Game.Matches;

/// <summary>Strolls about its place, and runs after players who come too near until they are far enough away.</summary>
public sealed class ActiveUnitWalkTrigger : ActiveUnitTrigger
{
    /// <summary>And for as long it stands still afterwards.</summary>
    private const float SecondsPerWalk = 1;

    private const float TurnPartPerSecond = 10;

    /// <summary>Where it gives up, seen from its unit.</summary>
    public float maxRadius = 3;

    /// <summary>Blocks a second, when it strolls.</summary>
    public float idleMoveSpeed = 1;

    private bool _moving;
    private Vector3 _moveTarget,
        _moveDir;
    private float _moveTimer;

    protected override void OnUpdate()
    {
        if (target is { } prey)
        {
            if (!prey.tunit.dead && owner != null && Vector3.DistanceSquared(prey.position, owner.position) < maxRadius * maxRadius)
            {
                ShowState(Hunts);
                TurnTo((prey.position - Transform.Position) with { Y = 0 }, Time.Delta * TurnPartPerSecond);
                Transform.Position = Towards(Transform.Position, prey.position with { Y = Transform.Position.Y }, moveSpeed * Time.Delta);
                return;
            }
            target = null;
            _moveTimer = 0;
            _moving = false;
        }
        Stroll();
        Look();
    }

    private void Stroll()
    {
        ShowState(Waits);
        if (_moving)
            Transform.Position = Towards(Transform.Position, _moveTarget, idleMoveSpeed * Time.Delta);
        TurnTo(_moveDir, Time.Delta * TurnPartPerSecond);
        _moveTimer += Time.Delta;
        if (_moveTimer < SecondsPerWalk)
            return;
        _moveTimer = 0;
        _moving = !_moving;
        if (!_moving)
            return;
        var way = new Vector3(Host.Current.Random.NextSingle() * 2 - 1, 0, Host.Current.Random.NextSingle() * 2 - 1);
        _moveDir = way == default ? default : Vector3.Normalize(way);
        _moveTarget = (Transform.Parent?.Position ?? default) + _moveDir * radius;
    }
}
