namespace Hubbub.Game.Units;

/// <summary>On the model of the player's own unit: its upper body leans with the view, up or down.</summary>
public sealed class SpineLean : Component
{
    /// <summary>Of the pitch. With all of it, a head this large would seem to drop off.</summary>
    private const float Share = 0.5f;

    private MovableUnit _unit = null!;
    private Transform _spine = null!;
    private Quaternion _posed;
    private Quaternion _leaned;

    protected override void OnStart()
    {
        var skin = GetComponent<UnitSkin>()!;
        if (skin.upperSpine is not { } spine)
            return;
        _unit = GetComponentInParent<MovableUnit>()!;
        _spine = spine;
        skin.animator.Posed = Lean;
    }

    private void Lean()
    {
        if (_spine.LocalRotation != _leaned) // a bone that no clip moves still has the lean of the last frame
            _posed = _spine.LocalRotation;
        var isUp = _unit is { moveEnabled: true, tunit.dead: false };
        var pitch = isUp ? Rotation.Difference(0, _unit.starter.fpsView.Transform.LocalEuler.X) : 0;
        _spine.LocalRotation = Rotation.FromEuler(pitch * Share, 0, 0) * _posed;
        _leaned = _spine.LocalRotation;
    }
}
