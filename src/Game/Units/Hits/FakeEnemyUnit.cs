using Hubbub.Engine.Animation;

namespace Hubbub.Game.Units;

/// <summary>Somebody to practise on: comes after the player, snaps at him, and is offended when a stone hits. No server knows him.</summary>
public sealed class FakeEnemyUnit : Component
{
    private const float StunSeconds = 2,
        SnapEvery = 3,
        SnapSeconds = 1,
        TurnSpeed = 5;

    public Animator animator = null!;

    /// <summary>The share of the way to the player that he makes in a second.</summary>
    public float moveSpeed = 10;

    private float _stands,
        _sinceSnap;

    public void HandleAttacked()
    {
        _stands = StunSeconds;
        animator.SetTrigger(Constants.keyHurt);
        GameManager.Get().DispatchEvent(GameEventType.ATTACKED_FAKE_ENEMY_UNIT, this);
    }

    protected override void OnStart() => animator.Set(Constants.keyLowerState, 1);

    protected override void OnUpdate()
    {
        if (MyPlayerUnit.Get() is not { } player)
            return;
        _stands -= Time.Delta;
        if (_stands > 0)
            return;
        _sinceSnap += Time.Delta;
        if (_sinceSnap >= SnapEvery)
        {
            (_sinceSnap, _stands) = (0, SnapSeconds);
            animator.SetTrigger(Constants.keyShoot);
        }
        var way = player.position - Transform.Position;
        var ahead = NetworkState.Heading(way.X, way.Z);
        if (ahead != default)
            Transform.Forward = Vector3.Lerp(Transform.Forward, ahead, Math.Min(1, Time.Delta * TurnSpeed));
        Transform.Position += way * Math.Min(1, Time.Delta * moveSpeed);
    }
}
