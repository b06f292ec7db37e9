/*
 * Puts one player into a running match and lets a test speak for the server. Enter has to come
 * first: the scene, the room and the player's unit are looked up anew at each use, and Sent fills
 * only from then on. A test then pushes messages or taps keys, the world steps so that they take
 * effect, and the panels or Sent show the outcome.
 */
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>A player in a room whose server stands still, so that it says only what a test makes it say.</summary>
public abstract class MatchWorld : IDisposable
{
    protected Preview Preview { get; } = new();

    /// <summary>What went to the edge server since the player entered.</summary>
    protected List<Packet> Sent { get; } = [];

    protected static Scene_Game Scene => Scene_Game.Get()!;
    protected static Room Room => Room.Get()!;
    protected static MyPlayerUnit Me => Scene.myPlayerUnit!;

    public void Dispose()
    {
        Preview.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>
    /// A trip through the serializer gives an object of its own, so changing it leaves the client's
    /// state as it was until the message is pushed.
    /// </summary>
    protected static T Copy<T>(T message)
        where T : Message, new() => networkSerializer.Decode<T>(networkSerializer.Encode(message));

    /// <summary>The texts that can be read below it, from the top.</summary>
    protected static List<string> Read(GameObject panel) =>
        [.. panel.GetComponentsInChildren<Text>().Where(static text => text.IsActiveAndEnabled).Select(static text => text.Text)];

    protected void Enter(int mode, bool isWaiting = false)
    {
        // The room gets 0.2 seconds of running clock before it stands still. Recording starts
        // last, so packets of the entry itself are not in Sent.
        Preview.EnterMatch(new RoomChoice(mode, IsWaiting: isWaiting));
        Wait(0.2f);
        Preview.Server.IsClockStopped = true;
        EdgeClient.Get().sendCallback += Sent.Add;
    }

    protected void Wait(float seconds) => Preview.Test.StepSeconds(seconds);

    protected void Push(params Message[] messages)
    {
        foreach (var message in messages)
            Preview.Server.Push(message);
        Preview.Test.Step(4);
    }

    protected void PushRoom(Action<TRoom> change)
    {
        var room = Copy(Room.troom);
        change(room);
        Push(new RoomUpdated { room = room });
    }

    protected void Tap(Key key)
    {
        // Steps between down and up keep the key held for a while; posted together, both could
        // fall into one step.
        Preview.Host.Input.Post(InputEvent.KeyDown(key));
        Preview.Test.Step(2);
        Preview.Host.Input.Post(InputEvent.KeyUp(key));
        Preview.Test.Step(2);
    }

    protected void PushMe(Action<TUnit> change)
    {
        var unit = Copy(Me.tunit);
        change(unit);
        Push(new UnitUpdated { unit = unit });
    }

    protected List<T> SentOf<T>()
        where T : Message => [.. Sent.Select(static packet => packet.Open()).OfType<T>()];

    protected int CountSent(Packet.Type type) => Sent.Count(packet => packet.type == type);
}
