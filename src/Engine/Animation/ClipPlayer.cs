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
        IsPlaying = Clips.Count > 0 && Player.Play(name == "" ? Clips[0].Name : name);
        if (!IsPlaying)
            return;
        Player.MakePose(); // or the first picture would have it as it stands without the clip
        _rig!.Write(Player.Pose);
    }

    /// <summary>Stops where it stands.</summary>
    public void Stop() => IsPlaying = false;

    protected internal override void OnEnable()
    {
        Host.Current.Animators.Add(this);
        if (PlayOnEnable)
            Play();
    }

    protected internal override void OnDisable()
    {
        Host.Current.Animators.Remove(this);
        IsPlaying = false;
    }

    void IAnimated.Animate(Clock clock)
    {
        if (!IsPlaying)
            return;
        if (Player.Advance((Unscaled ? clock.UnscaledDelta : clock.Delta) * Speed))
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
