using Hubbub.Engine.Physics;
using Hubbub.Engine.Tweens;

namespace Hubbub.Game.Matches;

/// <summary>Lets a model give way and bounce back when a unit comes into this object's trigger. For the look only.</summary>
public sealed class Squash : Component, ITriggerListener
{
    public Transform model = null!;

    public void OnTriggerEnter(Collider other)
    {
        if (other.GetComponentInParent<MovableUnit>() == null)
            return;
        model.KillTweens();
        model.LocalScale = new Vector3(1.12f, 0.5f, 1.12f);
        model.TweenScale(Vector3.One, 0.5f).Ease(Ease.ElasticOut);
    }
}
