/*
 * Runs engine objects through a private TestHost and checks when component hooks and routines are
 * called. The nested Probe appends a word to Notes from each hook, and a test moves time on with
 * _host.Step and compares the list with the expected order. Some hooks run inside the call that
 * causes them, such as "create" and "enable" within AddComponent, while "start", "update" and
 * "late" need a step, so where a test steps matters. Failing throws from its update to show that
 * its neighbours carry on.
 */
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Objects;

namespace Hubbub.Engine.Tests.Objects;

public sealed class LifeCycleTests : IDisposable
{
    private readonly TestHost _host = new();

    public void Dispose() => _host.Dispose();

    [Fact]
    public void HooksRunInOrderAndTheCallerInitialisesBeforeTheStart()
    {
        // "create" and "enable" are noted inside AddComponent, so the caller's own note lands
        // after them and still ahead of "start", which waits for the step.
        var probe = new GameObject("probe").AddComponent<Probe>();
        probe.Note("initialised by the caller");
        _host.Step();
        probe.GameObject.SetActive(false);
        // A frame while the object is inactive adds no note; the list goes from "disable" straight
        // to the second "enable".
        _host.Step();
        probe.GameObject.SetActive(true);
        _host.Step();
        probe.GameObject.Destroy();
        // IsAlive turns false at once, before the frame that follows has run.
        Assert.False(probe.IsAlive);
        _host.Step();

        Assert.Equal(
            [
                "create",
                "enable",
                "initialised by the caller",
                "start",
                "update",
                "routine",
                "late",
                "disable",
                "enable",
                "update",
                "late",
                "disable",
                "destroy",
            ],
            probe.Notes
        );
    }

    [Fact]
    public void AnInactiveObjectWakesWithItsParentAndOnlyOnce()
    {
        var parent = new GameObject("parent");
        parent.SetActive(false);
        var child = new GameObject("child");
        // The child itself stays switched on; only its parent keeps it inactive, so adding the
        // probe must not call any hook yet.
        child.Transform.SetParent(parent.Transform);
        var probe = child.AddComponent<Probe>();
        _host.Step();
        Assert.Empty(probe.Notes);

        parent.SetActive(true);
        Assert.Equal(["create", "enable"], probe.Notes);
        parent.SetActive(false);
        parent.SetActive(true);
        Assert.Equal(["create", "enable", "disable", "enable"], probe.Notes);
    }

    [Fact]
    public void ADisabledComponentIsCreatedButNotStarted()
    {
        var holder = new GameObject();
        holder.SetActive(false);
        var probe = holder.AddComponent<Probe>();
        probe.Enabled = false;
        holder.SetActive(true);
        _host.Step();
        Assert.Equal(["create"], probe.Notes);

        probe.Enabled = true;
        _host.Step();
        Assert.Equal(["create", "enable", "start", "update", "routine", "late"], probe.Notes);
    }

    [Fact]
    public void DestroyingATreeEndsEverythingInItOnce()
    {
        var parent = new GameObject();
        var child = new GameObject();
        child.Transform.SetParent(parent.Transform);
        var probe = child.AddComponent<Probe>();
        // Asks for destruction again from within the hook, for the parent, the component and the
        // child, so a teardown that is not guarded against re-entry would note "destroy" more than
        // once.
        probe.OnDestroyed = () =>
        {
            parent.Destroy();
            probe.Destroy();
            child.DestroyNow();
        };

        parent.Destroy();
        Assert.False(child.IsAlive);
        // The cast takes the check through the IsAlive() method on object rather than through the
        // component's property.
        Assert.False(((object)probe).IsAlive());
        Assert.DoesNotContain("destroy", probe.Notes);
        _host.Step();
        Assert.Single(probe.Notes, "destroy");
        Assert.Null(_host.Host.Objects.FindFirst<Probe>(includeInactive: true));
    }

