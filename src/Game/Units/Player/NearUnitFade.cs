namespace Hubbub.Game.Units;

/// <summary>Beside a camera: whoever comes so near that he would fill its picture is not drawn.</summary>
public sealed class NearUnitFade : Component
{
    private const float FadeSeconds = 0.1f;

    /// <summary>From the camera to the line between a unit's feet and its top.</summary>
    public float nearest = 1.9f;

    protected override void OnLateUpdate()
    {
        var units = Match.Scene?.units;
        var eye = Transform.Position;
        var step = Time.UnscaledDelta / FadeSeconds;
        for (var i = 0; i < units?.Count; i++)
        {
            if (units[i].unitSkin.OrNull() is not { } skin)
                continue;
            var isNear = Vector3.Distance(eye, Vector3.Clamp(eye, units[i].position, units[i].top)) < nearest;
            skin.Alpha = Math.Clamp(skin.Alpha + (isNear ? -step : step), 0, 1);
        }
    }

    protected override void OnDisable()
    {
        foreach (var unit in Match.Scene?.units ?? [])
            unit.unitSkin.OrNull()?.Alpha = 1;
    }
}
