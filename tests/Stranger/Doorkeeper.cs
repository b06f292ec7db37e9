/*
 * Sits in front of another ILinkUser and passes everything on, except that a Login packet whose
 * snsID the server does not know has that id blanked. Incoming bytes are gathered into frames,
 * decoded, and written anew as one frame a call.
 */
using Hubbub.LocalServer;
using Hubbub.Workshop;
using network;

namespace Hubbub.Stranger;

/// <summary>Takes ids away that the server has not given out, as one does whose database was emptied.</summary>
internal sealed class Doorkeeper(ILinkUser inner, Server server) : ILinkUser
{
    private readonly FrameReader _reader = new(Frame.DefaultKey);
    private readonly FrameWriter _writer = new(Frame.DefaultKey);

    public bool IsBusy => inner.IsBusy;

    public void OnOpened(ILink link) => inner.OnOpened(link);

    public void OnReceived(ReadOnlySpan<byte> bytes)
    {
        _reader.Append(bytes);
        while (_reader.TryRead(out var frame))
        {
            var packet = networkSerializer.Decode<Packet>(frame);
            if (packet.type == Packet.Type.Login && packet.Get<Login>() is { } login && !PreparedServer.Knows(server, login.snsID))
            {
                login.snsID = "";
                // The new packet keeps the id of the one it replaces.
                packet = Packet.For(login, packet.id);
            }
            inner.OnReceived(_writer.Write(packet));
        }
    }

    public void OnClosed(string? reason) => inner.OnClosed(reason);
}
