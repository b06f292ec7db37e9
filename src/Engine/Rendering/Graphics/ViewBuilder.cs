namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>Works out what shaders have to know about a camera and the light around it.</summary>
internal static class ViewBuilder
{
    // A clear noon, for scenes that bring no light or air of their own.
    private static readonly Vector3 NoonSun = Vector3.Normalize(new Vector3(8, 12, 12));

    public static ViewBlock Of(
        Camera camera,
        RenderScene scene,
        Atmosphere noon,
        SceneLight noonSun,
        bool hasSoftShadows,
        LampField? lamps = null
    )
    {
        var (air, sun) = (scene.Atmosphere ?? noon, scene.Light ?? noonSun);
        var towardsSun = scene.Light == null ? NoonSun : -sun.Transform.Forward;
        var (transform, half) = (camera.Transform, camera.HalfExtent);
        var hasShadows = camera.HasShadows && sun.CastsShadows;
        var hasFog = camera.HasFog && air.HasFog;
        return new ViewBlock
        {
            ToScreen = camera.ToScreenSpace,
            ToShadow = hasShadows
                ? ShadowMap.Around(transform.Position, transform.Forward, TowardsEast(-towardsSun), sun.ShadowWidth, hasSoftShadows)
                : default,
            Eye = new Vector4(transform.Position, 1),
            SunDirection = new Vector4(towardsSun, hasShadows ? 1 : 0),
            SunLight = sun.Color.ToLinear() * sun.Strength,
            SkyLight = air.LightFromAbove.ToLinear() * air.LightStrength,
            GroundLight = air.LightFromBelow.ToLinear() * air.LightStrength,
            FogColor = air.FogColor.ToVector4(),
            FogRange = hasFog ? new Vector4(air.FogStart, 1 / Math.Max(air.FogEnd - air.FogStart, 1e-3f), 0, 0) : default,
            SkyTop = air.SkyTop.ToVector4(),
            SkyMiddle = air.SkyMiddle.ToVector4(),
            SkyHorizon = air.SkyHorizon.ToVector4(),
            Disc = air.Disc.ToVector4() with { W = MathF.Tan(air.DiscHeight * MathF.PI / 180) },
            LampStart = lamps?.Start ?? default,
            LampScale = (lamps?.Scale ?? default) with { W = air.Night },
            Forward = new Vector4(transform.Forward, 0),
            Ahead = new Vector4(
                transform.Forward - transform.Right * half.X * camera.Shift.X * 2 - transform.Up * half.Y * camera.Shift.Y * 2,
                0
            ),
            Right = new Vector4(transform.Right * half.X, 0),
            Up = new Vector4(transform.Up * half.Y, 0),
            Followed = camera.Followed ?? new Vector4(float.MaxValue),
        };
    }

    /// <summary>
    /// Along the light, with the world's x axis lying straight in the picture: most edges run along it, and their shadows stay smooth.
    /// </summary>
    private static Quaternion TowardsEast(Vector3 light) => Rotation.LookAt(light, Vector3.Cross(light, Vector3.UnitX));
}
