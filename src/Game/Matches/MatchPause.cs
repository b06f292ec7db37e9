namespace Hubbub.Game.Matches;

/// <summary>In PvE a player may stop the world for a while.</summary>
public sealed class MatchPause : Component
{
    /// <summary>The world stands still, or will as soon as the server agrees.</summary>
    public bool isPause { get; private set; }

    /// <param name="callback">Called when the world stands or runs, as asked.</param>
    public void Set(bool value, Action? callback)
    {
        if (value == isPause)
        {
            callback?.Invoke();
            return;
        }
        isPause = value;
        EdgeClient
            .Get()
            .Ask<SetPause.Result>(new SetPause { isPause = value }, judge: Judge.None, onReply: answer =>
            {
                if (!IsAlive)
                    return;
                // The world stops only on an answer. It runs again also without one, or it would stand for ever.
                if (value && answer == null)
                    return;
                EdgeClient.Get().OnPauseServerTime(value, answer?.time ?? EdgeClient.Get().pauseTime);
                Time.Scale = value ? 0 : 1;
                callback?.Invoke();
            });
    }
}
