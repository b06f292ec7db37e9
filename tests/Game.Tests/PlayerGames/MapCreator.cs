/*
 * Plays the program that starts the map view: it serves two one-way pipes, writes messages to one
 * and collects what the view writes to the other. A message is a little-endian length, a
 * little-endian type and a body, and the length counts the type but not itself. Reports are read
 * on a pool thread and wait in a queue until Heard takes them out.
 */
using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.IO.Pipes;
using Newtonsoft.Json.Bson;
using Newtonsoft.Json.Linq;

namespace Hubbub.Game.Tests.PlayerGames;

/// <summary>The program at the other end of the pipes.</summary>
internal sealed class MapCreator : IDisposable
{
    private readonly NamedPipeServerStream _toView,
        _fromView;
    private readonly ConcurrentQueue<(Scene_Creator.MessageType Type, JObject Data)> _heard = new();

    public MapCreator()
    {
        (_toView, _fromView) = (Serve("_READ", PipeDirection.Out), Serve("_WRITE", PipeDirection.In));
        Task.Run(Listen);
    }

    /// <summary>
    /// Set before the constructor's body runs, which Serve relies on. The GUID keeps creators that
    /// run side by side apart.
    /// </summary>
    public string Name { get; } = "hubbub-" + Guid.NewGuid().ToString("N");
    public bool IsConnected => _toView.IsConnected && _fromView.IsConnected;

    public void Say(Scene_Creator.MessageType type, byte[] body)
    {
        var head = new byte[8];
        // A body of 5 bytes is announced as 9.
        BinaryPrimitives.WriteInt32LittleEndian(head, body.Length + 4);
        BinaryPrimitives.WriteInt32LittleEndian(head.AsSpan(4), (int)type);
        _toView.Write(head);
        _toView.Write(body);
    }

    public void SayRaw(byte[] bytes) => _toView.Write(bytes);

    public void Say(Scene_Creator.MessageType type, JObject data)
    {
        var body = new MemoryStream();
        using (var writer = new BsonDataWriter(body) { CloseOutput = false })
            data.WriteTo(writer);
        Say(type, body.ToArray());
    }

    /// <summary>What the view said of that type, and nothing that it said before.</summary>
    public JObject? Heard(Scene_Creator.MessageType type)
    {
        // Messages of other types on the way are dropped for good. An empty queue gives null at
        // once, so callers poll.
        while (_heard.TryDequeue(out var message))
            if (message.Type == type)
                return message.Data;
        return null;
    }

    /// <summary>
    /// Closes one direction; the view can still write to the other.
    /// </summary>
    public void Hang(ReadOnlySpan<byte> lastWords = default)
    {
        _toView.Write(lastWords);
        _toView.Dispose();
    }

    public void Dispose()
    {
        _toView.Dispose();
        _fromView.Dispose();
    }

    private NamedPipeServerStream Serve(string end, PipeDirection direction)
    {
        var pipe = new NamedPipeServerStream(
            Name + end,
            direction,
            1,
            PipeTransmissionMode.Byte,
            PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly
        );
        // The other pipe waits for its client in Listen.
        if (direction == PipeDirection.Out)
            _ = pipe.WaitForConnectionAsync();
        return pipe;
    }

    private async Task Listen()
    {
        await _fromView.WaitForConnectionAsync();
        var head = new byte[8];
        // A stream that ends, even inside a head, yields fewer than 8 bytes and ends the loop.
        while (await _fromView.ReadAtLeastAsync(head, 8, throwOnEndOfStream: false) == 8)
        {
            var body = new byte[BinaryPrimitives.ReadInt32LittleEndian(head) - 4];
            await _fromView.ReadExactlyAsync(body);
            using var reader = new BsonDataReader(new MemoryStream(body));
            _heard.Enqueue(((Scene_Creator.MessageType)BinaryPrimitives.ReadInt32LittleEndian(head.AsSpan(4)), JObject.Load(reader)));
        }
    }
}