    [Fact]
    public void WhoIsSwitchedOffOrDestroyedLeavesTheOthersTheirFrames()
    {
        var probes = Enumerable.Range(0, 4).Select(_ => new GameObject().AddComponent<Probe>()).ToArray();
        _host.Step();
        probes[0].Enabled = false;
        probes[2].GameObject.Destroy();
        _host.Step(3);
        // All four get one "late" from the first step. Probes 1 and 3 get three more, which makes
        // 4, while 0 and 2 stay at 1.
        Assert.Equal([1, 4, 1, 4], probes.Select(probe => probe.Notes.Count(note => note == "late")));
    }

    [Fact]
    public void AFailingHookIsLoggedAndLeavesTheOthersAlone()
    {
        new GameObject().AddComponent<Failing>();
        var probe = new GameObject().AddComponent<Probe>();
        // The exception must not leave this call, or the test would end here.
        _host.Step();
        Assert.Contains("update", probe.Notes);
        _host.ExpectError("A callback failed on Failing");
    }

    [Fact]
    public void WhatComesAfterAComponentThatLeftStillRuns()
    {
        var (first, second) = (new GameObject().AddComponent<Probe>(), new GameObject().AddComponent<Probe>());
        _host.Step();
        first.Enabled = false;
        _host.Step(2);
        Assert.Equal((1, 3), (first.Notes.Count(note => note == "update"), second.Notes.Count(note => note == "update")));
    }

    [Fact]
    public void RoutinesWaitInGameTimeAndEndWithTheirObject()
    {
        var probe = new GameObject().AddComponent<Probe>();
        var steps = new List<string>();
        var routine = probe.Run(Count());
        Assert.Equal(["first"], steps); // the first step runs inside the call

        // The routine waits 0.5 s of game time: 0.4 s pass here, the 2 s at scale 0 add nothing,
        // and the last 0.2 s bring it to 0.6.
        _host.StepSeconds(0.4f);
        Time.Scale = 0;
        _host.StepSeconds(2);
        Assert.Single(steps);
        Time.Scale = 1;
        _host.StepSeconds(0.2f);
        Assert.Equal(["first", "second", "nested"], steps);

        // Count is still held up by Nested's wait of 100 s, so "never" is not reached, yet its
        // finally block runs.
        probe.GameObject.SetActive(false);
        Assert.False(routine.IsRunning);
        Assert.Equal("cleaned up", steps[^1]);
        Assert.False(probe.Run(Count()).IsRunning); // nothing starts on an inactive object

        IEnumerator<Wait?> Count()
        {
            try
            {
                steps.Add("first");
                yield return Wait.Seconds(0.5f);
                steps.Add("second");
                yield return Wait.For(Nested());
                steps.Add("never");
            }
            finally
            {
                steps.Add("cleaned up");
            }
        }

        IEnumerator<Wait?> Nested()
        {
            steps.Add("nested");
            yield return Wait.Seconds(100);
        }
    }

    private sealed class Probe : Component
    {
        public List<string> Notes { get; } = [];
        public Action? OnDestroyed;
        /// <summary>
        /// Set by the first update and polled by Routine, which puts "routine" between "update" and
        /// "late".
        /// </summary>
        private bool _updated;

        public void Note(string text) => Notes.Add(text);

        protected override void OnCreate() => Note("create");

        protected override void OnEnable() => Note("enable");

        protected override void OnStart()
        {
            Note("start");
            // Started from OnStart, so switching the object off and on again does not bring a
            // second "routine".
            Run(Routine());
        }

        protected override void OnUpdate()
        {
            Note("update");
            _updated = true;
        }

        protected override void OnLateUpdate() => Note("late");

        protected override void OnDisable() => Note("disable");

        protected override void OnDestroy()
        {
            Note("destroy");
            OnDestroyed?.Invoke();
        }

        private IEnumerator<Wait?> Routine()
        {
            yield return Wait.Until(() => _updated);
            Note("routine");
        }
    }

    private sealed class Failing : Component
    {
        protected override void OnUpdate()
        {
            // Switches itself off before it throws, so the failure happens in one frame only.
            Enabled = false;
            throw new InvalidOperationException("on purpose");
        }
    }
}
