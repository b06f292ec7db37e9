namespace Hubbub.Engine.Animation;

/// <summary>One layer of a state machine while it plays: its state, how far that is, and the pose that comes of it.</summary>
public sealed class AnimatorLayer
{
    private readonly AnimationLayer _plan;
    private readonly ParameterSet _parameters;
    private readonly Rig _rig;
    private readonly Placement[] _pose,
        _from;
    private readonly Action<AnimationState, AnimationState>? _changed;
    private BoundClip? _clip;
    private double _second,
        _calledUntil; // of all rounds of a loop together
    private float _blendSeconds,
        _blended;
    private bool _isDirty = true;

    /// <param name="changed">Told the state that was left and the one that began.</param>
    internal AnimatorLayer(AnimationLayer plan, ParameterSet parameters, Rig rig, Action<AnimationState, AnimationState>? changed = null)
    {
        (_plan, _parameters, _rig, _changed) = (plan, parameters, rig, changed);
        (_pose, _from) = (new Placement[rig.Count], new Placement[rig.Count]);
        _pose.AsSpan().Fill(Placement.Rest);
        State = plan.States.Count > 0 ? plan.States[0] : new AnimationState();
        Begin(0, 0);
    }

    public string Name => _plan.Name;
    public AnimationState State { get; private set; }

    /// <summary>Of the current clip; 0 without one.</summary>
    public float Seconds => _clip?.Clip.Seconds ?? 0;

    /// <summary>The share of the clip that is over. A loop counts on above 1; anything else stays at 1 when it has ended.</summary>
    public float NormalizedTime
    {
        get => _clip == null ? 1 : (float)(_second / _clip.Clip.Seconds);
        set
        {
            _second = _calledUntil = (double)value * Seconds;
            _isDirty = true;
        }
    }

    /// <summary>What the state's own speed comes to now.</summary>
    public float Speed => State.Speed * (State.SpeedBy == "" ? 1 : _parameters.Get(StateMachine.Hash(State.SpeedBy)));

    internal ReadOnlySpan<Placement> Pose => _pose;

    /// <summary>Changes over to a state; false when there is none of that name.</summary>
    internal bool Play(string name, float normalizedTime = 0, float blend = 0)
    {
        foreach (var state in _plan.States)
        {
            if (state.Name != name)
                continue;
            Enter(state, normalizedTime, blend);
            return true;
        }
        return false;
    }

    /// <summary>Goes on by that many seconds; false when the pose is the same as before.</summary>
    internal bool Advance(float seconds)
    {
        FollowTransitions();
        var before = _second;
        if (_clip is { } clip)
        {
            _second += seconds * Speed;
            if (!clip.Clip.Loop)
                _second = Math.Clamp(_second, 0, clip.Clip.Seconds);
            CallCues(clip);
        }
        var moves = _isDirty || _second != before || seconds > 0 && _blended < _blendSeconds;
        _isDirty = false;
        _blended += seconds;
        if (moves)
            MakePose();
        return moves;
    }

    private void FollowTransitions()
    {
        foreach (var transition in _plan.Transitions)
            if (transition.LeadsFrom(State) && Follow(transition))
                return;
        foreach (var transition in State.Transitions)
            if (Follow(transition))
                return;
    }

    private bool Follow(Transition transition)
    {
        var after = transition.After > 0 || transition.When.Count > 0 ? transition.After : 1;
        if (NormalizedTime < after || !_parameters.Meets(transition.When))
            return false;

        // A lasting condition keeps a state; only a trigger begins the same one again.
        var triggered = _parameters.UseTriggers(transition.When);
        return (triggered || transition.To != State.Name) && Play(transition.To, 0, transition.Blend);
    }

    private void Enter(AnimationState state, float normalizedTime, float blend)
    {
        var left = State;
        State = state;
        _clip?.ResetMembers();
        _pose.CopyTo(_from, 0);
        Begin(normalizedTime, blend);
        _changed?.Invoke(left, state);
    }

    private void Begin(float normalizedTime, float blend)
    {
        _clip = _rig.Bind(State.Clip);
        NormalizedTime = normalizedTime;
        if (normalizedTime == 0)
            _calledUntil = -1; // a cue at the very beginning is still to come
        (_blendSeconds, _blended) = (blend, 0);
    }

    internal void MakePose()
    {
        if (_clip is { } clip)
        {
            var length = clip.Clip.Seconds;
            var second = (float)(clip.Clip.Loop ? _second - Math.Floor(_second / length) * length : _second);
            clip.Sample(second, _pose);
            clip.WriteMembers(second);
        }
        else
            _pose.AsSpan().Fill(Placement.Rest);
        if (_blended >= _blendSeconds)
            return;

        var share = _blended / _blendSeconds;
        share = share * share * (3 - 2 * share);
        for (var i = 0; i < _pose.Length; i++)
            _pose[i] = Placement.Blend(_from[i], _pose[i], share);
    }

    private void CallCues(BoundClip clip)
    {
        if (clip.Clip.Cues.Count == 0)
            return;
        var (from, to, length) = (_calledUntil, _second, clip.Clip.Seconds);
        _calledUntil = to; // first: a cue may lead to another state
        var round = clip.Clip.Loop ? Math.Floor(Math.Max(from, 0) / length) : 0;
        do clip.CallCues((float)(from - round * length), (float)(to - round * length));
        while (clip.Clip.Loop && ++round * length <= to && _clip == clip);
    }
}
