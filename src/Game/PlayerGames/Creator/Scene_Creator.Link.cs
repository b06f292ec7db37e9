/*
 * Carries messages between the scene and the map creator over two named pipes. OpenLink starts one
 * background task that connects both pipes and then reads frame after frame; whatever touches the
 * scene is posted from there to the host's dispatcher. SendHostMessage writes directly and may
 * leave a callback, which the reply with the same id takes out again. CloseLink cancels the token
 * that the task and its posted actions check, so nothing reaches a scene that has ended.
 */
using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.IO.Pipes;

namespace Hubbub.Game.PlayerGames;

// The line to the map creator. It serves two pipes, one for each direction; what comes through them has its length and its type before it.
public sealed partial class Scene_Creator
{
    /// <summary>A map of 256 x 64 x 256 cells takes a tenth of it.</summary>
    private const int LongestFrame = 256 << 20;

    /// <summary>
    /// The length in front of a frame counts these four bytes of the type, but not its own four.
    /// </summary>
    private const int TypeSize = sizeof(int),
        MillisecondsBetweenTries = 100;
    private const string MessageID = "@messageID",
        PipeOption = "-pipeName",
        PlayOption = "/play",
        DevelopmentPipe = "DEBUG";

    private static readonly HostLocal<string?> PipeName = new();

    /// <summary>
    /// Filled by whoever sends and emptied by the reading task, hence the concurrent dictionary.
    /// </summary>
    private readonly ConcurrentDictionary<int, Action<BsonDocument>> _callbacks = new();
    private readonly CancellationTokenSource _end = new();
    private NamedPipeClientStream? namedPipeRead,
        namedPipeWrite;
    private int messageIDGenerator;

    /// <summary>The name that both pipes begin with; none in a development run.</summary>
    public static string? pipeName
    {
        get => PipeName.Value;
        set => PipeName.Value = value;
    }

    /// <summary>What the map creator starts the game with.</summary>
    public static IReadOnlyList<CommandOption> Options =>
        [
            new(PipeOption, "NAME", "shows what the map creator says through the pipes of that name")
            {
                Scene = Scenes.Creator,
                IsFromProgram = true,
            },
            new(PlayOption, null, "begins with the game all the same") { IsFromProgram = true },
        ];

    public static void ReadOptions(CommandLine line)
    {
        pipeName = line[PipeOption];
        plays = line.Has(PlayOption);
    }

    /// <summary>
    /// The callback is stored before the message goes out, because the reply is read by another
    /// task and could otherwise arrive first. Ids begin at 1, and a message without a callback
    /// carries none.
    /// </summary>
    internal void SendHostMessage(MessageType type, BsonDocument? data = null, Action<BsonDocument>? callback = null)
    {
        data ??= new BsonDocument();
        if (callback != null)
        {
            _callbacks[++messageIDGenerator] = callback;
            data[MessageID] = messageIDGenerator;
        }
        SendHostMessageRaw(type, data.Encode());
    }

    /// <summary>
    /// Builds length, type and body as one array and writes it in one go. A body of 10 bytes makes
    /// a frame of 18, whose length field says 14. Without an opened link nothing happens.
    /// </summary>
    internal void SendHostMessageRaw(MessageType type, byte[] bytes)
    {
        if (namedPipeWrite == null)
            return;
        var frame = new byte[2 * sizeof(int) + bytes.Length];
        BinaryPrimitives.WriteInt32LittleEndian(frame, TypeSize + bytes.Length);
        BinaryPrimitives.WriteInt32LittleEndian(frame.AsSpan(sizeof(int)), (int)type);
        bytes.CopyTo(frame, 2 * sizeof(int));
        try
        {
            // A pipe that is not connected yet or is already disposed throws an
            // InvalidOperationException, a broken one an IOException; either way the message is
            // dropped with a warning and the scene goes on.
            namedPipeWrite.Write(frame);
        }
        catch (Exception exception) when (exception is IOException or InvalidOperationException)
        {
            Log.Warning($"The map creator was not told {type}: {exception.Message}");
        }
    }

