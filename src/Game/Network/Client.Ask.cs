namespace Hubbub.Game.Network;

/// <summary>What is made of the status and the message in a result.</summary>
public enum Judge
{
    /// <summary>The player reads the message in an alert, and a negative status is a refusal.</summary>
    Alert,

    /// <summary>A negative status is a refusal, but nothing is shown.</summary>
    Quiet,

    /// <summary>Every result counts as a success.</summary>
    None,
}

public abstract partial class Client
{
    /// <summary>Sends a request and takes the result out of its reply. A reply without a result counts as none.</summary>
    /// <param name="onSuccess">Runs unless the result is a refusal. A result that has no status is never one.</param>
    /// <param name="withLoading">Covers the screen during the request. Who waits behind a cover is told when no reply comes.</param>
    /// <param name="loading">An object that is visible during the request.</param>
    /// <param name="onReply">
    /// Runs first and always: with the result before it is judged, or with none, of which it tells a player who waits without a cover.
    /// </param>
    /// <param name="onRefusal">Runs in the place of <paramref name="onSuccess"/>.</param>
    /// <param name="onRead">Gets the status when the player has closed the alert.</param>
    /// <param name="onEnd">Runs last and always.</param>
    public void Ask<T>(
        Message request,
        Action<T>? onSuccess = null,
        bool withLoading = false,
        GameObject? loading = null,
        Judge judge = Judge.Alert,
        Action<T?>? onReply = null,
        Action<T>? onRefusal = null,
        Action<int>? onRead = null,
        Action? onEnd = null
    )
        where T : Message, new()
    {
        Request(request, Unwrap, withLoading, loading, endsAlways: true, tellsOfSilence: withLoading && request is not IPaidRequest);

        void Unwrap(Packet? reply)
        {
            var result = reply?.Get<T>();
            onReply?.Invoke(result);
            if (result != null)
                (IsSuccess(result, judge, onRead) ? onSuccess : onRefusal)?.Invoke(result);
            onEnd?.Invoke();
        }
    }

    private static bool IsSuccess(Message result, Judge judge, Action<int>? onRead)
    {
        if (judge == Judge.None || result is not IOutcome outcome)
            return true;
        if (judge == Judge.Quiet || GameFront.Current is not { } front)
            return StatusCode.IsSuccess(outcome.status);
        return front.HandleCommonStatus(outcome.status, (result as IReply)?.message, showAsCenterLabel: false, onRead);
    }
}
