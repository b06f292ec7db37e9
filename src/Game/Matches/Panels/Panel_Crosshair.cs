using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Four lines about the point that the weapon aims at, while the player looks through the unit's eyes.</summary>
[Rectangle]
public sealed class Panel_Crosshair : EventBehaviour
{
    private static readonly Color OnEnemy = new(1, 0, 0, 1);

    /// <summary>From the middle to each line.</summary>
    public float range;

    public GameObject canvas = null!;

    public RectTransform vLine1 = null!,
        vLine2 = null!,
        hLine1 = null!,
        hLine2 = null!;

    public Graphic imgPoint = null!;

    /// <summary>From behind, the middle of the screen is not where the unit aims.</summary>
    private static MyPlayerUnit? myPlayerUnit => Scene_Game.Get()?.cameraType == CameraType.FIRST_PERSON ? MyPlayerUnit.Get() : null;

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.MAP_LOADED or GameEventType.CAMERA_TYPE_CHANGED)
            Refresh();
    }

    public override void Refresh()
    {
        if (myPlayerUnit is not { tunit.dead: false } unit)
        {
            canvas.SetActive(false);
            return;
        }
        if (unit.mainWeapon is { } weapon)
        {
            if (weapon.resItem == null)
                return;
            canvas.SetActive(true);
            PlaceLines();
        }
        imgPoint.Color = unit.enemyFound ? OnEnemy : Color.White;
    }

    protected override void OnLateUpdate() => Refresh();

    private void PlaceLines()
    {
        vLine1.AnchoredPosition = new Vector2(0, range);
        vLine2.AnchoredPosition = new Vector2(0, -range);
        hLine1.AnchoredPosition = new Vector2(range, 0);
        hLine2.AnchoredPosition = new Vector2(-range, 0);
    }
}