    private void OpenLink(string name)
    {
        if (name.AsSpan().IndexOfAny('/', '\\') >= 0)
        {
            Log.Error($"'{name}' is no name for a pipe.");
            return;
        }
        // Asynchronous pipes let the token end a read that is still waiting.
        const PipeOptions options = PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly;
        namedPipeRead = new NamedPipeClientStream(".", name + "_READ", PipeDirection.In, options);
        namedPipeWrite = new NamedPipeClientStream(".", name + "_WRITE", PipeDirection.Out, options);
        var host = Host.Current;
        _ = Task.Run(() => backgroundWorker_DoWork(host, namedPipeRead, namedPipeWrite));
    }

    /// <summary>
    /// Cancelling comes before disposing, so that the task takes the errors of its disposed pipes
    /// for the regular end. Also works when no link was opened.
    /// </summary>
    private void CloseLink()
    {
        _end.Cancel();
        namedPipeRead?.Dispose();
        namedPipeWrite?.Dispose();
    }

    /// <summary>Hands over what the map creator says, until that closes its pipe; the view then ends, too.</summary>
    private async Task backgroundWorker_DoWork(Host host, NamedPipeClientStream read, NamedPipeClientStream write)
    {
        try
        {
            // The pipes are connected one after the other, and no message is read before both are.
            await Connect(read);
            await Connect(write);
            while (await ReadFrame(read) is { } frame)
                Receive(frame);
        }
        catch (Exception) when (_end.IsCancellationRequested)
        {
            return;
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException)
        {
            Post(() => Log.Warning($"The line to the map creator broke: {exception.Message}"));
        }
        // Reached when the map creator has closed its pipe or the line broke, but not after
        // CloseLink, which returns above.
        Post(host.Quit);

        // The token is looked at when the action runs, not when it is posted, as the scene may end
        // in between.
        void Post(Action action) =>
            host.Dispatcher.Post(() =>
            {
                if (!_end.IsCancellationRequested)
                    action();
            });

        void Receive(byte[] frame)
        {
            if (frame.Length < TypeSize)
            {
                Post(() => Log.Warning("A message of the map creator is too short to have a type."));
                return;
            }
            var type = (MessageType)BinaryPrimitives.ReadInt32LittleEndian(frame);
            // A map is not a BSON document, so its bytes go on undecoded, without the type in
            // front.
            if (type == MessageType.LOAD_MAP)
            {
                Post(() => HandleLoadMap(frame.AsSpan(TypeSize)));
                return;
            }
            try
            {
                var document = BsonDocument.Decode(frame, TypeSize);
                // A reply is known by its id, whatever its type. Taking the callback out makes it
                // run only once; a message with an id nobody waits for is handled like any other.
                if (document.Has(MessageID) && _callbacks.TryRemove(document.Int(MessageID), out var callback))
                    Post(() => callback(document));
                else
                    Post(() => HandleMessage(type, document));
            }
            catch (InvalidDataException exception)
            {
                Post(() => Log.Warning($"The map creator's {type} cannot be read: {exception.Message}"));
            }
        }
    }

    /// <summary>The map creator may still be about to open its end.</summary>
    private async Task Connect(NamedPipeClientStream pipe)
    {
        while (!pipe.IsConnected)
            try
            {
                // Fails at once when the other end is missing; the pause below then gives the
                // thread back until the next try.
                pipe.Connect(timeout: 0); // waiting in there would keep a thread spinning
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or TimeoutException)
            {
                await Task.Delay(MillisecondsBetweenTries, _end.Token);
            }
    }

    /// <summary>The type and what follows it; null at the end.</summary>
    private async Task<byte[]?> ReadFrame(Stream pipe)
    {
        var length = new byte[sizeof(int)];
        // An end before a whole length has come counts as the regular end. An end inside the body
        // makes ReadExactlyAsync throw an EndOfStreamException, an IOException that is reported as
        // a broken line.
        if (await pipe.ReadAtLeastAsync(length, length.Length, throwOnEndOfStream: false, _end.Token) < length.Length)
            return null;
        var size = BinaryPrimitives.ReadInt32LittleEndian(length);
        if (size > LongestFrame)
            throw new InvalidDataException($"{size} is no length for a message.");
        // A negative length gives an empty frame, which Receive reports as too short.
        var frame = new byte[Math.Max(size, 0)];
        await pipe.ReadExactlyAsync(frame, _end.Token);
        return frame;
    }
}
