/*
 * Checks the helpers for delayed calls, cancellable timeouts, flying objects and pooled clones.
 * Time passes only when the TestHost steps, so each test sets something going, steps a known
 * number of frames or seconds and then looks at what ran and who is still alive. Probe is an empty
 * component that lends its lifetime to the delayed calls.
 */
using System.Numerics;
using Hubbub.Engine.Objects;

namespace Hubbub.Game.Tests.Core;

public sealed class UtilityObjectTests : IDisposable
{
    private readonly TestHost _test = new();

    public void Dispose() => _test.Dispose();

    [Fact]
    public void DelayedCallsEndWithTheObjectThatAskedForThem()
    {
        var owner = new GameObject("owner").AddComponent<Probe>();
        var calls = new List<string>();
        owner.Run(() => calls.Add("at once"));
        Assert.Empty(calls); // but in a later frame
        owner.RunAfterFrame(() => calls.Add("same frame"), frames: 0);
        owner.RunAfterFrame(() => calls.Add("two frames"), frames: 2);
        _test.Step(2);
        // Zero frames still runs within the current frame's turn, ahead of the plain Run that was
        // asked for earlier.
        Assert.Equal(["same frame", "at once", "two frames"], calls);

        owner.Run(() => calls.Add("never"), 0.5f);
        CoroutineManager.PerformWithDelay(() => calls.Add("scene"), 0.5f);
        CoroutineManager.PerformWithDelay(() => calls.Add("now"), 0);
        // Switching the owner off drops its pending call, while those of CoroutineManager do not
        // depend on it. An inactive owner cannot start a new one and gets null.
        owner.GameObject.SetActive(false);
        Assert.Null(owner.RunAfterFrame(() => calls.Add("never")));
        _test.StepSeconds(0.6f);
        // The first three entries belong to the part above.
        Assert.Equal(["now", "scene"], calls[3..]);
    }

    [Fact]
    public void ATimeoutCanBeCalledOff()
    {
        var calls = new List<string>();
        // Without a delay there is nothing to call off, so -1 comes back instead of an id.
        Assert.Equal(-1, CoroutineManager.SetTimeout(() => calls.Add("now"), 0));
        var first = CoroutineManager.SetTimeout(() => calls.Add("never"), 0.2f);
        Assert.Equal(first + 1, CoroutineManager.SetTimeout(() => calls.Add("later"), 0.2f));
        CoroutineManager.ClearTimeout(first);
        _test.StepSeconds(0.3f);
        Assert.Equal(["now", "later"], calls);
    }

    [Fact]
    public void ACellFliesIntoItsTargetAndIsGone()
    {
        var cell = GameObject.CreateRectangle("cell");
        var target = GameObject.CreateRectangle("target");
        target.Transform.Position = new Vector3(100, 0, 0);
        var arrivals = 0;
        var copy = Utility.DOMoveCell(cell, target, 0.2f, () => arrivals++)!;
        _test.StepSeconds(0.1f);
        // Halfway through the 0.2 seconds the copy must be strictly between start and target.
        Assert.InRange(copy.Transform.Position.X, 1, 99);
        _test.StepSeconds(0.2f);
        // Only the copy flies and dies; the cell it was made from stays.
        Assert.Equal((1, false, true), (arrivals, copy.IsAlive, cell.IsAlive));
        Assert.Null(Utility.DOMoveCell(copy, target));
    }

    [Fact]
    public void ACopyFromThePoolComesBackAsItWas()
    {
        var template = new GameObject("shot");
        template.Transform.LocalPosition = new Vector3(1, 2, 3);
        var first = Utility.PoolClone(template);
        // Moving the copy away from the template's place shows later that PoolClone puts it back.
        first.Transform.LocalPosition = default;
        Utility.DestroyPool(first, 0.2f);
        _test.StepSeconds(0.3f);
        Assert.False(first.ActiveInHierarchy);
        var second = Utility.PoolClone(template, active: false);
        // DestroyPool only parked the object, so the same one returns, with the template's
        // position and switched off as asked.
        Assert.Equal((first, new Vector3(1, 2, 3), false), (second, second.Transform.LocalPosition, second.ActiveSelf));
    }

    [Fact]
    public void AFlightFollowsItsTargetAndEndsOnce()
    {
        var (start, counter, coin) = (new GameObject().Transform, new GameObject().Transform, new GameObject().AddComponent<BezierCruve>());
        var arrivals = 0;
        var last = Vector3.Zero;
        coin.Transform.LocalPosition = new Vector3(0, 0, 5);
        // The callback notes the position itself, because the coin is gone by the time of the
        // check.
        coin.StartBezier(start, counter, speed: 0.7f, callback: () => (arrivals, last) = (arrivals + 1, coin.Transform.Position));
        _test.StepSeconds(0.4f);
        // The target moves in mid-flight, and the coin must still end there. It takes over x and y
        // but keeps its own depth of 5, not the target's 9.
        counter.Position = new Vector3(100, 50, 9);
        _test.StepSeconds(0.5f);
        Assert.Equal((1, new Vector3(100, 50, 5), false), (arrivals, last, coin.IsAlive));
    }

    private sealed class Probe : Component;
}
