namespace Hubbub.Game.Network;

// Sending, and waiting for replies.
public abstract partial class Client
{
    private const double SecondsToReply = 15;

    /// <summary>Who asks for the same later than that wants another one.</summary>
    private const double SecondsToTryAgain = 60;

    private readonly Dictionary<ulong, PacketCallbackInfo> _callbacks = [];

    /// <summary>What may have been done, but was not answered in time. The answer can still come while the connection lasts.</summary>
    private readonly Dictionary<ulong, Overdue> _overdue = [];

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
    public virtual void SendPacket(
        Message message,
        PacketCallback? callback = null,
        bool withLoading = false,
        GameObject? loading = null
    ) => Request(message, callback, withLoading, loading, endsAlways: false, tellsOfSilence: false);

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

    /// <param name="endsAlways">Whether the callback also hears of it when a reconnect drops the request.</param>
    /// <param name="tellsOfSilence">Whether the player has to be told when no reply comes in time.</param>
    private void Request(
        Message message,
        PacketCallback? callback,
        bool withLoading,
        GameObject? loading,
        bool endsAlways,
        bool tellsOfSilence
    )
    {
        var isRequest = callback != null || withLoading || loading != null;
        if (isRequest && message is IPaidRequest && _callbacks.Values.Any(open => IsSame(open.message, message)))
        {
            callback?.Invoke(null); // a double click: the first one is under way
            return;
        }
        var (overdue, first) = isRequest && connected ? _overdue.FirstOrDefault(open => IsSame(open.Value.Request, message)) : default;
        if (first.Reply != null)
        {
            _overdue.Remove(overdue);
            callback?.Invoke(first.Reply);
            return;
        }
        var id =
            overdue != 0 ? overdue
            : isRequest ? _packetID++
            : 0;
        if (!connected)
            WarnOfLoss(Packet.TypeOf(message));
        else if (overdue == 0) // else a second try waits for the first one's answer: the server may only be slow
        {
            _link!.Send(_frames.Write(message, id));
            sendCallback?.Invoke(Packet.For(message, id));
        }
        if (!isRequest)
            return;
        if (!connected)
        {
            callback?.Invoke(null);
            if (message is IPaidRequest || tellsOfSilence)
                GameFront.Current?.ShowAlert(LocalizerUtility.L("AlertServerDisconnected"));
            return;
        }
        var request = new PacketCallbackInfo(message, callback, withLoading, loading, endsAlways, tellsOfSilence);
        request.Show();
        _callbacks.Add(id, request);
        _dispatcher.Post(() => GiveUp(id, isFirstTry: overdue == 0), SecondsToReply);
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
        var wasOverdue = _overdue.Remove(id, out var first);
        if (_callbacks.Remove(id, out var request))
            End(request, reply);
        else if (wasOverdue)
            _overdue[id] = first with { Reply = reply };
    }

    /// <summary>Ends the requests of a type that has no reply of its own: what the server then tells everybody is the answer.</summary>
    protected void AnswerAll(Packet.Type type, Packet news)
    {
        var open = _callbacks.Select(static entry => (entry.Key, entry.Value.message));
        var late = _overdue.Select(static entry => (entry.Key, entry.Value.Request));
        foreach (var (id, _) in open.Concat(late).Where(entry => Packet.TypeOf(entry.Item2) == type).ToArray())
            Answer(id, news);
    }

    private void GiveUp(ulong id, bool isFirstTry)
    {
        if (!_callbacks.Remove(id, out var request))
            return;
        if (isFirstTry && request.message is IPaidRequest or IMakingRequest && connected)
        {
            _overdue[id] = new Overdue(request.message, null);
            _dispatcher.Post(() => _overdue.Remove(id), SecondsToTryAgain);
        }
        End(request, null);
        if (request.tellsOfSilence)
            GameFront.Current?.ShowAlert(LocalizerUtility.L("AlertLoginFailed"));
    }

    private static void End(PacketCallbackInfo request, Packet? reply)
    {
        request.Hide();
        try
        {
            request.callback?.Invoke(reply);
        }
        catch (Exception exception)
        {
            Log.Error($"A request's callback failed on {reply?.type.ToString() ?? "no reply"}.", exception);
        }
        if (reply == null && request.message is IPaidRequest)
            GameFront.Current?.ShowAlert(LocalizerUtility.L("AlertNoAnswerToPayment"));
    }

    private static bool IsSame(Message one, Message other) =>
        Packet.TypeOf(one) == Packet.TypeOf(other) && networkSerializer.Encode(one).AsSpan().SequenceEqual(networkSerializer.Encode(other));

    /// <summary>Takes out the pending requests, of one type or of all.</summary>
    private PacketCallbackInfo[] TakeRequests(Packet.Type? type = null)
    {
        var taken = _callbacks.Where(entry => type == null || Packet.TypeOf(entry.Value.message) == type).ToArray();
        foreach (var (id, _) in taken)
            _callbacks.Remove(id);
        return [.. taken.Select(static entry => entry.Value)];
    }

    /// <summary>Nothing will answer these any more. What they show must not stay, but only what was asked for hears of it.</summary>
    private static void Drop(PacketCallbackInfo[] requests)
    {
        foreach (var request in requests)
            End(request.endsAlways ? request : request with { callback = null }, null);
    }

    /// <param name="Reply">What came too late, if that is kept for a second try.</param>
    private readonly record struct Overdue(Message Request, Packet? Reply);

    /// <summary>A request that waits for its reply.</summary>
    private sealed record PacketCallbackInfo(
        Message message,
        PacketCallback? callback,
        bool withLoading,
        GameObject? loading,
        bool endsAlways,
        bool tellsOfSilence
    )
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
