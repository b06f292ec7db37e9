namespace Hubbub.Game.Units;

/// <summary>Beside a camera: whoever comes so near that he would fill its picture is not drawn, and neither is his name.</summary>
public sealed class NearUnitFade : Component
{
    private const float FadeSeconds = 0.1f,
        HeadRadius = 0.9f,
        FightingRange = 5;

    /// <summary>From the camera to the line between a unit's feet and its top.</summary>
    public float nearest = 1.9f;

    /// <summary>The same for the unit that the camera follows, which is always in the middle of the picture.</summary>
    public float nearestTarget = 3;

    /// <summary>The name of the followed unit hangs before what it faces, so one sees through it.</summary>
    public float targetLabelAlpha = 0.55f;

    /// <summary>One also sees through the followed unit while its head is before a foe.</summary>
    public float coveringAlpha = 0.4f;

    protected override void OnLateUpdate()
    {
        var scene = Match.Scene;
        var eye = Transform.Position;
        var step = Time.UnscaledDelta / FadeSeconds;
        var isBehind = scene?.observeCamera is { enableTopView: false };
        for (var i = 0; i < scene?.units.Count; i++)
        {
            var unit = scene.units[i];
            if (unit.unitSkin.OrNull() is not { } skin)
                continue;
            var isTarget = isBehind && unit.isCameraTarget;
            var isNear = Vector3.Distance(eye, Vector3.Clamp(eye, unit.position, unit.top)) < (isTarget ? nearestTarget : nearest);
            var alpha = isTarget && HidesFoe(unit, eye) ? coveringAlpha : 1;
            skin.Alpha += Math.Clamp((isNear ? 0 : alpha) - skin.Alpha, -step, step);
            unit.starter.groupLabel.Alpha = isTarget ? skin.Alpha * targetLabelAlpha : skin.Alpha;
        }
    }

    /// <summary>Not in hide and seek, where it would give the hiders away.</summary>
    private static bool HidesFoe(MovableUnit unit, Vector3 eye)
    {
        if (Match.Scene is not { room.mode: not RoomMode.HIDEANDSEEK } scene)
            return false;
        var head = Vector3.Lerp(unit.position, unit.top, 0.75f) - eye;
        for (var i = 0; i < scene.units.Count; i++)
        {
            var other = scene.units[i];
            if (other.type is UnitType.FURNITURE or UnitType.EVENT || other.tunit.dead || other.tunit.teamTag == unit.tunit.teamTag)
                continue;
            var sight = Vector3.Lerp(other.position, other.top, 0.5f) - eye;
            var isBehind = sight.Length() > head.Length() && Vector3.Distance(other.position, unit.position) < FightingRange;
            if (isBehind && Vector3.Cross(head, sight).Length() < HeadRadius * sight.Length())
                return true;
        }
        return false;
    }

    protected override void OnDisable()
    {
        foreach (var unit in Match.Scene?.units ?? [])
        {
            unit.unitSkin.OrNull()?.Alpha = 1;
            unit.starter.groupLabel.Alpha = 1;
        }
    }
}
