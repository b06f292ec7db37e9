using Hubbub.Engine.Objects;
using network;

namespace Hubbub.Game.Tests.Network;

/// <summary>The other end of a client's connection, as the test plays it.</summary>
public sealed class Peer : ILinkUser
{
    private readonly FrameWriter _writer = new(Frame.DefaultKey);
    private readonly FrameReader _reader = new(Frame.DefaultKey);

    public ILink? Link { get; private set; }
    public bool IsClosed { get; private set; }
    public List<Packet> Received { get; } = [];

    /// <summary>Runs when the client is there.</summary>
    public Action<Peer>? Opened { get; init; }

    /// <summary>Runs for each packet that comes.</summary>
    public Action<Peer, Packet>? Got { get; init; }

    public void Send(Message message, ulong id = 0) => Link!.Send(_writer.Write(message, id));

    public void SendRaw(string hex) => Link!.Send(Convert.FromHexString(hex));

    void ILinkUser.OnOpened(ILink link)
    {
        Link = link;
        Opened?.Invoke(this);
    }

    void ILinkUser.OnClosed(string? reason) => IsClosed = true;

    void ILinkUser.OnReceived(ReadOnlySpan<byte> bytes)
    {
        _reader.Append(bytes);
        while (_reader.TryRead(out var frame))
        {
            Received.Add(networkSerializer.Decode<Packet>(frame));
            Got?.Invoke(this, Received[^1]);
        }
    }
}

/// <summary>Drives both clients where scenes do.</summary>
internal sealed class Pump : Component
{
    protected override void OnLateUpdate()
    {
        WorldClient.Get().Pump();
        EdgeClient.Get().Pump();
    }
}
