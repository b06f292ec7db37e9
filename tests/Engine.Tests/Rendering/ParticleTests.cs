/*
 * Steps a particle system through one round, from its delay to the death of the last particle,
 * then checks how it treats a paused clock and an inactive object.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;

namespace Hubbub.Engine.Tests.Rendering;

public class ParticleTests
{
    [Fact]
    public void ARoundWaitsThrowsAndEnds()
    {
        using var test = new TestHost();
        var system = new GameObject("sparks").AddComponent<ParticleSystem>();
        (system.StartDelay, system.Duration, system.Burst, system.PerSecond) = (0.5f, 0.5f, 8, 20);
        (system.Lifetime, system.Gravity) = (new Vector2(1), 10);
        system.Restart();

        test.StepSeconds(0.4f);
        Assert.Equal((true, 0), (system.IsPlaying, system.Particles.Count));
        test.StepSeconds(0.2f);
        // At 0.6 s it has thrown for 0.1 s: the burst of 8 and about 2 more at 20 per second.
        Assert.InRange(system.Particles.Count, 8, 11);
        test.StepSeconds(0.6f);
        // At 1.2 s throwing ended 0.2 s ago, but particles live for 1 s, so the last go at about 2
        // s.
        Assert.Equal((true, false), (system.IsPlaying, system.IsEmitting));
        Assert.All(system.Particles, particle => Assert.True(particle.Velocity.Y < 2));
        test.StepUntil(() => !system.IsPlaying, "the last one is gone", 1.1f);

        system.Restart();
        Time.Scale = 0;
        test.StepSeconds(1);
        Assert.Empty(system.Particles);
        system.IgnoresPause = true;
        test.StepSeconds(1);
        Assert.NotEmpty(system.Particles);
        system.GameObject.SetActive(false);
        Assert.False(system.IsPlaying);
    }
}
