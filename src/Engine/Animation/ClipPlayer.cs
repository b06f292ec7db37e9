namespace Hubbub.Engine.Animation;

/// <summary>Plays single clips on its object: the first one as soon as it is enabled, others by name.</summary>
public sealed class ClipPlayer : Component, IAnimated
{
    private AnimatorLayer? _player;
    private Rig? _rig;

    public List<AnimationClip> Clips { get; set; } = [];
    public bool PlayOnEnable { get; set; } = true;
    public float Speed { get; set; } = 1;

    /// <summary>Goes on while the game is paused.</summary>
    public bool Unscaled { get; set; }

    /// <summary>False before the start, after the end and for ever after a stop; a loop plays on.</summary>
    public bool IsPlaying { get; private set; }

    private AnimatorLayer Player => _player ??= MakePlayer();

    /// <summary>Plays a clip from its beginning; the first one when no name is given.</summary>
    public void Play(string name = "")
    {
        if (Clips.Count > 0)
            IsPlaying = Player.Play(name == "" ? Clips[0].Name : name);
    }

    /// <summary>Stops where it stands.</summary>
    public void Stop() => IsPlaying = false;

    protected internal override void OnEnable()
    {
        Host.Current.Animators.Add(this);
        if (!PlayOnEnable)
            return;
        Play();
        GoOn(0); // or the first picture would have it as it stands without the clip
    }

    protected internal override void OnDisable()
    {
        Host.Current.Animators.Remove(this);
        IsPlaying = false;
    }

    void IAnimated.Animate(Clock clock) => GoOn((Unscaled ? clock.UnscaledDelta : clock.Delta) * Speed);

    private void GoOn(float seconds)
    {
        if (!IsPlaying)
            return;
        if (Player.Advance(seconds))
            _rig!.Write(Player.Pose);
        if (Player.State.Clip is { Loop: false } && Player.NormalizedTime >= 1)
            IsPlaying = false;
    }

    private AnimatorLayer MakePlayer()
    {
        _rig = new Rig(GameObject, Clips);
        var states = Clips.ConvertAll(clip => new AnimationState { Name = clip.Name, Clip = clip });
        return new AnimatorLayer(new AnimationLayer { States = states }, new ParameterSet([]), _rig);
    }
}
