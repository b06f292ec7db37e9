/*
 * Checks how MoveSamples turns positions that arrive late and unevenly into a place to show at a
 * given time. Samples are added with a timestamp, an x and a latency, and TryPlace is then asked
 * for a moment that lies Delay behind the given time. Between two samples it interpolates, after
 * the last it goes on with the speed for up to a second, and otherwise it returns false.
 */
using System.Numerics;
using network;

namespace Hubbub.Game.Tests.Units;

public class MoveSamplesTests
{
    private const float Frame = 1 / 60f;

    private readonly MoveSamples _samples = new();

    [Theory]
    [InlineData(10.15, 0.5f)] // half way between two samples
    [InlineData(10.19, 0.9f)]
    [InlineData(10.4, 3.0f)] // nothing newer came: on with the last speed
    [InlineData(11.19, 10.9f)]
    [InlineData(11.21, null)] // for a second and no longer
    public void AUnitIsShownWhereItWasAMomentAgo(double now, float? expected)
    {
        // The delay is 0.1 here, so 10.15 shows 10.05, half way, at 0.5. For 10.4 it is 10.3,
        // which is 0.2 after the last sample: 1 + 0.2 * 10 = 3. For 11.21 it is 1.01 seconds
        // after, and there is no place.
        Add(10, 0);
        Add(10.1, 1);
        Assert.Equal(expected != null, _samples.TryPlace(now, Frame, flies: false, out var place));
        if (expected is { } x)
            Assert.Equal(x, place.Position.X, 0.01f);
    }

    [Theory]
    [InlineData(0.05f, 0.1)]
    [InlineData(0.25f, 0.3)]
    [InlineData(1, 1.1)]
    public void TheDelayFollowsTheSlowestOfTheLatestMoves(float slowest, double expected)
    {
        Add(10, 0, slowest);
        // The slow sample is followed by 19 quick ones and still sets the delay. The twenty-first
        // sample pushes it out, and the delay returns to 0.1.
        for (var i = 1; i < 20; i++)
            Add(10 + i, i, 0.02f);
        Assert.Equal(expected, _samples.Delay, 1e-6);
        Add(31, 21, 0.02f);
        Assert.Equal(0.1, _samples.Delay, 1e-6);
    }

    [Fact]
    public void AfterAJumpToAnotherPlaceNothingLeadsBack()
    {
        Add(10, 0);
        Add(10.1, 1);
        _samples.Clear();
        // Clearing drops the places but not the time reached, so a move that arrives late from
        // before the jump is not taken for news.
        Assert.False(_samples.IsNews(10.1));
        Add(10.2, 50);
        Assert.False(_samples.TryPlace(10.25, Frame, flies: false, out _)); // it stands where it was put
        Add(10.3, 51);
        Assert.True(_samples.TryPlace(10.35, 0.1f, flies: false, out var place));
        Assert.Equal(50.5f, place.Position.X, 0.01f);
    }

    /// <summary>Somebody runs evenly, but for a while nothing is heard, and then all of it at once.</summary>
    [Theory]
    [InlineData(0.5, 7, 13, 0)]
    [InlineData(0.95, 7, 20, 0)]
    [InlineData(1.5, 0, 20, 1)] // back from where it was guessed to be, but not ahead again
    public void AfterASilenceNobodyLeapsAboutForLong(double silence, float slowest, float fastest, int leaps)
    {
        var (told, last) = (10.0, 0f);
        for (var now = 10.1; now < 19; now += Frame)
        {
            // Delivers what is at least 0.05 old, but nothing during the silence. Afterwards the
            // whole backlog arrives in one frame, each sample with its true, larger latency.
            for (; told < now - 0.05 && (now < 12 || now > 12 + silence); told += 0.1)
                Add(told, (float)(told - 10) * 10, (float)(now - told));
            _samples.TryPlace(now, Frame, flies: false, out var place);
            var speed = (place.Position.X - last) / Frame;
            // The even speed is 10. Each frame outside the range takes one from the allowed leaps,
            // so ending at zero means exactly that many. The first second is left out as a start.
            if (now > 11 && (speed < slowest || speed > fastest))
                leaps--;
            last = place.Position.X;
        }
        // 89 is the place at 18.9, so by the end the delay has shrunk back to 0.1 after the
        // silence.
        Assert.Equal((0, 89), (leaps, MathF.Round(last)));
    }

    [Fact]
    public void WhatIsNoNumberIsNoPlace()
    {
        Assert.True(
            NetworkState
                .From(
                    new UnitMove
                    {
                        timestamp = 1,
                        posX = 3,
                        dirX = 0.5f,
                    },
                    1
                )
                .IsFinite
        );
        Assert.False(NetworkState.From(new UnitMove { timestamp = 1, posX = float.NaN }, 1).IsFinite);
        Assert.False(NetworkState.From(new UnitMove { timestamp = double.PositiveInfinity }, 1).IsFinite);
        Assert.False(NetworkState.From(new UnitMove { timestamp = 1, velY = float.NegativeInfinity }, 1).IsFinite);
    }

    /// <summary>
    /// The speed sent is 10 along x, which fits samples that are 0.1 seconds and 1 apart.
    /// </summary>
    private void Add(double timestamp, float x, float latency = 0.05f) =>
        _samples.Add(
            new NetworkState(valid: true, state: 0, new Vector3(x, 0, 0), new Vector3(10, 0, 0), Vector3.UnitX, timestamp, latency)
        );
}
