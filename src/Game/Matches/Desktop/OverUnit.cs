/*
 * Follow places this at the unit's centre on the screen at once, and OnLateUpdate repeats it every
 * frame.
 */
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

/// <summary>Stays beside a unit on the screen.</summary>
[Rectangle]
public sealed class OverUnit : Component
{
    public Vector2 shift;

    private MovableUnit? _unit;

    public void Follow(MovableUnit unit)
    {
        _unit = unit;
        Place();
    }

    protected override void OnLateUpdate() => Place();

    private void Place()
    {
        if (_unit.OrNull() is not { } unit || Scene_Game.Get()?.camera.OrNull() is not { } camera)
            return;
        var point = camera.WorldToScreen(unit.center);
        // For a unit behind the camera the last position stays; nothing is hidden here.
        if (point.Z > 0)
            Transform.Position = new Vector3(point.X + shift.X, point.Y + shift.Y, 0);
    }
}
