using network;

namespace Hubbub.Testing;

/// <summary>Stands between a client and its servers, and decides what the client hears of all that they say.</summary>
public abstract class InterceptingConnector(IConnector honest) : IConnector
{
    /// <summary>The client's ends of all connections that are open.</summary>
    protected List<ILinkUser> Users { get; } = [];

    protected FrameWriter Writer { get; } = new(Frame.DefaultKey);

    public ILink Connect(string address, int port, ILinkUser user) => honest.Connect(address, port, new Tap(this, user));

    /// <summary>Hands the user what a server has said, or something else, or nothing.</summary>
    protected abstract void Pass(Packet packet, ILinkUser user);

    private sealed class Tap(InterceptingConnector connector, ILinkUser user) : ILinkUser
    {
        private readonly FrameReader _frames = new(Frame.DefaultKey);

        public bool IsBusy => user.IsBusy;

        public void OnOpened(ILink link)
        {
            connector.Users.Add(user);
            user.OnOpened(link);
        }

        public void OnReceived(ReadOnlySpan<byte> bytes)
        {
            _frames.Append(bytes);
            while (_frames.TryRead(out var frame))
                connector.Pass(networkSerializer.Decode<Packet>(frame), user);
        }

        public void OnClosed(string? reason)
        {
            connector.Users.Remove(user);
            user.OnClosed(reason);
        }
    }
}
