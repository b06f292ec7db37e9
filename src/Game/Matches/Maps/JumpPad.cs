using Hubbub.Engine.Physics;
using Hubbub.Engine.Tweens;

namespace Hubbub.Game.Matches;

/// <summary>Throws up whoever steps on it. Each client does so with its own player only.</summary>
public sealed class JumpPad : Component, ITriggerListener
{
    /// <summary>Blocks a second.</summary>
    public float power = 8;

    public void OnTriggerEnter(Collider other)
    {
        if (other.GetComponentInParent<MovableUnit>() is not { } unit)
            return;
        Transform.KillTweens();
        Transform.LocalScale = new Vector3(1.12f, 0.5f, 1.12f);
        Transform.TweenScale(Vector3.One, 0.5f).Ease(Ease.ElasticOut);
        GameManager.Get().PlayFX("jump", Transform);
        if (!unit.isLocalPlayer)
            return;
        unit.starter.motor.Launch(power);
        unit.HandleJumped();
    }
}
