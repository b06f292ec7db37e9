using Hubbub.Engine.Physics;

namespace Hubbub.Game.Units;

/// <summary>For solid things that come and go: whoever stands where one appears can walk out of it. Then it is solid for him, too.</summary>
public sealed class IgnoreFirstOverlapBox : Component
{
    /// <summary>Steps of physics that somebody has to be outside. Who turns round at once may still go back.</summary>
    private const int StepsOutside = 15;

    private readonly Dictionary<Collider, int> _inside = [];
    private readonly Collider[] _found = new Collider[32];
    private bool _isNew;

    protected override void OnEnable() => _isNew = true;

    protected override void OnDisable()
    {
        foreach (var player in _inside.Keys.ToArray())
            LockOut(player);
    }

    protected override void OnFixedUpdate()
    {
        if (!_isNew && _inside.Count == 0 || GetComponent<Collider>() is not { } box)
            return;
        var count = PhysicsWorld.Current.OverlapBox(
            box.Bounds.Center,
            box.Bounds.Size / 2,
            Quaternion.Identity,
            _found,
            1 << GameLayers.Players
        );
        var overlapping = _found.AsSpan(0, count);
        if (_isNew)
            foreach (var player in overlapping)
            {
                _inside[player] = 0;
                box.Ignore(player);
            }
        _isNew = false;
        foreach (var player in _inside.Keys.ToArray())
            if (overlapping.Contains(player))
                _inside[player] = 0;
            else if (!player.IsAlive || ++_inside[player] >= StepsOutside)
                LockOut(player);
    }

    private void LockOut(Collider player)
    {
        _inside.Remove(player);
        if (player.IsAlive)
            GetComponent<Collider>()?.Ignore(player, false);
    }
}
