/*
 * Checks how a camera turns points of the world into pixels and back, for several settings and
 * shapes of picture. The first test sends one point to the screen and returns it both as a point
 * and along a ray; the second looks at where a fixed point lands across the width.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;

namespace Hubbub.Engine.Tests.Rendering;

public class CameraTests
{
    public static TheoryData<string, Action<Camera>> Views =>
        new()
        {
            { "plain", _ => { } },
            { "turned", camera => camera.Transform.Euler = new Vector3(20, 130, 5) },
            { "shifted", camera => camera.Shift = new Vector2(0.3f, -0.1f) },
            { "a part of the screen", camera => camera.Viewport = new Rect(0.5f, 0.25f, 0.5f, 0.5f) },
            { "flat", camera => camera.IsFlat = true },
        };

    [Theory, MemberData(nameof(Views))]
    public void PointsOfTheWorldAndPixelsLeadToEachOther(string view, Action<Camera> change)
    {
        using var test = new TestHost(new HostOptions { Size = new Size(800, 600) });
        var camera = new GameObject(view).AddComponent<Camera>();
        camera.Transform.Position = new Vector3(3, 2, 1);
        change(camera);

        var point = camera.Transform.TransformPoint(new Vector3(1, 0.5f, 7));
        var pixel = camera.WorldToScreen(point);
        // Z is the depth along the view, not the distance to the camera, which is sqrt(1 + 0.25 +
        // 49) = 7.09.
        Assert.Equal(7, pixel.Z, 4);
        Assert.True(Vector3.Distance(point, camera.ScreenToWorld(pixel)) < 1e-3f);
        var ray = camera.ScreenToRay(new Vector2(pixel.X, pixel.Y));
        // At is given a distance, so this holds only if the ray's direction has length one.
        Assert.True(Vector3.Distance(point, ray.At(Vector3.Distance(ray.Origin, point))) < 1e-3f);

        // Right and up on the screen is right and up for the camera.
        var moved = camera.WorldToScreen(point + camera.Transform.Right + camera.Transform.Up);
        Assert.True(moved.X > pixel.X && moved.Y > pixel.Y);
        Assert.True(camera.WorldToScreen(camera.Transform.TransformPoint(-Vector3.UnitZ)).Z < 0);
    }

    [Theory]
    [InlineData(1280, 720, 0.75f)]
    [InlineData(1280, 1024, 0.75f)]
    [InlineData(2560, 720, 0.625f)]
    public void APictureThatKeepsItsWidthLosesNothingAtTheSides(int width, int height, float place)
    {
        using var test = new TestHost(new HostOptions { Size = new Size(width, height) });
        var camera = new GameObject("camera").AddComponent<Camera>();
        (camera.KeepsWidth, camera.FieldOfView) = (true, 90);
        // At depth 1 the usual picture reaches UsualAspect to each side, so this point lies at 0.5
        // + 0.25 = 0.75 of the width. The narrower 1280 by 1024 keeps that; 2560 by 720 is twice
        // as wide, which gives 0.5 + 0.125 = 0.625.
        Assert.Equal(place * width, camera.WorldToScreen(new Vector3(Camera.UsualAspect / 2, 0, 1)).X, 1f);
    }
}
