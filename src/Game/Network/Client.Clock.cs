namespace Hubbub.Game.Network;

// The server's time, and the time of a match, which stands still during a pause.
public abstract partial class Client
{
    private readonly ServerClock _clock;
    private double _pausedAt,
        _totalPause;
    private bool _isPaused;

    /// <summary>Seconds since 1970, UTC. Until the first ping it is this machine's own time.</summary>
    public double serverTime => _clock.Now;

    public DateTime serverDateTime => DateTime.UnixEpoch.AddSeconds(serverTime);

    /// <summary>False until the server has told its time.</summary>
    public bool knowsServerTime => _clock.IsSet;

    public double ServerTimeAndPause => _isPaused ? _pausedAt : serverTime - _totalPause;

    /// <summary>Pauses the match's time or lets it run again; false when that changes nothing.</summary>
    /// <param name="time">When it runs again: for how many seconds it was paused since the match began, as the server says.</param>
    public bool OnPauseServerTime(bool paused, double time)
    {
        if (paused == _isPaused)
            return false;
        if (paused)
            _pausedAt = ServerTimeAndPause;
        else
            _totalPause = time;
        _isPaused = paused;
        return true;
    }

    public void ResetPauseData() => (_isPaused, _pausedAt, _totalPause) = (false, 0, 0);
}
