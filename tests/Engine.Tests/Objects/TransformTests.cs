/*
 * Checks how a Transform converts between world and local placement, how angles and headings read
 * back, and how a rectangle gets its size from its parent. The tests set values, read them back at
 * once without stepping the host, and compare vectors through AssertClose where rounding matters.
 */
using System.Numerics;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;

namespace Hubbub.Engine.Tests.Objects;

public sealed class TransformTests : IDisposable
{
    private readonly TestHost _host = new();

    public void Dispose() => _host.Dispose();

    [Fact]
    public void ReparentingKeepsThePlaceInTheWorldOrTheLocalOne()
    {
        var parent = new GameObject().Transform;
        parent.Position = new Vector3(5, 0, 0);
        parent.Euler = new Vector3(0, 90, 0);
        parent.LocalScale = new Vector3(2);
        var child = new GameObject().Transform;
        child.Position = new Vector3(5, 0, 4);

        child.SetParent(parent);
        AssertClose(new Vector3(5, 0, 4), child.Position);
        // The child is 4 along world z from the parent. The 90 degree turn makes that -4 along the
        // parent's x, and the scale of 2 halves it to -2.
        AssertClose(new Vector3(-2, 0, 0), child.LocalPosition);
        AssertClose(new Vector3(0.5f), child.LocalScale);

        child.SetParent(null, keepWorldPlacement: false);
        // The local values are kept as they were and now count as world values.
        AssertClose(new Vector3(-2, 0, 0), child.Position);
        Assert.Throws<InvalidOperationException>(() =>
        {
            child.SetParent(parent);
            // Would close a loop, since child already hangs under parent.
            parent.SetParent(child);
        });
    }

    [Theory]
    [InlineData(0, 90, 0)]
    [InlineData(30, 200, 0)]
    [InlineData(350, 10, 45)]
    [InlineData(90, 40, 0)]
    public void AnglesReadBackAsTheyWereSet(float x, float y, float z)
    {
        var transform = new GameObject().Transform;
        transform.Euler = new Vector3(x, y, z);
        AssertClose(new Vector3(x, y, z), transform.Euler, 0.05f);
    }

    [Fact]
    public void AHeadingGrowsFromForwardTowardsRight()
    {
        var transform = new GameObject().Transform;
        transform.Euler = new Vector3(0, 90, 0);
        AssertClose(Vector3.UnitX, transform.Forward);
        transform.Forward = new Vector3(-1, 0, 0);
        AssertClose(new Vector3(0, 270, 0), transform.Euler, 0.05f);
    }

    [Fact]
    public void ARectangleKnowsItsSizeAsSoonAsItHasAParent()
    {
        var parent = GameObject.CreateRectangle("parent").Rectangle!;
        parent.SizeDelta = new Vector2(400, 200);
        var child = GameObject.CreateRectangle("child").Rectangle!;
        child.Stretch(left: 10, bottom: 20, right: 30, top: 40);

        child.SetParent(parent, keepWorldPlacement: false);
        // 400 - 10 - 30 = 360 and 200 - 20 - 40 = 140; the uneven margins shift the middle by (10
        // - 30) / 2 = -10 on both axes.
        Assert.Equal(new Vector2(360, 140), child.Size);
        Assert.Equal(new Vector2(10, 20), child.OffsetMin);
        Assert.Equal(new Vector2(-30, -40), child.OffsetMax);
        Assert.Equal(new Vector3(-10, -10, 0), child.LocalPosition);

        parent.SizeDelta = new Vector2(500, 200);
        Assert.Equal(460, child.Width);
        child.OffsetMin = new Vector2(60, 20);
        // The left margin is now 60, so the width is 500 - 60 - 30 = 410, and the rectangle is
        // given about its own middle, from -205.
        Assert.Equal(new Rect(-205, -70, 410, 140), child.Rect);
    }

    private static void AssertClose(Vector3 expected, Vector3 actual, float within = 1e-4f) =>
        Assert.True((expected - actual).Length() < within, $"Expected {expected}, got {actual}.");
}
