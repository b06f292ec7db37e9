using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

// What the scripts of all players of a game tell each other, through its server.
public sealed partial class ScriptClient
{
    private const int MostTopics = 1000,
        MostTexts = 1000;

    /// <summary>The first one who asks for a topic makes it.</summary>
    public ScriptEventPublisher? GetTopic(string name)
    {
        if (_topics.TryGetValue(name, out var topic) || _topics.Count >= MostTopics)
            return topic;
        return _topics[name] = new ScriptEventPublisher(_interpreter);
    }

    /// <summary>Tells the server. What comes of it comes from there.</summary>
    public void FireEvent(string topic, object?[] arguments)
    {
        try
        {
            EdgeClient.Get().SendPacket(new FireGameEvent { topic = topic, args = ObjectArray.Write(arguments) });
        }
        catch (NotSupportedException exception)
        {
            Log.Warning($"The event {topic} was not sent: {exception.Message}");
        }
    }

    /// <summary>Calls back once, after so many seconds of the game.</summary>
    public void RunLater(Closure? callback, float seconds)
    {
        if (callback != null)
            _scene.OrNull()?.Run(() => CallBack(callback), seconds);
    }

    private void Receive(FireGameEvent fired)
    {
        if (!_topics.TryGetValue(fired.topic, out var topic))
            return;
        try
        {
            topic.Call(fired.args is { Length: > 0 } args ? ObjectArray.Read(args) : []);
        }
        catch (InvalidDataException exception)
        {
            Log.Warning($"The event {fired.topic} was dropped: {exception.Message}");
        }
    }

    private void CallBack(Closure? callback, params object?[] arguments)
    {
        if (callback == null || GameManager.Get().myGame != _game)
            return; // the game is over
        try
        {
            _interpreter.Call(callback, arguments);
        }
        catch (InterpreterException exception)
        {
            Log.Warning($"A script failed: {exception.DecoratedMessage}");
        }
    }
}
