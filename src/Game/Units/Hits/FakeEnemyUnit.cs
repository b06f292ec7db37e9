using Hubbub.Engine.Animation;

namespace Hubbub.Game.Units;

/// <summary>A foe to practise on: comes after the player, snaps, and is offended when a stone hits. No server knows it.</summary>
public sealed class FakeEnemyUnit : Component
{
    private const float StunSeconds = 2;
    private const float SecondsBetweenSnaps = 3;
    private const float SnapSeconds = 1;
    private const float TurnPartPerSecond = 5;

    public Animator animator = null!;

    /// <summary>The share of the way to the player that it makes in a second.</summary>
    public float moveSpeed = 10;

    private float _disableTimer;
    private float _attackTimer;
    private float _attackingTimer;

    public void HandleAttacked()
    {
        _disableTimer = StunSeconds;
        animator.SetTrigger(Constants.keyHurt);
        GameManager.Get().DispatchEvent(GameEventType.ATTACKED_FAKE_ENEMY_UNIT, this);
    }

    protected override void OnStart() => animator.Set(Constants.keyLowerState, 1);

    protected override void OnUpdate()
    {
        if (MyPlayerUnit.Get() is not { } player)
            return;
        if (_disableTimer > 0)
            _disableTimer -= Time.Delta;
        else if (_attackingTimer > 0)
            _attackingTimer -= Time.Delta;
        else
            Chase(player);
    }

    private void Chase(MovableUnit player)
    {
        _attackTimer += Time.Delta;
        if (_attackTimer >= SecondsBetweenSnaps)
        {
            _attackTimer = 0;
            _attackingTimer = SnapSeconds;
            animator.SetTrigger(Constants.keyShoot);
        }
        var way = player.position - Transform.Position;
        var ahead = Vector3.Lerp(Transform.Forward, Throwing.Normalised(way), Math.Min(1, Time.Delta * TurnPartPerSecond));
        if (!Throwing.IsZero(ahead))
            Transform.Forward = ahead;
        Transform.Position += way * Math.Min(1, Time.Delta * moveSpeed);
    }
}
