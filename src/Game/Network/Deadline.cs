namespace Hubbub.Game.Network;

/// <summary>
/// A time limit for an answer that comes as a push and so has no request to time out. It counts real time and outlives scenes.
/// </summary>
public sealed class Deadline
{
    private const double SecondsToAnswer = 15;

    private object? _running;

    /// <summary>Begins anew; a limit that was still running is forgotten.</summary>
    public void Start(Action missed)
    {
        var started = _running = new object();
        Host.Current.Dispatcher.Post(Check, SecondsToAnswer);

        void Check()
        {
            if (_running != started)
                return;
            _running = null;
            missed();
        }
    }

    public void Stop() => _running = null;
}
