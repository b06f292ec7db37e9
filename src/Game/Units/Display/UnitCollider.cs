namespace Hubbub.Game.Units;

/// <summary>Tells whoever looks at an ally who that is, for a frame each time it is asked.</summary>
public sealed class UnitCollider : Component, IInfoSource
{
    public MovableUnit? unit;

    private readonly LookLabel _label = new();
    private bool _showInfo;

    public void GetInfo() => _showInfo = true;

    protected override void OnStart() => unit ??= GetComponentInParent<MovableUnit>();

    protected override void OnLateUpdate()
    {
        if (_showInfo && unit.OrNull() is { isLocalPlayer: false } shown && MyPlayerUnit.Get()?.IsAllyWith(shown) == true)
            _label.Show(Transform, shown.center, shown.tunit.name);
        else
            _label.Hide();
        _showInfo = false;
    }
}
