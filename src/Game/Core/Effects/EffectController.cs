using Hubbub.Engine.Animation;
using Hubbub.Engine.Audio;
using Hubbub.Engine.Rendering;
using UIParticles = Hubbub.Engine.UI.Particles;

namespace Hubbub.Game.Core;

/// <summary>The kinds of things that an effect waits for.</summary>
public enum E_EFFECT_TYPE
{
    None,
    legacyAnim,
    Particle,
    END,
}

/// <summary>An effect that returns to its pool by itself: after a fixed time, or when its particles and animations have ended.</summary>
public sealed class EffectController : GameObjectPool
{
    /// <summary>In seconds; 0 waits for the particles and animations.</summary>
    public float lifeTime;

    /// <summary>Seconds between its end and its return to the pool.</summary>
    public float destroyDelayTime;

    /// <summary>The state that its animator plays.</summary>
    public string animationName = "animation";

    /// <summary>The sound that plays when it starts.</summary>
    public string sound = "";

    private readonly List<E_EFFECT_TYPE> effectTypes = [];
    private float flowTime;
    private Action? OnCallbackcomplete;
    private bool isKill;
    private bool isPendingKill;
    private float remainDestroyTime;
    private Animator? legacyAni;
    private List<ParticleSystem>? particles;

    public Animator? LegacyAnimator => legacyAni ??= GameObject.GetComponentInChildren<Animator>();

    public List<ParticleSystem> Particles => particles ??= GameObject.GetComponentsInChildren<ParticleSystem>();

    /// <summary>The particles of an effect that plays on the interface.</summary>
    public List<UIParticles> InterfaceParticles => field ??= GameObject.GetComponentsInChildren<UIParticles>();

    private List<ClipPlayer> Clips => field ??= GameObject.GetComponentsInChildren<ClipPlayer>();

    public override void Initialize()
    {
        OnCallbackcomplete = null;
        flowTime = 0;
        isKill = false;
        isPendingKill = false;
        remainDestroyTime = 0;
    }

    /// <summary>Starts the effect.</summary>
    /// <param name="onComplete">Runs when it ends, before <see cref="destroyDelayTime"/>.</param>
    public void Initialize(Action? onComplete)
    {
        effectTypes.Clear();
        if (LegacyAnimator?.Play(animationName) == true || Clips.Count > 0)
            effectTypes.Add(E_EFFECT_TYPE.legacyAnim);
        if (Particles.Count + InterfaceParticles.Count > 0)
            effectTypes.Add(E_EFFECT_TYPE.Particle);
        foreach (var system in Particles)
            system.Restart();
        foreach (var system in InterfaceParticles)
            system.Play();
        if (sound != "")
            Sounds.Play(sound, GameObject.Rectangle == null ? Transform : null);
        OnCallbackcomplete = onComplete;
    }

    public override void Release() => isKill = true;

    public override void Hide()
    {
        if (isKill)
            return;
        isPendingKill = false;
        base.Hide();
    }

    /// <summary>Stops emitting; the effect ends when the last particle is gone.</summary>
    public void ParticleQuit()
    {
        if (!effectTypes.Contains(E_EFFECT_TYPE.Particle))
            return;
        foreach (var system in Particles)
            system.Stop();
        foreach (var system in InterfaceParticles)
            system.Stop();
    }

    public void OnFinished() => FinishAndDestroy(forceKill: false);

    /// <param name="forceKill">Does not wait for <see cref="destroyDelayTime"/>.</param>
    public void FinishAndDestroy(bool forceKill)
    {
        var onComplete = OnCallbackcomplete;
        OnCallbackcomplete = null;
        onComplete?.Invoke();
        if (!IsAlive || (isPendingKill && !forceKill))
            return;
        if (forceKill || destroyDelayTime <= 0)
        {
            Hide();
            return;
        }
        isPendingKill = true;
        remainDestroyTime = destroyDelayTime;
    }

    protected override void OnLateUpdate()
    {
        if (isPendingKill)
        {
            if (remainDestroyTime <= 0)
                Hide();
            else
                remainDestroyTime -= Time.Delta;
            return;
        }
        flowTime += Time.Delta;
        if (lifeTime > 0 ? lifeTime < flowTime : HasPlayedOut())
            FinishAndDestroy(forceKill: false);
    }

    private bool HasPlayedOut()
    {
        if (Particles.Exists(static system => system.IsPlaying) || InterfaceParticles.Exists(static system => system.IsPlaying))
            return false;
        effectTypes.Remove(E_EFFECT_TYPE.Particle);
        if (legacyAni is not { NormalizedTime: < 1 } && !Clips.Exists(static clip => clip.IsPlaying))
            effectTypes.Remove(E_EFFECT_TYPE.legacyAnim);
        return effectTypes.Count == 0;
    }
}
