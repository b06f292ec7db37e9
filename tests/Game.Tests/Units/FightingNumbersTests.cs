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
        Assert.Equal(reaches, angle != null);
        if (angle is not { } a)
            return;
        var seconds = ahead / (speed * MathF.Cos(a));
        Assert.Equal(up, speed * MathF.Sin(a) * seconds - Gravity / 2 * seconds * seconds, 0.25f);
    }

    [Theory]
    [InlineData(1, new[] { 0f })]
    [InlineData(2, new[] { 0.25f, -0.25f })]
    [InlineData(3, new[] { 0.5f, 0, -0.5f })]
    public void SeveralShotsStartSideBySide(int count, float[] places) =>
        Assert.All(places.Index(), place =>
            Assert.Equal(place.Item, Throwing.PlaceInLine(place.Index, count, default, Vector3.UnitZ).X, 1e-4f)
        );

    [Fact]
    public void ChargesComeBackOneAfterTheOther()
    {
        var now = 100.0;
        var skills = new SkillCoolings(static _ => 2, static _ => 2, () => now);
        skills.Mark(7);
        now = 101;
        skills.Mark(7);
        Assert.False(skills.CanUse(7));
        Assert.Equal(0.5f, skills.GetShare(7), 1e-4f);

        now = 102.1;
        Assert.Equal(1, skills.CountReady(7));
        now = 104.1;
        Assert.Equal(2, skills.CountReady(7));

        skills.Mark(7);
        skills.Delay(7, 5); // another skill holds this one back
        now = 108;
        Assert.Equal(1, skills.CountReady(7));
        skills.Clear();
        Assert.True(skills.CanUse(7));
    }

    [Fact]
    public void OfSeveralBlowsTheStrongestCountsForTheLongestTime()
    {
        var stun = new Debuff();
        Assert.Equal(1, stun.Factor);
        stun.Add(5, 0.6f);
        stun.Add(2, 0.3f);
        stun.Add(1, 0.9f);
        Assert.Equal((5, 0.3f), (stun.Left, stun.Factor));
        stun.Run(5.1f);
        Assert.Equal(1, stun.Factor);
        stun.Add(1, 0.9f); // the next one begins anew
        Assert.Equal(0.9f, stun.Factor);
    }
}
