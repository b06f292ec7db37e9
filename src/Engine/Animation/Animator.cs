namespace Hubbub.Engine.Animation;

/// <summary>
/// Plays a state machine on its object and the bones below it. Poses are written after the updates of a frame; code that turns a bone
/// further, like a head that looks at something, does it in <see cref="Posed"/> or in a late update.
/// </summary>
public sealed class Animator : Component, IAnimated
{
    private ParameterSet _parameters = new([]);
    private Rig? _rig;
    private Placement[] _pose = [];
    private AnimatorLayer[] _layers = [];

    /// <summary>In templates the name of a file under Animations.</summary>
    public StateMachine? Machine
    {
        get;
        set
        {
            field = value;
            if (_rig != null)
                Rebind();
        }
    }

    public float Speed { get; set; } = 1;

    /// <summary>Goes on while the game is paused.</summary>
    public bool Unscaled { get; set; }

    public Signal<AnimationState> StateEntered { get; } = new();
    public Signal<AnimationState> StateLeft { get; } = new();

    /// <summary>Called after each new pose.</summary>
    [RuntimeState]
    public Action? Posed { get; set; }

    public IReadOnlyList<AnimatorLayer> Layers
    {
        get
        {
            if (_rig == null)
                Rebind();
            return _layers;
        }
    }

    /// <summary>The state of the first layer.</summary>
    public AnimationState CurrentState => Layers.Count > 0 ? _layers[0].State : new AnimationState();

    /// <summary>How much of the first layer's clip is over; see <see cref="AnimatorLayer.NormalizedTime"/>.</summary>
    [RuntimeState]
    public float NormalizedTime
    {
        get => Layers.Count > 0 ? _layers[0].NormalizedTime : 0;
        set
        {
            if (Layers.Count > 0)
                _layers[0].NormalizedTime = value;
        }
    }

    /// <summary>Begins a state, whatever the transitions say.</summary>
    /// <returns>False when the layer has no such state.</returns>
    public bool Play(string state, int layer = 0, float normalizedTime = 0, float blend = 0) =>
        layer < Layers.Count && _layers[layer].Play(state, normalizedTime, blend);

    public bool Has(string parameter) => Has(StateMachine.Hash(parameter));

    public void Set(string parameter, float value) => Set(StateMachine.Hash(parameter), value);

    public void Set(string parameter, bool value) => Set(StateMachine.Hash(parameter), value);

    public void SetTrigger(string trigger) => Set(StateMachine.Hash(trigger), true);

    public void ResetTrigger(string trigger) => Set(StateMachine.Hash(trigger), false);

    public float GetFloat(string parameter) => GetFloat(StateMachine.Hash(parameter));

    public int GetInt(string parameter) => (int)GetFloat(parameter);

    public bool GetBool(string parameter) => GetFloat(parameter) != 0;

    // The same by number, for what happens many times a second.
    public bool Has(int hash) => Parameters.Has(hash);

    public void Set(int hash, float value) => Parameters.Set(hash, value);

    public void Set(int hash, bool value) => Parameters.Set(hash, value ? 1 : 0);

    public float GetFloat(int hash) => Parameters.Get(hash);

    private ParameterSet Parameters
    {
        get
        {
            if (_rig == null)
                Rebind();
            return _parameters;
        }
    }

    /// <summary>
    /// Begins anew: the object as it stood, parameters as the machine says, first states. Bones that came or went are looked up again.
    /// </summary>
    public void Rebind()
    {
        _rig?.Reset();
        var layers = Machine?.Layers ?? [];
        _parameters = new ParameterSet(Machine?.Parameters ?? []);
        _rig = new Rig(GameObject, layers.SelectMany(layer => layer.States).Select(state => state.Clip).OfType<AnimationClip>());
        _pose = new Placement[_rig.Count];
        _layers = [.. layers.Select(layer => new AnimatorLayer(layer, _parameters, _rig, OnStateChanged))];
    }

    protected internal override void OnEnable() => Host.Current.Animators.Add(this);

    protected internal override void OnDisable() => Host.Current.Animators.Remove(this);

    private void OnStateChanged(AnimationState left, AnimationState entered)
    {
        StateLeft.Invoke(left);
        StateEntered.Invoke(entered);
    }

    void IAnimated.Animate(Clock clock)
    {
        var seconds = (Unscaled ? clock.UnscaledDelta : clock.Delta) * Speed;
        var moved = false;
        for (var i = 0; i < Layers.Count; i++)
            moved |= _layers[i].Advance(seconds);
        if (!moved && Posed == null)
            return;

        _pose.AsSpan().Fill(Placement.Rest with { Weight = 1 });
        foreach (var layer in _layers)
        {
            var pose = layer.Pose;
            for (var i = 0; i < _pose.Length; i++)
                if (pose[i].Weight > 0)
                    _pose[i] = Placement.Blend(_pose[i], pose[i] with { Weight = 1 }, pose[i].Weight);
        }
        _rig!.Write(_pose);
        Posed?.Invoke();
    }
}
