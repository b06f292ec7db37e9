namespace Hubbub.Game.Network;

// The server's time, and the time of a match, which stands still during a pause.
public abstract partial class Client
{
    private readonly ServerClock _serverTime;
    private double? tempPauseTime;

    /// <summary>For how many seconds the match has been paused, as the server last said.</summary>
    public double pauseTime { get; private set; }

    /// <summary>Seconds since 1970, UTC. Until the first ping it is this machine's own time.</summary>
    public virtual double serverTime => _serverTime.Now;

    public DateTime serverDateTime => DateTime.UnixEpoch.AddSeconds(serverTime);

    /// <summary>False until the first ping. A server that leaves its time out of them has this machine's.</summary>
    public bool knowsServerTime => _serverTime.IsSet;

    public bool isPause => tempPauseTime != null;

    public double ServerTimeAndPause => tempPauseTime ?? serverTime - pauseTime;

    /// <summary>Pauses the match's time or lets it run again; false when that changes nothing.</summary>
    /// <param name="time">When it runs again: for how many seconds it was paused since the match began, as the server says.</param>
    public bool OnPauseServerTime(bool value, double time)
    {
        if (value == isPause)
            return false;
        if (value)
            tempPauseTime = ServerTimeAndPause;
        else
        {
            tempPauseTime = null;
            pauseTime = time;
            Debug.Log($"pauseTime {time}");
        }
        return true;
    }

    public void ResetPauseData()
    {
        tempPauseTime = null;
        pauseTime = 0;
    }
}
