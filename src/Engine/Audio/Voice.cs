namespace Hubbub.Engine.Audio;

/// <summary>
/// One clip being played. The host's thread sets it up, hands it to the mixer and from then on only steers it; it is free again
/// once <see cref="IsOver"/> says so.
/// </summary>
internal sealed class Voice
{
    /// <summary>Steering changes glide over this many frames, 5 ms, so that none of them clicks.</summary>
    private const int Glide = 256;

    /// <summary>A sound that is ready only after this many seconds would answer to nothing any more.</summary>
    private const double LongestDelay = 0.25;

    private SoundClip _clip = null!;
    private double _position,
        _start,
        _end,
        _delay,
        _late;
    private bool _loops;
    private float _gainLeft,
        _gainRight;

    private volatile float _left,
        _right,
        _pitch;
    private volatile bool _stopped,
        _hasBegun,
        _over = true;

    /// <summary>Past its delay, with its samples there.</summary>
    public bool HasBegun => _hasBegun;

    public bool IsOver => _over;

    /// <param name="end">In seconds, as <paramref name="start"/>; 0 for the clip's own end.</param>
    public void SetUp(SoundClip clip, float delay, float start, float end, bool loops)
    {
        (_clip, _delay, _loops) = (clip, delay, loops);
        _end = end > 0 ? Math.Min(clip.Length, (double)end * clip.Rate) : clip.Length;
        _start = Math.Clamp((double)start * clip.Rate, 0, _end);
        _position = _start;
        _late = 0;
        _hasBegun = _stopped = _over = false;
    }

    public void Steer(float left, float right, float pitch)
    {
        // Whatever a caller worked out: the device's thread must never meet a number that is none.
        _left = float.IsFinite(left) ? left : 0;
        _right = float.IsFinite(right) ? right : 0;
        _pitch = pitch is > 0.01f and < 100 ? pitch : 1;
    }

    /// <summary>Ends it within a few milliseconds.</summary>
    public void Stop() => _stopped = true;

    /// <summary>Adds its part; false when it is over.</summary>
    public bool Mix(Span<float> output)
    {
        if (_clip.Samples is not { } samples)
            return AwaitSamples(output.Length / 2);

        if (_delay > 0)
        {
            if (_stopped)
                return End();
            var silent = (int)Math.Min(output.Length / 2, Math.Ceiling(_delay * Mixer.Rate));
            _delay -= (double)silent / Mixer.Rate;
            output = output[(silent * 2)..];
        }
        while (output.Length > 0)
        {
            var frames = Math.Min(Glide, output.Length / 2);
            var leaves = _stopped || IsCutShortWithin(frames);
            var (left, right) = leaves ? (0f, 0f) : (_left, _right);
            if (!_hasBegun)
                (_gainLeft, _gainRight) = (left, right);
            _hasBegun = true;
            if (!MixBlock(samples, output[..(frames * 2)], left, right) || leaves)
                return End();
            output = output[(frames * 2)..];
        }
        return true;
    }

    /// <summary>The same in time, without samples.</summary>
    public bool Skip(double seconds)
    {
        var silent = Math.Min(_delay, seconds);
        _delay -= silent;
        _hasBegun = _delay <= 0;
        _position += (seconds - silent) * _pitch * _clip.Rate;
        if (_stopped || _position >= _end && !_loops)
            return End();
        return true;
    }

    private bool AwaitSamples(int frames)
    {
        var seconds = (double)frames / Mixer.Rate;
        var silent = Math.Min(_delay, seconds);
        _delay -= silent;
        _late += seconds - silent;
        return !_stopped && (_loops || _late < LongestDelay) || End();
    }

    /// <summary>A clip that is not played to its own end has to glide out, too.</summary>
    private bool IsCutShortWithin(int frames) =>
        !_loops && _end < _clip.Length && _position + (double)frames * _pitch * _clip.Rate / Mixer.Rate >= _end;

    private bool MixBlock(short[] samples, Span<float> output, float left, float right)
    {
        const float scale = 1f / short.MaxValue;
        var step = (double)_pitch * _clip.Rate / Mixer.Rate;
        var stereo = _clip.Channels == 2;
        var glide = 1f / (output.Length / 2);
        var (leftStep, rightStep) = ((left - _gainLeft) * glide, (right - _gainRight) * glide);

        for (var i = 0; i < output.Length; i += 2)
        {
            if (_position >= _end)
            {
                if (!_loops || _end <= _start)
                    return false;
                _position = _start + (_position - _end) % (_end - _start);
            }
            var at = (int)_position;
            var part = (float)(_position - at);
            var next =
                at + 1 < _end ? at + 1
                : _loops ? (int)_start
                : at;
            _gainLeft += leftStep;
            _gainRight += rightStep;
            if (stereo)
            {
                output[i] += (samples[at * 2] + (samples[next * 2] - samples[at * 2]) * part) * scale * _gainLeft;
                output[i + 1] += (samples[at * 2 + 1] + (samples[next * 2 + 1] - samples[at * 2 + 1]) * part) * scale * _gainRight;
            }
            else
            {
                var sample = (samples[at] + (samples[next] - samples[at]) * part) * scale;
                output[i] += sample * _gainLeft;
                output[i + 1] += sample * _gainRight;
            }
            _position += step;
        }
        (_gainLeft, _gainRight) = (left, right);
        return true;
    }

    private bool End()
    {
        _over = true;
        return false;
    }
}
