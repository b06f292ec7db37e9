/*
 * Checks map objects and shared helpers without a server, on a GameWorld whose host is stepped by
 * hand. Each test builds its object from bare GameObjects, and those about movement then step the
 * host and read the state that results. WithChildren and Watch serve the obstacle test: one builds
 * a parent with children, the other turns their visibility into a string for each step.
 */
using System.Numerics;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Game.Tests.Core;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Things on maps that move by themselves, or have to be the same on every client.</summary>
public sealed class ThingTests : IDisposable
{
    private readonly GameWorld _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void ObstaclesComeAndGoInTheirOrder()
    {
        // The middle child alternates with the two outer ones: whenever it shows they are hidden,
        // and the other way round.
        var halves = WithChildren<ObstacleOnOff>(3);
        halves.cycle = 2;
        Assert.Equal(["010", "010", "101", "101", "101", "010"], Watch(halves, 6));

        var row = WithChildren<ObstacleOnOff2>(2);
        row.cycle = 3;
        // The children start hidden, so the row is seen filling from 00. The first child comes
        // first and also goes first, which is why 11 is followed by 01 and not by 10.
        foreach (var child in row.Transform.Children)
            child.GameObject.SetActive(false);
        Assert.Equal(["00", "00", "00", "10", "10", "10", "10", "11", "11", "11", "01", "01", "00"], Watch(row, 13)); // they go faster than they came
    }

    [Fact]
    public void ALiftTurnsAtBothEnds()
    {
        var lift = new GameObject().AddComponent<ObstacleUpDown>();
        (lift.speed, lift.minHeight, lift.maxHeight) = (2, 0, 3);
        // Both extremes begin at 0, so the upper bound of the first range cannot fail. The ranges
        // let the lift overshoot an end by at most 0.1, and the second also demands that it gets
        // to 3.
        var (lowest, highest) = (0f, 0f);
        for (var i = 0; i < 600; i++)
        {
            _game.Host.Step();
            (lowest, highest) = (Math.Min(lowest, lift.Transform.Position.Y), Math.Max(highest, lift.Transform.Position.Y));
        }
        Assert.InRange(lowest, -0.1f, 0);
        Assert.InRange(highest, 3, 3.1f);
    }

    [Fact]
    public void FogIsRoundAndCountsWhileItShows()
    {
        var model = new GameObject();
        model.AddComponent<BlockModel>();
        var fog = model.AddComponent<CapsuleFog>();
        fog.Reset(new(100, 0, 0), 50);
        // The point is 48 from the centre on the ground, within the radius of 50, and its height
        // of 900 has no influence.
        Assert.False(fog.IsOutside(new(148, 900, 0)));
        Assert.True(fog.IsOutside(new(149, 0, 0))); // a little before the wall
        // On each axis the point is 40 away, but together that is about 56.6. A square of the same
        // size would still hold it.
        Assert.True(fog.IsOutside(new(60, 0, 40)));
        model.SetActive(false);
        Assert.False(fog.IsOutside(new(0, 0, 0)));
    }

    [Theory]
    [InlineData("Sprite", 0)]
    [InlineData("VFX/FX_Mask", 2)]
    public void ATextureFlowsAfterItsDelayAndBeginsAnew(string shader, float maskWay)
    {
        var brook = new GameObject();
        // The object stays inactive while it is put together, so that the delay and speed are set
        // before the component runs.
        brook.SetActive(false);
        var surface = brook.AddComponent<MeshRenderer>();
        surface.Material = new Material(shader);
        surface.Material.Set("_MainTex", new RenderTexture(1, 1));
        var flow = brook.AddComponent<fx_scrolling_uv>();
        flow.m_delayTime = 1;
        flow.m_maskScrollSpeed = new Vector2(0, 2);
        brook.SetActive(true);
        _game.Host.StepSeconds(0.9f);
        Assert.False(surface.Enabled);
        // Two seconds have now passed, one of them after the delay. At a mask speed of 2 the mask
        // has moved by 2 with the shader that has one, and by 0 with the other.
        _game.Host.StepSeconds(1.1f);
        Assert.Equal(-1, flow.m_mainOffset.X, 0.06f);
        Assert.Equal(maskWay, flow.m_maskOffset.Y, 0.12f);
        brook.SetActive(false);
        Assert.Equal(Vector2.Zero, flow.m_mainOffset);
    }

    /// <summary>Clients of all kinds shuffle by the same seed; this order is a part of the wire.</summary>
    [Theory]
    [InlineData(0, "47213586")]
    [InlineData(12345, "27643581")]
    [InlineData(-7, "65321874")]
    public void ChanceIsTheSameEverywhere(int seed, string order)
    {
        var numbers = Enumerable.Range(1, 8).ToList();
        // The expected strings depend on the seeded numbers and on the order in which Shuffle
        // draws them, so a change to either breaks this test.
        Utility.Shuffle(numbers, new Random(seed));
        Assert.Equal(order, string.Concat(numbers));
    }

    /// <summary>A piece of a jump course hangs on the one before it, however it is turned.</summary>
    [Theory]
    [InlineData(0, 1, false, 1)]
    [InlineData(90, 1, false, 2)]
    [InlineData(-90, 0, false, 1)]
    [InlineData(270, 3, false, 0)]
    [InlineData(180, 1, true, 1)]
    public void APieceKnowsItsSides(int rot, int side, bool flipped, int point)
    {
        var piece = new GameObject().AddComponent<UnitSkinPatternObject>();
        var points = Enumerable.Range(0, 4).Select(i => new GameObject($"{i}").Transform).ToArray();
        for (var i = 0; i < points.Length; i++)
        {
            points[i].SetParent(piece.Transform, keepWorldPlacement: false);
            // The four points get different places, so a mistaken point would also show as a wrong
            // position.
            points[i].LocalPosition = new Vector3(i, 0, 4 - i);
        }
        (piece.m_point0, piece.m_point1, piece.m_point2, piece.m_point3) = (points[0], points[1], points[2], points[3]);
        piece.SetRotation(rot);
        Assert.Equal($"{point}", piece.TypeToPoint(side, flipped).Name);
        // Setting a point has to move the whole piece until that side lies on the target. The
        // tolerance allows for rounding in the rotation.
        piece.SetPoint(side, new Vector3(10, 2, 10));
        Assert.True(Vector3.Distance(piece.TypeToPoint(side, flipState: false).Position, new Vector3(10, 2, 10)) < 1e-3f);
    }

    private static T WithChildren<T>(int count)
        where T : Component, new()
    {
        var thing = new GameObject().AddComponent<T>();
        for (var i = 0; i < count; i++)
            new GameObject().Transform.SetParent(thing.Transform);
        return thing;
    }

    /// <summary>
    /// Each string has one digit per child, such as 010 when just the middle one of three is
    /// active. As an iterator it steps the host while it is being read, so reading it twice would
    /// step twice.
    /// </summary>
    private IEnumerable<string> Watch(Component thing, int steps)
    {
        _game.Host.Step(); // it begins in the next one
        for (var i = 0; i < steps; i++)
        {
            _game.Host.Step();
            yield return string.Concat(thing.Transform.Children.Select(child => child.GameObject.ActiveSelf ? 1 : 0));
        }
    }
}
