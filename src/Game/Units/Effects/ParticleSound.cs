/*
 * Starts one endless routine that sets off sound and particles in the same step, then waits out
 * the round.
 */
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>Throws its particles again and again, each time with their sound.</summary>
public sealed class ParticleSound : Component
{
    public ParticleSystem particles = null!;
    public string Audio_Id = "";

    private float Particletimer;

    protected override void OnStart()
    {
        // Read only once, so a lifetime changed later leaves the pause between rounds as it was.
        Particletimer = particles.Lifetime.Y;
        Run(Steps());
    }

    private IEnumerator<Wait?> Steps()
    {
        while (true)
        {
            GameManager.Get().PlayFX(Audio_Id, Transform);
            particles.Restart();
            // Without this the loop would never hand back control.
            yield return Wait.Seconds(Particletimer);
        }
    }
}
