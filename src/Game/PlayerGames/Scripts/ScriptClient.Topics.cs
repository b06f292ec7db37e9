using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

// What the scripts of all players of a game tell each other, through its server.
public sealed partial class ScriptClient
{
    private const int MaxDelayedCalls = 10_000;

    /// <summary>Bytes. An event counts as its content and <see cref="EventOverhead"/>.</summary>
    private const int MaxSentInFrame = 1 << 20;
    private const int EventOverhead = 500;

    private int _delayedCalls;
    private long _sentInFrame;

    /// <summary>The first one who asks for a topic makes it.</summary>
    public ScriptEventPublisher GetTopic(string name) =>
        _topics.GetValueOrDefault(name) ?? (_topics[name] = new ScriptEventPublisher(_script));

    /// <summary>Tells the server. What cannot be sent is logged, and the script goes on.</summary>
    /// <param name="arguments">The values one by one, or one sequence of them.</param>
    public void FireEvent(string? topic, params object?[]? arguments)
    {
        var values = arguments is [null] ? [] : ScriptEventPublisher.Spread(arguments);
        _sentInFrame += EventOverhead + (topic?.Length ?? 0) + values.Sum(value => (value as string)?.Length ?? (long)sizeof(double));
        _script.Watch.CheckCount(_sentInFrame, MaxSentInFrame, "events");
        try
        {
            EdgeClient.Get().SendPacket(new FireGameEvent { topic = topic ?? "", args = ObjectArray.Write(values) });
        }
        catch (Exception exception) when (exception is NotSupportedException or ArgumentException)
        {
            Debug.Log($"The event {topic} was not sent: {exception.Message}");
        }
    }

    /// <summary>Calls back once, after so many seconds of the game.</summary>
    public void RunLater(Closure? callback, float seconds = 0)
    {
        if (callback == null || _scene.OrNull() is not { } scene)
            return;
        _script.Watch.CheckCount(_delayedCalls + 1, MaxDelayedCalls, "delayed calls");
        _delayedCalls++;
        scene.Run(Call, seconds);

        void Call()
        {
            _delayedCalls--;
            CallBack(callback);
        }
    }

    /// <summary>For a button of a page.</summary>
    internal void FireAction(string topic) => _script.TryRun(topic, name =>
        {
            FireEvent(name);
            return null;
        });

    private void Receive(FireGameEvent? fired)
    {
        if (fired == null || !_topics.TryGetValue(fired.topic, out var topic))
            return;
        try
        {
            topic.Call(fired.args is { Length: > 0 } args ? ObjectArray.Read(args) : []);
        }
        catch (InvalidDataException exception)
        {
            Debug.Log($"The event {fired.topic} was dropped: {exception.Message}");
        }
    }

    private void CallBack(Closure? callback, params object?[] arguments)
    {
        if (callback != null)
            _script.Notify(callback, arguments);
    }
}
