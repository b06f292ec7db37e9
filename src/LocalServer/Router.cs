/*
 * Passes each packet to the handler registered for its connection kind and packet type. Both forms
 * of On wrap their handler and end in OnAnyone, which fills the table that Handle searches. A
 * packet is answered only if its handler was registered before it came.
 */
using network;

namespace Hubbub.LocalServer;

/// <summary>Knows who answers which message on which connection.</summary>
internal sealed class Router
{
    private readonly Dictionary<(ServerKind, Packet.Type), Action<Session, Packet>> _handlers = [];

    /// <summary>For messages that count only from a player who has signed in.</summary>
    public void On<T>(ServerKind kind, Action<Session, T> handle)
        where T : Message, new() => OnAnyone<T>(kind, (session, message) =>
        {
            // Before the sign-in the message is only logged and dropped, so a request gets no
            // reply from here.
            if (session.IsSignedIn)
                handle(session, message);
            else
                session.Server.Log($"A {typeof(T).Name} came before the sign-in.");
        });

    /// <summary>For requests that are done or refused; the answer says no more than that.</summary>
    public void On<T, TResult>(ServerKind kind, Func<Session, T, Refusal?> handle)
        where T : Message, new()
        where TResult : Message, IReply, new() => On<T>(kind, (session, message) => session.Reply(new TResult(), handle(session, message)));

    /// <summary>
    /// A second handler for the same kind and type makes Add throw instead of replacing the first.
    /// One empty T is made at registration just to learn its packet type.
    /// </summary>
    public void OnAnyone<T>(ServerKind kind, Action<Session, T> handle)
        where T : Message, new() =>
        _handlers.Add((kind, Packet.TypeOf(new T())), (session, packet) => handle(session, packet.Get<T>() ?? new T()));

    public void Handle(Session session, Packet packet)
    {
        try
        {
            if (RequestIDs.IsMisplaced(packet, session))
                session.Server.Fault($"{packet.type} came with a request id, where none belongs.");
            if (_handlers.TryGetValue((session.Kind, packet.type), out var handle))
            {
                // Taken before the handler runs, as that may sign the player in. Without a payer
                // both sides of the later comparison are null, and the check passes.
                var payer = session.IsSignedIn ? session.Player : null;
                var payments = payer?.Payments;
                handle(session, packet);
                if (packet.id != 0 && payer?.Payments != payments && packet.Open() is not IPaidRequest)
                    session.Server.Fault($"{packet.type} took a price, but it is no {nameof(IPaidRequest)}.");
            }
            else
                session.Server.Fault($"Nobody answers {packet.type} on the {session.Kind} connection.");
        }
        catch (InvalidDataException exception)
        {
            // Must precede the general catch, which would otherwise report unreadable content as a
            // fault.
            session.Server.Log($"A {packet.type} was unreadable: {exception.Message}");
        }
        catch (Exception exception)
        {
            session.Server.Fault($"Answering {packet.type} failed: {exception}");
        }
    }
}
