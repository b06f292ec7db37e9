using System.Numerics;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Tweens;

namespace Hubbub.Workshop.Playground;

/// <summary>Throws up units that step on it.</summary>
public sealed class Spring : Component, ITriggerListener
{
    public float power = 12;

    /// <summary>What is seen of it, and squashed.</summary>
    public GameObject look = null!;

    public void OnTriggerEnter(Collider other)
    {
        if (other.GetComponent<Runner>() is not { } runner)
            return;
        runner.Throw(power);
        look.Transform.KillTweens();
        look.Transform.LocalScale = new Vector3(1.12f, 0.5f, 1.12f);
        look.Transform.TweenScale(Vector3.One, 0.5f).Ease(Ease.ElasticOut);
    }
}
