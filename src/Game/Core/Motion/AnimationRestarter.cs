using Hubbub.Engine.Animation;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

/// <summary>A button that starts all effects and animations anew, for looking at them.</summary>
public sealed class AnimationRestarter : Component
{
    public void OnRestart()
    {
        foreach (var particles in Host.Current.Objects.FindAll<ParticleSystem>())
            particles.Restart();
        foreach (var animator in Host.Current.Objects.FindAll<Animator>())
            animator.Rebind();
    }

    protected override void OnCreate() => GetComponent<Button>()?.Clicked.Add(OnRestart);
}
