/*
 * Runs the shipped animation content in a test host and checks it from two sides. One test sets a
 * single animator parameter on an Avatar and a Zombie, compares the state of each layer, then
 * takes the parameter back and waits for rest. The other holds the tracks of the Avatar clips
 * against the bones of the Avatar model.
 */
using Hubbub.Engine.Animation;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Tests.Content;

public class CharacterMovesTests
{
    /// <summary>
    /// The body state is the first layer's and the arms state the second's. The fifth value is
    /// given only where the Zombie's arms differ: "Shoot" expects Idle and Swing of the Avatar, but
    /// Idle and Bite of the Zombie.
    /// </summary>
    [Theory]
    [InlineData("LowerState", 1, "Run", "None")]
    [InlineData("LowerState", 2, "Activate", "None")]
    [InlineData("LowerState", 3, "Charge", "None")]
    [InlineData("Emotion", 3, "Mourn", "None")]
    [InlineData("Emotion", 10, "Cheer", "None")]
    [InlineData("Grounded", 0, "Fall", "None")]
    [InlineData("Jump", 1, "Jump", "None")]
    [InlineData("Dead", 1, "Dead", "None")]
    [InlineData("Install", 1, "Install", "None")]
    [InlineData("Hurt", 1, "Idle", "Hurt")]
    [InlineData("Shoot", 1, "Idle", "Swing", "Bite")]
    public void UnitsMoveAsTheirParametersSay(string parameter, float value, string body, string arms, string? zombieArms = null)
    {
        using var host = new TestHost(new HostOptions { ContentRoots = [TestContent.Shipped] });
        foreach (var (name, expectedArms) in new[] { ("Avatar", arms), ("Zombie", zombieArms ?? arms) })
        {
            var animator = new GameObject(name).AddComponent<Animator>();
            animator.Machine = host.Host.Animators.Find<StateMachine>(name);
            host.Step();
            animator.Set(parameter, value);
            host.Step(3);
            Assert.Equal([body, expectedArms], animator.Layers.Select(layer => layer.State.Name));

            // And back: triggers have been used up, the others are taken back.
            animator.Set(parameter, parameter == "Grounded");
            // Grounded rests at true and the others at false, hence the comparison above.
            host.StepUntil(() => animator.Layers.All(layer => layer.State.Name is "Idle" or "None"), $"{name} stands again", 3);
        }
    }

    [Fact]
    public void EveryMovedBoneIsThere()
    {
        using var host = new TestHost(
            new HostOptions { ContentRoots = [TestContent.Shipped], ComponentAssemblies = GameSetup.ComponentAssemblies }
        );
        var avatar = Template.Create("Models/Avatar");
        foreach (var file in host.Host.Content.List("Animations/Avatar", ".xml"))
        {
            // Clips are found by folder and bare file name, so Run.xml would be looked up as
            // "Avatar/Run".
            var clip = host.Host.Animators.Find<AnimationClip>("Avatar/" + Path.GetFileNameWithoutExtension(file))!;
            Assert.All(clip.Tracks, track => Assert.True(avatar.Find(track.Target) != null, $"{file} moves '{track.Target}'."));
        }
    }
}
