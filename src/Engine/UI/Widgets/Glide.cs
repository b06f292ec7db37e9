using Hubbub.Engine.Tweens;

namespace Hubbub.Engine.UI;

/// <summary>Something that moves by itself for a while, in real time.</summary>
internal interface IMoving
{
    /// <summary>Moves on; false when it has come to rest.</summary>
    bool Advance(float seconds);
}

/// <summary>A number on its way to another one: the small motions that belong to a widget.</summary>
internal struct Glide(float value)
{
    private float _from = value,
        _time,
        _seconds,
        _overshoot;
    private Ease _ease;

    public float Target { get; private set; } = value;
    public float Value { get; private set; } = value;

    public void To(float target, float seconds, Ease ease = Ease.QuadOut, float overshoot = Easing.Overshoot)
    {
        (_from, Target, _time, _seconds, _ease, _overshoot) = (Value, target, 0, seconds, ease, overshoot);
        if (seconds <= 0)
            Value = target;
    }

    public bool Advance(float seconds)
    {
        if (Value == Target && _time >= _seconds)
            return false;
        _time += seconds;
        Value = _time >= _seconds ? Target : _from + (Target - _from) * _ease.At(_time / _seconds, _overshoot);
        return true;
    }
}
