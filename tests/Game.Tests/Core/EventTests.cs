/*
 * Checks how EventPublisher hands events to its listeners, how GameEvent objects are used again,
 * and that a walk through CopyOnWriteArrayList is a snapshot. Listeners made by the Listener
 * method write their name and the event type to _calls, whose order the tests compare. The host
 * provides the frame in which the widget is destroyed and the log in which the failing listener's
 * error is expected.
 */
using Hubbub.Engine.Objects;

namespace Hubbub.Game.Tests.Core;

public sealed class EventTests : IDisposable
{
    private readonly TestHost _host = new();
    private readonly EventPublisher _publisher = new();
    private readonly List<string> _calls = [];

    public void Dispose() => _host.Dispose();

    [Fact]
    public void AChangeOfListenersCountsFromTheNextEventOn()
    {
        var late = Listener("late");
        // The lambda of the first listener removes that same listener, so the variable must exist
        // before the lambda is made.
        Listener first = null!,
            second = Listener("second");
        first = Listener("first", _ =>
        {
            _publisher.RemoveListener(first);
            _publisher.RemoveListener(second);
            _publisher.AddListener(late);
        });
        // The first listener is added twice but is heard once, and one removal is enough to
        // silence it.
        foreach (var listener in new[] { first, second, first })
            _publisher.AddListener(listener);

        _publisher.DispatchEvent(GameEventType.MY_UNIT_DEAD);
        _publisher.DispatchEvent(GameEventType.MY_UNIT_HURT);
        // The removed second listener still hears the event that was under way, and the late one
        // does not. Both changes show at the next event.
        Assert.Equal(["first MY_UNIT_DEAD", "second MY_UNIT_DEAD", "late MY_UNIT_HURT"], _calls);
    }

    [Fact]
    public void WhatWasDestroyedInThisFrameHearsNoMore()
    {
        var widget = new GameObject("widget").AddComponent<Widget>();
        _publisher.AddListener(widget);
        _publisher.DispatchEvent(GameEventType.MY_UNIT_HURT);
        // The widget is never removed from the publisher. Being destroyed is enough, even though
        // no step follows.
        widget.GameObject.Destroy();
        _publisher.DispatchEvent(GameEventType.MY_UNIT_DEAD);
        Assert.Equal([GameEventType.MY_UNIT_HURT], widget.Heard);
    }

    [Fact]
    public void AFailingListenerIsLoggedAndTheOthersStillHear()
    {
        _publisher.AddListener(Listener("failing", _ => throw new InvalidOperationException("on purpose")));
        _publisher.AddListener(Listener("other"));
        _publisher.DispatchEvent(GameEventType.MAP_LOADED);
        Assert.Equal(["failing MAP_LOADED", "other MAP_LOADED"], _calls);
        _host.ExpectError("on purpose");
    }

    [Fact]
    public void EventsAreUsedAgainAfterTheirDispatchButNotDuringIt()
    {
        var seen = new List<GameEvent>();
        GameEvent? kept = null;
        _publisher.AddListener(Listener("", e =>
            {
                seen.Add(e);
                // The nested event reaches this same listener, which must stop here or it would
                // dispatch without end.
                if (e.type != GameEventType.CURRENCY_UPDATED)
                    return;
                kept = new GameEvent(e);
                _publisher.DispatchEvent(GameEventType.CHANGE_DAY); // nested
                Assert.Equal((GameEventType.CURRENCY_UPDATED, 5), (e.type, e.args[0]));
            }));
        _publisher.DispatchEvent(GameEventType.CURRENCY_UPDATED, 5);
        // The outer event is still in use during the nested dispatch, so the nested one needs an
        // object of its own.
        Assert.NotSame(seen[0], seen[1]);

        var used = GameEvent.Get(GameEventType.MAP_LOADED);
        // Both objects are free by now, and Get hands out one of them with its arguments cleared.
        // The copy in kept still has its 5.
        Assert.Contains(used, seen);
        Assert.Null(used.args[0]);
        Assert.Equal((GameEventType.CURRENCY_UPDATED, 5), (kept!.type, kept.args[0]));

        used.Recycle();
        // A second Recycle must not store the object twice, or the two calls of Get below would
        // return the same one.
        used.Recycle();
        Assert.NotSame(GameEvent.Get(0), GameEvent.Get(0));
    }

    [Fact]
    public void AWalkSeesTheListAsItWasAtItsStart()
    {
        var list = new CopyOnWriteArrayList<string> { "a", "b", "c" };
        var walk = list.GetEnumerator();
        walk.MoveNext();
        Assert.Equal("b", list.Set(1, "x"));
        list.Add(3, "d");
        Assert.True(list.Remove("a"));
        Assert.False(list.Remove("a"));
        // The list goes from a b c to a x c, then a x c d, then x c d, while the walk still finds
        // b in second place.
        Assert.Equal(["x", "c", "d"], list);
        walk.MoveNext();
        Assert.Equal("b", walk.Current);
    }

    private Listener Listener(string name, Action<GameEvent>? then = null) =>
        new(e =>
        {
            // The call is noted before the action runs, so a listener that throws appears in
            // _calls too.
            _calls.Add($"{name} {e.type}");
            then?.Invoke(e);
        });

    private sealed class Widget : Component, EventListener
    {
        public List<GameEventType> Heard { get; } = [];

        public void HandleEvent(GameEvent e) => Heard.Add(e.type);
    }
}

/// <summary>Listens with a lambda.</summary>
public sealed class Listener(Action<GameEvent> handle) : EventListener
{
    public void HandleEvent(GameEvent e) => handle(e);
}
