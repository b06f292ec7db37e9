namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>Something looks different than in the frame before: where it was seen, and where it is now.</summary>
/// <param name="Layers">One bit for each layer that it was or is on.</param>
internal readonly record struct Change(Ball Before, Ball After, int Layers, bool CastsShadow)
{
    /// <summary>The part of a picture in which a difference can be seen, and the part of the shadow map behind it.</summary>
    public (Region Seen, Region Shadow) In(in ViewBlock view, float floor)
    {
        var seen = Region.Of(Before, view.ToScreen).And(Region.Of(After, view.ToScreen));
        if (!CastsShadow || view.SunDirection.W == 0)
            return (seen.Clip(), Region.Nothing);
        seen = seen.And(ShadowOf(Before, view, floor)).And(ShadowOf(After, view, floor));
        return (seen.Clip(), Region.Of(Before, view.ToShadow).And(Region.Of(After, view.ToShadow)).Clip());
    }

    /// <summary>Where its shadow ends on the ground; all between there and the thing itself lies in the region around both.</summary>
    private static Region ShadowOf(in Ball ball, in ViewBlock view, float floor)
    {
        var towardsSun = new Vector3(view.SunDirection.X, view.SunDirection.Y, view.SunDirection.Z);
        var height = ball.Center.Y + ball.Radius - floor;
        if (towardsSun.Y < 0.1f || !float.IsFinite(height))
            return Region.Whole;
        return height <= 0
            ? Region.Nothing
            : Region.Of(ball with { Center = ball.Center - towardsSun * (height / towardsSun.Y) }, view.ToScreen);
    }
}
