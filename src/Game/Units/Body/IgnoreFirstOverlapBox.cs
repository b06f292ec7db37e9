using Hubbub.Engine.Physics;

namespace Hubbub.Game.Units;

/// <summary>
/// For solid boxes that come and go: a unit that stands where one appears can walk out of it. Then it is solid for that unit, too.
/// </summary>
public sealed class IgnoreFirstOverlapBox : Component
{
    private const string PlayerTag = "Player";

    /// <summary>Steps of physics that somebody has to be outside. Who turns round at once may still go back.</summary>
    private const int StepsOutside = 15;

    /// <summary>Who only leans on the box is not inside it.</summary>
    private const float Skin = 0.03f;

    /// <summary>Who may pass, and for how many steps they have been outside.</summary>
    private readonly Dictionary<Collider, int> _overlappedColliders = [];

    private readonly Collider[] _tempColliders = new Collider[32];
    private readonly List<Collider> _passing = [];
    private BoxCollider? _collider;

    protected override void OnStart()
    {
        _collider = GetComponent<BoxCollider>();
        Enabled = _collider != null;
        OnFixedUpdate();
    }

    protected override void OnDisable()
    {
        foreach (var player in _overlappedColliders.Keys.ToArray())
            LockOut(player);
    }

    protected override void OnFixedUpdate()
    {
        if (_collider == null)
            return;
        var extents = Vector3.Max(Vector3.Abs(Transform.LossyScale * _collider.Size) / 2 - new Vector3(Skin), Vector3.Zero);
        var count = PhysicsWorld.Current.OverlapBox(Transform.Position + _collider.Center, extents, Transform.Rotation, _tempColliders);
        var overlapping = _tempColliders.AsSpan(0, count);
        if (_overlappedColliders.Count == 0)
            LetPass(overlapping);
        Refresh(overlapping);
    }

    private void LetPass(Span<Collider> overlapping)
    {
        foreach (var player in overlapping)
        {
            if (player.GameObject.Tag != PlayerTag)
                continue;
            _overlappedColliders[player] = 0;
            _collider!.Ignore(player);
        }
    }

    private void Refresh(Span<Collider> overlapping)
    {
        _passing.Clear();
        _passing.AddRange(_overlappedColliders.Keys);
        foreach (var player in _passing)
            if (overlapping.Contains(player))
                _overlappedColliders[player] = 0;
            else if (!player.IsAlive || _overlappedColliders[player]++ >= StepsOutside)
                LockOut(player);
    }

    private void LockOut(Collider player)
    {
        _overlappedColliders.Remove(player);
        if (player.IsAlive && _collider.IsAlive())
            _collider.Ignore(player, false);
    }
}
