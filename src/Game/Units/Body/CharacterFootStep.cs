namespace Hubbub.Game.Units;

/// <summary>The sound of a unit's steps, by the way it has gone.</summary>
public sealed class CharacterFootStep : UnitComponent
{
    private IReadOnlyList<string> _sounds = [];
    private float _length = 3,
        _way;
    private int _next;

    /// <param name="length">Blocks from one step to the next.</param>
    public void Use(IReadOnlyList<string> sounds, float length) => (_sounds, _length) = (sounds, length);

    protected override void OnUpdate()
    {
        var motor = unit.starter.motor;
        if (_sounds.Count == 0 || unit.tunit.dead || isLocalPlayer && !(motor.IsActive && motor.grounded))
            return;
        _way += motor.OjectVelocity.Length() * Time.Delta;
        if (_way < _length)
            return;
        _way = 0;
        GameManager.Get().PlayFX(_sounds[_next++ % _sounds.Count], Transform);
    }
}
