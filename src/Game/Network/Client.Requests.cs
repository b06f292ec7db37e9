namespace Hubbub.Game.Network;

// Sending, and waiting for replies.
public abstract partial class Client
{
    private const double SecondsToReply = 15;

    /// <summary>Who asks for the same later than that wants another one.</summary>
    private const double SecondsToTryAgain = 60;

    private readonly Dictionary<ulong, PacketCallbackInfo> _callbacks = [];

    /// <summary>What must not be done twice, from when it is sent. An answer that comes too late is kept for a second try.</summary>
    private readonly Dictionary<ulong, (Message Request, Packet? LateReply)> _onlyOnce = [];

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
        var (id, first) = isRequest ? _onlyOnce.FirstOrDefault(sent => IsSame(sent.Value.Request, message)) : default;
        if (_callbacks.ContainsKey(id))
        {
            callback?.Invoke(null); // a double click: the first one is under way
            return;
        }
        if (first.LateReply != null)
        {
            _onlyOnce.Remove(id);
            callback?.Invoke(first.LateReply);
            return;
        }
        var isFirstTry = id == 0; // a second one waits for the answer to the first: the server may only be slow
        if (isRequest && isFirstTry)
            id = _packetID++;
        if (!connected)
            WarnOfLoss(Packet.TypeOf(message));
        else if (isFirstTry)
        {
            if (message is UseCashItem)
                ForgetOtherHats();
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
        _dispatcher.Post(() => GiveUp(id), SecondsToReply);
        if (isFirstTry && message is IPaidRequest or IMakingRequest)
        {
            _onlyOnce.Add(id, (message, null));
            _dispatcher.Post(() => _onlyOnce.Remove(id), SecondsToTryAgain);
        }
    }

    /// <summary>A move that is lost is not worth a line: there are ten a second, and the next one says all.</summary>
    private static void WarnOfLoss(Packet.Type type)
    {
        if (type != Packet.Type.UnitMove)
            Log.Warning($"Socket not connected. {type} was not sent.");
    }

    /// <summary>Who has put on another hat since then means it when the first one is put on again. What was bought or made stays.</summary>
    private void ForgetOtherHats()
    {
        foreach (var (id, sent) in _onlyOnce)
            if (sent.Request is UseCashItem)
                _onlyOnce.Remove(id);
    }

    /// <summary>Ends a request; one that has ended before stays as it is.</summary>
    private void Answer(ulong id, Packet reply)
    {
        var isOnlyOnce = _onlyOnce.Remove(id, out var sent);
        if (_callbacks.Remove(id, out var request))
            End(request, reply);
        else if (isOnlyOnce)
            _onlyOnce[id] = sent with { LateReply = reply };
    }

    /// <summary>Ends the paid requests of a type that has no reply of its own: what the server then tells everybody is the answer.</summary>
    protected void AnswerAll(Packet.Type type, Packet news)
    {
        foreach (var id in _onlyOnce.Keys.Where(id => Packet.TypeOf(_onlyOnce[id].Request) == type).ToArray())
            Answer(id, news);
    }

    private void GiveUp(ulong id)
    {
        if (!_callbacks.Remove(id, out var request))
            return;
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
