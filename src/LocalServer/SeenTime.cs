using System.Text.Json;

namespace Hubbub.LocalServer;

/// <summary>
/// What the server knows of time besides the date. That may be wrong at one start and right at the next, and when it jumps ahead it may as
/// well be an absence. So what must not end before its time asks here.
/// </summary>
internal sealed class SeenTime
{
    public const string Name = "time.json";

    private const double LongestAbsence = 3.0 * Calendar.SecondsOfDay,
        SecondsOfDoubt = Calendar.SecondsOfDay / 2.0,
        SecondsBetweenNotes = 3_600;

    private readonly Saves _saves;
    private readonly State _state;
    private double _notedAt;

    public SeenTime(Saves saves, double now)
    {
        _saves = saves;
        _state = saves.Read(Name, static content => JsonSerializer.Deserialize<State>(content))
            ?? new State
            {
                Date = now,
                Latest = now,
                DoubtedUntil = SecondsOfDoubt,
            };
        Pass(now);
        _notedAt = Seconds;
    }

    /// <summary>How long the server has run in all, with the absences of up to three days.</summary>
    public double Seconds => _state.Seconds;

    /// <summary>It was a later one before: either that was wrong or this is.</summary>
    public bool HasDateGoneBack => _state.Date < _state.Latest;

    /// <summary>The last date that has surely come. After a jump, and at first, that takes half a day or another jump ahead.</summary>
    public DateTime ProvenDate => DateTime.UnixEpoch.AddSeconds(_state.Proven);

    public void Pass(double now)
    {
        var passed = now - _state.Date;
        if (Math.Abs(passed) > LongestAbsence)
        {
            if (passed > 0)
                _state.Proven = Math.Max(_state.Proven, _state.Date);
            _state.DoubtedUntil = Seconds + SecondsOfDoubt;
        }
        else
            _state.Seconds += Math.Max(0, passed);
        if (Seconds >= _state.DoubtedUntil)
            _state.Proven = now;
        (_state.Date, _state.Latest) = (now, Math.Max(_state.Latest, now));
    }

    /// <summary>Goes with whatever else is written, and now and then by itself.</summary>
    public void Save()
    {
        if (!_saves.HasChanges && Seconds < _notedAt + SecondsBetweenNotes)
            return;
        _saves.Write(Name, JsonSerializer.SerializeToUtf8Bytes(_state));
        _notedAt = Seconds;
    }

    /// <summary>In seconds, dates since 1970.</summary>
    private sealed class State
    {
        public double Date { get; set; }
        public double Latest { get; set; }
        public double Proven { get; set; }

        /// <summary>Compared with <see cref="Seconds"/>; it is no date.</summary>
        public double DoubtedUntil { get; set; }

        public double Seconds { get; set; }
    }
}
