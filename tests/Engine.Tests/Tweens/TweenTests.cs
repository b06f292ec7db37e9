/*
 * Checks the timing, order and ending of tweens by moving a host on frame by frame. Sixty frames
 * make a second, so a step count divided by 60 gives the time that has passed. Each test animates
 * one box or a few widgets, steps the host and compares the state reached. Where an ending
 * matters, Complete counts it, so a test sees both a missing completion and a repeated one.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Engine.Tests.Tweens;

public sealed class TweenTests : IDisposable
{
    /// <summary>
    /// Field initialisers run in the order written, so the host is up before the box is created.
    /// </summary>
    private readonly TestHost _host = new();
    private readonly Transform _box = new GameObject("box").Transform;
    private int _completed;

    public void Dispose() => _host.Dispose();

    [Fact]
    public void ATweenKeepsItsTimes()
    {
        _box.TweenLocalPosition(new Vector3(10, 0, 0), 0.5f).From(new Vector3(5, 0, 0)).Delay(0.5f).Ease(Ease.Linear).OnComplete(Complete);
        // From takes effect at once, before the first step and in spite of the delay.
        Assert.Equal(5, _box.Position.X); // no frame shows the old place
        // These 30 frames use up the delay of 0.5 s. The next 15 are half of the way, 5 + 5 / 2 =
        // 7.5, and the last 15 end it.
        _host.Step(30);
        Assert.Equal(5, _box.Position.X, 3);
        _host.Step(15);
        Assert.Equal(7.5f, _box.Position.X, 3);
        _host.Step(15);
        Assert.Equal((10f, 1), (_box.Position.X, _completed));

        _box.TweenScale(3, 0).OnComplete(Complete);
        // A tween without duration still needs one frame to arrive and complete.
        _host.Step();
        Assert.Equal((3f, 2), (_box.LocalScale.Y, _completed));
    }

    [Fact]
    public void APauseHoldsAllButUnscaledTweens()
    {
        _box.TweenLocalPosition(Vector3.UnitX, 0.2f);
        _box.TweenScale(2, 0.2f).Unscaled();
        Time.Scale = 0;
        // Twenty frames are a third of a second, enough for both tweens of 0.2 s, but the scaled
        // time stands still.
        _host.Step(20);
        Assert.Equal((0f, 2f), (_box.Position.X, _box.LocalScale.X));
    }

    [Fact]
    public void KillingAllOfATargetRunsNoCompletionAndLeavesOthersAlone()
    {
        var other = new GameObject().Transform;
        var killed = _box.TweenScale(2, 1).OnComplete(Complete);
        // This one waits for the killed tween and must die with it, not take the kill for its turn
        // to start.
        _box.TweenScale(3, 1).After(killed).OnComplete(Complete);
        Tween.Number(_box, 0, 100, 1, _ => { }).OnComplete(Complete);
        other.TweenScale(2, 1).OnComplete(Complete);
        _host.Step(10);
        _box.GameObject.KillTweens();
        var stopped = _box.LocalScale;
        _host.Step();

        // The ended tween's state now serves another one; its old handle must not reach it.
        var next = _box.TweenLocalPosition(Vector3.UnitX, 0.1f);
        killed.Kill();
        killed.Complete();
        Assert.True(next.IsRunning);
        _host.Step(70);
        // The 81 frames outlast the second that the other object's tween takes, so its completion
        // is the one counted. The box keeps the scale it had when its tweens were killed.
        Assert.Equal((stopped, 1f, 1), (_box.LocalScale, _box.Position.X, _completed));
    }

    [Fact]
    public void ATweenEndsQuietlyWithItsTarget()
    {
        var tween = _box.TweenScale(2, 0.1f).OnComplete(Complete);
        _box.GameObject.Destroy();
        // The tween would have ended within these 20 frames, so the count of 0 shows that
        // destroying its target suppressed the completion.
        _host.Step(20);
        Assert.Equal((false, 0), (tween.IsRunning, _completed));
    }

    [Fact]
    public void TweensFollowEachOtherAndARoutineWaitsForTheLast()
    {
        var seen = new List<string>();
        var runner = _box.GameObject.AddComponent<Runner>();
        runner.Run(Steps());
        // At 0.35 s the first tween of 0.3 s is over, and the second, which began after it, still
        // has about 0.25 s to go.
        _host.StepSeconds(0.35f);
        Assert.Equal(["grown"], seen);
        _host.StepUntil(() => seen.Count == 3, "the routine went on", 0.5f);
        Assert.Equal(["grown", "moved", "went on"], seen);

        IEnumerator<Wait?> Steps()
        {
            var first = _box.TweenScale(2, 0.3f).OnComplete(() => seen.Add("grown"));
            // Yielding the tween suspends the routine until it has ended, and its completion runs
            // before the routine goes on.
            yield return _box.TweenLocalPosition(Vector3.UnitX, 0.3f).After(first).OnComplete(() => seen.Add("moved"));
            seen.Add("went on");
        }
    }

    [Fact]
    public void WidgetsFadeFillAndCount()
    {
        var widget = GameObject.CreateRectangle("widget");
        var (group, image) = (widget.AddComponent<CanvasGroup>(), widget.AddComponent<Image>());
        var bar = GameObject.CreateRectangle("bar", widget.Transform).AddComponent<Bar>();
        group.TweenAlpha(0.25f, 0.1f);
        image.TweenColor(Color.Black, 0.1f);
        image.TweenAmount(0.5f, 0.1f);
        bar.TweenValue(1, 0.1f);
        // Seven frames are about 0.117 s, just past the 0.1 s of the four tweens.
        _host.Step(7);
        Assert.Equal((0.25f, Color.Black, 0.5f, 1f), (group.Alpha, image.Color, image.Amount, bar.Value));
    }

    [Fact]
    public void LoopsRunThereAndBack()
    {
        _box.TweenLocalPosition(Vector3.UnitX, 0.5f).Ease(Ease.Linear).Loop(2, pingPong: true).OnComplete(Complete);
        // One way takes 30 frames, so after 40 the box is a third of the way back, at 1 - 10 / 30
        // = 2 / 3. Both ways together complete only once.
        _host.Step(40);
        Assert.Equal(2 / 3f, _box.Position.X, 3);
        _host.Step(21);
        Assert.Equal((0f, 1), (_box.Position.X, _completed));
    }

    /// <summary>
    /// Each row gives a route from the origin, the place after half of the time, and the end. The
    /// jump is at its full height of 3 there, halfway to x = 4.
    /// </summary>
    public static TheoryData<Route, Vector3, Vector3> Ways =>
        new()
        {
            { Route.Through(new Vector3(1, 1, 0), new Vector3(2, 0, 0)), new Vector3(1, 1, 0), new Vector3(2, 0, 0) },
            { Route.Jump(new Vector3(4, 0, 0), height: 3), new Vector3(2, 3, 0), new Vector3(4, 0, 0) },
        };

    [Theory, MemberData(nameof(Ways))]
    public void RoutesLeadWhereTheySay(Route route, Vector3 halfWay, Vector3 end)
    {
        _box.TweenAlong(route, 1).Ease(Ease.Linear);
        _host.Step(30);
        Assert.True((halfWay - _box.Position).Length() < 1e-3f, $"Half way at {_box.Position}.");
        // One frame more than the second needs, so that rounding in the summed time cannot leave
        // the box short of its end.
        _host.Step(31);
        Assert.Equal(end, _box.Position);
    }

    [Fact]
    public void CurvesBeginAndEndWhereTheyMustAndOvershootAsAsked()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            Assert.Equal(0, ease.At(0.0001f), 0.01f);
            Assert.Equal(1, ease.At(0.9999f), 0.01f);
        }
        // BackOut runs past 1 before it settles; the second argument sets how far, so 3 must lead
        // further than 1.2.
        Assert.True(Ease.BackOut.At(0.6f, 1.2f) > 1);
        Assert.True(Ease.BackOut.At(0.6f, 3) > Ease.BackOut.At(0.6f, 1.2f));
    }

    [Fact]
    public void StartingAndMovingTweensCostsNoMemory()
    {
        Assert.Equal(
            0,
            Memory.AllocatedBy(() =>
            {
                _box.TweenLocalPosition(Vector3.UnitX, 0.05f).Ease(Ease.BackOut);
                _box.TweenScale(2, 0.05f).From(1f);
                // Five frames are about 0.083 s, so the measured action covers the start, the
                // movement and the end of both tweens.
                _host.Step(5);
            })
        );
    }

    private void Complete() => _completed++;

    /// <summary>
    /// Adds nothing of its own; a routine needs a component to run on.
    /// </summary>
    private sealed class Runner : Component;
}
