namespace Hubbub.Game.Matches;

/// <summary>
/// In PvE the world can stand still. It does so as long as anything holds it, like the pause menu or the reels of an offer: the first one
/// stops it, and only the last one lets it go.
/// </summary>
public sealed class MatchPause : Component
{
    private readonly HashSet<object> _holders = [];
    private Action? _whenRunning;

    /// <summary>The world stands still, or will as soon as the server agrees.</summary>
    public bool isPause => _holders.Count > 0;

    /// <param name="done">Called when the world stands, or goes on because others play in it, too.</param>
    /// <param name="isAsked">By the player, who is told when it does not come to that.</param>
    public void Hold(object holder, Action? done, bool isAsked = false)
    {
        var wasHeld = isPause;
        _holders.Add(holder);
        if (wasHeld)
            done?.Invoke();
        else
            Tell(true, done, isAsked);
    }

    /// <param name="done">Called when this one no longer holds it.</param>
    public void Release(object holder, Action? done)
    {
        if (!_holders.Remove(holder) || isPause)
            done?.Invoke();
        else
            Tell(false, done);
    }

    /// <summary>At once, or when the world goes on: what was paused before a lost connection, the match's clock only leaves out from then on.</summary>
    public void WhenRunning(Action action)
    {
        _whenRunning += action;
        if (!isPause)
            RunWaiting();
    }

    private void RunWaiting()
    {
        var waiting = _whenRunning;
        _whenRunning = null;
        waiting?.Invoke();
    }

    /// <summary>
    /// The world stops only when the server agrees: behind a menu it would otherwise go on unseen. It runs again also without an answer, or
    /// it would stand for ever.
    /// </summary>
    private void Tell(bool value, Action? done, bool isAsked = false) =>
        EdgeClient
            .Get()
            .Ask<SetPause.Result>(new SetPause { isPause = value }, judge: Judge.None, onReply: answer =>
            {
                if (!IsAlive)
                    return;
                var isAgreed = answer != null && StatusCode.IsSuccess(answer.status);
                if (value && !isAgreed)
                    _holders.Clear(); // it was refused: forget who wants it, so that the next request is sent
                else
                {
                    EdgeClient.Get().OnPauseServerTime(value, isAgreed ? answer!.time : EdgeClient.Get().pauseTime);
                    Time.Scale = value ? 0 : 1;
                }
                if (!isPause)
                    RunWaiting();
                if (!value || answer != null)
                    done?.Invoke();
                else if (isAsked)
                    Prompts.ShowNoAnswer();
            });
}
