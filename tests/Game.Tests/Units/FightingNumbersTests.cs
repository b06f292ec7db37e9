/*
 * Checks the throwing angle by flying the throw again with plain ballistics, and the sideways
 * places of shots fired together.
 */
using System.Numerics;

namespace Hubbub.Game.Tests.Units;

/// <summary>The arithmetic behind a fight, without anybody to fight.</summary>
public class FightingNumbersTests
{
    [Theory]
    [InlineData(8, 0, 15, true)]
    [InlineData(8, 2, 15, true)]
    [InlineData(12, -3, 15, true)]
    [InlineData(40, 0, 15, false)] // too far for that arm
    public void AThrowComesDownOnItsAim(float ahead, float up, float speed, bool reaches)
    {
        const float Gravity = 9.81f;
        var angle = Throwing.FindAngle(new Vector3(0, up, ahead), speed, Gravity);
        // On level ground the longest throw at speed 15 is 225 / 9.81, about 22.9, so 40 must give
        // null.
        Assert.Equal(reaches, angle != null);
        if (angle is not { } a)
            return;
        var seconds = ahead / (speed * MathF.Cos(a));
        Assert.Equal(up, speed * MathF.Sin(a) * seconds - Gravity / 2 * seconds * seconds, 0.25f);
    }

    /// <summary>
    /// Neighbours are 0.5 apart and the row is centred on 0: three shots start at 0.5, 0 and -0.5.
    /// </summary>
    [Theory]
    [InlineData(1, new[] { 0f })]
    [InlineData(2, new[] { 0.25f, -0.25f })]
    [InlineData(3, new[] { 0.5f, 0, -0.5f })]
    public void SeveralShotsStartSideBySide(int count, float[] places) =>
        Assert.All(places.Index(), place =>
            Assert.Equal(place.Item, MovableUnit.GetMultiShotPos(place.Index, count, default, Vector3.UnitZ).X, 1e-4f)
        );
}
