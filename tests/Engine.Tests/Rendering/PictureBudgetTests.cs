/*
 * Feeds made-up drawing times to a PictureBudget and watches which step it chooses. Add takes the
 * time of one picture and tells whether the step changed; TryBetter tells whether it went back to
 * a costlier step. A higher step means cheaper pictures.
 */
using Hubbub.Engine.Rendering;

namespace Hubbub.Engine.Tests.Rendering;

public class PictureBudgetTests
{
    /// <summary>
    /// Counted in pictures: 18,000 of them last ten minutes at 33.3 ms each.
    /// </summary>
    private const int TenMinutes = 18_000;

    private static readonly double[] Costs = [1, 0.66, 0.46, 0.36];

    /// <summary>How long a picture takes there with each step, in milliseconds.</summary>
    [Theory]
    [InlineData(0, new[] { 16.7, 16.7, 16.7, 16.7 })]
    [InlineData(1, new[] { 33.0, 28, 20, 15 })]
    [InlineData(2, new[] { 60.0, 50, 29, 24 })]
    [InlineData(3, new[] { 200.0, 150, 100, 80 })]
    public void AMachineSettlesWithinThreeSecondsAndStaysThere(int expected, double[] times)
    {
        var budget = new PictureBudget(Costs);
        var settling = 0.0;
        while (budget.Step != expected)
        {
            settling += times[budget.Step];
            budget.Add(times[budget.Step]);
        }
        // The last step is exempt from the limit, because its pictures take up to 200 ms each.
        Assert.True(settling < 3000 || expected == 3, $"It took {settling} ms.");

        for (var i = 0; i < TenMinutes; i++)
        {
            Assert.False(budget.Add(times[budget.Step]));
            if (i % 1000 == 0)
                Assert.False(budget.TryBetter());
        }
    }

    [Fact]
    public void APauseChangesNothingAndSwingingTimesCauseNoBackAndForth()
    {
        var budget = new PictureBudget(Costs);
        for (var i = 0; i < TenMinutes; i++)
            Assert.False(budget.Add(i % 100 == 0 ? 300 : 16.7));

        var changes = 0;
        // The times swing between 26 and 36 ms. TryBetter is asked when Add changed nothing, so a
        // picture counts as one change at most.
        for (var i = 0; i < TenMinutes; i++)
            changes += budget.Add(31 + 5 * Math.Sin(i / 50.0)) || budget.TryBetter() ? 1 : 0;
        Assert.InRange(changes, 1, Costs.Length - 1);
    }

    [Fact]
    public void BetterPicturesAreTriedAfterTenQuickSecondsAndLessOftenWhenThatFails()
    {
        var budget = new PictureBudget(Costs, step: 2);
        Assert.InRange(PicturesUntilATry(), 600, 620);
        Assert.Equal(1, budget.Step);

        while (!budget.Add(40)) { }
        Assert.Equal(2, budget.Step);
        // The better step failed at 40 ms, so the wait for the next try doubles from 600 to 1200
        // pictures.
        Assert.InRange(PicturesUntilATry(), 1200, 1220);

        int PicturesUntilATry()
        {
            var count = 0;
            for (; !budget.TryBetter(); count++)
            {
                budget.Add(5, isWhole: false); // a part of a picture says nothing
                Assert.False(budget.TryBetter());
                budget.Add(15);
            }
            return count;
        }
    }
}
