using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>Throws its particles again and again, each time with their sound.</summary>
public sealed class ParticleSound : Component
{
    public ParticleSystem particles = null!;
    public string audio_Id = "";

    protected override void OnStart() => Run(Steps());

    private IEnumerator<Wait?> Steps()
    {
        while (true)
        {
            GameManager.Get().PlayFX(audio_Id, Transform);
            particles.Restart();
            yield return Wait.Seconds(particles.Lifetime.Y);
        }
    }
}
