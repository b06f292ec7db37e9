namespace Hubbub.Game.Network;

// Sending, and waiting for replies.
public abstract partial class Client
{
    private const double ReplyLimit = 15;

    private readonly Dictionary<ulong, PacketCallbackInfo> _callbacks = [];
    private ulong _packetID = 1; // never starts again: a late reply must not meet a newer request
    private FrameWriter _frames = new(0);

    /// <param name="reply">None when the connection is down or the server does not answer in time.</param>
    public delegate void PacketCallback(Packet? reply);

    /// <summary>Some request has no reply yet.</summary>
    public bool isAsking => _callbacks.Count > 0;

    /// <summary>Sees every packet that this client sends.</summary>
    public Action<Packet>? sendCallback { get; set; }

    /// <summary>
    /// Sends a message. With a callback or something to show meanwhile, it is a request: that ends with the reply, or without one after 15
    /// real seconds, and at once when the connection is down.
    /// </summary>
    /// <param name="withLoading">Covers the screen during the request.</param>
    /// <param name="loading">An object that is visible during the request.</param>
    public virtual void SendPacket(Message message, PacketCallback? callback = null, bool withLoading = false, GameObject? loading = null)
    {
        var isRequest = callback != null || withLoading || loading != null;
        var id = isRequest ? _packetID++ : 0;
        if (!connected)
            WarnOfLoss(Packet.TypeOf(message));
        else
        {
            _link!.Send(_frames.Write(message, id));
            sendCallback?.Invoke(Packet.For(message, id));
        }
        if (!isRequest)
            return;
        if (!connected)
        {
            callback?.Invoke(null);
            return;
        }
        var request = new PacketCallbackInfo(Packet.TypeOf(message), callback, withLoading, loading);
        request.Show();
        _callbacks.Add(id, request);
        _dispatcher.Post(() => Answer(id, null), ReplyLimit);
    }

    public virtual void SendPacket(Packet p)
    {
        if (!connected)
        {
            WarnOfLoss(p.type);
            return;
        }
        _link!.Send(_frames.Write(p));
        sendCallback?.Invoke(p);
    }

    /// <summary>A move that is lost is not worth a line: there are ten a second, and the next one says all.</summary>
    private static void WarnOfLoss(Packet.Type type)
    {
        if (type != Packet.Type.UnitMove)
            Log.Warning($"Socket not connected. {type} was not sent.");
    }

    /// <summary>Ends a request; one that has ended before stays as it is.</summary>
    private void Answer(ulong id, Packet? reply)
    {
        if (!_callbacks.Remove(id, out var request))
            return;
        request.Hide();
        try
        {
            request.callback?.Invoke(reply);
        }
        catch (Exception exception)
        {
            Log.Error($"A request's callback failed on {reply?.type.ToString() ?? "no reply"}.", exception);
        }
    }

    /// <summary>Ends pending requests, of one type or of all. Their callbacks never run, but what they show must not stay.</summary>
    private void EndRequests(Packet.Type? type = null)
    {
        foreach (var (id, request) in _callbacks.Where(entry => type == null || entry.Value.type == type).ToArray())
        {
            _callbacks.Remove(id);
            request.Hide();
        }
    }

    /// <summary>A request that waits for its reply.</summary>
    private sealed record PacketCallbackInfo(Packet.Type type, PacketCallback? callback, bool withLoading, GameObject? loading)
    {
        public void Show()
        {
            if (withLoading)
                GameFront.Current?.ShowLoading();
            loading?.SetActive(true);
        }

        public void Hide()
        {
            if (withLoading)
                GameFront.Current?.HideLoading();
            loading.OrNull()?.SetActive(false);
        }
    }
}
