namespace Hubbub.Game.Units;

/// <summary>Flies straight ahead for a moment, to be seen only, and goes back to its pool.</summary>
public sealed class ProjectileMove : Component
{
    private const float SecondsOfFlight = 2;

    /// <summary>Blocks a second.</summary>
    public float Speed = 100;

    private float _age;

    protected override void OnEnable() => _age = 0;

    protected override void OnFixedUpdate()
    {
        Transform.Position += Transform.Forward * Speed * Time.FixedDelta;
        _age += Time.FixedDelta;
        if (_age >= SecondsOfFlight)
            GameObjectManager.Instance.Dismiss(GameObject);
    }
}
