using Hubbub.Engine.Animation;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Units;

/// <summary>An effect that goes back to its pool by itself: after its time, or when its last particle has come down and its last clip has ended.</summary>
public sealed class EffectController : GameObjectPool
{
    /// <summary>In seconds; 0 waits for the particles and clips.</summary>
    public float lifeTime;

    /// <summary>What is heard of it.</summary>
    public string sound = "";

    /// <summary>How much longer it stays when it is over.</summary>
    public float destroyDelayTime;

    private List<ParticleSystem>? _particles;
    private List<ClipPlayer>? _clips;
    private Action? _finished;
    private float _age,
        _rest;

    /// <summary>Shows one of the files under Effects.</summary>
    public static void Show(string name, Vector3 position) => Show(ObjectPoolManager.Load("Effects/" + name)!, position);

    /// <param name="finished">Runs when it is over, even if it stays a little longer.</param>
    public static EffectController Show(Template template, Vector3 position, Action? finished = null)
    {
        var effect = ObjectPoolManager.LoadGameObject(template, null)!.GetComponent<EffectController>()!;
        effect.Transform.SetParent(null);
        effect.Transform.Position = position;
        effect._finished = finished;
        GameManager.Get().PlayFX(effect.sound, effect.Transform);
        return effect;
    }

    public override void Initialize()
    {
        (_age, _rest, _finished) = (0, -1, null);
        _particles ??= GameObject.GetComponentsInChildren<ParticleSystem>();
        _clips ??= GameObject.GetComponentsInChildren<ClipPlayer>();
        foreach (var system in _particles)
            system.Restart();
    }

    public override void Release() { }

    protected override void OnLateUpdate()
    {
        if (_rest >= 0)
            Wait();
        else if (IsOver())
            Finish();
    }

    private bool IsOver()
    {
        _age += Time.Delta;
        return lifeTime > 0
            ? _age > lifeTime
            : !_particles!.Exists(static system => system.IsPlaying) && !_clips!.Exists(static clip => clip.IsPlaying);
    }

    private void Finish()
    {
        _finished?.Invoke();
        _rest = destroyDelayTime;
        if (_rest <= 0)
            Hide();
    }

    private void Wait()
    {
        _rest -= Time.Delta;
        if (_rest <= 0)
            Hide();
    }
}
