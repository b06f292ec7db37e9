using Hubbub.Engine.Rendering;
using Hubbub.Game.Core;

namespace Hubbub.Game.Units;

/// <summary>An effect that goes back to its pool by itself: after its time, or when the last of its particles has come down.</summary>
public sealed class EffectController : GameObjectPool
{
    /// <summary>In seconds; 0 waits for the particles.</summary>
    public float lifeTime;

    /// <summary>How much longer it stays when it is over.</summary>
    public float destroyDelayTime;

    private List<ParticleSystem>? _particles;
    private Action? _finished;
    private float _age, _rest;

    /// <summary>Shows an effect of that name there. The callback runs when it is over, even if it stays a little longer.</summary>
    public static EffectController Show(string name, Vector3 position, Action? finished = null)
    {
        var effect = ObjectPoolManager.LoadGameObject(ObjectPoolManager.Load("Effects/" + name)!, null)!.GetComponent<EffectController>()!;
        effect.Transform.SetParent(null);
        effect.Transform.Position = position;
        effect._finished = finished;
        return effect;
    }

    public override void Initialize()
    {
        (_age, _rest, _finished) = (0, -1, null);
        _particles ??= GameObject.GetComponentsInChildren<ParticleSystem>();
        foreach (var system in _particles) system.Restart();
    }

    public override void Release() { }

    protected override void OnLateUpdate()
    {
        if (_rest >= 0) Wait();
        else if (IsOver()) Finish();
    }

    private bool IsOver()
    {
        _age += Time.Delta;
        return lifeTime > 0 ? _age > lifeTime : !_particles!.Exists(static system => system.IsPlaying);
    }

    private void Finish()
    {
        _finished?.Invoke();
        _rest = destroyDelayTime;
        if (_rest <= 0) Hide();
    }

    private void Wait()
    {
        _rest -= Time.Delta;
        if (_rest <= 0) Hide();
    }
}
