namespace Hubbub.Game.Units;

/// <summary>Beside a camera: whoever comes so near that he would fill its picture is not drawn, and neither is his name.</summary>
public sealed class NearUnitFade : Component
{
    private const float FadeSeconds = 0.1f;

    /// <summary>From the camera to the line between a unit's feet and its top.</summary>
    public float nearest = 1.9f;

    /// <summary>The same for the unit that the camera follows, which is always in the middle of the picture.</summary>
    public float nearestTarget = 3;

    /// <summary>The name of the followed unit hangs before what it faces, so one sees through it.</summary>
    public float targetLabelAlpha = 0.55f;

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
            skin.Alpha = Math.Clamp(skin.Alpha + (isNear ? -step : step), 0, 1);
            unit.starter.groupLabel.Alpha = isTarget ? skin.Alpha * targetLabelAlpha : skin.Alpha;
        }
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
